using System.Globalization;
using System.Text;

namespace Vornhald.UI;

// From an account into the game: bans, the settings of the account, the notices of save migrations, then the hall or an
// interrupted battle.
public sealed partial class TitleUIForm
{
    async Task EnterGameLogic(Account account)
    {
        if ((serverInfo.IsForceServer || account.Ban) && await IsBanned(account))
            return;
        AskGameServer(account).Forget();
        account.SettingData.UseAccountSetting();
        Game.Ads.Init(new BuiltInAds());
        Game.Login.OnLoginIn();
        HearBattleEnd();

        await Transition.Show();
        UIComponent.Current.Close(this);
        UIComponent.Current.Release(this);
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
        if (Game.Stage.FindInterrupted() is { } battle)
        {
            await Transition.Hide();
            if (await GoOn(battle))
                return;
            await Transition.Show();
        }
        await Game.LoadHall();
        await Transition.Hide();
    }

    /// <summary>True when the player is back in his interrupted battle. Who gives it up keeps its coins.</summary>
    static async Task<bool> GoOn(BattleSnapshot battle)
    {
        if (BattleStage.CanResume(battle) && await Forms.Ask<ComeBackUIForm, bool>(battle, otherwise: false))
        {
            await Game.Stage.Resume(battle);
            return true;
        }
        if (Game.Stage.GiveUp(battle) is { Count: > 0 } rewards)
        {
            await UIComponent.Current.OpenAsync<RewardUIForm>(rewards);
            await Wait.Until(static () => !UIComponent.Current.Has<RewardUIForm>());
        }
        return false;
    }

    /// <summary>Once for the whole run: a second login must not show a battle's end twice.</summary>
    static void HearBattleEnd()
    {
        if (!UIComponent.Current.HasReceiver(UIMessageKey.BattleEnd))
            UIComponent.Current.RegisterUIMessageReceiver(UIMessageKey.BattleEnd, static result => UIComponent.Current.Open<BattleFinishUIForm>(userData: result));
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
        account.Ban = reply.IsBanned;
        if (!reply.IsBanned)
            return false;
        Game.SaveAccount();
        string text = $"检测到违规操作，游戏账号已被封停。\n封禁原因：{reply.BanReason}\n剩余时间：{LeftTime(reply.LeftTime)}";
        UniversalDialogData.Create(Ls("Tip"), text).SetOrderLayer(BlockingOrder).AddOkBtn(App.Current.Quit);
        return true;
    }

    /// <summary>Days and hours, or hours, minutes and seconds.</summary>
    internal static string LeftTime(TimeSpan left)
    {
        var text = new StringBuilder();
        void Add(int value, string unit) => text.Append(CultureInfo.InvariantCulture, $"{value:d2}{unit}");
        if (left.Days > 0)
            Add(left.Days, "天");
        if (left.Hours > 0)
            Add(left.Hours, "时");
        if (left.Days > 0)
            return text.ToString();
        if (left.Minutes > 0)
            Add(left.Minutes, "分");
        Add(left.Seconds, "秒");
        return text.ToString();
    }

    /// <summary>Its answer may come at any time later; what can't be read counts as no answer.</summary>
    static async Task AskGameServer(Account account)
    {
        if (await Game.Server.CheckBan(account.UserId) != 1)
            return;
        account.Ban = true;
        Game.SaveAccount();
        UniversalDialogData.Create(Ls("Tip"), Ls("YourAccountHasBeenBanned", account.UserId))
            .SetOrderLayer(BlockingOrder).AddOkBtn(App.Current.Quit);
    }
}
