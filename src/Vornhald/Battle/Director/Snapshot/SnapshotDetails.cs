namespace Vornhald.Battle.Director;

/// <summary>A weapon of the hero with everything on it.</summary>
[SavedAs("Vornhald.BattleSnapshotWeaponDetail")]
public sealed class BattleSnapshotWeaponDetail
{
    /// <summary>The weapon the hero came with.</summary>
    public bool m_IsDefault;
    public Guid m_WeaponGuid;
    public WeaponEvoType m_WeaponEvoType;
    public int m_KillCount;
    public List<Guid> m_Parts = [];
    public List<(PartType Type, Guid Entry)> m_Blessings = [];

    /// <summary>What is on it, without what doesn't exist any more.</summary>
    public IEnumerable<PartBase> ItemsOn(WeaponConfig weapon)
    {
        foreach (Guid guid in m_Parts)
        {
            if ((weapon.FindPart(guid) ?? weapon.EndlessPartConfigs.Find(part => part.Guid == guid)) is { } part)
                yield return new WeaponPart(part);
        }
        foreach ((PartType color, Guid guid) in m_Blessings)
        {
            if (color.Entries()?.Find(guid) is { } entry)
                yield return new BlessPart(color, entry);
        }
    }
}

[SavedAs("Vornhald.BattleTreasureChestDetail")]
public sealed class BattleTreasureChestDetail
{
    public (float X, float Y) m_Pos;
    public Rarity m_Rarity;
}

/// <summary>How far a battle was at one of its saves.</summary>
[SavedAs("Vornhald.RoundData")]
public sealed class RoundData
{
    public int Round;
    public float Coin;
    public int KillCount;
    public float Time;
}
