namespace Vornhald.UI;

/// <summary>The workshop: which weapons may turn up at night, what they can become, and which parts fit them.</summary>
public sealed class WeaponWorkingUIForm : PageUIForm
{
    /// <summary>A night needs something to choose from.</summary>
    const int FewestWeapons = 10;
    /// <summary>Each guest may have something to say about a new part.</summary>
    const float PartTalk = 0.1f;

    ScrollRect m_WeaponScrollViewScrollRect;
    [At("WeaponArea/WeaponIcon")] Image m_WeaponIconImage;
    [At("WeaponArea/WeaponName")] RichText m_WeaponNameRichText;
    [At("WeaponArea/WeaponDesc")] RichText m_WeaponDescRichText;
    Button m_UseButtonButton;
    Button m_LockButtonButton;
    RichText m_EnableWeaponTextRichText;
    Toggle m_OverViewButtonToggle;
    Toggle m_ManageButtonToggle;
    ScrollRect m_ItemScrollViewScrollRect;
    UnlockPartPanelUIGroup m_UnlockPartPanel;

    List<WeaponItem> cells = [];

    public WeaponItemData Weapon { get; private set; } = null!;
    public WeaponConfig WeaponConfig { get; private set; } = null!;

    static WeaponData Weapons => Account.Instance.WeaponData;

    protected override string ChosenMark => "WeaponActiveImage";
    protected internal override void GoOnFrom(PageUIForm before) => Select(((WeaponWorkingUIForm)before).Weapon);

    public override void OnInit()
    {
        base.OnInit();
        WeaponItemData? improved = TakeWonParts();
        m_ManageButtonToggle.IsOn = improved != null;
        m_UseButtonButton.Click += () => Enable(true);
        m_LockButtonButton.Click += () => Enable(false);
        m_OverViewButtonToggle.WhenChosen(RefreshItems);
        m_ManageButtonToggle.WhenChosen(RefreshItems);
        BuildWeapons().Forget();
        Center(improved ?? Weapons.WeaponList[0]);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        Welcome().Forget();
    }

    /// <summary>Parts whose deeds are done lie ready, and go on at once. Returns the first weapon that got some: there he can read what they do.</summary>
    static WeaponItemData? TakeWonParts()
    {
        PartRewardConfig[] won = [.. from weapon in Weapons.WeaponList from part in weapon.WonParts
            select new PartRewardConfig { WeaponGuid = weapon.Guid, PartGuid = part.Guid, OverseaPartGuid = part.Guid }];
        if (won.Length == 0)
            return null;
        Claim.Take(won, static () => Account.Instance.DialogData.AddDialog(DialogType.UnlockPart, PartTalk));
        return Weapons.GetWeaponItemData(won[0].WeaponGuid);
    }

    /// <summary>What guests or prizes have brought since he was here last is hung up before his eyes.</summary>
    async Task Welcome()
    {
        WeaponItemData[] brought = [.. Weapons.WeaponList.Where(static weapon => weapon.IsNew
            && Content.Weapons.Find(weapon.Guid) is { LockStateConfig: not NoNeedUnlockConfig })];
        foreach (WeaponItemData weapon in brought)
        {
            if (IsLeaving || !UIComponent.Current.Has<WeaponWorkingUIForm>())
                return; // the others wait for his next visit
            await Present(weapon);
        }
        if (brought.Length > 0)
            Lessons.Opened(this); // it had to wait
    }

    async Task Present(WeaponItemData weapon)
    {
        Center(weapon);
        await WeaponUnlockUIForm.Visit(WeaponConfig, Released);
        if (cells.Find(cell => cell.Shows(weapon)) is { } cell)
            await m_WeaponScrollViewScrollRect.ScrollTo(cell.Transform);
    }

    /// <summary>Somebody may have waited for a weapon that is his now.</summary>
    protected override void OnClosed() => Account.Instance.StoryData.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);

    async Task BuildWeapons()
    {
        WeaponDatabase all = Content.Weapons;
        IEnumerable<WeaponConfig> others = all.Values.Where(static weapon => Weapons.GetWeaponItemData(weapon.Guid) == null);
        cells = await WeaponItem.Fill(this, m_WeaponScrollViewScrollRect.Content!, Weapons.WeaponList.Select(own => all.Find(own.Guid)!).Concat(others));
        ShowChosen();
    }

    void ShowChosen()
    {
        foreach (WeaponItem cell in cells)
            cell.Refresh(Weapon);
    }

    public void Select(WeaponItemData weapon)
    {
        if (weapon == Weapon)
            return;
        Sounds.Play(Sounds.Tab);
        Center(weapon);
    }

    void Center(WeaponItemData weapon)
    {
        weapon.IsNewOff();
        Weapon = weapon;
        WeaponConfig = Content.Weapons.Find(weapon.Guid)!;
        Bind.Sprite(this, m_WeaponIconImage, WeaponConfig.IconReference);
        m_WeaponNameRichText.Text = Text(WeaponConfig.Name);
        WeaponLogicVariableBase recipe = WeaponConfig.WeaponLogicVariable!;
        m_WeaponDescRichText.Text = $"{Text(recipe.Desc)}\n<color=#8FD6C8>{Text(recipe.DataDesc, WeaponDetail.GetArguments(recipe.EquipmentData))}</color>";
        ShowEnabled();
        RefreshItems();
    }

    void ShowEnabled()
    {
        m_LockButtonButton.Object.Active = Weapon.Enable;
        m_UseButtonButton.Object.Active = !Weapon.Enable;
        m_EnableWeaponTextRichText.Text = Ls("WeaponUI.Pool", Weapons.EnableWeaponCount, Weapons.WeaponList.Count);
        ShowChosen();
    }

    void Enable(bool enable)
    {
        if (!enable && Weapons.EnableWeaponCount <= FewestWeapons)
        {
            RightTips.ShowTips(Ls("WeaponUI.WeaponMin", FewestWeapons));
            return;
        }
        Sounds.Play(enable ? "event:/UI/Button/Button-Enable" : "event:/UI/Button/Button-Disable");
        Weapon.Enable = enable;
        GameHost.Current.SaveAccount();
        ShowEnabled();
    }

    /// <summary>What it can become, or its parts. Whatever is shown is no longer new.</summary>
    void RefreshItems()
    {
        RectTransform content = m_ItemScrollViewScrollRect.Content!;
        m_ItemScrollViewScrollRect.Offset = default;
        if (m_ManageButtonToggle.IsOn)
        {
            HashSet<Guid> news = [.. Weapon.PartItemList.Where(static part => part.IsNew).Select(static part => part.Guid)];
            var owned = Weapon.PartItemList.Select(part => WeaponConfig.FindPart(part.Guid)).OfType<PartConfig>()
                .OrderByDescending(part => news.Contains(part.Guid) && part.LockStateConfig is not NoNeedUnlockConfig); // those were there from the start
            var others = WeaponConfig.GetPartConfigList().Where(part => !Weapon.PartItemList.Any(mine => mine.Guid == part.Guid));
            ShowItems(WeaponPartItem.Fill(this, content, owned.Concat(others)), static weapon => weapon.PartIsNewOff()).Forget();
        }
        else
        {
            WeaponEvolution[] all = [.. WeaponEvolution.All(WeaponConfig, Weapon)];
            ShowItems(SuperWeaponItem.Fill(this, content, all), static weapon => weapon.SuperWeaponIsNewOff()).Forget();
        }
    }

    async Task ShowItems(Task items, Action<WeaponItemData> seen)
    {
        WeaponItemData weapon = Weapon;
        await items;
        seen(weapon);
        ShowChosen();
    }

    /// <summary>How a part can be had depends on its rule.</summary>
    public void OpenPartUnLock(PartConfig part)
    {
        WeaponItemData weapon = Weapon;
        if (part.LockStateConfig is MaterialAndCoinUnlockStateConfig price)
        {
            m_UnlockPartPanel.Open((part, price.ItemNeeds, (Func<bool>)(() => UnlockPart(weapon, part, new Price(price.ItemNeeds)))));
            return;
        }
        UniversalDialogData? offer = Offer(Text(WeaponConfig.Name), DialogThing.Of(part), part.LockStateConfig, price => UnlockPart(weapon, part, price));
        AdsData videos = Account.Instance.AdsData;
        int left = Videos.AreShown ? videos.UnlockWeaponPartCount : 0;
        if (part.LockStateConfig is not CoinUnlockStateConfig || left < 1)
            return;
        Reports.AdExposed(AdPlaceId.WeaponPartUnlock);
        offer?.SetADButton(Ls("Unlock.Video", left), async () =>
        {
            if (!await Videos.Watch(AdPlaceId.WeaponPartUnlock, new AssetGet("解锁配件", "10", 1)))
                return;
            videos.UnlockWeaponPartCount--;
            UnlockPart(weapon, part, default);
        }, showAdIcon: false);
    }

    /// <summary>Weapons that aren't his yet hang on the rack, too, and tell how he gets them.</summary>
    public void OpenWeaponUnLock(WeaponConfig weapon) => Offer(Ls("WeaponUI.Locked"), DialogThing.Of(weapon), weapon.LockStateConfig, price =>
    {
        if (Weapons.GetWeaponItemData(weapon.Guid) != null || !Deal.Run(price, [], () => Weapons.AddWeapon(weapon.Guid)))
            return;
        BuildWeapons().Forget();
        Present(Weapons.GetWeaponItemData(weapon.Guid)!).Forget();
    });

    /// <summary>Null when he can only be told where it is found.</summary>
    static UniversalDialogData? Offer(string title, DialogThing thing, LockStateConfig? rule, Action<Price> unlock)
    {
        if (rule is not OtherUnlockConfig)
            return Unlocking.Offer(title, thing, rule, unlock);
        Dialogs.Tell(Text(thing.Name), Unlocking.Condition(rule)!).Forget();
        return null;
    }

    /// <summary>False when the player can't afford it.</summary>
    bool UnlockPart(WeaponItemData weapon, PartConfig part, Price price)
    {
        if (weapon.PartItemList.Any(mine => mine.Guid == part.Guid) || !Deal.Run(price, [], () =>
            {
                Account.Instance.DialogData.AddDialog(DialogType.UnlockPart, PartTalk);
                weapon.GainPart(part.Guid);
            }))
            return false;
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        if (weapon == Weapon)
            RefreshItems();
        return true;
    }
}

/// <summary>Something that a weapon can become. Without a colour it is the plain evolution, which can't be refused.</summary>
public sealed record WeaponEvolution(WeaponItemData Weapon, WeaponEvoType Type, SuperEquipmentConfig Config, PartType? Colour)
{
    public static IEnumerable<WeaponEvolution> All(WeaponConfig config, WeaponItemData weapon)
    {
        if (config.GetSuperEquipmentConfig(WeaponEvoType.Mixed) is { } plain)
            yield return new WeaponEvolution(weapon, WeaponEvoType.Mixed, plain, null);
        foreach (PartType colour in (PartType[])[PartType.Red, PartType.Green, PartType.Blue, PartType.Purple, PartType.Gold])
        {
            if (config.SelectSuperEquipment(colour) is ({ } super, var type))
                yield return new WeaponEvolution(weapon, type, super, colour);
        }
    }

    /// <summary>Locked until the blessing of its colour is known.</summary>
    public bool IsLocked => Colour is { } colour && !Weapon.SuperWeaponDic.ContainsKey(colour);
    public bool IsOn => Colour is not { } colour || Weapon.SuperWeaponDic.GetValueOrDefault(colour);
    /// <summary>Seen in a battle before.</summary>
    public bool IsKnown => Account.Instance.StatisticsData.SuperWeaponDic.ContainsKey($"{Weapon.Guid}+{(int)Type}");
}
