namespace Vornhald.UI;

// From an account into the game: the settings of the account, the notices of save migrations, then the hall or an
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
        if (!await Bans.LetIn(account, asksServer: server.IsForced))
            return;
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
        if (!await FirstNightRoad.Enter())
            await Game.LoadHall();
        await Transition.Hide();
        if (Game.Stage.HasLostNight)
            await Dialogs.Tell(Ls("Tip"), Ls("Save.NightDamaged"));
    }

    /// <summary>What the update of his save has brought him. Ends when he has seen it.</summary>
    static async Task TellNotices()
    {
        const int Order = 50;
        Thanks[] notices = [.. SaveMigration.Thanks];
        SaveMigration.Thanks.Clear();
        foreach (Thanks notice in notices)
        {
            try
            {
                var read = new TaskCompletionSource();
                UniversalDialogData.Create(Ls("Thanks"), Ls(notice.Key, notice.Arguments)).SetOrderLayer(Order).AddOkBtn(read.SetResult);
                await read.Task;
                await RewardUIForm.Visit(notice.Rewards);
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
            if (BattleSettlement.Book(battle) is { Rewards.Count: > 0 } left)
                await RewardUIForm.Visit(left.Rewards);
            return false;
        }
        if (battle.m_IsOver)
        {
            Account.Instance.ReturnTickets(battle); // he may need one of them now
            BattleFinishUIForm.Open(battle);
        }
        else if (await ComeBackUIForm.Ask(battle, otherwise: false))
            await Game.Stage.Resume(battle);
        else
            ResultUIForm.GiveUp(battle);
        return true;
    }
}
