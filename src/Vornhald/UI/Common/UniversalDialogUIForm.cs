namespace Vornhald.UI;

/// <summary>The game's one message box. <see cref="UniversalDialogData"/> opens it.</summary>
public sealed class UniversalDialogUIForm : BaseUIForm<UniversalDialogData>
{
    const float AboveSubLabel = 16;
    /// <summary>A press that was meant for what lay there before is no answer.</summary>
    const float SeenAfter = 0.3f;

    IconContentUIGroup m_IconContent;
    [At("Background/Content")] RichText m_ContentRichText;
    [At("Background/TitleContent/Title")] RichText m_TitleRichText;
    RectTransform m_ButtonGroupRectTransform;
    [At("Template/Button")] Template m_ButtonTemplate;
    [At("Template/SecondButton")] Template m_SecondButtonTemplate;
    [At("Template/CancelButton")] Template m_CancelButtonTemplate;
    [At("Template/WarningButton")] Template m_WarningButtonTemplate;
    Button m_AdButtonButton;
    RichText m_AdsLabelRichText;
    RectTransform m_WarningRectTransform;

    protected override FormMotion Motion => FormMotion.Default with { LetsThrough = false };

    bool hasMainButton, isAnswered;
    SceneObject? only;
    int lowestOrder;

    public override void OnOpen()
    {
        base.OnOpen();
        UniversalDialogData data = Given;
        m_TitleRichText.Text = data.Title;
        if (data.Thing != null)
            m_IconContent.Open(data.Thing);
        m_ContentRichText.Text = data.Content ?? "";
        m_ContentRichText.Object.Active = !string.IsNullOrEmpty(data.Content);
        Listen().Forget();
    }

    async Task Listen()
    {
        CanvasGroup group = SceneObject.Get<CanvasGroup>()!;
        group.Interactable = false;
        await Wait.Seconds(SeenAfter, Released);
        group.Interactable = !isAnswered;
    }

    public void AddBtn(string label, Action? onClick, string? subLabel, bool interactable)
    {
        Button button = Add(hasMainButton ? m_SecondButtonTemplate : m_ButtonTemplate, label);
        hasMainButton = true;
        button.Object.Find("SubLabel")!.Get<RichText>()!.Text = subLabel ?? "";
        if (!string.IsNullOrEmpty(subLabel))
            button.Object.Find("Label")!.Rect().AnchoredPosition += new Vector2(0, AboveSubLabel);
        button.Interactable = interactable;
        button.Click += () => Answer(null, onClick);
    }

    public void AddCancelBtn(Action? onClick, bool isMain)
    {
        Button button = Add(isMain ? m_ButtonTemplate : m_CancelButtonTemplate, Ls("Cancel"));
        hasMainButton |= isMain;
        (only, button.Object.Tag) = (null, "back");
        button.Click += () => Answer(onClick, null);
    }

    public async void AddWarningButton(string label, Action? onClick, float countDown)
    {
        m_WarningRectTransform.Object.Active = true;
        Button button = Add(m_WarningButtonTemplate, label);
        button.Click += () => Answer(onClick, null);
        RichText text = button.Object.Find("Label")!.Get<RichText>()!;
        button.Interactable = countDown <= 0;
        for (float left = countDown; left > 0; left -= Time.UnscaledDelta)
        {
            text.Text = $"{label} ({left:F0})";
            await Wait.Frame();
            if (!button.IsAlive())
                return;
        }
        text.Text = label;
        button.Interactable = !isAnswered;
    }

    public void SetAdButton(string label, Action? onClick, bool showAdIcon)
    {
        m_AdsLabelRichText.Text = label;
        m_AdButtonButton.Interactable = true;
        m_AdButtonButton.ClearClicks();
        m_AdButtonButton.Click += () => Answer(onClick, null);
        m_AdButtonButton.Object.Find("Icon")!.Active = showAdIcon && Videos.AreShown;
        m_AdButtonButton.Object.Active = true;
    }

    Button Add(Template template, string label)
    {
        SceneObject made = template.Make(m_ButtonGroupRectTransform.Object);
        made.SetLabel(label);
        // Escape cancels; where there is only one answer, it gives that.
        only?.Tag = "";
        only = m_ButtonGroupRectTransform.Object.Children.Count == 1 && template != m_CancelButtonTemplate ? made : null;
        only?.Tag = "back";
        return made.Get<Button>()!;
    }

    public void SetOrderLayer(int order)
    {
        lowestOrder = order * 100;
        SortOrderChange(order);
    }

    protected override void OnSortOrderChanged(int sortOrder) => Canvas.SortingOrder = Math.Max(sortOrder, lowestOrder);

    /// <summary>The first answer counts, and no other can be given while the dialog goes.</summary>
    async void Answer(Action? before, Action? after)
    {
        if (isAnswered)
            return;
        isAnswered = true;
        foreach (Button button in SceneObject.GetAll<Button>())
            button.Interactable = false;
        Guard.Each(before, App.Current.Log);
        await Close();
        Guard.Each(after, App.Current.Log);
    }

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        m_ContentRichText.Text = "";
        m_IconContent.Reset();
        m_IconContent.Close();
        m_AdButtonButton.Object.Active = false;
        m_WarningRectTransform.Object.Active = false;
        foreach (SceneObject button in m_ButtonGroupRectTransform.Object.Children.ToArray())
            button.Destroy();
        (hasMainButton, isAnswered, lowestOrder) = (false, false, 0);
        UIComponent.Current.Dialogs.Closed().Forget();
    }
}

/// <summary>What a dialog may describe.</summary>
public sealed record DialogThing(AssetRef Icon, LocalizedString Name, LocalizedString Desc)
{
    public static DialogThing Of(WeaponConfig weapon) => new(weapon.IconReference, weapon.Name, weapon.WeaponLogicVariable?.Desc ?? default);
    public static DialogThing Of(PartConfig part) => new(part.IconReference.IsValid ? part.IconReference : "ui/icons/part", part.Name, part.Desc);
    public static DialogThing Of(HeroConfig hero) => new(hero.HeroSkinConfigs[0].Portrait, hero.Name,
        hero.HeroSkinConfigs[0].Desc.IsEmpty ? hero.AttributeText : hero.HeroSkinConfigs[0].Desc);
}

/// <summary>The picture, name and description of a thing.</summary>
public sealed class IconContentUIGroup : Cell<DialogThing>
{
    RichText m_NameRichText;
    Image m_IconImage;
    RichText m_DescRichText;

    protected override void OnOpen()
    {
        Bind.Sprite(this, m_IconImage, Given.Icon);
        m_NameRichText.Text = Text(Given.Name);
        m_DescRichText.Text = TextMarks.RemoveHighlight(Text(Given.Desc));
    }

    public void Reset()
    {
        m_NameRichText.Text = m_DescRichText.Text = "";
        m_IconImage.Sprite = null;
    }
}
