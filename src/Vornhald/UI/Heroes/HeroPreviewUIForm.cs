namespace Vornhald.UI;

/// <summary>
/// A hero at his best, whether the player has him or not: his figures, his weapon in all its forms, what breakthroughs
/// bring, and how far it is to him.
/// </summary>
public sealed class HeroPreviewUIForm : PageUIForm<HeroConfig>
{
    /// <summary>Places and sizes of the weapon's forms, from the chosen one in the middle to both sides.</summary>
    static readonly (float X, float Size)[] places = [(0, 1), (166, 0.86f), (298, 0.74f), (412, 0.64f)];

    [At("TopBar/Label")] RichText m_TitleRichText;
    Figure m_HeroPictureFigure;
    [At("HeroFigureArea/Hp")] StatRow m_Hp;
    [At("HeroFigureArea/Attack")] StatRow m_Attack;
    [At("HeroFigureArea/Defence")] StatRow m_Defence;
    [At("HeroFigureArea/Speed")] StatRow m_Speed;
    [At("HeroFigureArea/HpRecover")] StatRow m_HpRecover;
    [At("HeroFigureArea/Lucky")] StatRow m_Lucky;
    [At("HeroFigureArea/PickRange")] StatRow m_PickRange;
    RichText m_HeroNameRichText;
    RichText m_CaptionRichText;
    [At("WeaponAndAttributeArea/WeaponScrollView/Weapon_{0}")] HeroPreviewWeapon[] m_Weapons;
    RichText m_WeaponNameRichText;
    RichText m_WeaponDescRichText;
    ScrollRect m_AttributeScrollViewScrollRect;
    RectTransform m_WayRectTransform;
    [At("Way/Icon")] Image m_WayIconImage;
    [At("Way/Label")] RichText m_WayRichText;
    [At("Way/Have")] RichText m_HaveRichText;
    [At("Way/Bar")] RectTransform m_BarRectTransform;
    [At("Way/Bar/Fill")] Image m_FillImage;
    [At("Way/Hire")] Button m_HireButton;

    WeaponConfig weapon = null!;
    int chosen = -1;

    public override void OnInit()
    {
        base.OnInit();
        HeroConfig hero = Given;
        m_HeroPictureFigure.Show(hero.HeroSkinConfigs[0].Poster);
        m_HeroNameRichText.Text = Ls("Named", Text(hero.Name), Text(hero.TitleName));
        ShowFigures(hero);
        weapon = Content.Weapons.Find(hero.WeaponParam.Guid)!;
        m_CaptionRichText.Text = Ls("HeroPreview.Weapon", Text(weapon.Name));
        for (int i = 0; i < m_Weapons.Length; i++)
        {
            int form = i;
            m_Weapons[i].Show(IconOf((WeaponEvoType)i), () => Choose(form, seconds: 0.25f));
        }
        Choose((int)WeaponEvoType.Basic, seconds: 0);
        HeroPreviewAttributeItem.Fill(this, m_AttributeScrollViewScrollRect.Content!,
            Enumerable.Range(0, hero.LevelDetailDescs.Count + 1).Select(index => (hero, index))).Forget();
        ShowWay(hero);
        m_HireButton.Do(Hire);
    }

    /// <summary>The deed that brings him is done, and nobody has let him in yet.</summary>
    internal static AchievementConfig? Earned(HeroConfig hero) => hero.LockStateConfig is AchievementUnlockStateConfig rule
        && Account.Instance.AchievementData.GetAchievementProgress(rule.Guid) == AchievementStatus.Complete
        ? Database.Get<AchievementDatabase>().Find(rule.Guid) : null;

    /// <summary>He has been earned, and the player can let him in now.</summary>
    internal static bool Waits(HeroConfig hero) => Account.Instance.HeroData.GetHeroItemData(hero.Guid) == null && Earned(hero) != null;

    /// <summary>Whoever can pay is led to where that is done, and back once he has. Who has earned the hero has paid.</summary>
    async Task Hire()
    {
        if (Earned(Given) is { } deed)
        {
            Claim.Take(deed.OverseaRewardList, () => Account.Instance.AchievementData.SetTaskStatus(deed.Guid, AchievementStatus.Claim));
            await Close();
            return;
        }
        if (UIComponent.Current.Get<StoreOverSeaUIForm>() is { } shop)
        {
            await Close();
            shop.Show(Given);
            return;
        }
        await StoreOverSeaUIForm.Visit(Given, Released);
        if (Account.Instance.HeroData.GetHeroItemData(Given.Guid) != null)
            await Close();
        else
            ShowWay(Given); // his money may have gone elsewhere
    }

    /// <summary>What a hero can do at the highest level.</summary>
    void ShowFigures(HeroConfig hero)
    {
        HeroDatabase heroes = Content.Heroes;
        OverseasHeroLevelConfig top = heroes.OverseasHeroLevelConfigList[^1];
        OverseasHeroProperty best = heroes.GetOverseasHeroProperty(hero.Guid, top.InfluenceLevel, top.Level);
        m_Hp.Show(best.Hp);
        m_Attack.Show(best.Attack);
        m_Defence.Show(best.Defense);
        m_Speed.Show(best.Speed);
        m_HpRecover.Show(hero.HpRecovery);
        m_Lucky.Show(hero.Luck);
        m_PickRange.Show(hero.PickUpDis);
    }

    AssetRef IconOf(WeaponEvoType form) =>
        form == WeaponEvoType.Basic ? weapon.IconReference : weapon.GetSuperEquipmentConfig(form)?.IconReference ?? default;

    void Choose(int form, float seconds)
    {
        if (form == chosen)
            return;
        chosen = form;
        if (seconds > 0)
            Sounds.Play(Sounds.Tab);
        SuperEquipmentConfig? evolved = weapon.GetSuperEquipmentConfig((WeaponEvoType)chosen);
        m_WeaponNameRichText.Text = Text(evolved?.Name ?? weapon.Name);
        m_WeaponDescRichText.Text = Text(evolved?.Desc ?? weapon.Desc);
        int half = m_Weapons.Length / 2;
        for (int i = 0; i < m_Weapons.Length; i++)
        {
            int side = (i - chosen + half + m_Weapons.Length) % m_Weapons.Length - half;
            (float x, float size) = places[Math.Abs(side)];
            m_Weapons[i].Transform.Move(new Vector2(x * Math.Sign(side), 0), seconds).Forget();
            m_Weapons[i].Transform.Zoom(size, seconds).Forget();
        }
    }

    void ShowWay(HeroConfig hero)
    {
        bool isHere = Account.Instance.HeroData.GetHeroItemData(hero.Guid) != null;
        m_TitleRichText.Text = Ls(isHere ? "HeroPreview.Here" : "HeroPreview.NotHere");
        m_WayRectTransform.Object.Active = !isHere;
        (AssetRef icon, string way, long have, long needed) = hero.LockStateConfig switch
        {
            CoinUnlockStateConfig price => ("battle/loot/coin", Ls("HeroPreview.Coins", price.UnlockCoin.InDigits()),
                Account.Instance.GetValueByCurrency(CurrencyType.Coin), price.UnlockCoin),
            AchievementUnlockStateConfig rule when Database.Get<AchievementDatabase>().Find(rule.Guid) is { } deed =>
                ("ui/icons/star", Text(deed.AchievementDesc), Account.Instance.AchievementData.ProgressOf(deed.Guid), deed.AchievementTarget),
            OtherUnlockConfig { UnlockString.IsEmpty: false } elsewhere => ((AssetRef)"ui/icons/info", Text(elsewhere.UnlockString), 0L, 0L),
            _ => ("ui/icons/info", Ls("Hero.NotHere", Text(hero.Name)), 0, 0),
        };
        Bind.Sprite(this, m_WayIconImage, icon);
        m_WayRichText.Text = way;
        bool isAffordable = hero.LockStateConfig is CoinUnlockStateConfig && have >= needed || Earned(hero) != null;
        m_HireButton.Object.Active = isAffordable;
        if (isAffordable)
            needed = 0; // nothing is missing
        m_BarRectTransform.Object.Active = needed > 0;
        m_HaveRichText.Text = needed > 0 ? Ls("HeroPreview.Have", have.InDigits()) : "";
        m_FillImage.FillAmount = needed > 0 ? Math.Clamp((float)have / needed, 0, 1) : 0;
        // The words stand above the bar, else in the middle.
        m_WayRichText.Rect.OffsetMin = m_HaveRichText.Rect.OffsetMin = new Vector2(m_WayRichText.Rect.OffsetMin.X, needed > 0 ? 58 : 12);
    }
}

/// <summary>A form of the weapon. The chosen one stands in the middle.</summary>
public sealed class HeroPreviewWeapon : UIGroupBase
{
    [At("")] Button m_SelectButton;
    Image m_WeaponImage;

    public void Show(AssetRef icon, Action choose)
    {
        Bind.Sprite(this, m_WeaponImage, icon);
        m_SelectButton.Click += choose;
    }
}

/// <summary>What the hero can do at once, or after one, two and three breakthroughs.</summary>
public sealed class HeroPreviewAttributeItem : Cell<(HeroConfig, int)>
{
    RectTransform m_NoStarRectTransform;
    [At("Stars/Star_{0}")] RectTransform[] m_Stars;
    RichText m_AttributeDescRichText;

    public override void OnInit()
    {
        base.OnInit();
        (HeroConfig hero, int breakthroughs) = Given;
        m_NoStarRectTransform.Object.Active = breakthroughs == 0;
        for (int i = 0; i < m_Stars.Length; i++)
            m_Stars[i].Object.Active = i < breakthroughs;
        m_AttributeDescRichText.Text = Text(breakthroughs == 0 ? hero.AttributeText : hero.LevelDetailDescs[breakthroughs - 1].FeaturesDesc);
    }
}
