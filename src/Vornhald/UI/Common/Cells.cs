using System.Runtime.CompilerServices;

namespace Vornhald.UI;

/// <summary>Lists of like cells, one for each piece of data.</summary>
public static class Cells
{
    static readonly ConditionalWeakTable<RectTransform, Lifetime> fillings = [];

    /// <summary>
    /// See <c>Fill</c> of the class of a cell, which sees to it that the data is what such a cell takes.
    /// </summary>
    internal static async Task<List<C>> Fill<C>(
        UIBase owner, RectTransform content, IEnumerable<object?> data, Action<C>? ready) where C : UIGroupBase
    {
        CancellationToken token = Restart(owner, content);
        Clear(content);
        var making = data.Select(item => Make<C>(owner, content.Object, item, ready, token)).ToArray();
        return [.. await Task.WhenAll(making)];
    }

    /// <summary>One more cell at the end of a list.</summary>
    public static Task<C> Add<C>(UIBase owner, RectTransform content) where C : UIGroupBase, new() => Make<C>(owner, content.Object, null, null, owner.Released);

    public static Task<C> Add<C, T>(UIBase owner, RectTransform content, T data) where C : UIGroupBase, ITakes<T> =>
        Make<C>(owner, content.Object, data, null, owner.Released);

    /// <summary>Releases the cells of a list. Other children stay.</summary>
    public static void Clear(RectTransform content)
    {
        foreach (SceneObject child in content.Object.Children.ToArray())
            UIGroups.ReleaseInstance(child);
    }

    static CancellationToken Restart(UIBase owner, RectTransform content)
    {
        if (fillings.TryGetValue(content, out Lifetime? older))
            older.End();
        var newer = new Lifetime(owner.Released);
        fillings.AddOrUpdate(content, newer);
        return newer.Token;
    }

    static async Task<C> Make<C>(UIBase owner, SceneObject content, object? data, Action<C>? ready, CancellationToken token)
        where C : UIGroupBase
    {
        string layout = typeof(C).GetCustomAttributes(false).OfType<UIAssetNameAttribute>().FirstOrDefault()?.Name ?? typeof(C).Name;
        SceneObject made = await UIComponent.Current.Layouts.Create(layout, content, token);
        C cell = UIGroups.Add<C>(made, data, owner);
        ready?.Invoke(cell);
        return cell;
    }
}

/// <summary>Puts pictures that have yet to be loaded into widgets. The latest wins.</summary>
public static class Bind
{
    static readonly ConditionalWeakTable<Image, AssetHandle<Sprite>> shown = [];

    /// <summary>An empty reference shows nothing.</summary>
    public static async void Sprite(UIBase owner, Image image, AssetRef sprite, bool native = false, float fadeSeconds = 0.3f)
    {
        if (!sprite.IsValid)
        {
            shown.Remove(image);
            image.Sprite = null;
            return;
        }
        if (shown.TryGetValue(image, out AssetHandle<Sprite>? before) && before.Address == sprite.Address
            && before.Result != null && image.Sprite == before.Result)
        {
            return; // lists and instruments write everything anew when one thing changes
        }
        AssetHandle<Sprite> handle = owner.AddDependency(App.Current.Assets.Load<Sprite>(sprite));
        shown.AddOrUpdate(image, handle);
        bool isReady = handle.IsDone;
        Sprite? loaded = await handle.Loaded;
        if (!image.IsAlive() || !shown.TryGetValue(image, out AssetHandle<Sprite>? latest) || latest != handle)
            return;
        image.Sprite = loaded;
        if (native)
            image.SetNativeSize();
        if (isReady || fadeSeconds <= 0)
            return;
        image.Alpha = 0;
        image.Fade(1, fadeSeconds).Forget();
    }
}
