namespace Vornhald.Battle.Enemies;

/// <summary>A skill: ghosts gather at the boss, then fly one after the other to marked places near the hero.</summary>
public struct SummonGhost : IUnitLogic
{
    /// <summary>Seconds from one ghost to the next.</summary>
    public float LockTime;
    public int FireCount;
    /// <summary>Seconds between the departures of two ghosts.</summary>
    public float FireInterval;
    public float BulletSpeed;
    /// <summary>How far to the side of the hero a mark may be: least and most.</summary>
    public Vector2 BulletOffset;
    public float Damage;
    /// <summary>How much of his lead the hero loses on a run. Nobody is hurt there, but held up.</summary>
    public int BackDistance;
    public float Duration { get; set; }
}

/// <summary>The ghosts of a boss are being called.</summary>
public struct SummonGhostState
{
    public float Timer;
    public int Count;
}

public struct SummonGhostBullet
{
    public float Damage;
    public int BackDistance;
    /// <summary>Seconds until the ghost leaves.</summary>
    public float FireTimer;
    public float BulletSpeed;
    /// <summary>The mark that the ghost flies to.</summary>
    public Entity TargetEntity;
    /// <summary>The boss that has called it.</summary>
    public Entity SkillEntity;
}

[None<Dead, Destroy>]
sealed class SummonGhostLogicSystem : UnitLogicSystem<SummonGhost>
{
    const float Rest = 2, Height = 1, Arrival = 1, Reach = 1.7f, Size = 1.5f, BlastSize = 3;

    [All<SummonGhost>, None<SummonGhostState>]
    void Begin(Job j) => j.Add<SummonGhostState>(j.Self);

    void Call(Job j, in SummonGhost summon, ref SummonGhostState state, in Parent boss)
    {
        if ((state.Timer -= Dt) >= 0)
            return;
        if (state.Count >= summon.FireCount)
        {
            j.Remove<SummonGhostState>(j.Self);
            j.Add<Disabled>(j.Self);
            return;
        }
        if (!j.TryGet(boss.Value, out LocalToWorld place))
            return;
        bool isRun = Services.Resources.isParkour;
        float side = j.Rng().NextFloat(summon.BulletOffset.X, summon.BulletOffset.Y);
        var mark = Particles.Create(j, new(SpriteSheetParticleValue.ShadowOfTheOldDaysSummonGhost)
        {
            Position = new(HeroPos.X + side, HeroPos.Y + Height, 0), Scale = new(2 * Reach), LifeTime = MathUtility.Infinity,
        });
        if (isRun)
            j.Put(mark, new ParkourFollowPlayer { Yoffset = Height }); // or he would have passed it long ago
        var ghost = Particles.Create(j, new(SpriteSheetParticleValue.ShadowOfTheOldDaysSoulBullet)
        {
            Position = new(place.Position, 0), Scale = new(Size), LifeTime = MathUtility.Infinity,
        });
        j.Put(ghost, new SummonGhostBullet
        {
            Damage = summon.Damage, BackDistance = summon.BackDistance, BulletSpeed = summon.BulletSpeed, TargetEntity = mark, SkillEntity = boss.Value,
            FireTimer = summon.LockTime * (summon.FireCount - state.Count) + summon.FireInterval * state.Count,
        });
        state.Timer = ++state.Count < summon.FireCount ? summon.LockTime : Rest;
    }

    void Fly(Job j, ref SummonGhostBullet ghost, ref Translation place)
    {
        bool isUnsent = ghost.FireTimer >= 0 && j.IsResting(ghost.SkillEntity);
        if (isUnsent || (ghost.FireTimer -= Dt) >= 0)
        {
            if (j.TryGet(ghost.SkillEntity, out LocalToWorld boss))
                place.XY = boss.Position;
            return;
        }
        if (!j.TryGet(ghost.TargetEntity, out LocalToWorld mark))
            return;
        var way = mark.Position - place.XY;
        place.XY += way.Direction() * Math.Min(way.Length(), ghost.BulletSpeed * Dt);
        if (Vector2.Distance(place.XY, mark.Position) >= Arrival)
            return;
        if (Vector2.Distance(mark.Position, HeroPos) < Reach)
            Hit(j, ghost);
        Particles.Create(j, new(SpriteSheetParticleValue.BasicMonsterExplode) { Position = new(mark.Position, 0), Scale = new(BlastSize) });
        j.Add<Destroy>(ghost.TargetEntity);
        j.Add<Destroy>(j.Self);
    }

    void Hit(Job j, SummonGhostBullet ghost)
    {
        if (!Services.Resources.isParkour)
            j.Append(Hero, new DamageEvent { AttackerBullet = j.Self, Damage = ghost.Damage, DamageColdDown = 1, IsEnemySkillDamage = true });
        else if (!j.Has<ParkourIgnoreObstacle>(Hero))
            Events.Raise(j, new AttackAreaEvent(ghost.BackDistance));
    }
}
