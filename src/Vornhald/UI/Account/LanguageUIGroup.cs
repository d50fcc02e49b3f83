namespace Vornhald.UI;

/// <summary>The languages that the game speaks, each in its own words.</summary>
public sealed class LanguageUIGroup : UIGroupBase
{
    Button m_ConfirmButton;
    ToggleGroup m_LanguageSettingsGroupToggleGroup;
    [At("Panel/LanguageSettingsGroup/Rows")] RectTransform m_RowsRectTransform;
    readonly Dictionary<Toggle, string> toggles = [];

    public override async void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Click += Confirm;
        foreach (string locale in TextTables.Locales)
        {
            SceneObject made = await UIComponent.Current.Layouts.Create("LanguageSettingsToggle", m_RowsRectTransform.Object, Released);
            made.SetLabel(Languages.LabelOf(locale));
            Toggle toggle = made.Get<Toggle>()!;
            toggle.Group = m_LanguageSettingsGroupToggleGroup;
            toggles[toggle] = locale;
            toggle.SetWithoutNotify(locale == UIComponent.Current.Texts.Locale);
        }
    }

    void Confirm()
    {
        Close();
        if (toggles.FirstOrDefault(static pair => pair.Key.IsOn).Value is not { } locale || locale == UIComponent.Current.Texts.Locale)
            return;
        GameHost.Current.Localization.ChangeLanguage(locale);
    }
}
