namespace Vornhald.PlayerData;

/// <summary>
/// What an account needs while it is played: the festivals that are on, its mail, and the resets of each day. One runs for
/// the whole game and always serves the current account.
/// </summary>
public sealed class LoginBookkeeping(FenmarlMailRuntime services, string channel) : FrameworkComponent
{
    const double SecondsBetweenAttempts = 30;

    bool isLoggedIn, hadFocus = true;
    Task settingClock = Task.CompletedTask;

    /// <summary>After every login, also one with another account.</summary>
    public void OnLoginIn()
    {
        Account account = Account.Instance;
        account.AddFromContent();
        isLoggedIn = true;
        Login(account).Forget();
        services.CheckMails(account.UserId, channel, account.MailData, account.MailData.GotRewardIds);
    }

    async Task Login(Account account)
    {
        if (!TrustedClock.IsSynchronised)
            await SetClock();
        foreach (BaseActivityItemData open in account.ActivityData.OpenActivityItemList)
            open.Enable = false;
        if (await services.QueryActivitiesInActive() is { } announced)
            OpenActivities(account, announced);
    }

    /// <summary>Joins an attempt that is under way.</summary>
    Task SetClock() => settingClock.IsCompleted ? settingClock = AskForTheTime() : settingClock;

    /// <summary>Until somebody answers: without the time no day begins.</summary>
    async Task AskForTheTime()
    {
        await services.SynchronizeWebTime();
        while (!TrustedClock.IsSynchronised)
        {
            await Wait.RealSeconds(SecondsBetweenAttempts);
            await services.SynchronizeWebTime();
        }
    }

    static void OpenActivities(Account account, IReadOnlyList<ActiveActivity> announced)
    {
        foreach (ActiveActivity activity in announced)
        {
            DateTime start = TrustedClock.OnTheWall(DateTimeOffset.FromUnixTimeSeconds(activity.StartTime));
            DateTime end = TrustedClock.OnTheWall(DateTimeOffset.FromUnixTimeSeconds(activity.EndTime));
            BaseActivityItemData? known = account.ActivityData.ActivityItemDatas
                .FirstOrDefault(record => record.Key == activity.Key && record.Guid.ToString() == activity.Guid);
            if (known != null)
            {
                known.Enable = true;
                known.UpdateDateTime(start, end);
            }
            else if (Database.Get<ActivityDatabase>()?.Find(activity.Guid ?? "")?.CreateAccountData(activity.Key ?? "", start, end) is { } fresh)
            {
                fresh.ResetData(TrustedClock.Now);
                account.ActivityData.AddNewActivity(fresh);
                account.DialogData.AddActivityDialog();
            }
        }
    }

    /// <summary>Days change for whoever plays now, also when the festivals can't be asked for.</summary>
    public override void Tick()
    {
        bool hasFocus = App.Current.Input.HasFocus;
        if (hasFocus && !hadFocus || TrustedClock.HasLostCount(DateTimeOffset.UtcNow))
            SetClock().Forget();
        hadFocus = hasFocus;
        if (isLoggedIn && Account.HasInstance && TrustedClock.IsSynchronised)
            Account.Instance.ResetIfDue(TrustedClock.Now);
    }

    public override void OnShutdown() => TrustedClock.Synchronise(null);
}
