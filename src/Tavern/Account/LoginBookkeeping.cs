namespace Vornhald.PlayerData;

/// <summary>
/// What an account needs while it is played: the festivals that are on, its mail, and the resets of each day. One runs for
/// the whole game and always serves the current account.
/// </summary>
public sealed class LoginBookkeeping(FenmarlMailRuntime services, string channel) : FrameworkComponent
{
    const double SecondsBetweenAttempts = 30;

    bool isLoggedIn, hadFocus = true;
    /// <summary>The next day to begin when festivals were asked for last, and the day that it was: a clock may be put back to it.</summary>
    (DateTime Next, DateTime Today) dayAsked;
    Task settingClock = Task.CompletedTask;
    /// <summary>
    /// The question which festivals are on. It comes first after a login, so that they begin their day with everything else.
    /// </summary>
    Task? festivals;

    /// <summary>Runs after every login, also after one with another account.</summary>
    public void OnLoginIn()
    {
        Account account = Account.Instance;
        account.AddFromContent();
        (isLoggedIn, dayAsked, festivals) = (true, default, null);
        if (!TrustedClock.IsSynchronised)
            SetClock().Forget();
        services.Mailbox.CheckMails(account.UserId, channel, account.MailData, account.MailData.GotRewardIds);
    }

    /// <summary>An answer may come when another one has taken its place.</summary>
    static bool IsPlayed(Account account) => Account.HasInstance && Account.Instance == account;

    async Task AskForFestivals(Account account)
    {
        if (await services.QueryActivitiesInActive() is { } announced && IsPlayed(account) && account.ActivityData.Announce(announced))
            Keep();
    }

    /// <summary>The next start would bring other tasks, and tell of the same festivals once more.</summary>
    static void Keep()
    {
        if (Host.IsRunning && BattleContext.Current == null)
            Host.Current.SaveAccount();
    }

    /// <summary>Joins an attempt that is under way.</summary>
    Task SetClock() => settingClock.IsCompleted ? settingClock = AskForTheTime() : settingClock;

    /// <summary>Asks until somebody answers: without the time no day begins.</summary>
    async Task AskForTheTime()
    {
        await services.SynchronizeWebTime();
        while (!TrustedClock.IsSynchronised)
        {
            await Wait.RealSeconds(SecondsBetweenAttempts);
            await services.SynchronizeWebTime();
        }
    }

    /// <summary>Days change for whoever plays now, also when the festivals can't be asked for.</summary>
    public override void Tick()
    {
        bool hasFocus = App.Current.Input.HasFocus;
        if (hasFocus && !hadFocus || TrustedClock.HasLostCount(TrustedClock.Computer.GetUtcNow()))
            SetClock().Forget();
        hadFocus = hasFocus;
        if (!isLoggedIn || !Account.HasInstance || !TrustedClock.IsSynchronised)
            return;
        Account account = Account.Instance;
        if (festivals == null)
        {
            (festivals = AskForFestivals(account)).Forget();
            account.LeaderBoardData.SendNights().Forget();
        }
        if (!festivals.IsCompleted)
            return;
        if (account.ResetIfDue(TrustedClock.Now))
        {
            SupplyBoxes.TakeTurns(); // what is bought and opened from now on counts for the new turn
            Keep();
        }
        (DateTime, DateTime) day = (account.NextResetTime, TrustedClock.Now.AddHours(-Account.ResetHour).Date);
        if (dayAsked == day)
            return;
        TellOfDay(account, dayAsked == default ? festivals : AskForFestivals(account)).Forget();
        dayAsked = day;
    }

    /// <summary>Screens that are open by then show also what has opened and closed with the day.</summary>
    static async Task TellOfDay(Account account, Task asked)
    {
        try
        {
            await asked;
        }
        finally
        {
            if (IsPlayed(account))
                SendUIMessage(TavernNews.DayBegan);
        }
    }

    public override void OnShutdown() => TrustedClock.Synchronise(null);
}
