namespace Vornhald.Battle.Buffs;

/// <summary>The weapon gets stronger with each of its parts.</summary>
public struct WeaponShape : IBuffData
{
    [Sum] public float DamageRate;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class WeaponShapeBuffSystem : BuffSystem<WeaponShape>;
