using SkiaSharp;

namespace Vornhald.UI;

/// <summary>The row of a setting: a switch, a choice or a slider, as its line says.</summary>
sealed class SettingRow
{
    static readonly SKColor silent = new(255, 255, 255, 0x60);

    readonly SceneObject row;
    readonly Setting setting;
    readonly Action<string> changed;

    /// <summary>Writes the value into the row.</summary>
    public Action Show { get; }

    /// <param name="kinds">Below it lies a template for each kind of row.</param>
    /// <param name="place">Where the row comes to lie, below those that are there.</param>
    public SettingRow(Setting setting, SceneObject kinds, SceneObject place, Action<string> changed)
    {
        (this.setting, this.changed) = (setting, changed);
        string kind = setting.Line.GetType().Name[..^nameof(Attribute).Length];
        row = kinds.Find(kind)!.Get<Template>()!.Make(place);
        row.Name = setting.Name;
        Write(row.GetAll<RichText>().First().Object, setting.Line.Text);
        Show = setting.Line switch
        {
            SwitchAttribute => Switch(row.Find("Switch")!.Get<Toggle>()!),
            ChoiceAttribute choice => Choice(choice, row.Find("Choices")!),
            SliderAttribute slider => Slider(slider, row.Find("Slider")!.Get<Slider>()!),
            _ => throw new InvalidOperationException($"{setting.Name}: there is no row for a {kind}."),
        };
        Show();
    }

    /// <summary>Why it can't be changed now. Null when it can.</summary>
    public void Refuse(string? reason)
    {
        row.Find("Refusal")!.Active = reason != null;
        row.Find("Refusal/Reason")!.Get<RichText>()!.Text = reason ?? "";
    }

    void Set(object value)
    {
        setting.Value = value;
        changed(setting.Name);
    }

    Action Switch(Toggle toggle)
    {
        toggle.ValueChanged += on => Set(on);
        return () => toggle.SetWithoutNotify((bool)setting.Value);
    }

    Action Choice(ChoiceAttribute choice, SceneObject place)
    {
        SceneObject row = place.Find("Row")!;
        Template template = row.Find("Choice")!.Get<Template>()!;
        var toggles = new List<Toggle>();
        foreach (object value in choice.Values)
        {
            SceneObject made = template.Make(row);
            made.Name = $"{value}";
            if (ChoiceAttribute.TextOf(value) is { } text)
                Write(made.Find("Label")!, text);
            else
                made.SetLabel($"{value}");
            Toggle toggle = made.Get<Toggle>()!;
            toggle.Group = place.Get<ToggleGroup>();
            toggles.Add(toggle);
        }
        return Options.Bind(toggles, choice.Values, () => setting.Value, Set);
    }

    Action Slider(SliderAttribute range, Slider slider)
    {
        RichText figure = row.Find("Value")!.Get<RichText>()!;
        Button sound = row.Find("Sound")!.Get<Button>()!;
        Image icon = row.Find("Sound/Icon")!.Get<Image>()!;
        Setting? mute = range.Mute == null ? null : setting.Beside(range.Mute);
        float curve = mute == null ? 1 : 2; // half as far is half as loud to the ear, which takes a quarter
        figure.Object.Active = mute == null;
        sound.Object.Active = mute != null;
        sound.Click += () =>
        {
            mute!.Value = !(bool)mute.Value;
            ShowAll();
        };
        slider.ValueChanged += share =>
        {
            Set(range.Least + MathF.Pow(share, curve) * (range.Most - range.Least));
            ShowAll();
        };
        return ShowAll;

        void ShowAll()
        {
            float value = (float)setting.Value;
            slider.SetWithoutNotify(MathF.Pow((value - range.Least) / (range.Most - range.Least), 1 / curve));
            figure.Text = (value * 100).Written("F0");
            bool isSilent = mute?.Value is true;
            (icon.Grey, icon.Color) = (isSilent ? 1 : 0, isSilent ? silent : SKColors.White);
        }
    }

    /// <summary>A text that follows the language.</summary>
    static void Write(SceneObject label, string key)
    {
        RichText text = label.Get<RichText>()!;
        (text.TextKey, text.Text) = (key, UIComponent.Current.Texts.Get("Forms", key));
    }
}
