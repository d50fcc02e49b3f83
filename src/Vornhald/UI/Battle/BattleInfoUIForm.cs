using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Vornhald.UI;

/// <summary>The instruments of a running battle: level, weapons, time, kills and coins above, frenzy below.</summary>
public sealed class BattleInfoUIForm : BaseUIForm
{
    Image m_ExpFillImage;
    RichText m_ExpRichText;
    RichText m_LevelRichText;
    [At("Top/Weapons/Slot_{0}")] EquipmentItem[] m_Slots;
    RichText m_TimeRichText;
    RichText m_KillRichText;
    RichText m_MoneyRichText;
    Button m_PauseButton;
    Image m_FrenzyFillImage;
    CanvasGroup m_BossCanvasGroup;
    Image m_BossFillImage;
    RichText m_BossNameRichText;
    Entity boss;
    int kills = -1, coins = -1, seconds = -1;

    public override bool CoversOthers => false;
    protected override bool EnableVolume => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null };

    static BattleContext? Battle => BattleContext.Current;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_PauseButton.Click += static () => BattleScreens.Pause();
        RegisterUIMessageReceiver(UIMessageKey.CreateBoss, entity => ShowBoss((Entity)entity!));
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        PlayerControllerSystem gains = Battle!.Frame.Find<PlayerControllerSystem>()!;
        gains.OnExpChanged = () => ShowExperience(gains);
        gains.OnItemChanged = () => ShowWeapons(gains);
        (kills, coins, seconds, boss) = (-1, -1, -1, Entity.Null);
        m_BossCanvasGroup.Alpha = 0;
        ShowExperience(gains);
        ShowWeapons(gains);
    }

    void ShowExperience(PlayerControllerSystem gains)
    {
        int need = gains.LevelUpNeed(gains.Level + 1);
        m_LevelRichText.Text = gains.Level.ToString(UIComponent.Current.Texts.Culture);
        m_ExpRichText.Text = $"{gains.Exp:N0} / {need:N0}";
        m_ExpFillImage.Fill(Math.Min(1, gains.Exp / need), 0.2f).Forget();
    }

    void ShowWeapons(PlayerControllerSystem gains)
    {
        for (int i = 0; i < m_Slots.Length; i++)
            m_Slots[i].RefreshData(gains.WeaponDictionary.ElementAtOrDefault(i));
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (Battle is not { } battle)
            return;
        Show(m_KillRichText, ref kills, battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt);
        Show(m_MoneyRichText, ref coins, (int)battle.Services.CenterControlComponent.Coin);
        int now = (int)GameHost.Current.Stage.Director.Time;
        if (now != seconds)
        {
            seconds = now;
            m_TimeRichText.Text = $"{now / 60:00}:{now % 60:00}";
        }
        if (battle.World.TryGet(battle.Services.CenterControlComponent.GetPlayerEntity, out FanaticismData frenzy))
            m_FrenzyFillImage.FillAmount = MathF.Round(frenzy.Value, 2);
        UpdateBoss(battle);
    }

    static void Show(RichText label, ref int shown, int value)
    {
        if (shown == value)
            return;
        shown = value;
        label.Text = value.ToString("N0", UIComponent.Current.Texts.Culture);
    }

    void ShowBoss(Entity entity)
    {
        boss = entity;
        m_BossNameRichText.Text = Battle!.World.TryGet(entity, out Enemy enemy) ? Text(BossName(enemy)) : "";
        m_BossCanvasGroup.Fade(1, 0.3f).Forget();
    }

    static LocalizedString BossName(in Enemy enemy) => Database.Get<EnemyDatabase>()!.Values.ElementAtOrDefault(enemy.Index)?.Name ?? default;

    void UpdateBoss(BattleContext battle)
    {
        if (boss == Entity.Null)
            return;
        if (battle.World.TryGet(boss, out HPData hp) && hp.Hp.CurrentValue > 0)
        {
            m_BossFillImage.FillAmount = hp.Hp.FillAmount;
            return;
        }
        boss = Entity.Null;
        m_BossCanvasGroup.Fade(0, 0.3f).Forget();
    }
}
