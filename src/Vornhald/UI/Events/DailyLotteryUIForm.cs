namespace Vornhald.UI;

/// <summary>
/// The scratch card of the day, and more of them for a price. What it hides is settled before it is touched, so that
/// looking away doesn't change it.
/// </summary>
public sealed class DailyLotteryUIForm : PageUIForm
{
    const float Brush = 62, Enough = 0.65f;
    const int CoinsOfLuck = 3;

    RichText m_TitleTextRichText;
    RichText m_CoinTextRichText;
    RichText m_HintRichText;
    Button m_CardButton;
    RectTransform m_ScratchAreaRectTransform;
    [At("Card/ScratchArea/Layer/Tile_{0}")] Image[] m_Tiles;
    RectTransform m_JumpsRectTransform;
    Template m_JumpingCoinTemplate;
    Button m_AdsButton;

    LotteryType type;
    int scratched;
    bool isFinished = true;

    protected override FormMotion Motion => FormMotion.Default with
    {
        Release = true,
        OpenSound = "event:/UI/Button/Lottery-Open",
        CloseSound = "event:/UI/Button/Lottery-Close",
    };

    static LotteryData Cards => Account.Instance.LotteryData;
    /// <summary>The player has begun another card than that of the day, and not scratched it to the end yet.</summary>
    static bool IsUnlocked => Cards is { CanGetLuckyLottery: false, isOpenedADS: true, m_curAdsLotteryNum: > 0, lastRandomProbBackUp: not null };

    /// <summary>How many cards can be had today besides that of the day.</summary>
    internal static int OthersLeft => Cards.m_curAdsLotteryNum;

    public override void OnInit()
    {
        base.OnInit();
        m_AdsButton.Do(async () =>
        {
            if (Cards.CanGetLuckyLottery)
            {
                ShowCard(LotteryType.Lucky); // a new day has come since, and its first card costs nothing
                return;
            }
            if (!await Videos.Pay(AdPlaceId.ExtraLottery))
                return;
            Cards.isOpenedADS = true;
            ShowCard(LotteryType.ADS);
        });
        PointerListener finger = m_ScratchAreaRectTransform.Object.GetOrAdd<PointerListener>();
        finger.Down += touch => Scratch(touch.Position);
        finger.Dragged += touch => Scratch(touch.Position);
        m_CardButton.Click += Rub;
        if (Cards.CanGetLuckyLottery)
            ShowCard(LotteryType.Lucky);
        else if (IsUnlocked)
            ShowCard(LotteryType.ADS);
        else
            ShowResult(Cards.lastDailyLotteryBackUp?.awardNumber ?? 0);
    }

    void ShowCard(LotteryType card)
    {
        (type, scratched, isFinished) = (card, 0, false);
        Cards.Draw(card, isBought: card == LotteryType.ADS && !Videos.AreShown);
        GameHost.Current.SaveAccount();
        m_TitleTextRichText.Text = Ls(card == LotteryType.Lucky ? "LotteryUI.Lucky" : "LotteryUI.Ads");
        m_HintRichText.Text = Ls("LotteryUI.Scratch");
        m_CoinTextRichText.Text = Cards.lastRandomProbBackUp!.awardNumber.InDigits();
        m_AdsButton.Object.Active = false;
        foreach (Image tile in m_Tiles)
            tile.Enabled = true;
    }

    /// <summary>Who has no finger on it rubs once from side to side with each press of a key, from the top down.</summary>
    void Rub()
    {
        if (Array.Find(m_Tiles, static tile => tile.Enabled) is not { } first)
            return;
        float line = first.Rect.Center.Y - Brush / 2;
        foreach (Image tile in m_Tiles)
            Scratch(tile.Rect.Center with { Y = line });
    }

    void Scratch(Vector2 finger)
    {
        if (isFinished)
            return;
        if (Cards.lastRandomProbBackUp == null)
            ShowCard(LotteryType.Lucky); // a new day has come since, and with it another card
        int before = scratched;
        foreach (Image tile in m_Tiles)
        {
            if (!tile.Enabled || Vector2.DistanceSquared(tile.Rect.Center, finger) > Brush * Brush)
                continue;
            tile.Enabled = false;
            scratched++;
        }
        if (scratched > before)
            Sounds.Play("event:/UI/Button/Lottery-Scratching");
        if (scratched < m_Tiles.Length * Enough)
            return;
        int luck = 4 - (int)Cards.lastRandomProbBackUp!.awardTitleType;
        Sounds.Play($"event:/UI/Effect/LotteryImpact-Lv{luck}");
        for (int coin = 0; coin < luck * luck * CoinsOfLuck; coin++)
            Jump().Forget();
        int coins = Cards.Finish(type);
        GameHost.Current.SaveAccount();
        ShowResult(coins);
    }

    /// <summary>The better the prize, the more coins jump out of the card.</summary>
    async Task Jump()
    {
        const float Height = 900, Reach = 520, Depth = 1500, Seconds = 1.3f, Together = 0.5f;
        SceneObject coin = m_JumpingCoinTemplate.Make(m_JumpsRectTransform.Object);
        float aside = (Luck.Dice.NextSingle() * 2 - 1) * Reach, height = Height * (0.4f + 0.6f * Luck.Dice.NextSingle());
        await Tween.Run(coin, nameof(Jump), 0, 1, Seconds, share =>
            coin.Rect().AnchoredPosition = new Vector2(aside * share, 4 * height * share * (1 - share) - Depth * share * share),
            Ease.Linear, Together * Luck.Dice.NextSingle());
        coin.Destroy();
    }

    void ShowResult(int coins)
    {
        isFinished = true;
        foreach (Image tile in m_Tiles)
            tile.Enabled = false;
        m_TitleTextRichText.Text = Ls(Cards.lastDailyLotteryBackUp?.m_LotteryType == LotteryType.ADS ? "LotteryUI.Ads" : "LotteryUI.Lucky");
        m_CoinTextRichText.Text = coins.InDigits();
        m_HintRichText.Text = Ls("LotteryUI.Won");
        m_AdsButton.Object.Active = OthersLeft > 0;
        if (m_AdsButton.Object.Active)
            Reports.AdExposed(AdPlaceId.ExtraLottery);
        m_AdsButton.ShowPrice(AdPlaceId.ExtraLottery, Ls("LotteryUI.Another", OthersLeft));
    }
}
