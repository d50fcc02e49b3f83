namespace Vornhald.UI;

/// <summary>The calendar of the month: each day that the player comes pays the next of its rewards.</summary>
public sealed class MonthlySignInUIForm : CalendarUIForm
{
    ScrollRect m_ScrollViewScrollRect;
    RichText m_CountRichText;

    static List<MonthlySignInConfig> Days
    {
        get
        {
            DateTime now = TrustedClock.Now.AddHours(-Account.ResetHour); // the last night of a month belongs to it
            return [.. Database.Get<MonthlySignInDataBase>().Values.Take(DateTime.DaysInMonth(now.Year, now.Month))];
        }
    }

    protected override void Refresh()
    {
        List<MonthlySignInConfig> days = Days;
        m_CountRichText.Text = Ls("SignIn.Count", Calendar.MonthlySignInNum, days.Count);
        MonthlySignInItem.Fill(this, m_ScrollViewScrollRect.Content!, days.Select(static (config, day) => (day, config))).Forget();
    }

    protected override bool IsDue => Due.Count > 0;
    protected override IReadOnlyList<RewardBaseConfig> PayToday() => Claim.Pay(Due, Sign, popup: false);

    /// <summary>What today still has to give.</summary>
    internal static IReadOnlyList<RewardBaseConfig> Due =>
        Calendar.CanMonthlySignIn && Calendar.MonthlySignInNum < Days.Count ? Days[Calendar.MonthlySignInNum].MonthlySigninReward : [];

    /// <summary>Notes that the gift of the day has been given.</summary>
    internal static void Sign()
    {
        if (!Calendar.CanMonthlySignIn)
            return;
        Calendar.CanMonthlySignIn = false;
        Calendar.MonthlySignInNum++;
        Account.Instance.AddTaskProgress("LoginGame", 1);
    }
}

/// <summary>One day of the month.</summary>
public sealed class MonthlySignInItem : Cell<(int, MonthlySignInConfig)>
{
    RichText m_DayNumRichText;
    RewardItem m_RewardItem;
    RectTransform m_AwardedRectTransform;
    RectTransform m_SpecialGetRectTransform;
    RectTransform m_TodayRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        (int day, MonthlySignInConfig config) = Given;
        SignInData calendar = Account.Instance.SignInData;
        m_DayNumRichText.Text = (day + 1).InDigits();
        m_RewardItem.ShowReward(config.MonthlySigninReward.FirstOrDefault());
        m_RewardItem.HideName();
        bool isPast = day < calendar.MonthlySignInNum;
        if (isPast)
            m_RewardItem.MaskReward();
        m_AwardedRectTransform.Object.Active = isPast;
        m_SpecialGetRectTransform.Object.Active = config.IsSpecialGift;
        m_TodayRectTransform.Object.Active = calendar.CanMonthlySignIn && day == calendar.MonthlySignInNum;
    }
}
