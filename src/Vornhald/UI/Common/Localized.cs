namespace Vornhald.UI;

/// <summary>Values by name, as layouts write them: "zh-Hans:40,zh-Hant:38".</summary>
static class LocaleTable
{
    public static void Read(string written, Action<string, string> add)
    {
        foreach (string entry in written.Split(','))
        {
            int cut = entry.IndexOf(':');
            add(entry[..cut], entry[(cut + 1)..]);
        }
    }
}

/// <summary>Something of a widget that differs between languages. What isn't named is as the layout has it.</summary>
public abstract class LocalizedPart : Component
{
    readonly TextTables texts = UIComponent.Current.Texts;
    readonly Dictionary<string, string> values = [];

    protected static void Add<T>(SceneObject widget, string written) where T : LocalizedPart, new()
    {
        T part = widget.GetOrAdd<T>();
        LocaleTable.Read(written, (locale, value) => part.values[locale] = value);
        part.DoLocalize();
        part.texts.Changed += part.DoLocalize;
    }

    void DoLocalize()
    {
        if (Object.IsAlive())
            Apply(values.GetValueOrDefault(texts.Locale));
    }

    protected abstract void Apply(string? value);

    protected override void OnDestroy() => texts.Changed -= DoLocalize;
}

/// <summary>A text with a size of its own in some languages: "sizes=zh-Hans:40".</summary>
public sealed class LocalizedText : LocalizedPart
{
    float? original;

    public static void Add(SceneObject widget, string written) => Add<LocalizedText>(widget, written);

    protected override void Apply(string? value)
    {
        RichText text = Object.Get<RichText>()!;
        original ??= text.FontSize;
        text.FontSize = value == null ? original.Value : float.Parse(value, System.Globalization.CultureInfo.InvariantCulture);
    }
}

/// <summary>A picture of its own in some languages: "pictures=zh-Hans:icons/language-zh".</summary>
public sealed class LocalizedImage : LocalizedPart
{
    Sprite? original;

    public static void Add(SceneObject widget, string written) => Add<LocalizedImage>(widget, written);

    protected override async void Apply(string? value)
    {
        Image image = Object.Get<Image>()!;
        original ??= image.Sprite;
        image.Sprite = value == null ? original : await App.Current.Assets.Load<Sprite>(value.StartsWith('/') ? value[1..] : $"ui/{value}").Loaded;
    }
}
