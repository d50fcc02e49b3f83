using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>The pools of a green weapon: they stand around the hero, and every third of them bites in turn.</summary>
public struct SwampGreenData
{
    /// <summary>Seconds until the next bite.</summary>
    public float CurrentTime;
    public int CurrentAtkIndex;
    public bool Bites;
}

/// <summary>A pool of the ring.</summary>
public struct SwampGreenBulletData
{
    public int Index;
    public bool CanAttack;
    /// <summary>Seconds since its bite began.</summary>
    public float CurrentTime;
}

sealed partial class SwampSystem
{
    const int RingSize = 9, Turns = 3;
    const float BiteEnds = 0.44f, Rests = 0.92f;

    [All<SwampEquipment>, None<SwampGreenData>]
    void Surround(Job j, in Green green, in EquipmentData weapon, in LocalToWorld place)
    {
        for (int i = 0; i < RingSize; i++)
        {
            Vector2 side = EcsMath.ToVector(i * MathF.Tau / RingSize);
            Entity pool = Open(j, weapon, default, place.Position + side * weapon.BulletRange.Value, new SwampLogic());
            j.Set(pool, Lasting(SwampPuckerIdle));
            j.Put(pool, new SwampGreenBulletData { Index = i });
            j.Put(pool, new DelayedFollow
            {
                FollowDistance = green.A, FollowSpeed = green.B, RecycleDistance = green.C, OffsetDirection = side,
                Offset = weapon.BulletRange.Value, Time = MathUtility.Infinity,
            });
        }
        j.Put(j.Self, new SwampGreenData { CurrentTime = weapon.Pause });
    }

    void TakeTurns(ref SwampGreenData ring, in EquipmentData weapon)
    {
        ring.Bites = (ring.CurrentTime -= Dt) <= 0;
        if (ring.Bites)
            (ring.CurrentTime, ring.CurrentAtkIndex) = (weapon.Pause, (ring.CurrentAtkIndex + 1) % Turns);
    }

    /// <summary>
    /// Lets those bite whose turn it is. A pool that still rests bites all the same, or shorter pauses would let it miss every other
    /// turn.
    /// </summary>
    [None<DisableLogic>]
    void BiteInTurn(Job j, ref SwampGreenBulletData pool, ref SpriteSheetParticleData look, ref ColliderShape2D shape,
        in EquipmentLogicData bullet, in EquipmentData data)
    {
        if (j.TryGet(bullet.EquipmentEntity, out SwampGreenData ring) && ring.Bites && pool.Index % Turns == ring.CurrentAtkIndex)
            (pool.CanAttack, pool.CurrentTime, look, shape) = (true, 0, Lasting(SwampPuckerAttack), data.ColliderShape2D);
        if (!pool.CanAttack)
            return;
        pool.CurrentTime += Dt;
        if (pool.CurrentTime >= BiteEnds)
            shape = closed;
        if (pool.CurrentTime >= Rests)
            (pool.CanAttack, look) = (false, Lasting(SwampPuckerIdle));
    }
}
