namespace Vornhald.UI;

/// <summary>A part, a blessing, or help for a hero whose weapons are full, and what happens when he takes it.</summary>
public sealed record LevelUpOffer(PartBase? Part, FullLevelItemConfig? Help, Func<Task> Take);

/// <summary>The card of an offer.</summary>
public sealed class UpgradePartItem : Cell<LevelUpOffer>
{
    /// <summary>The place of the first offer that is an extra of the fanatic mode.</summary>
    const int FirstExtra = 4;

    [At("")] Button m_UpgradePartItemButton;
    RichText m_NameRichText;
    RichText m_PartDescRichText;
    RichText m_KindRichText;
    Image m_IconImage;
    [At("Frame")] Image m_FrameImage;
    [At("Border")] SceneObject m_Border;
    [At("Chosen")] Image m_ChosenImage;
    [At("SuperWeaponConflict")] SceneObject m_SuperWeaponConflict;

    float usualLetters;

    public Button Button => m_UpgradePartItemButton;

    public override void OnInit()
    {
        base.OnInit();
        SetHighLight(false);
        usualLetters = m_PartDescRichText.FontSize;
        switch (Given.Part)
        {
            case BlessPart bless:
                Show(bless.Name, Text(bless.Desc), "LevelUp.Blessing", Icon(bless), "ui/parts/reward-white");
                m_FrameImage.Color = bless.Type.Color();
                break;
            case WeaponPart part:
                Show(part.Name, Text(part.Desc), "LevelUp.Part", Icon(part), Frame(part.PartConfig.PartRarity));
                ShowConflicts(m_SuperWeaponConflict, part.PartConfig);
                break;
        }
        if (Given.Help is { } help)
            Show(help.Name, Text(help.Desc, ("CoinCount", Coins(help))), "LevelUp.Help", help.IconReference, "ui/parts/reward-gold");
    }

    /// <summary>A card that is drawn smaller, because there are many, has larger letters in its place.</summary>
    public void Write(bool isSmall) => m_PartDescRichText.FontSize = isSmall ? usualLetters * 1.2f : usualLetters;

    /// <summary>What it does for this very weapon: a number before and after, or the way to its evolution.</summary>
    public void ShowEffect(WeaponDetail weapon)
    {
        ShowLoss(m_SuperWeaponConflict, weapon, Given.Part switch
        {
            BlessPart card => EvolutionLabels.Loss(weapon, card),
            WeaponPart card => EvolutionLabels.Loss(weapon, card.PartConfig),
            _ => "",
        });
        if (Given.Part is BlessPart bless)
            m_PartDescRichText.Text += "\n" + EvolutionLabels.Of(weapon, bless);
        else if (Given.Part is WeaponPart part && BattleContext.Running.Gains.Preview(weapon, part.PartConfig) is var (stat, before, after))
        {
            string form = before < 10 ? "0.##" : "0";
            string change = $"{before.Written(form)}\u00A0→\u00A0{after.Written(form)}";
            m_PartDescRichText.Text += " " + TextMarks.Highlighted(stat == StatType.ColdDown ? Ls("AirDrop.Seconds", change).Replace(' ', '\u00A0') : change);
        }
        if (m_SuperWeaponConflict.Active)
            StayAbove(m_SuperWeaponConflict.Rect());
    }

    /// <summary>Many words become smaller instead of running into what it doesn't go with.</summary>
    void StayAbove(RectTransform marks)
    {
        RectTransform words = m_PartDescRichText.Rect;
        words.OffsetMin = words.OffsetMin with { Y = marks.OffsetMax.Y };
    }

    /// <summary>The evolutions in which the part is of no use.</summary>
    public static void ShowConflicts(SceneObject marks, PartConfig? part)
    {
        marks.Active = part is { NotApplicableWeaponEvoTypes.Count: > 0 };
        (marks.Find("NotWith")!.Active, marks.Find("Loss")!.Active) = (true, false);
        foreach (WeaponEvoType type in Enum.GetValues<WeaponEvoType>())
            marks.Find(type.ToString())!.Active = part?.NotApplicableWeaponEvoTypes.Contains(type) == true;
    }

    /// <summary>Shows, in place of the colours, what doesn't go with what the weapon has. Colours that it can no longer take go, too.</summary>
    public static void ShowLoss(SceneObject marks, WeaponDetail weapon, string loss)
    {
        if (loss == "")
        {
            marks.Active &= BattleContext.Running.Gains.GetEvolutionGoal(weapon) is { IsSettled: false };
            return;
        }
        foreach (SceneObject mark in marks.Children)
            mark.Active = mark.Name == "Loss";
        marks.Find("Loss")!.Get<RichText>()!.Text = loss;
        marks.Active = true;
    }

    public static AssetRef Icon(PartBase part) => part.IconReference.IsValid ? part.IconReference : "ui/icons/part";

    static AssetRef Frame(PartRarity rarity) => "ui/parts/reward-" + rarity switch
    {
        PartRarity.Rare => "blue",
        PartRarity.Epic => "purple",
        PartRarity.Legend => "gold",
        _ => "white",
    };

    static int Coins(FullLevelItemConfig reward) => (int)(reward.FullLevelEffects.OfType<AddCoin>().Sum(static effect => effect.Coin)
        * (1 + BattleContext.Current!.Gains.GetCoinAddition()));

    void Show(LocalizedString name, string text, string kind, AssetRef icon, AssetRef frame)
    {
        m_NameRichText.Text = Text(name);
        m_PartDescRichText.Text = TextMarks.RemoveHighlight(text);
        m_KindRichText.Text = Ls(kind);
        Bind.Sprite(this, m_IconImage, icon);
        Bind.Sprite(this, m_FrameImage, frame, fadeSeconds: 0);
    }

    /// <summary>Comes up a moment after the card above.</summary>
    public void Appear(int index, float delay)
    {
        if (Given.Help is { } help) // the stronger ones stand in the place of others
            index = Database.Get<FullLevelItemDatabase>().Values.IndexOf(help);
        m_Border.Active = index >= FirstExtra;
        m_Border.Find("Number")!.Get<RichText>()!.Text = $"+{index - FirstExtra + 1}";
        CanvasGroup group = SceneObject.GetOrAdd<CanvasGroup>();
        group.Alpha = 0;
        group.Fade(1, 0.2f, delay: delay).Forget();
        Transform.Scale = new Vector2(0.86f);
        Transform.Zoom(1, 0.3f, Ease.BackOut, delay).Forget();
    }

    public void SetHighLight(bool isLit) => m_ChosenImage.Object.Active = isLit;
}
