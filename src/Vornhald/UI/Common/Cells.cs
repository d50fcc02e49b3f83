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
    public static Task<C> Add<C>(UIBase owner, RectTransform content) where C : UIGroupBase, new() =>
        Make<C>(owner, content.Object, null, null, owner.Released);

    public static Task<C> Add<C, T>(UIBase owner, RectTransform content, T data, CancellationToken? within = null) where C : UIGroupBase, ITakes<T> =>
        Make<C>(owner, content.Object, data, null, within ?? owner.Released);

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
