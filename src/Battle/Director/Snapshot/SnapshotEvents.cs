namespace Vornhald.Battle.Director;

/// <summary>
/// Something that the hero has gained. What the game doesn't know any more is left out, and weapons keep their parts though
/// they may lie in other slots then.
/// </summary>
[SavedAs("Vornhald.IBattleSnapshotEvent")]
public interface IBattleSnapshotEvent
{
    int WeaponIndex { get; }

    /// <summary>Gives it to the hero again.</summary>
    void Invoke(BattleSnapshot battleSnapshot, HeroGains gains);

    /// <summary>Adds it to a list of weapons, for those who only want to see what he has.</summary>
    void Show(List<WeaponDetail> weapons);
}

public static class SnapshotWeapons
{
    public static WeaponConfig? Find(Guid weapon) => Content.Weapons.Find(weapon);

    public static PartConfig? Part(this WeaponDetail weapon, Guid guid) => weapon.WeaponConfig.FindCarriedPart(guid);

    public static WeaponDetail? Of(this List<WeaponDetail> weapons, int index, Guid weapon) =>
        weapons.ElementAtOrDefault(index) is { } held && held.WeaponGuid == weapon ? held : weapons.Find(other => other.WeaponGuid == weapon);
}

[SavedAs("Vornhald.BattleSnapshotGetWeapon")]
public sealed class BattleSnapshotGetWeapon : IBattleSnapshotEvent
{
    public bool m_IsDefault;
    public int m_Index;
    public Guid m_WeaponGuid;

    int IBattleSnapshotEvent.WeaponIndex => m_Index;

    /// <summary>Gives the weapon back, unless it is the hero's own, with which he comes anyway.</summary>
    public void Invoke(BattleSnapshot battleSnapshot, HeroGains gains)
    {
        if (!m_IsDefault && SnapshotWeapons.Find(m_WeaponGuid) is { } weapon && gains.GetWeapon(weapon).Index != m_Index)
            Log.Error("武器索引与获得结果不一致，后续将会出现逻辑问题");
    }

    public void Show(List<WeaponDetail> weapons)
    {
        if (SnapshotWeapons.Find(m_WeaponGuid) is { } weapon)
            weapons.Add(new WeaponDetail(Entity.Null, weapon, m_Index, m_IsDefault));
    }
}

[SavedAs("Vornhald.BattleSnapshotWeaponPart")]
public sealed class BattleSnapshotWeaponPart : IBattleSnapshotEvent
{
    public int m_WeaponIndex;
    public Guid m_WeaponGuid;
    public Guid m_PartGuid;

    int IBattleSnapshotEvent.WeaponIndex => m_WeaponIndex;

    public void Invoke(BattleSnapshot battleSnapshot, HeroGains gains)
    {
        if (gains.WeaponDictionary.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && weapon.Part(m_PartGuid) is { } part)
            gains.AddPartItem(weapon, new WeaponPart(part));
    }

    public void Show(List<WeaponDetail> weapons)
    {
        if (weapons.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && weapon.Part(m_PartGuid) is { } part)
            weapon.WeaponParts.Add(new WeaponPart(part));
    }
}

[SavedAs("Vornhald.BattleSnapshotBlessPart")]
public sealed class BattleSnapshotBlessPart : IBattleSnapshotEvent
{
    public int m_WeaponIndex;
    public Guid m_WeaponGuid;
    public Guid m_BlessGuid;
    public PartType m_PartType;

    int IBattleSnapshotEvent.WeaponIndex => m_WeaponIndex;
    AttributeEntryConfig? Entry => m_PartType.Entries()?.Find(m_BlessGuid);

    public void Invoke(BattleSnapshot battleSnapshot, HeroGains gains)
    {
        if (gains.WeaponDictionary.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && Entry is { } entry)
            gains.AddPartItem(weapon, new BlessPart(m_PartType, entry));
    }

    public void Show(List<WeaponDetail> weapons)
    {
        if (weapons.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && Entry is { } entry)
            weapon.BlessParts.Add(new BlessPart(m_PartType, entry));
    }
}

[SavedAs("Vornhald.BattleSnapshotEvoWeapon")]
public sealed class BattleSnapshotEvoWeapon : IBattleSnapshotEvent
{
    public int m_WeaponIndex;
    public Guid m_WeaponGuid;
    public WeaponEvoType m_WeaponEvoType;

    int IBattleSnapshotEvent.WeaponIndex => m_WeaponIndex;

    /// <summary>Evolves the weapon only into what it was in the end, and only once.</summary>
    public void Invoke(BattleSnapshot battleSnapshot, HeroGains gains)
    {
        if (battleSnapshot.m_BattleWeaponDetails.Find(detail => detail.m_Index == m_WeaponIndex)?.m_WeaponEvoType == m_WeaponEvoType
            && gains.WeaponDictionary.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && weapon.WeaponEvoType != m_WeaponEvoType)
            gains.EvoWeapon(weapon, m_WeaponEvoType);
    }

    public void Show(List<WeaponDetail> weapons)
    {
        if (weapons.Of(m_WeaponIndex, m_WeaponGuid) is { } weapon && weapon.WeaponConfig.GetSuperEquipmentConfig(m_WeaponEvoType) is { } evolved)
            (weapon.WeaponEvoType, weapon.SuperEquipmentConfig) = (m_WeaponEvoType, evolved);
    }
}
