namespace Vornhald.UI;

/// <summary>A screen that has a successor. Only editions whose channel.json names it among their former screens have it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FirstEditionAttribute : Attribute;

/// <summary>The classes of forms and groups by their names, for content and tables that call them so.</summary>
public static class UIForms
{
    static readonly Lazy<Dictionary<string, Type>> classes = new(static () => typeof(UIForms).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(UIBase)) && !type.IsAbstract).ToDictionary(static type => type.Name));

    /// <summary>Null for everything that isn't a screen of this edition or a part of one.</summary>
    public static Type? Find(string name) => classes.Value.GetValueOrDefault(name[(name.LastIndexOf('.') + 1)..]) is { } type
        && (!type.IsDefined(typeof(FirstEditionAttribute), inherit: false) || ChannelSetting.Current.FormerScreens.Contains(type.Name)) ? type : null;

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
