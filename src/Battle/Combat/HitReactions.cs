namespace Vornhald.Battle.Combat;

/// <summary>A push: the speed along the direction falls until it is used up. Negative pulls for one tick.</summary>
public record struct ForceEvent(float Value, Vector2 Dir, Entity ForceAdder = default)
{
    /// <summary>How much of its speed a push loses in a second.</summary>
    public const float Braking = 60;

    /// <summary>A push that carries so far.</summary>
    public static ForceEvent Over(float distance, Vector2 way, Entity adder = default) => new(EcsMath.LToV(distance, Braking), way, adder);
}

/// <summary>A push of the hero, handed over in the next tick.</summary>
public record struct PlayerForceEvent(ForceEvent ForceEvent);

/// <summary>The picture of a struck unit trembles.</summary>
public record struct Shake(float Time, float Value);

/// <summary>Seconds a weapon was in use in this battle.</summary>
public struct WeaponTime { public float Timer; }

/// <summary>How many have fallen to a weapon in this battle, and how many in the last tick.</summary>
public struct KillData
{
    public int KillCount;
    public int KillPerFrame;
}

/// <summary>Somebody died of a shot that marks deaths: where, how large he was, and the shot's numbers.</summary>
public struct DeathCrossTarget
{
    public Vector2 Pos;
    public float EnemyArea;
    public DeathCross Cross;
    public EquipmentData Bullet;
    public Entity Weapon;
}
