namespace Vornhald.UI;

/// <summary>The battle is over, or nearly: a fallen hero may get up again. Then comes the result.</summary>
public sealed class BattleFinishUIForm : BaseUIForm, ITakes<BattleResult>, ITakes<BattleSnapshot>
{
    RichText m_TitleRichText;
    RichText m_ResultTextRichText;
    RichText m_CoinTextRichText;
    [At("Panel/Gains/Coins/Label")] RichText m_CoinLabelRichText;
    RichText m_HonorTextRichText;
    [At("Panel/Gains/Honor")] SceneObject m_Honor;
    Button m_RebornButton;
    Button m_AdRebornButton;
    [At("Buttons/Reborn/Label")] RichText m_RebornRichText;
    [At("Buttons/AdReborn/Label")] RichText m_AdRebornRichText;
    Button m_LeaveButton;
    Button m_ComfirmButton;
    Image m_ScrimImage;
    BattleSnapshot night = new();

    /// <summary>Seconds until the result comes by itself, where there is nothing to decide.</summary>
    const double Read = 5;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    public override void OnInit()
    {
        base.OnInit();
        m_LeaveButton.Do(ShowResult);
        m_ComfirmButton.Do(ShowResult);
        m_RebornButton.Do(() => Revive(isForTicket: false));
        m_AdRebornButton.Do(PayAndRevive);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        TimeSystem.Pause();
        if (UserData is BattleResult ended)
            Director.WriteEnd(ended);
        night = UserData as BattleSnapshot ?? Director.Snapshot ?? night;
        m_TitleRichText.Text = Ls(night.m_Result switch
        {
            BattleResult.Victory => "BattleFinishUI.Victory",
            BattleResult.Defeat => "BattleFinishUI.Defeat",
            _ => "BattleFinishUI.Timeout",
        });
        m_ScrimImage.Object.Active = BattleContext.Current == null; // a new start has found the night here
        bool won = night.m_Result == BattleResult.Victory;
        m_ResultTextRichText.Text = won ? Ls("BattleFinishUI.VictoryDesc") : WhatHappened(night);
        if (won)
        {
            Sounds.Play("event:/PlayerEffect/Battle-Vectory");
            GameHost.Current.PlayMusic(GameHost.Record); // the tavern isn't far
        }
        (int coins, int found) = NightPay.Coins(night, won);
        m_CoinTextRichText.Text = $"<sprite name=coin> {coins.InDigits()}";
        m_CoinLabelRichText.Text = Ls("Finish.Coins", found.InDigits(), (coins - found).InDigits());
        int fame = FirstNight.IsOn ? 0 : NightPay.Fame(night, won); // heroes begin to learn after it
        m_Honor.Active = fame > 0;
        m_HonorTextRichText.Text = $"<sprite name=flame> {fame.InDigits()}";
        ShowButtons();
        if (!Array.Exists([m_RebornButton, m_AdRebornButton], static way => way is { Object.Active: true, Interactable: true }))
            (won ? m_ComfirmButton : m_LeaveButton).PressAfter(Read, Released).Forget();
    }

    /// <summary>Who it was, and how far the end was still off, where that can be known.</summary>
    static string WhatHappened(BattleSnapshot night)
    {
        EnemyConfig? foe = Content.Enemies.Find(night.m_Deeds.Foe);
        string words = night.m_Result == BattleResult.TimeOut ? Ls("BattleFinishUI.TimeoutDesc")
            : foe != null ? Ls("Finish.Foe", Text(foe.Name))
            : Ls(night.m_Deeds switch { { HasDrowned: true } => "Finish.Drowned", { HasLetGo: true } => "Finish.LetGo", _ => "BattleFinishUI.DefeatDesc" });
        MapConfig? map = Content.Maps.Find(night.m_MapGuid);
        int left = (int)night.SecondsLeft(map);
        return left > 0 ? $"{words}\n{Ls(map is ParkourMapConfig ? "Finish.ToGo" : "Finish.ToLastGuest", left.AsClock())}" : words;
    }

    /// <summary>The lives that he has brought along come first and cost nothing, then some are sold for tickets. Runners don't get up.</summary>
    void ShowButtons()
    {
        bool won = night.m_Result == BattleResult.Victory;
        bool mayGetUp = night.m_Result == BattleResult.Defeat && night.m_RunTimer == 0;
        MechanicsData mechanics = night.m_Rules;
        bool free = mayGetUp && mechanics.ReviveCount >= 1 && !mechanics.NoReviveCount;
        m_RebornButton.Object.Active = free;
        m_AdRebornButton.Object.Active = mayGetUp && !free && mechanics.AdsReviveCount >= 1 && Account.Instance.IsCompleteBeginnerTutorial;
        int lives = Math.Max(mechanics.MaxReviveCount, mechanics.ReviveCount);
        m_RebornRichText.Text = lives == 1 ? Ls("Finish.GetUp") : Ls("BattleFinishUI.Revive", lives - mechanics.ReviveCount + 1, lives);
        long tickets = Account.Instance.RebornTicket.Value;
        m_AdRebornButton.Interactable = tickets > 0 || Videos.AreShown;
        m_AdRebornRichText.Text = tickets > 0 ? Ls("Finish.ForTicket", tickets) : Videos.AreShown ? Videos.Sign + Ls("Finish.GetUp") : Ls("Finish.NoTicket");
        if (m_AdRebornButton.Object.Active)
            Reports.AdExposed(AdPlaceId.Reborn);
        m_ComfirmButton.Object.Active = won;
        m_LeaveButton.Object.Active = !won;
    }

    async Task ShowResult()
    {
        await Close();
        UIComponent.Current.Close<BattleInfoUIForm>();
        UIComponent.Current.Release<PauseUIForm>(); // which he may have opened as he fell
        await Wait.Frame(); // what was drawn last is seen behind the result
        ResultUIForm.Show(night);
    }

    async Task PayAndRevive()
    {
        bool hasTicket = Account.Instance.RebornTicket.Value > 0;
        if (hasTicket || await Videos.Watch(AdPlaceId.Reborn, new AssetGet("复活", "0", 1)))
            await Revive(hasTicket);
    }

    /// <summary>
    /// Lets the hero get up. After a new start there is no battle yet, and going on gives back what was spent before, so the ticket is
    /// taken after it.
    /// </summary>
    async Task Revive(bool isForTicket)
    {
        if (BattleContext.Current == null)
            await GameHost.Current.Stage.Resume(night);
        if (BattleContext.Current == null)
            return;
        if (isForTicket && Account.Instance.SpendTicket(night, isReborn: true))
            GameHost.Current.SaveAccount();
        HeroRevival.GetUp(Battle, Battle.Hero, Account.Instance.CurrentHero!);
        Sounds.Play("event:/UI/Button/Button-Reborn");
        await Close();
        Director.ResumeBattle();
        Battle.Services.EnemySpawn.PlayLevelUpEffect();
        TimeSystem.TryResume();
    }
}
