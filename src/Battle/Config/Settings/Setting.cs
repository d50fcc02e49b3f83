using System.ComponentModel;
using System.Reflection;

namespace Vornhald.Config;

/// <summary>
/// Makes a property a setting of the player: it is kept with the account as "m_" and its name, and what is said here and
/// behind it (the text or its key in the table "Forms", the range, the value to begin with) is all that its row on the screen needs.
/// A plain [Setting] has no row of its own.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public class SettingAttribute(string text = "") : SavedAttribute
{
    public string Text { get; } = text;
}

/// <summary>A setting that is on or off.</summary>
public sealed class SwitchAttribute(string text) : SettingAttribute(text);

/// <summary>A setting with a few values to choose from.</summary>
public sealed class ChoiceAttribute(string text, params object[] values) : SettingAttribute(text)
{
    public IReadOnlyList<object> Values { get; } = values;

    /// <summary>Numbers stand for themselves. Others have the text "Setting." and their name, or that of their [Description].</summary>
    public static string? TextOf(object value) => value is not Enum ? null
        : value.GetType().GetField($"{value}")!.GetCustomAttribute<DescriptionAttribute>()?.Description ?? $"Setting.{value}";
}

/// <summary>A setting that is a figure between two ends.</summary>
public sealed class SliderAttribute(string text, float least = 0, float most = 1) : SettingAttribute(text)
{
    public float Least { get; } = least;
    public float Most { get; } = most;
    /// <summary>The setting that silences it. Without one the row shows the figure in percent.</summary>
    public string? Mute { get; init; }
}

/// <summary>A setting of somebody: the account, or this computer.</summary>
public sealed class Setting(object owner, PropertyInfo property)
{
    public string Name => property.Name;
    public SettingAttribute Line { get; } = property.GetCustomAttribute<SettingAttribute>()!;
    public object Value { get => property.GetValue(owner)!; set => property.SetValue(owner, value); }

    /// <summary>All settings of an owner, in the order in which they are written.</summary>
    public static IEnumerable<Setting> Of(object owner) => owner.GetType().GetProperties()
        .Where(static property => property.IsDefined(typeof(SettingAttribute))).OrderBy(static property => property.MetadataToken)
        .Select(property => new Setting(owner, property));

    /// <summary>Finds another setting of the same owner.</summary>
    public Setting Beside(string name) => new(owner, property.DeclaringType!.GetProperty(name)!);
}
