namespace Vornhald.UI;

/// <summary>A battle never came to its end: the player may go on with it, or keep what he had earned and go home.</summary>
public sealed class ComeBackUIForm : BaseUIForm, IAnswers<bool>
{
    const int Order = 10_000;

    RichText m_ModeTextRichText;
    RichText m_TimeTextRichText;
    Image m_HeroIconImage;
    RichText m_HeroNameRichText;
    RichText m_HeroLvRichText;
    RichText m_LifeValueTextRichText;
    RichText m_CoinValueTextRichText;
    [At("Panel/Weapons/Weapon_{0}")] EquipmentItem[] m_Weapons;
    Button m_ContinueButton;
    Button m_GiveUpButton;

    readonly TaskCompletionSource<bool> answer = new();

    public Task<bool> Answer => answer.Task;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ContinueButton.Do(() => Decide(true));
        m_GiveUpButton.Do(() => Decide(false));
        if (userData is BattleSnapshot battle)
            Show(battle);
    }

    void Show(BattleSnapshot battle)
    {
        MapConfig map = Database.Get<MapDatabase>()!.Find(battle.m_MapGuid)!;
        HeroSkinConfig? look = Database.Get<HeroDatabase>()!.Find(battle.m_HeroGuid)?.FindSkin(battle.m_HeroSkinGuid);
        m_ModeTextRichText.Text = $"{Text(map.Name)} - {UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{battle.m_MapMode}")}";
        m_TimeTextRichText.Text = BattleInfoUIForm.BattleTime((int)battle.m_Time);
        Bind.Sprite(this, m_HeroIconImage, look?.Portrait ?? default);
        m_HeroNameRichText.Text = Text(look?.Name ?? default);
        m_HeroLvRichText.Text = Ls("Battle.Level", battle.m_Level);
        m_LifeValueTextRichText.Text = $"{battle.m_Hp:F0}";
        m_CoinValueTextRichText.Text = ((int)battle.m_Coin).ToString("N0", UIComponent.Current.Texts.Culture);
        for (int i = 0; i < m_Weapons.Length; i++)
        {
            WeaponDetail? weapon = i < battle.m_BattleWeaponDetails.Count ? Recall(battle.m_BattleWeaponDetails[i], i) : null;
            m_Weapons[i].SceneObject.Active = weapon != null;
            if (weapon != null)
                m_Weapons[i].RefreshData(weapon, showDetail: true);
        }
    }

    /// <summary>As the hero carried it. None when the game doesn't know the weapon any more.</summary>
    static WeaponDetail? Recall(BattleSnapshotWeaponDetail saved, int index)
    {
        if (Database.Get<WeaponDatabase>()!.Find(saved.m_WeaponGuid) is not { } config)
            return null;
        var weapon = new WeaponDetail(Entity.Null, config, index, saved.m_IsDefault)
        {
            WeaponEvoType = saved.m_WeaponEvoType,
            SuperEquipmentConfig = config.WeaponLogicVariable!.GetSuperEquipmentConfig(saved.m_WeaponEvoType),
        };
        PartBase[] items = [.. saved.ItemsOn(config)];
        weapon.WeaponParts.AddRange(items.OfType<WeaponPart>());
        weapon.BlessParts.AddRange(items.OfType<BlessPart>());
        return weapon;
    }

    async Task Decide(bool goesOn)
    {
        await Close();
        answer.TrySetResult(goesOn);
    }

    protected override void OnSortOrderChanged(int sortOrder) => Canvas.SortingOrder = Order;
}
