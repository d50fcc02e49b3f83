using SkiaSharp;

namespace Vornhald.UI;

/// <summary>Paid for, and not yet open: for a moment the lights round the crate tell how good its things are.</summary>
public sealed class SupplyBoxDrawUIGroup : Cell<(SupplyBoxBaseConfig, IReadOnlyList<DrawnReward>)>
{
    const double Shut = 2.2;

    static readonly SKColor[] lights = [new(0xFFB4D0D0), new(0xFFFFFFFF), new(0xFFFFC23D), new(0xFFFF6FC8)];

    [At("Lottery/Dot_{0}")] Image[] m_Dots;
    [At("Lottery/Dot_{0}/Core")] Image[] m_Cores;
    Image m_CrateImage;
    RichText m_BestRichText;
    Button m_ClickOpenEffectAreaButton;
    [At("")] Animator m_Animator;

    SupplyBoxBaseConfig box = null!;
    IReadOnlyList<DrawnReward> drawn = [];
    bool isOpening;

    public override void OnInit()
    {
        base.OnInit();
        m_ClickOpenEffectAreaButton.Click += () => OpenCrate().Forget();
    }

    /// <summary>Opens the crate. The button isn't busy meanwhile: keys would press what leads out of the page below.</summary>
    async Task OpenCrate()
    {
        if (isOpening)
            return;
        isOpening = true;
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        await m_Animator.Play("Open");
        ((SupplyBoxUIForm)Parent).Reveal(box, drawn);
        Close();
    }

    protected override void OnOpen()
    {
        (box, drawn) = Given;
        isOpening = false;
        foreach (AssetRef picture in drawn.Select(static thing => SupplyBoxShowItemPanelUIGroup.Picture(thing.Drawn)).Where(static icon => icon.IsValid))
            AddDependency(App.Current.Assets.Load<Sprite>(picture)); // drawn before the crate is open
        Bind.Sprite(this, m_CrateImage, new AssetRef(box.IconReference + "@9"), fadeSeconds: 0);
        for (int i = 0; i < m_Dots.Length; i++)
        {
            m_Dots[i].Object.Active = i < drawn.Count;
            if (i >= drawn.Count)
                continue;
            SKColor light = lights[(int)drawn[i].Drawn.GetGachaRewardLevel()];
            (m_Dots[i].Color, m_Cores[i].Color) = (light.WithAlpha(0x30), light);
        }
        m_BestRichText.Object.Active = drawn.Any(static thing => thing.Drawn.GetGachaRewardLevel() >= GachaRewardLevel.Gold);
        m_CrateImage.Rect.Scale = Vector2.One;
        m_CrateImage.Rect.Rotation = 0;
        m_Animator.Play("Arrive").Forget();
        m_ClickOpenEffectAreaButton.PressAfter(Shut, Released).Forget();
    }
}

/// <summary>One thing after the other, as fast as he likes: people in full, all else with its name, and what comes instead of a second one.</summary>
public sealed class SupplyBoxShowItemPanelUIGroup : Cell<(SupplyBoxBaseConfig, IReadOnlyList<DrawnReward>)>
{
    const double Glance = 1.8;

    [At("")] Button m_NextButton;
    RectTransform m_CommonPanelRectTransform;
    RectTransform m_ShowHeroPanelRectTransform;
    [At("ContentPanel/CommonPanel/Bg")] Image m_GlowImage;
    Image m_ItemIconImage;
    [At("ContentPanel/CommonPanel/NameArea/Type")] RichText m_TypeRichText;
    [At("ContentPanel/CommonPanel/NameArea/Name")] RichText m_NameRichText;
    [At("ContentPanel/CommonPanel/Count")] RichText m_CountRichText;
    Figure m_HeroPreviewFigure;
    Image m_WeaponWellImage;
    Image m_WeaponIconImage;
    RichText m_HeroNameRichText;
    RichText m_HeroTypeRichText;
    RichText m_EffectRichText;
    Image m_NewImageImage;
    Image m_ShowRepeatAreaImage;
    Image m_RepetConvertIconImage;
    RichText m_RepetConvertIconNameRichText;
    RichText m_NumRichText;
    RectTransform m_DrawnRectTransform;
    Button m_SkipButton;
    RichText m_HintRichText;

    SupplyBoxBaseConfig box = null!;
    IReadOnlyList<DrawnReward> drawn = [];
    int shown;

    public override void OnInit()
    {
        base.OnInit();
        m_NextButton.Click += () => Show(shown + 1);
        m_SkipButton.Click += End;
    }

    protected override void OnOpen()
    {
        (box, drawn) = Given;
        m_SkipButton.Object.Active = m_NumRichText.Object.Active = drawn.Count > 1;
        Show(0);
    }

    /// <summary>Shows the next thing after a glance. The last one stays until the player presses.</summary>
    async Task GoOn(int place)
    {
        IReadOnlyList<DrawnReward> these = drawn;
        await Wait.Seconds(drawn[place].Drawn is HeroRewardConfig ? 2 * Glance : Glance, Released);
        if (SceneObject.Active && (drawn, shown) == (these, place) && place < drawn.Count - 1)
            Show(place + 1);
    }

    void Show(int place)
    {
        shown = place;
        if (place >= drawn.Count)
        {
            End();
            return;
        }
        (RewardBaseConfig reward, RewardBaseConfig given) = drawn[place];
        Sounds.Play($"event:/UI/BlindBox/Reward-Lv{(int)reward.GetGachaRewardLevel() + 1}");
        m_NumRichText.Text = $"{place + 1}/{drawn.Count}";
        m_HintRichText.Text = UIComponent.Current.Texts.Get("Forms", place < drawn.Count - 1 ? "Boxes.TapNext" : "Reward.Close");
        HeroConfig? hero = reward is HeroRewardConfig person ? Content.Heroes.Find(person.HeroGuid) : null;
        (m_ShowHeroPanelRectTransform.Object.Active, m_CommonPanelRectTransform.Object.Active) = (hero != null, hero == null);
        m_HeroPreviewFigure.Show(default); // while the next picture is drawn, the one before would stand over its name
        Bind.Sprite(this, m_ItemIconImage, default);
        if (hero != null)
            ShowPerson(hero, drawn[place].IsExchanged);
        else
            ShowThing(reward);
        bool isNew = !drawn[place].IsExchanged && (RewardUse.IsGreat(reward) || RewardUse.IsNew(reward, reward.GetCount()));
        m_EffectRichText.Text = isNew ? RewardUse.Of(reward) : "";
        if (isNew)
            RewardUse.Told(reward);
        m_ShowRepeatAreaImage.Object.Active = drawn[place].IsExchanged;
        if (drawn[place].IsExchanged)
        {
            Bind.Sprite(this, m_RepetConvertIconImage, given.GetItemIcon());
            m_RepetConvertIconNameRichText.Text = Ls("Boxes.Instead", ShopOffer.List([given]));
        }
        SupplyBoxDrawnItem.Fill(this, m_DrawnRectTransform, drawn.Where(_ => drawn.Count > 1)
            .Select((thing, number) => (box, number <= place ? thing.Drawn : null))).Forget();
        m_CommonPanelRectTransform.Scale = m_ShowHeroPanelRectTransform.Scale = new Vector2(0.85f);
        m_CommonPanelRectTransform.Zoom(1, 0.3f, Ease.BackOut).Forget();
        m_ShowHeroPanelRectTransform.Zoom(1, 0.3f, Ease.BackOut).Forget();
        GoOn(place).Forget();
    }

    void ShowPerson(HeroConfig hero, bool isKnown)
    {
        m_HeroPreviewFigure.Show(hero.HeroSkinConfigs[0].Poster);
        m_HeroNameRichText.Text = Text(hero.Name);
        m_HeroTypeRichText.Text = Text(hero.TitleName);
        m_NewImageImage.Object.Active = !isKnown;
        WeaponConfig? weapon = Content.Weapons.Find(hero.WeaponParam.Guid);
        m_WeaponWellImage.Object.Active = weapon != null;
        Bind.Sprite(this, m_WeaponIconImage, weapon?.IconReference ?? default);
    }

    internal static AssetRef Picture(RewardBaseConfig reward) =>
        reward.GetItemIcon() is { IsValid: true } icon && !icon.Address.Contains('@') ? new AssetRef(icon + "@6") : reward.GetItemIcon();

    void ShowThing(RewardBaseConfig reward)
    {
        SKColor light = Rarities.Colour(reward.GetRarity());
        m_GlowImage.Color = light.WithAlpha(0x24);
        Bind.Sprite(this, m_ItemIconImage, Picture(reward), fadeSeconds: 0);
        m_TypeRichText.Text = Text(reward.GetItemTypeName());
        m_NameRichText.Text = $"<color=#{(uint)light & 0xFFFFFF:X6}>{reward.GetFullName(UIComponent.Current.Texts)}</color>";
        m_CountRichText.Text = reward.CanAccumulate() ? $"x {reward.GetCount().InDigits()}" : "";
    }

    /// <summary>Ends the reveal. After several things a list of them all comes last.</summary>
    void End()
    {
        if (drawn.Count > 1)
            ((SupplyBoxUIForm)Parent).ShowAll(box, drawn);
        Close();
    }
}

/// <summary>A thing that has come already, or a crate that is still shut.</summary>
public sealed class SupplyBoxDrawnItem : Cell<(SupplyBoxBaseConfig, RewardBaseConfig?)>
{
    [At("")] Image m_FrameImage;
    Image m_IconImage;

    public override void OnInit()
    {
        base.OnInit();
        (SupplyBoxBaseConfig box, RewardBaseConfig? reward) = Given;
        Bind.Sprite(this, m_IconImage, reward?.GetItemIcon() ?? box.IconReference);
        m_FrameImage.Color = Rarities.Colour(reward?.GetRarity() ?? PropRarity.None);
        m_IconImage.Alpha = reward == null ? 0.4f : 1;
    }
}

/// <summary>All that came out, duplicates as what came instead.</summary>
public sealed class SupplyBoxShowAllItemPanelUIGroup : Cell<(SupplyBoxBaseConfig, IReadOnlyList<DrawnReward>)>
{
    Image m_CrateImage;
    ScrollRect m_RewardScrollViewScrollRect;
    Button m_ContinueButton;

    public override void OnInit()
    {
        base.OnInit();
        m_ContinueButton.Click += () => Close();
    }

    protected override void OnOpen()
    {
        (SupplyBoxBaseConfig box, IReadOnlyList<DrawnReward> drawn) = Given;
        Bind.Sprite(this, m_CrateImage, new AssetRef(box.IconReference + "@5"));
        RewardList.Show(this, m_RewardScrollViewScrollRect.Content!, drawn.Select(static thing => thing.Given)).Forget();
    }
}

/// <summary>How good something is, as a colour.</summary>
static class Rarities
{
    public static SKColor Colour(PropRarity rarity) => rarity switch
    {
        PropRarity.Blue => new SKColor(0xFF41ADFD),
        PropRarity.Purple => new SKColor(0xFFB795F0),
        PropRarity.Gold => new SKColor(0xFFFFC23D),
        _ => SKColors.White,
    };
}
