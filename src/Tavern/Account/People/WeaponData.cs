namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.PartState")]
public enum PartState { Disable, Enable }

/// <summary>The weapons that the player has, with their parts and colours.</summary>
[SavedAs("Vornhald.PlayerData.WeaponData")]
public sealed class WeaponData
{
    readonly List<WeaponItemData> m_WeaponList = [];
    readonly List<PartType> m_BlessList = [PartType.Blue, PartType.Green, PartType.Red];

    /// <summary>Adds the weapons that everybody has, and their parts.</summary>
    internal void AddFree()
    {
        foreach (WeaponConfig weapon in Content.Weapons.Values)
        {
            if (weapon.LockStateConfig is NoNeedUnlockConfig && GetWeaponItemData(weapon.Guid) == null)
                m_WeaponList.Add(new WeaponItemData(weapon.Guid, m_BlessList));
        }
        m_WeaponList.ForEach(static weapon => weapon.AddFreeParts());
    }

    /// <summary>What only a newer game knows is kept for it, and not among them.</summary>
    public IReadOnlyList<WeaponItemData> WeaponList => m_WeaponList.TrueForAll(IsKnown) ? m_WeaponList : m_WeaponList.FindAll(IsKnown);
    static bool IsKnown(WeaponItemData weapon) => Content.Weapons.Find(weapon.Guid) != null;
    /// <summary>Colours of blessings that level-ups may offer.</summary>
    public IReadOnlyList<PartType> BlessList => m_BlessList;
    public int EnableWeaponCount => WeaponList.Count(static weapon => weapon.Enable);
    public bool NewItem => WeaponList.Any(static weapon => weapon.IsNew || weapon.GetPartNew() || weapon.NewSuperWeapon.Values.Contains(true)
        || weapon.WonParts.Any());
    public int GetPartCount() => m_WeaponList.Sum(static weapon => weapon.PartItemList.Count);

    public WeaponItemData? GetWeaponItemData(Guid guid) => m_WeaponList.Find(weapon => weapon.Guid == guid);

    /// <summary>Whoever brings it, the guests notice.</summary>
    public void AddWeapon(Guid guid)
    {
        const float Remark = 0.3f;
        if (GetWeaponItemData(guid) != null)
            return;
        m_WeaponList.Add(new WeaponItemData(guid, m_BlessList));
        Account.Instance.DialogData.AddDialog(DialogType.UnlockWeapon, Remark);
    }

    public void AddBless(PartType colour)
    {
        if (m_BlessList.Contains(colour))
            return;
        m_BlessList.Add(colour);
        foreach (WeaponItemData weapon in m_WeaponList)
            weapon.AddBless(colour);
        Account.Instance.AddTaskProgress("Bless", 1);
    }

    internal void WeaponEnableInit() => m_WeaponList.ForEach(static weapon => weapon.Enable = true);
}

/// <summary>A weapon always keeps enough colours and parts to choose from in battle.</summary>
[SavedAs("Vornhald.PlayerData.WeaponItemData")]
public sealed class WeaponItemData
{
    const int FewestColours = 3;
    public const int FewestParts = 6;

    readonly Guid m_Guid;
    readonly Dictionary<PartType, bool> m_SuperWeaponDic = [];
    readonly Dictionary<PartType, bool> m_NewSuperWeapon = new()
    {
        [PartType.Blue] = false, [PartType.Gold] = false, [PartType.Green] = false, [PartType.Purple] = false, [PartType.Red] = false,
    };
    bool m_BasicSuper;
    readonly List<PartItemData> m_PartItemList = [];
    bool m_IsNew = true, m_Enable = true;

    WeaponItemData() { }

    internal WeaponItemData(Guid guid, IEnumerable<PartType> colours)
    {
        m_Guid = guid;
        foreach (PartType colour in colours)
            AddBless(colour);
        AddFreeParts();
    }

    internal void DropUnknownParts() => m_PartItemList.RemoveAll(part => Config != null && Config.FindPart(part.Guid) == null);

    internal void AddFreeParts()
    {
        foreach (PartConfig part in Config?.GetPartConfigList() ?? [])
        {
            if (part.LockStateConfig is NoNeedUnlockConfig && Find(part.Guid) == null)
                m_PartItemList.Add(new PartItemData(part.Guid, PartState.Enable));
        }
        if (Config != null && !CanFill([.. PartsOn])) // they were switched off when that was still possible
            m_PartItemList.ForEach(part => GainPart(part.Guid));
    }

    WeaponConfig? Config => Content.Weapons.Find(m_Guid);

    public Guid Guid => m_Guid;
    /// <summary>The colours it can evolve into, and whether the player wants them.</summary>
    public IReadOnlyDictionary<PartType, bool> SuperWeaponDic => m_SuperWeaponDic;
    public IReadOnlyDictionary<PartType, bool> NewSuperWeapon => m_NewSuperWeapon;
    public bool BasicSuper => m_BasicSuper;
    public IReadOnlyList<PartItemData> PartItemList => m_PartItemList;
    public bool IsNew => m_IsNew;
    public bool Enable { get => m_Enable; set => m_Enable = value; }
    /// <summary>It has more colours than it must keep, so some can be switched off.</summary>
    public bool HasSpareColours => m_SuperWeaponDic.Count > FewestColours;
    public int EnableWeaponCount => m_SuperWeaponDic.Values.Count(static isOn => isOn);
    public List<PartType> SupportPartType => [.. m_SuperWeaponDic.Where(static colour => colour.Value).Select(static colour => colour.Key)];
    public int EnablePartCount => m_PartItemList.Count(static part => part.PartState == PartState.Enable);

    IEnumerable<PartConfig> PartsOn => m_PartItemList.Where(static part => part.PartState == PartState.Enable)
        .Select(part => Config?.FindPart(part.Guid)).OfType<PartConfig>();
    /// <summary>The one that is on, of the parts of which only one may be.</summary>
    public PartConfig? Unique => PartsOn.FirstOrDefault(static part => part.IsUnique);

    public void AddBless(PartType colour) => m_SuperWeaponDic.TryAdd(colour, true);

    /// <summary>False when too few colours would be left.</summary>
    public bool SetSuperWeapon(PartType colour, bool enable)
    {
        if (!enable && EnableWeaponCount <= FewestColours)
            return false;
        m_SuperWeaponDic[colour] = enable;
        return true;
    }

    /// <summary>Parts whose deed is done, but which still lie in the workshop.</summary>
    public IEnumerable<PartConfig> WonParts =>
        Config?.GetPartConfigList().Where(part => part.LockStateConfig is AchievementUnlockStateConfig deed && Find(part.Guid) == null
        && Account.Instance.AchievementData.GetAchievementProgress(deed.Guid) != AchievementStatus.UnComplete) ?? [];

    PartItemData? Find(Guid part) => m_PartItemList.Find(owned => owned.Guid == part);

    /// <summary>
    /// Whether these parts fill the weapon, whichever of them it gets first: it evolves only then. One that may stand on it several times
    /// does so alone. One that keeps others off may take their room, and one that helps a pair waits for it.
    /// </summary>
    static bool CanFill(PartConfig[] parts) => Array.Exists(parts, static part => part is { IsSingle: false, IsResonator: false })
        || parts.Count(part => !part.IsResonator && Array.TrueForAll(parts, other => other == part
            || !part.MutexPartConfigs.Contains(other.Guid) && !other.MutexPartConfigs.Contains(part.Guid))) >= FewestParts;

    /// <summary>
    /// False when too few parts would be left, or such as never fill the weapon. A part that the player didn't have comes with it.
    /// </summary>
    public bool SetPartState(Guid part, PartState state)
    {
        if (Find(part) is not { } owned)
        {
            if (Config?.FindPart(part) != null)
                m_PartItemList.Add(new PartItemData(part, state));
            return true;
        }
        if (state == PartState.Disable && (EnablePartCount <= FewestParts || Config != null && !CanFill([.. PartsOn.Where(on => on.Guid != part)])))
            return false;
        owned.PartState = state;
        return true;
    }

    /// <summary>Switches a part on from now on, whether the player had it or not. It waits where only one may be on, and another one is.</summary>
    public void GainPart(Guid part, PartState state = PartState.Enable)
    {
        if (Unique is { } other && other.Guid != part && Config?.FindPart(part)?.IsUnique == true)
            state = PartState.Disable;
        if (Find(part) is { } owned)
            owned.PartState = state;
        else
            SetPartState(part, state);
    }

    /// <summary>Switches this part on, in place of the others of which there may be only one.</summary>
    public void ReplaceUnique(PartItemData chosen)
    {
        SetPartState(chosen.Guid, PartState.Enable);
        foreach (PartItemData other in m_PartItemList.Where(part => part.Guid != chosen.Guid && Config?.FindPart(part.Guid)?.IsUnique == true))
            other.PartState = PartState.Disable;
    }

    public void SetBasicSuper() => m_BasicSuper = true;
    public void SetSuperWeaponNew(PartType colour) => m_NewSuperWeapon[colour] = true;

    public void SuperWeaponIsNewOff()
    {
        m_BasicSuper = false;
        foreach (PartType colour in m_NewSuperWeapon.Keys)
            m_NewSuperWeapon[colour] = false;
    }

    public bool GetPartNew() => m_PartItemList.Exists(static part => part.IsNew);
    public void PartIsNewOff() => m_PartItemList.ForEach(static part => part.IsNewOff());
    public void IsNewOff() => m_IsNew = false;
}

[SavedAs("Vornhald.PlayerData.PartItemData")]
public sealed class PartItemData
{
    readonly Guid m_Guid;
    PartState m_PartState;
    bool m_IsNew = true;

    PartItemData() { }
    public PartItemData(Guid guid, PartState state) => (m_Guid, m_PartState) = (guid, state);

    public Guid Guid => m_Guid;
    public PartState PartState { get => m_PartState; set => m_PartState = value; }
    public bool IsNew => m_IsNew;
    public void IsNewOff() => m_IsNew = false;
}
