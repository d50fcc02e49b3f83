using System.Runtime.InteropServices;

namespace Vornhald.Battle.Director;

/// <summary>A slot for a weapon, and what it holds.</summary>
[SavedAs("Vornhald.BattleSnapshotWeaponDetail")]
public sealed class BattleSnapshotWeaponDetail
{
    /// <summary>The weapon the hero came with.</summary>
    public bool m_IsDefault;
    public int m_Index;
    public Guid m_WeaponGuid;
    public WeaponEvoType m_WeaponEvoType;
    public int m_KillCount;
    /// <summary>Seconds that he has had it.</summary>
    public float m_WeaponTime;
}

[SavedAs("Vornhald.BattleTreasureChestDetail")]
public sealed class BattleTreasureChestDetail
{
    public Vector3 m_Pos;
    public Rarity m_Rarity;
}

/// <summary>A prop on the ground.</summary>
[SavedAs("Vornhald.BattlePropDetail")]
public abstract class BattlePropDetail
{
    public AirDropData m_EffectData;
    public Vector3 m_Pos;
}

/// <summary>The hero may take it.</summary>
[SavedAs("Vornhald.BattleOpenBoxPropDetail")]
public sealed class BattleOpenBoxPropDetail : BattlePropDetail;

/// <summary>A prop that is still in its crate.</summary>
[SavedAs("Vornhald.BattleAirDropDetail")]
public sealed class BattleAirDropDetail : BattlePropDetail
{
    /// <summary>Whether a drink has asked for it.</summary>
    public bool m_LiquorSource;
    public bool m_NeedGenerateExtraEnemy;
}

/// <summary>A boss, or the chaser of a run.</summary>
[SavedAs("Vornhald.GreatCreature")]
public sealed class GreatCreature
{
    public Guid m_Variant;
    public Vector2 m_Pos;
    /// <summary>The share of its hit points that it has left.</summary>
    public float m_Hp;
    /// <summary>Seconds since the creature came.</summary>
    public float m_Life;
    /// <summary>What <see cref="GoesOnAttribute"/> marks on it.</summary>
    public Dictionary<string, object>? m_Values;
}

/// <summary>A prop that the hero has taken, and that still works.</summary>
[SavedAs("Vornhald.PropAtWork")]
public sealed class PropAtWork
{
    public Guid m_Prop;
    public Vector2 m_Pos;
    /// <summary>Seconds, or hit points of what stands until it is worn down.</summary>
    public float m_Left;
}

/// <summary>All common creatures of a variant.</summary>
[SavedAs("Vornhald.CrowdOfKind")]
public sealed class CrowdOfKind
{
    public Guid m_Variant;
    /// <summary>All that <see cref="Ones"/> tells: hundreds are written every half minute.</summary>
    public float[] m_Numbers = [];

    public ReadOnlySpan<CommonOne> Ones => MemoryMarshal.Cast<float, CommonOne>(m_Numbers);
}

/// <summary>A creature of a crowd. Files have just these numbers for it, in this order.</summary>
/// <param name="Way">None for whoever is after the hero.</param>
/// <param name="Hp">The share of its hit points that it has left.</param>
/// <param name="Worth">The experience that it leaves.</param>
public readonly record struct CommonOne(Vector2 Place, Vector2 Way, float Hp, float Worth)
{
    /// <summary>Instead of experience: coins, a chest and the like, which are drawn anew.</summary>
    public const float Purse = -1;
}

[SavedAs("Vornhald.FelledBoss")]
public sealed class FelledBoss
{
    public Guid m_Kind;
    public bool m_IsSmall;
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
