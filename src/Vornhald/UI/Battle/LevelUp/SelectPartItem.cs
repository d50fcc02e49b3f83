namespace Vornhald.UI;

/// <summary>What can be chosen from, for a weapon or for none.</summary>
public sealed record PartOffers(WeaponDetail? Weapon, IReadOnlyList<LevelUpOffer> Offers, Action<LevelUpOffer> Pick);

/// <summary>A weapon and the cards offered for it. Holding it down tells all about it.</summary>
public sealed class SelectPartItem : Cell<PartOffers>
{
    const float CardDelay = 0.05f;
    /// <summary>The most offers in one column. More would be too small to read, so a broad window shows them in two.</summary>
    const int InOneColumn = 4;

    EquipmentItem m_EquipmentItem;
    EquipmentDetailPanel m_EquipmentDetailPanel;
    Image m_HelpImage;
    [At("EquipmentItem/PartWells")] RectTransform m_PartWells;
    [At("EquipmentItem/BlessWells")] RectTransform m_BlessWells;
    RichText m_NameRichText;
    RichText m_GoalRichText;
    RectTransform m_UpgradeInfoRectTransform;
    List<UpgradePartItem> cards = [];

    public override void OnInit()
    {
        base.OnInit();
        var (weapon, offers, pick) = Given;
        m_EquipmentDetailPanel.SceneObject.Active = false;
        m_EquipmentDetailPanel.Cards = [.. offers.Select(static offer => offer.Part).OfType<BlessPart>()];
        m_EquipmentItem.SceneObject.Active = weapon != null;
        m_HelpImage.Object.Active = weapon == null;
        if (weapon != null)
            ShowWeapon(weapon);
        else
            ShowFull();
        ShowCards(weapon, offers, pick).Forget();
    }

    /// <summary>The window may become broad while they lie there.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        RectTransform room = m_UpgradeInfoRectTransform;
        LayoutGroup grid = room.Object.Get<LayoutGroup>()!;
        grid.Columns = Given.Offers.Count > InOneColumn ? 2 : 1;
        cards.ForEach(card => card.Write(isSmall: !UiRoot.IsBroad && cards.Count > InOneColumn));
        if (UiRoot.IsBroad || grid.Columns == 1) // the first lesson draws a frame around this, so it is no larger than the cards
        {
            int rows = (Given.Offers.Count + grid.Columns - 1) / grid.Columns;
            room.SizeDelta = new Vector2(grid.Columns, rows) * (grid.CellSize + grid.Spacing) - grid.Spacing;
        }
    }

    async Task ShowCards(WeaponDetail? weapon, IReadOnlyList<LevelUpOffer> offers, Action<LevelUpOffer> pick)
    {
        cards = await UpgradePartItem.Fill(this, m_UpgradeInfoRectTransform, offers);
        for (int i = 0; i < cards.Count; i++)
        {
            cards[i].Appear(i, CardDelay * i);
            if (weapon != null)
                cards[i].ShowEffect(weapon);
        }
        if (GameHost.Current.Stage.Director.LiquorData.IsRandomSelect)
        {
            pick((await new CardDraw(cards).Run(Released)).Given);
            return;
        }
        foreach (UpgradePartItem card in cards)
            card.Button.Click += () => pick(card.Given);
    }

    void ShowWeapon(WeaponDetail weapon)
    {
        m_EquipmentItem.RefreshData(weapon, showDetail: true);
        ShowRoom(m_PartWells, BattleContext.Running.Gains.GetMaxWeaponPartCount(0));
        ShowRoom(m_BlessWells, BattleContext.Running.Gains.GetMaxWeaponBlessCount(0));
        m_NameRichText.Text = Text(weapon.Name);
        m_GoalRichText.Text = EvolutionLabels.Of(weapon);
        m_EquipmentItem.SceneObject.WhileHeld(() => m_EquipmentDetailPanel.Open(weapon), () => m_EquipmentDetailPanel.Close());
    }

    /// <summary>The first night and some drinks leave room for fewer. A lesson draws a frame around the wells, so they are no wider.</summary>
    static void ShowRoom(RectTransform wells, int room)
    {
        SceneObject[] all = [.. wells.Object.Children];
        SceneObject[] closed = all[Math.Clamp(room, 0, all.Length)..];
        foreach (SceneObject well in closed)
            well.Active = false;
        float width = closed.Length * (all[0].Rect().SizeDelta.X + wells.Object.Get<LayoutGroup>()!.Spacing.X);
        wells.SizeDelta -= new Vector2(width, 0);
        wells.AnchoredPosition -= new Vector2(width / 2, 0);
    }

    /// <summary>That may last for the rest of the night: each level says it in other words, and what would make room.</summary>
    void ShowFull()
    {
        const int Words = 3;
        HeroGains gains = BattleContext.Running.Gains;
        m_NameRichText.Text = Ls($"LevelUp.Full.{gains.HelpTaken % Words + 1}");
        bool isForSale = GameHost.Current.Stage.Director.IsEndless && EndlessBossStoreUIForm.SellsHands;
        m_GoalRichText.Text = TextMarks.Highlighted(gains.IsWeaponDue ? Ls("LevelUp.WeaponDue")
            : gains.GetCanEvoWeaponList().Count > 0 ? Ls("LevelUp.EvolutionDue") : isForSale ? Ls("LevelUp.HandForSale") : "");
    }
}

/// <summary>The drink that lets chance choose: a light runs round the cards, slows down and stops at one.</summary>
sealed class CardDraw(IReadOnlyList<UpgradePartItem> cards)
{
    const float Seconds = 3, FastStep = 0.05f, SlowStep = 0.35f;

    public async Task<UpgradePartItem> Run(CancellationToken released)
    {
        int goal = Luck.Dice.Next(cards.Count), place = goal;
        float passed = 0;
        while (cards.Count > 1 && (passed < Seconds || place != goal))
        {
            place = (place + 1) % cards.Count;
            foreach (UpgradePartItem card in cards)
                card.SetHighLight(card == cards[place]);
            float step = FastStep + (SlowStep - FastStep) * Math.Min(1, passed / Seconds);
            await Wait.Seconds(step, released);
            passed += step;
        }
        cards[goal].SetHighLight(true);
        await cards[goal].Transform.Zoom(1.04f, 0.3f, Ease.BackOut);
        return cards[goal];
    }
}
