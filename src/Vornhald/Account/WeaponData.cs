namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.PartState")]
public enum PartState { Disable, Enable }

/// <summary>The weapons that the player has, with their parts and colours.</summary>
[SavedAs("Vornhald.PlayerData.WeaponData")]
public sealed class WeaponData
{
    readonly List<WeaponItemData> m_WeaponList = [];
    readonly List<PartType> m_BlessList = [PartType.Blue, PartType.Green, PartType.Red];

    public WeaponData()
    {
        foreach (WeaponConfig weapon in Database.Get<WeaponDatabase>()?.Values ?? [])
        {
            if (weapon.LockStateConfig is NoNeedUnlockConfig)
                AddWeapon(weapon.Guid);
        }
    }

    public IReadOnlyList<WeaponItemData> WeaponList => m_WeaponList;
    /// <summary>Colours of blessings that level-ups may offer.</summary>
    public IReadOnlyList<PartType> BlessList => m_BlessList;
    public int EnableWeaponCount => m_WeaponList.Count(static weapon => weapon.Enable);

    public WeaponItemData? GetWeaponItemData(Guid guid) => m_WeaponList.Find(weapon => weapon.Guid == guid);

    public void AddWeapon(Guid guid)
    {
        if (GetWeaponItemData(guid) == null)
            m_WeaponList.Add(new WeaponItemData(guid, m_BlessList));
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
}

[SavedAs("Vornhald.PlayerData.WeaponItemData")]
public sealed class WeaponItemData
{
    readonly Guid m_Guid;
    readonly Dictionary<PartType, bool> m_SuperWeaponDic = [];
    readonly Dictionary<PartType, bool> m_NewSuperWeapon = [];
    bool m_BasicSuper;
    readonly List<PartItemData> m_PartItemList = [];
    bool m_IsNew = true, m_Enable = true;

    WeaponItemData() { }

    internal WeaponItemData(Guid guid, IEnumerable<PartType> colours)
    {
        m_Guid = guid;
        foreach (PartType colour in colours)
            AddBless(colour);
        foreach (PartConfig part in Database.Get<WeaponDatabase>()?.Find(guid)?.GetPartConfigList() ?? [])
        {
            if (part.LockStateConfig is NoNeedUnlockConfig)
                m_PartItemList.Add(new PartItemData(part.Guid));
        }
    }

    public Guid Guid => m_Guid;
    /// <summary>The colours it can evolve into, and whether the player wants them.</summary>
    public IReadOnlyDictionary<PartType, bool> SuperWeaponDic => m_SuperWeaponDic;
    public Dictionary<PartType, bool> NewSuperWeapon => m_NewSuperWeapon;
    public bool BasicSuper { get => m_BasicSuper; set => m_BasicSuper = value; }
    public IReadOnlyList<PartItemData> PartItemList => m_PartItemList;
    public bool IsNew { get => m_IsNew; set => m_IsNew = value; }
    public bool Enable { get => m_Enable; set => m_Enable = value; }

    public void AddBless(PartType colour) => m_SuperWeaponDic.TryAdd(colour, true);

    public void AddPart(Guid part)
    {
        if (!m_PartItemList.Exists(owned => owned.Guid == part))
            m_PartItemList.Add(new PartItemData(part));
    }
}

[SavedAs("Vornhald.PlayerData.PartItemData")]
public sealed class PartItemData
{
    readonly Guid m_Guid;
    PartState m_PartState = PartState.Enable;
    bool m_IsNew = true;

    PartItemData() { }
    internal PartItemData(Guid guid) => m_Guid = guid;

    public Guid Guid => m_Guid;
    public PartState PartState { get => m_PartState; set => m_PartState = value; }
    public bool IsNew { get => m_IsNew; set => m_IsNew = value; }
}
