namespace Vornhald.Battle.Director;

[Serializable]
public sealed class BattleSnapshotWeaponDetail
{
    /// <summary>The weapon the hero came with.</summary>
    public bool m_IsDefault;
    /// <summary>Its slot.</summary>
    public int m_Index;
    public Guid m_WeaponGuid;
    public WeaponEvoType m_WeaponEvoType;
    public int m_KillCount;
}

[Serializable]
public sealed class BattleTreasureChestDetail
{
    public Vector3 m_Pos;
    public Rarity m_Rarity;
}

/// <summary>A prop on the ground.</summary>
[Serializable]
public abstract class BattlePropDetail
{
    public AirDropData m_EffectData;
    public Vector3 m_Pos;
}

[Serializable]
public sealed class BattleOpenBoxPropDetail : BattlePropDetail;

/// <summary>A crate that nobody has opened yet.</summary>
[Serializable]
public sealed class BattleAirDropDetail : BattlePropDetail
{
    public bool m_LiquorSource;
    public bool m_NeedGenerateExtraEnemy;
}

/// <summary>How far a battle was at one of its saves.</summary>
[Serializable]
public sealed class RoundData
{
    public int Round;
    public float Coin;
    public int KillCount;
    public float Time;
}
