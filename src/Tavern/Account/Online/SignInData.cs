namespace Vornhald.PlayerData;

/// <summary>The calendars: the first seven days, and the month.</summary>
[SavedAs("Vornhald.PlayerData.SignInData")]
public sealed class SignInData
{
    const int Days = 7;

#pragma warning disable CS0414 // always empty; older saves have it
    readonly List<bool> m_PaidRewardReceived = [];
#pragma warning restore
    /// <summary>For each day, whether the reward of the second row still waits.</summary>
    public List<bool> PaidRewardReceived = [.. Enumerable.Repeat(true, Days)];
    internal bool m_CanSignIn;
    int m_NoviceTaskDay;
    /// <summary>Days of the first seven whose gift the player has had.</summary>
    public int CurSignNum;
    int m_MonthlySignInNum;
    bool m_CanMonthlySignIn;

    public bool CanSignIn { get => m_CanSignIn && CurSignNum is >= 0 and < Days; set => m_CanSignIn = value; }
    /// <summary>Days since the start: the tasks of earlier ones can be claimed.</summary>
    public int NoviceTaskDay { get => m_NoviceTaskDay; set => m_NoviceTaskDay = value; }
    public int MonthlySignInNum { get => m_MonthlySignInNum; set => m_MonthlySignInNum = value; }
    public bool CanMonthlySignIn { get => m_CanMonthlySignIn; set => m_CanMonthlySignIn = value; }
}
