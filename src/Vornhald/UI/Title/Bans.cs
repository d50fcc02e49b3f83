namespace Vornhald.UI;

/// <summary>Who may not play. The account remembers it, and the servers are asked.</summary>
static class Bans
{
    static GameHost Game => GameHost.Current;

    /// <summary>Whoever isn't let in has been told why.</summary>
    public static async Task<bool> LetIn(Account account, bool asksServer)
    {
        if ((asksServer || account.Ban) && await IsBanned(account))
            return false;
        if (account.Ban && !await HasEnded(account))
            return false;
        AskGameServer(account).Forget();
        return true;
    }

    /// <summary>Repeated until the server answers.</summary>
    static async Task<bool> IsBanned(Account account)
    {
        QueryBanInfoResponse? reply;
        while ((reply = await Game.AccountServices.QueryBanInfo(account.UserId, Game.DeviceId)) == null)
        {
            await Wait.Seconds(1);
            await ServerSearch.AskToTryAgain();
        }
        if (!reply.IsBanned)
            return false;
        RememberBan(account, Ls("Ban.Notice", TextMarks.Plain(reply.BanReason), LeftTime(reply.LeftTime)));
        return true;
    }

    static void RememberBan(Account account, string notice)
    {
        account.Ban = true;
        Game.SaveAccount();
        Bar(notice).Forget();
    }

    /// <summary>The player can only read it and leave. A battle that begins closes all screens, so it is said there again.</summary>
    static async Task Bar(string notice)
    {
        while (!App.Current.IsQuitting)
        {
            UniversalDialogData words = UniversalDialogData.Create(Ls("Tip"), notice).SetOrderLayer(ServerSearch.BlockingOrder).AddOkBtn(App.Current.Quit);
            await Wait.Until(() => !words.IsOpen);
            await Wait.Frames(2); // until his answer counts
        }
    }

    /// <summary>Days and hours, or hours, minutes and seconds.</summary>
    static string LeftTime(TimeSpan left)
    {
        (string Unit, int Value, bool Shown)[] parts =
        [
            ("Ban.Days", left.Days, left.Days > 0), ("Ban.Hours", left.Hours, left.Hours > 0),
            ("Ban.Minutes", left.Minutes, left is { Days: 0, Minutes: > 0 }), ("Ban.Seconds", left.Seconds, left.Days == 0),
        ];
        return string.Concat(parts.Where(static part => part.Shown).Select(static part => Ls(part.Unit, part.Value))).Trim();
    }

    /// <summary>True when the ban that the account remembers has ended. The game server has the last word.</summary>
    static async Task<bool> HasEnded(Account account)
    {
        int? code;
        while ((code = await Game.Server.CheckBan(account.UserId)) == null)
            await ServerSearch.AskToTryAgain(canLeave: true);
        if (code != 0)
        {
            RememberBan(account, Ls("YourAccountHasBeenBanned", account.UserId));
            return false;
        }
        account.Ban = false;
        Game.SaveAccount();
        return true;
    }

    /// <summary>Its answer may come at any time later; what can't be read counts as no answer.</summary>
    static async Task AskGameServer(Account account)
    {
        if (await Game.Server.CheckBan(account.UserId) == 1)
            RememberBan(account, Ls("YourAccountHasBeenBanned", account.UserId));
    }
}
