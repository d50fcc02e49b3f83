namespace Tests;

/// <summary>The game's own content, for tests that play with it.</summary>
static class Content
{
    static readonly string folder = Path.Combine(AppContext.BaseDirectory, "content");

    public static T Load<T>() where T : class
    {
        Assert.Empty(GameContent.Load(folder));
        return Database.Get<T>();
    }
}
