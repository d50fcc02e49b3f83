using SkiaSharp;

namespace Vornhald.UI;

/// <summary>One weapon of the rack.</summary>
public sealed class WeaponItem : Cell<WeaponConfig>
{
    [At("")] Button m_WeaponItemButton;
    RichText m_WeaponNameRichText;
    Image m_WeaponIconImage;
    RectTransform m_WeaponActiveImageRectTransform;
    RectTransform m_DisableRectTransform;
    RectTransform m_LockRectTransform;

    /// <summary>Null on one that the player doesn't have yet.</summary>
    WeaponItemData? weapon;
    WeaponWorkingUIForm Form => (WeaponWorkingUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        weapon = Account.Instance.WeaponData.GetWeaponItemData(Given.Guid);
        m_WeaponNameRichText.Text = Text(Given.Name);
        Bind.Sprite(this, m_WeaponIconImage, Given.IconReference);
        m_WeaponItemButton.Click += () =>
        {
            if (weapon != null)
                Form.Select(weapon);
            else
                Form.OpenWeaponUnLock(Given);
        };
    }

    public bool Shows(WeaponItemData one) => weapon == one;

    public void Refresh(WeaponItemData selected)
    {
        m_WeaponActiveImageRectTransform.Object.Active = weapon == selected;
        m_LockRectTransform.Object.Active = weapon == null;
        m_WeaponIconImage.Grey = weapon?.Enable == true ? 0 : 1;
        if (weapon == null)
            return;
        m_DisableRectTransform.Object.Active = !weapon.Enable;
    }
}

/// <summary>One evolution, with the switch that lets it happen. Those never seen keep their secret.</summary>
public sealed class SuperWeaponItem : Cell<WeaponEvolution>
{
    Toggle m_EnableButtonToggle;
    RichText m_SuperWeaponNameRichText;
    RichText m_SuperWeaponDescRichText;
    Image m_SuperWeaponIconImage;
    Image m_ColourImage;
    RectTransform m_LockRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        WeaponEvolution evolution = Given;
        bool told = evolution.IsKnown || !evolution.IsLocked;
        m_SuperWeaponNameRichText.Text = told ? Text(evolution.Config.Name) : Ls("WeaponUI.UnknowWeapon");
        m_SuperWeaponDescRichText.Text = told ? Text(evolution.Config.Desc) : Condition(evolution.Config) ?? Ls("WeaponUI.UnknowWeaponDesc");
        Bind.Sprite(this, m_SuperWeaponIconImage, evolution.Config.IconReference, fadeSeconds: 0);
        m_SuperWeaponIconImage.Color = told ? SKColors.White : SKColors.Black;
        if (evolution.Colour is { } own)
            m_ColourImage.Color = own.Color();
        m_LockRectTransform.Object.Active = evolution.IsLocked;
        m_EnableButtonToggle.Object.Active = evolution is { IsLocked: false, Colour: not null, Weapon.HasSpareColours: true };
        m_EnableButtonToggle.SetWithoutNotify(evolution.IsOn);
        m_EnableButtonToggle.ValueChanged += on =>
        {
            if (evolution.Weapon.SetSuperWeapon(evolution.Colour!.Value, on))
            {
                Sounds.Play(on ? "event:/UI/Button/Button-Enable" : "event:/UI/Button/Button-Disable");
                GameHost.Current.SaveAccount();
                return;
            }
            m_EnableButtonToggle.SetWithoutNotify(true);
            RightTips.ShowTips(Ls("WeaponUI.SuperMin", 3));
        };
    }

    /// <summary>The hero who has to be known well before it can be found. Null when nobody has.</summary>
    static string? Condition(SuperEquipmentConfig form) => Content.Heroes.Find(form.UnLockNeedHero) is { } hero
        ? Ls("SuperWeaponUnlockConditions", Text(hero.Name), form.UnLockNeedInfluence) : null;
}

/// <summary>One part: to be had, or switched on and off.</summary>
public sealed class WeaponPartItem : Cell<PartConfig>
{
    Toggle m_EnableButtonToggle;
    Button m_UnlockButton;
    RichText m_WeaponPartNameRichText;
    RichText m_WeaponPartDescRichText;
    Image m_WeaponPartIconImage;
    RectTransform m_UniqueTextRectTransform;
    RichText m_ConditionRichText;
    [At("SuperWeaponConflict")] SceneObject m_SuperWeaponConflict;

    PartConfig part = null!;
    WeaponWorkingUIForm Form => (WeaponWorkingUIForm)Parent;

    PartItemData? Owned => Form.Weapon.PartItemList.FirstOrDefault(mine => mine.Guid == part.Guid);

    public override void OnInit()
    {
        base.OnInit();
        part = Given;
        m_WeaponPartNameRichText.Text = Text(part.Name);
        m_WeaponPartDescRichText.Text = Text(part.Desc);
        Bind.Sprite(this, m_WeaponPartIconImage, part.IconReference.IsValid ? part.IconReference : "ui/icons/part");
        m_UniqueTextRectTransform.Object.Active = part.IsSingle;
        UpgradePartItem.ShowConflicts(m_SuperWeaponConflict, part);
        m_UnlockButton.Click += () => Form.OpenPartUnLock(part);
        m_EnableButtonToggle.ValueChanged += on => Enable(on).Forget();
        RegisterUIMessageReceiver(UIMessageKey.RefreshWeaponItem, Refresh);
        Refresh();
    }

    void Refresh()
    {
        PartItemData? owned = Owned;
        m_UnlockButton.Object.Active = owned == null;
        m_EnableButtonToggle.Object.Active = owned != null;
        m_EnableButtonToggle.SetWithoutNotify(owned?.PartState == PartState.Enable);
        m_WeaponPartIconImage.Grey = owned == null ? 1 : 0;
        m_ConditionRichText.Text = owned == null ? Unlocking.Condition(part.LockStateConfig) ?? "" : "";
    }

    /// <summary>A weapon keeps a few parts, which can fill it, and only one of those that are unique.</summary>
    async Task Enable(bool on)
    {
        WeaponItemData weapon = Form.Weapon;
        if (on && part.IsUnique && weapon.Unique is { } other)
        {
            m_EnableButtonToggle.SetWithoutNotify(false);
            Sounds.Play(Sounds.Error);
            if (!await Dialogs.Ask(Ls("WeaponUI.EnableFalse"), Ls("WeaponUI.PartUnique", Text(other.Name)), Ls("WeaponUI.Replace")) || Owned is not { } owned)
                return;
            weapon.ReplaceUnique(owned);
        }
        else if (!weapon.SetPartState(part.Guid, on ? PartState.Enable : PartState.Disable))
        {
            m_EnableButtonToggle.SetWithoutNotify(true);
            RightTips.ShowTips(weapon.EnablePartCount > WeaponItemData.FewestParts ? Ls("WeaponUI.PartRoom")
                : Ls("WeaponUI.PartMin", WeaponItemData.FewestParts));
            return;
        }
        Sounds.Play(on ? "event:/UI/Button/Button-Enable" : "event:/UI/Button/Button-Disable");
        GameHost.Current.SaveAccount();
        SendUIMessage(UIMessageKey.RefreshWeaponItem);
    }
}

/// <summary>Parts that are built from materials.</summary>
public sealed class UnlockPartPanelUIGroup : WindowUIGroup<(PartConfig, ItemNeeds, Func<bool>)>
{
    [At("Window/PartName")] RichText m_PartNameRichText;
    [At("Window/PartDesc")] RichText m_PartDescRichText;
    [At("Window/Icon")] Image m_IconImage;
    [At("Window/UniqueText")] RectTransform m_UniqueTextRectTransform;
    [At("Window/SuperWeaponConflict")] SceneObject m_SuperWeaponConflict;
    [At("Window/MaterialScrollView")] ScrollRect m_MaterialScrollViewScrollRect;
    [At("Window/ConfirmButton")] Button m_ConfirmButton;

    Func<bool> unlock = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Click += Confirm;
    }

    protected override void OnOpen()
    {
        (PartConfig part, ItemNeeds needs, unlock) = Given;
        m_PartNameRichText.Text = Text(part.Name);
        m_PartDescRichText.Text = Text(part.Desc);
        Bind.Sprite(this, m_IconImage, part.IconReference);
        m_UniqueTextRectTransform.Object.Active = part.IsSingle;
        UpgradePartItem.ShowConflicts(m_SuperWeaponConflict, part);
        m_ConfirmButton.DimUnlessAffordable(new Price(needs));
        CommonMaterialItem.Fill(this, m_MaterialScrollViewScrollRect.Content!, CommonMaterialItem.Costs(needs)).Forget();
    }

    void Confirm()
    {
        if (unlock())
            Close();
    }
}
