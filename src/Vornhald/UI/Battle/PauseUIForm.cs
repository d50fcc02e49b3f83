using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Vornhald.UI;

/// <summary>The battle rests: what the hero can do, what he carries, and the way out.</summary>
public sealed class PauseUIForm : BaseUIForm
{
    Image m_HeroIconImage;
    RichText m_HeroNameRichText;
    Image m_LifeFillImage;
    RichText m_LifeRichText;
    [At("Panel/Weapons/Slot_{0}")] EquipmentItem[] m_Slots;
    [At("Panel/Weapons/Slot_{0}/Name")] RichText[] m_Names;
    [At("Panel/Content")] RectTransform m_ContentRectTransform;
    Button m_ContinueButton;
    Button m_ExitBattleButton;
    Button m_SettingButton;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ContinueButton.Do(Close);
        m_SettingButton.Click += static () => UIComponent.Current.Open<SettingUIForm>();
        m_ExitBattleButton.Do(GiveUp);
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        BattleContext battle = BattleContext.Current!;
        World world = battle.World;
        Entity hero = battle.Services.CenterControlComponent.GetPlayerEntity;
        PlayerControllerSystem gains = battle.Frame.Find<PlayerControllerSystem>()!;
        HeroConfig? config = Database.Get<HeroDatabase>()!.Find(Account.Instance.CurrentHeroGuidWithUnlock);
        m_HeroNameRichText.Text = Text(config?.Name ?? default);
        Bind.Sprite(this, m_HeroIconImage, config?.FindSkin(Account.Instance.CurrentHeroSkinGuid)?.Portrait ?? default, fadeSeconds: 0);
        for (int i = 0; i < m_Slots.Length; i++)
        {
            WeaponDetail? weapon = gains.WeaponDictionary.ElementAtOrDefault(i);
            m_Slots[i].RefreshData(weapon);
            m_Names[i].Text = weapon == null ? Ls("Pause.FreeSlot") : Text(weapon.WeaponConfig.Name);
        }
        ShowValues(world, hero, gains);
    }

    void ShowValues(World world, Entity hero, PlayerControllerSystem gains)
    {
        HPData hp = world.Get<HPData>(hero);
        Player player = world.Get<Player>(hero);
        m_LifeFillImage.FillAmount = hp.Hp.FillAmount;
        m_LifeRichText.Text = $"{hp.Hp.CurrentValue:F0} / {hp.Hp.MaxValue.Value:F0}";
        FanaticismData frenzy = world.Get<FanaticismData>(hero);
        (string Name, string Value)[] values =
        [
            ("Life", $"{hp.Hp.CurrentValue:F0}"), ("LifeSecond", $"{hp.HpRecovery:F0}"),
            ("Defense", $"{world.Get<DefenseData>(hero).DamageReduction:F1}"), ("Speed", $"{world.Get<SpeedData>(hero).BasicValue:F1}"),
            ("Luck", $"{player.Lucky.Value:F0}"), ("PickUpDis", $"{player.PickRange.Value:F1}"),
            ("Influence", $"{(int)(frenzy.FanaticismTotalTimer * (1 + player.PrestigeAddition.Value))}"), ("InfluenceAdd", Percent(player.PrestigeAddition.Value)),
            ("ExpAdd", Percent(player.ExpAddition.Value)), ("CoinAdd", Percent(gains.GetCoinAddition())),
        ];
        foreach ((string name, string value) in values)
        {
            SceneObject row = m_ContentRectTransform.Object.Find("AttrValue_" + name)!;
            row.Find("Name")!.Get<RichText>()!.Text = Ls("Attribute." + name);
            row.Find("Value")!.Get<RichText>()!.Text = value;
        }
    }

    static string Percent(float share) => share.ToString("P0", UIComponent.Current.Texts.Culture);

    async Task GiveUp()
    {
        if (!await Dialogs.Ask(Ls("Pause.Leave"), Ls("Pause.LeaveContent"), Ls("Pause.Leave")))
            return;
        await Close();
        CoreMain.SendUIMessage(UIMessageKey.BattleEnd, BattleResult.Defeat);
    }

    protected override void OnClosed() => TimeSystem.TryResume();
}
