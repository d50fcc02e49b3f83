namespace Vornhald.UI;

/// <summary>The classes of forms and groups by their names, for content and tables that call them so.</summary>
public static class UIForms
{
    static readonly Lazy<Dictionary<string, Type>> classes = new(static () => typeof(UIForms).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(UIBase)) && !type.IsAbstract).ToDictionary(static type => type.Name));

    /// <summary>Null for everything that isn't a screen or a part of one.</summary>
    public static Type? Find(string name) => classes.Value.GetValueOrDefault(name[(name.LastIndexOf('.') + 1)..]);

    /// <summary>The button opens a form. Without that form there is no button.</summary>
    public static bool Bind(Button button, string form)
    {
        Type? type = Find(form);
        button.Object.Active = type != null;
        if (type == null)
            return false;
        button.Click += () => UIComponent.Current.Open(type);
        return true;
    }
}
