namespace Vornhald.UI;

/// <summary>
/// The calendar of the first seven days. A day pays along with that of the month, so that one gift waits for the player and
/// not two; a second column can be bought.
/// </summary>
public sealed class DaysSignInOverSeaUIForm : CalendarUIForm
{
    ScrollRect m_ScrollViewScrollRect;
    Button m_PayButton;

    static DaysSignInOverSeaDatabase Days => Database.Get<DaysSignInOverSeaDatabase>();
    static bool HasBoth => Account.Instance.NoviceSupportReward;

    public override void OnInit()
    {
        base.OnInit();
        m_PayButton.Do(static () => GameHost.Current.Purchases!.Buy(Days.StoreId));
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, Refresh);
    }

    protected override void Refresh()
    {
        m_PayButton.Object.Active = !HasBoth;
        m_PayButton.ShowPrice(Ls("SignIn.Buy", GameHost.Current.Purchases?.PriceOf(Days.StoreId) ?? ""), static () => Purchases.CanAfford(Days.StoreId));
        DaysSignInOverSeaItem.Fill(this, m_ScrollViewScrollRect.Content!,
            Enumerable.Range(0, Days.Values.Count).Select(static day => (day, Days.Values[day]))).Forget();
    }

    internal static bool IsDueToday => Calendar.CanSignIn && Calendar.CurSignNum < Days.Values.Count;
    protected override bool IsDue => IsDueToday;

    protected override IReadOnlyList<RewardBaseConfig> PayToday() => PayDay();

    internal static IReadOnlyList<RewardBaseConfig> PayDay()
    {
        int day = Calendar.CurSignNum;
        return Claim.Pay([Days.Values[day].SignInConfigFree, .. HasBoth ? SecondColumn(day, day) : [], .. MonthlySignInUIForm.Due], () =>
        {
            Calendar.CanSignIn = false;
            Calendar.CurSignNum++;
            if (HasBoth)
                NoteSecondColumn();
            MonthlySignInUIForm.Sign();
        }, popup: false);
    }

    /// <summary>What these days still owe to those who bought the second column.</summary>
    public static IEnumerable<RewardBaseConfig> SecondColumn(int from, int to) => Days.Values.Take(to + 1).Skip(from)
        .Where((_, day) => Calendar.PaidRewardReceived[from + day]).Select(static day => day.SignInConfigPaid).OfType<RewardBaseConfig>();

    /// <summary>All days so far have paid it.</summary>
    internal static void NoteSecondColumn()
    {
        for (int day = 0; day < Calendar.CurSignNum; day++)
            Calendar.PaidRewardReceived[day] = false;
    }
}

/// <summary>One of the first days.</summary>
public sealed class DaysSignInOverSeaItem : Cell<(int, DaysSignInOverSeaConfig)>
{
    RichText m_WhichDayRichText;
    [At("Free")] RewardItem m_FreeReward;
    [At("Paid")] RewardItem m_PaidReward;
    RectTransform m_AwardIconFreeRectTransform;
    RectTransform m_AwardIconPaidRectTransform;
    RectTransform m_TodayRectTransform;
    RectTransform m_SpecialFreeRectTransform;
    RectTransform m_SpecialPaidRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        (int day, DaysSignInOverSeaConfig config) = Given;
        Account account = Account.Instance;
        bool isPast = day < account.SignInData.CurSignNum;
        bool isPaid = account.NoviceSupportReward && !account.SignInData.PaidRewardReceived[day];
        m_WhichDayRichText.Text = Ls("WhichDay", day + 1);
        m_FreeReward.ShowReward(config.SignInConfigFree);
        m_PaidReward.ShowReward(config.SignInConfigPaid);
        m_FreeReward.HideName();
        m_PaidReward.HideName();
        if (isPast)
            m_FreeReward.MaskReward();
        if (isPaid || !account.NoviceSupportReward)
            m_PaidReward.MaskReward();
        m_AwardIconFreeRectTransform.Object.Active = isPast;
        m_AwardIconPaidRectTransform.Object.Active = isPaid;
        m_SpecialFreeRectTransform.Object.Active = config.IsImportantFreeReward;
        m_SpecialPaidRectTransform.Object.Active = config.IsImportantPaidReward;
        m_TodayRectTransform.Object.Active = account.SignInData.CanSignIn && day == account.SignInData.CurSignNum;
    }
}
