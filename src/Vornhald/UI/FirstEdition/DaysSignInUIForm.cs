namespace Vornhald.UI;

/// <summary>The first week without a second column: the day that is due is pressed, and the last one brings the best.</summary>
[FirstEdition]
public sealed class DaysSignInUIForm : BaseUIForm
{
    Button m_MaskBaseButton;
    RectTransform m_DaysRectTransform;
    DailySignItem m_BestAward;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };
    static SignInData Calendar => Account.Instance.SignInData;

    /// <summary>The days of the calendar. Without one of its own, this edition has the free column of the other one.</summary>
    internal static List<List<RewardBaseConfig>> Days => Database.Get<DaysSignInDatabase>() is { Values.Count: > 0 } own
        ? [.. own.Values.SelectMany(static group => group.SignInConfigs).Select(static day => day.RewardList)]
        : [.. Database.Get<DaysSignInOverSeaDatabase>().Values.Select(static day => (List<RewardBaseConfig>)[day.SignInConfigFree])];

    public override void OnInit()
    {
        base.OnInit();
        m_MaskBaseButton.Do(Close);
        int last = Days.Count - 1;
        m_BestAward.Show(last);
        DailySignItem.Fill(this, m_DaysRectTransform, Enumerable.Range(0, last)).Forget();
    }

    internal async Task SignIn(int day)
    {
        if (!Calendar.CanSignIn || day != Calendar.CurSignNum)
            return;
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        IReadOnlyList<RewardBaseConfig> given = Claim.Pay(Days[day], static () =>
        {
            Calendar.CanSignIn = false;
            Calendar.CurSignNum++;
        }, popup: false);
        await RewardUIForm.Visit(given.ToList(), Released);
        await Close();
    }
}

/// <summary>A day, shown by the first thing that it gives.</summary>
public sealed class DailySignItem : UIGroupBase, ITakes<int>
{
    Button m_SignInButton;
    RichText m_WhichDayRichText;
    [At("RewardItem")] RewardItem m_Reward;
    Image m_SelectIconImage;
    Image m_AwardIconImage;

    public override void OnInit()
    {
        base.OnInit();
        if (UserData is int day)
            Show(day);
    }

    public void Show(int day)
    {
        SignInData calendar = Account.Instance.SignInData;
        bool isPast = day < calendar.CurSignNum;
        m_WhichDayRichText.Text = Ls("WhichDay", day + 1);
        m_Reward.ShowReward(DaysSignInUIForm.Days[day][0]);
        if (isPast)
            m_Reward.MaskReward();
        m_AwardIconImage.Object.Active = isPast;
        // On all other days a press shows what they will bring.
        m_SelectIconImage.Object.Active = m_SignInButton.Object.Active = calendar.CanSignIn && day == calendar.CurSignNum;
        m_SignInButton.Do(() => ((DaysSignInUIForm)Parent).SignIn(day));
    }
}
