namespace Tests.Config;

public sealed class ContentTests
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");

    [Fact]
    public void All_content_loads_and_every_reference_leads_somewhere() => Assert.Empty(Database.LoadDatabase(content));
}
