namespace Vornhald.UI;

// From an account into the game: bans, the settings of the account, the notices of save migrations, then the hall or an
// interrupted battle.
public sealed partial class TitleUIForm
{
    /// <summary>How likely each guest remarks on the player's coming.</summary>
    const float GreetingProbability = 0.2f;

    /// <summary>Whatever goes wrong on the way, the player can try again.</summary>
    async Task Enter(Account account)
    {
        try
        {
            await EnterGameLogic(account);
        }
        catch (Exception error) when (error is not OperationCanceledException && SceneObject.IsAlive())
        {
            Log.Error("The game can't be entered", error);
            ShowControls(true);
            UniversalDialogData.Create(Ls("Tip"), Ls("Title.CantEnter", Faults.InWords(error))).AddOkBtn();
        }
    }

    async Task EnterGameLogic(Account account)
    {
        if ((serverInfo.IsForceServer || account.Ban) && await IsBanned(account))
            return;
        if (account.Ban && !await CheckBanLogic(account))
            return;
        AskGameServer(account).Forget();
        account.SettingData.UseAccountSetting();
        account.DialogData.AddDialog(DialogType.LogIn, GreetingProbability);
        account.CommentData.isFromBattleEnd = false;
        Game.Ads.Init(new BuiltInAds());
        Game.Login.OnLoginIn();

        await TellNotices();
        await Transition.Show();
        UIComponent.Current.Close(this);
        UIComponent.Current.Release(this);
        if (Game.Stage.FindInterrupted() is { } battle)
        {
            await Transition.Hide();
            if (await GoOn(battle))
                return;
            await Transition.Show();
        }
        if (!account.HasLearnt(LessonKind.FirstNight))
            await Transition.Hide();
        if (await FirstNightRoad.Enter())
            return;
        await Game.LoadHall();
        await Transition.Hide();
    }

    static async Task TellNotices()
    {
        Func<Task>[] notices = [.. OnLogin];
        OnLogin.Clear();
        foreach (Func<Task> notice in notices)
        {
            try
            {
                await notice();
            }
            catch (Exception error)
            {
                Log.Error("A notice of the save's migration failed", error);
            }
        }
    }

    /// <summary>True when the player has come back to his interrupted battle, or to its end.</summary>
    static async Task<bool> GoOn(BattleSnapshot battle)
    {
        if (!BattleStage.CanResume(battle))
        {
            if (BattleSettlement.Book(battle, battle.m_IsOver ? battle.m_Result : BattleSettlement.LeftBy(battle.m_MapMode)) is { Rewards.Count: > 0 } left)
                await RewardUIForm.Visit(left.Rewards);
            return false;
        }
        if (battle.m_IsOver)
            BattleFinishUIForm.Open(battle);
        else if (await ComeBackUIForm.Ask(battle, otherwise: false))
            await Game.Stage.Resume(battle);
        else
            ResultUIForm.GiveUp(battle);
        return true;
    }

    /// <summary>Repeated until the server answers.</summary>
    static async Task<bool> IsBanned(Account account)
    {
        QueryBanInfoResponse? reply;
        while ((reply = await Game.AccountServices.QueryBanInfo(account.UserId, Game.DeviceId)) == null)
        {
            await Wait.Seconds(1);
            await AskToTryAgain();
        }
        if (!reply.IsBanned)
            return false;
        RememberBan(account, Ls("Ban.Notice", TextMarks.Plain(reply.BanReason), LeftTime(reply.LeftTime)));
        return true;
    }

    /// <summary>The player can only read it and leave.</summary>
    static void RememberBan(Account account, string notice)
    {
        account.Ban = true;
        Game.SaveAccount();
        UniversalDialogData.Create(Ls("Tip"), notice).SetOrderLayer(BlockingOrder).AddOkBtn(App.Current.Quit);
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
    static async Task<bool> CheckBanLogic(Account account)
    {
        int? code;
        while ((code = await Game.Server.CheckBan(account.UserId)) == null)
            await AskToTryAgain(canLeave: true);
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
