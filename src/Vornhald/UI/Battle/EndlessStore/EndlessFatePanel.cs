namespace Vornhald.UI;

/// <summary>The hand that fate has dealt. Who doesn't like it may pay for another, but only one is taken, and for good.</summary>
public sealed class FateTable
{
    public const int Hands = 3;

    public List<FateCardEntryConfig> Hand { get; private set; } = [];
    /// <summary>The number of the hand that was dealt, from 1.</summary>
    public int Dealt { get; private set; }
    public bool IsTaken { get; private set; }

    public FateTable() => Deal();

    public void Deal()
    {
        BattleContext battle = BattleContext.Current!;
        Hand = Database.Get<FateCardDatabase>().DrawHand(ref battle.World.Random, battle.Services.EnemySpawn.EndlessLoopRound);
        Dealt++;
    }

    public void Take()
    {
        IsTaken = true;
        BattleContext.Current!.Get<EndlessFate>().TakeCards(BattleContext.Current, Hand);
    }
}

/// <summary>Shows the hand, takes it, or has another one dealt for coins.</summary>
public sealed class EndlessFatePanelUIGroup : WindowUIGroup<StoreEndlessItem>
{
    [At("Window/FateCard/Index")] RichText m_IndexRichText;
    [At("Window/FateCard/CardNum")] RichText m_CardNumRichText;
    [At("Window/FateCard/Main")] Image m_MainImage;
    [At("Window/EffectList")] RichText m_EffectListRichText;
    [At("Window/GetCard")] Button m_GetCardButton;
    [At("Window/NextCard")] Button m_NextCardButton;

    StoreEndlessItem item = null!;

    static HeroGains Gains => BattleContext.Current!.Gains;
    static int Price => Database.Get<EndlessSellItemDatabase>().FateCardPrice;
    FateTable Table => item.Offer.Table!;

    public override void OnInit()
    {
        base.OnInit();
        m_GetCardButton.Do(async () =>
        {
            if (Table.IsTaken)
                return;
            Sounds.Play("event:/UI/Effect/FatecardAni");
            Table.Take();
            item.Sell();
            await Leave();
        });
        m_NextCardButton.Do(async () =>
        {
            if (Table.IsTaken || Table.Dealt >= FateTable.Hands || Gains.Coin < Price)
                return;
            Gains.ModifyCoinWithOutAddition(-Price);
            Table.Deal();
            Sounds.Play("event:/UI/Effect/FatecardAni");
            Refresh();
            await Wait.Seconds(UiPointer.Glance, Released); // nobody pays for another one before he has seen this
        });
    }

    protected override void OnOpen()
    {
        item = Given;
        Refresh();
    }

    void Refresh()
    {
        m_IndexRichText.Text = $"{Table.Dealt}/{FateTable.Hands}";
        FateCardEntryConfig strongest = Table.Hand.MaxBy(static card => Math.Abs(card.PointNum))!; // good or bad, it names the hand
        m_CardNumRichText.Text = Labels.IntToRoman(Math.Abs(strongest.PointNum));
        Bind.Sprite(this, m_MainImage, strongest.IsPositive ? "ui/icons/luck" : "ui/icons/skull");
        m_EffectListRichText.Text = string.Join("\n", Table.Hand.Select(static card => card.IsPositive
            ? $"<color=#8FD6C8>+ {Text(card.Desc)}</color>" : $"<color=#FF9F8C>- {Text(card.Desc)}</color>"));
        m_NextCardButton.Object.Active = Table.Dealt < FateTable.Hands;
        m_NextCardButton.Object.SetLabel(Ls("EndLessBossStore.NextHand", Price.InDigits()));
        m_NextCardButton.Interactable = Gains.Coin >= Price;
    }
}
