namespace Vornhald.UI;

// The way from the start button to an account: it is loaded, or made for a new player.
public sealed partial class TitleUIForm
{
    /// <summary>True when the game is being entered.</summary>
    async Task<bool> TryLogin()
    {
        try
        {
            await server.Insist();
            await Game.AskTestServices();
            if (await LoadAccount() is not { } account)
                return false;
            if (Game.AccountServices.ChannelInfo == null)
            {
                UniversalDialogData.Create(Ls("Tip"), Ls("LoginFail.ErrorCode1")).SetOrderLayer(ServerSearch.BlockingOrder).AddOkBtn();
                return false;
            }
            if (!Game.AccountServices.CanEnterGame())
            {
                UniversalDialogData.Create(Ls("Tip"), Ls("ServerErrorCode17")).SetOrderLayer(ServerSearch.BlockingOrder).AddOkBtn(UpdateTipUIForm.OpenPage);
                return false;
            }
            Enter(account).Forget();
            return true;
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Log.Error("The login failed", error);
            UniversalDialogData.Create(Ls("Tip"), Ls("Title.CantEnter", Faults.InWords(error))).AddOkBtn();
            return false;
        }
    }

    /// <summary>
    /// A save that can't be read, or is gone while its backup isn't, is no reason to begin anew without asking: it is kept, and
    /// the player chooses between the state before it and a new start.
    /// </summary>
    async Task<Account?> LoadAccount()
    {
        LoadResult<Account> loaded = Game.Save.BinaryLoad<Account>(GameHost.AccountFile);
        bool isOlder = loaded.State != LoadState.Loaded;
        if (!isOlder)
        {
            Game.Copies.FinishTaking();
        }
        else
        {
            LoadResult<Account> backup = Game.Save.LoadBackup<Account>(GameHost.AccountFile);
            if (loaded.State == LoadState.Missing && backup.State != LoadState.Missing)
                loaded = backup with { State = LoadState.Unreadable, Value = null };
            loaded = backup.State == LoadState.Loaded && await Dialogs.Ask(Ls("Tip"), Ls("Save.DamagedWithBackup"), Ls("Save.UseBackup")) ? backup : loaded;
            if (loaded.State == LoadState.Unreadable && !await Dialogs.Ask(Ls("Tip"), Ls("Save.Damaged"), Ls("Save.NewStart")))
                return null;
        }
        if (loaded.Value is not { } account)
        {
            account = Account.CreateNew(Version.Parse(GameHost.AppVersion));
            account.BeginLessons();
            Game.SaveAccount();
            StartAnalytics(account);
            Game.Progress.Track(AutoTrackEndEventCallback.Moment.Install);
            Game.Analytics.Track("user_first", ("register_time", DateTime.Now));
            return account;
        }
        Account.LoadSave(account);
        SaveMigration.Upgrade(account, loaded.SubVersion);
        if (isOlder)
            Game.Stage.TakeBackBook();
        account.CreateAccountVersion ??= new Version(1, 0, 0);
        if (string.IsNullOrEmpty(account.UserId))
        {
            account.UserId = Guid.NewGuid().ToString();
            Game.SaveAccount();
        }
        StartAnalytics(account);
        return account;
    }

    /// <summary>Whoever plays now is named in all that is noted from here on.</summary>
    static void StartAnalytics(Account account)
    {
        Game.Analytics.SetUser("account_id", account.UserId);
        Game.Analytics.SetUser("channel", Game.Channel);
        Game.Progress.Track(AutoTrackEndEventCallback.Moment.Start);
    }
}
