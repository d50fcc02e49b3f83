namespace Vornhald.UI;

/// <summary>
/// Now and then something is left over, and better things the farther the player has come. He simply gets it; where videos are
/// shown, it is offered for one at the edge of the hall.
/// </summary>
public sealed class SideTips : UIGroupBase
{
    const float InX = -18, OutX = 260, SlideSeconds = 0.5f, FirstAfter = 10, Pause = 180, Stays = 30, NewSetAfter = 300;
    const int Set = 3, FirstNight = 3;
    /// <summary>The numbers of levels of house rules that lead to the next offer.</summary>
    static readonly int[] bands = [8, 13, 19];
    /// <summary>Whoever comes from there may lack something, and is offered it first.</summary>
    static readonly Dictionary<Type, AdPlaceId> needs = new()
    {
        [typeof(OverseasHeroManageUIForm)] = AdPlaceId.RightAdTips_HeroExp, [typeof(PetUIForm)] = AdPlaceId.RightAdTips_PetExp,
        [typeof(OrnamentManageUIForm)] = AdPlaceId.RightAdTips_Stamp, [typeof(WeaponWorkingUIForm)] = AdPlaceId.RightAdTips_Stamp,
        [typeof(GlobalEnhancementOverSeaUIForm)] = AdPlaceId.RightAdTips_CubicCrystal, [typeof(AirDropUIForm)] = AdPlaceId.RightAdTips_AirDropBox,
    };

    Button m_OfferButton;
    Image m_IconImage;
    RichText m_CountDownRichText;

    RightAdTipConfig? shown;
    AdPlaceId? lacking;
    /// <summary>Once is enough, until he has been away for a while.</summary>
    readonly HashSet<AdPlaceId> answered = [];
    float untilNext = FirstAfter, away, left;
    Shown shownSeconds;

    public int Taken { get; internal set; }

    static AdsData Today => Account.Instance.AdsData;
    static List<RightAdTipConfig> All => Database.Get<RightAdTipsDatabase>().Values;

    public override void OnInit()
    {
        base.OnInit();
        Slide(isIn: false, 0);
        m_OfferButton.Click += () =>
        {
            if (shown is not { } offer)
                return;
            Hide();
            RightAdTipUIForm.Open(offer);
        };
    }

    internal static RewardAndWeightAdapter OfferOf(RightAdTipConfig tip)
    {
        int levels = Account.Instance.GlobalEnhancementLevel;
        return levels <= bands[0] ? tip.Level1 : levels <= bands[1] ? tip.Level2 : levels <= bands[2] ? tip.Level3 : tip.Level4;
    }

    internal static bool CanTake(RightAdTipConfig tip) => Today.RightAdTipCounterDic.GetValueOrDefault(tip.Guid) < tip.MaxGetCount;

    /// <summary>Who has little of something is offered it more often, and nobody what he can't use yet.</summary>
    static int WeightOf(RightAdTipConfig tip)
    {
        if (needs.Any(need => need.Value == tip.AdPlaceId && !Openings.IsOpen(need.Key.Name)))
            return 0;
        RewardAndWeightAdapter offer = OfferOf(tip);
        long owned = offer.Reward switch
        {
            CoinRewardConfig => Account.Instance.Coin.Value,
            BindDiamondRewardConfig => Account.Instance.BindDiamond.Value,
            MaterialRewardConfig thing => Account.Instance.MaterialPackData.GetMaterialCount(thing.MaterialGuid),
            _ => 0,
        };
        return offer.Reward == null || !CanTake(tip) ? 0
            : tip.Weight + offer.WeightAdapter.Where(step => owned <= step.Threshold).Select(static step => step.Weight).FirstOrDefault();
    }

    /// <summary>Nobody is offered anything in a battle, on his first evenings, or while he does something else.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        if (shown != null)
        {
            if (shownSeconds.Changes((int)left))
                m_CountDownRichText.Text = ((int)left).InDigits();
            if ((left -= Time.UnscaledDelta) <= 0 || UIComponent.Current.Top is not HallUIForm)
                Hide();
            return;
        }
        if (UIComponent.Current.Top is not HallUIForm || HallScene.Nights < FirstNight)
        {
            if (UIComponent.Current.Top is { } visited && needs.TryGetValue(visited.GetType(), out AdPlaceId place))
                lacking = place;
            if ((away += Time.UnscaledDelta) > NewSetAfter)
            {
                (Taken, untilNext) = (0, FirstAfter);
                answered.Clear();
            }
            return;
        }
        away = 0;
        if (!Videos.AreShown)
        {
            if (Taken < Set && (untilNext -= Time.UnscaledDelta) <= 0 && !TopTips.HasNews)
                Give(Weighted.Pick(All, WeightOf));
            return;
        }
        RightAdTipConfig? help = lacking is { } need && answered.Add(need) ? All.Find(tip => tip.AdPlaceId == need && CanTake(tip)) : null;
        lacking = null;
        if (help != null)
            Show(help);
        else if (Taken < Set && (untilNext -= Time.UnscaledDelta) <= 0)
            Show(Weighted.Pick(All, WeightOf));
    }

    void Give(RightAdTipConfig? tip)
    {
        untilNext = Pause;
        if (tip == null)
            return;
        Taken++;
        Claim.Take([OfferOf(tip).Reward!], () => Today.AddRightAdTipCount(tip.Guid), "Side.LeftOver");
    }

    void Show(RightAdTipConfig? tip)
    {
        untilNext = Pause;
        if (tip == null)
            return;
        (shown, left) = (tip, Stays);
        Bind.Sprite(this, m_IconImage, OfferOf(tip).Reward!.GetItemIcon());
        Reports.AdExposed(tip.AdPlaceId);
        Slide(isIn: true);
    }

    void Hide()
    {
        shown = null;
        untilNext = Pause;
        Slide(isIn: false);
    }

    void Slide(bool isIn, float seconds = SlideSeconds) => m_OfferButton.Rect.Slide(isIn ? InX : OutX, isIn, seconds).Forget();
}

/// <summary>What is offered, and a button to take it.</summary>
public sealed class RightAdTipUIForm : BaseUIForm<RightAdTipConfig>
{
    RewardItem m_RewardItem;
    Button m_ExitButton;
    Button m_TakeButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        RightAdTipConfig tip = Given;
        if (SideTips.OfferOf(tip).Reward is not { } reward)
            return;
        m_RewardItem.ShowReward(reward);
        m_ExitButton.Do(Close);
        m_TakeButton.ShowPrice(tip.AdPlaceId, Ls("Side.Take"));
        m_TakeButton.Do(async () =>
        {
            if (!SideTips.CanTake(tip) || !await Videos.Watch(tip.AdPlaceId))
                return;
            IReadOnlyList<RewardBaseConfig> given = Claim.Pay([reward], () => Account.Instance.AdsData.AddRightAdTipCount(tip.Guid), popup: false);
            await Close();
            Payout.Show([.. given]);
            (await UIComponent.Current.Overlay<SideTips>()).Taken++;
        });
    }
}
