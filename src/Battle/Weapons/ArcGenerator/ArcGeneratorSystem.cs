using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>Ties arcs to creatures near the hero, which hurt them until the creature gets away or the arc is spent.</summary>
sealed partial class ArcGeneratorSystem : WeaponSystem<ArcGeneratorEquipment, ArcGeneratorLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(Move), nameof(Thunder), nameof(Prepare), nameof(Find), nameof(Spawn), nameof(Stretch), nameof(Sparkle),
    ];

    /// <summary>World units that the picture of an arc covers.</summary>
    const float ArcLength = 4;
    const float FrontOfHero = -0.1f, FullCharge = 1, WidthGain = 0.083f, MostWidth = 1.4142135f;

    [All<ArcGeneratorEquipment>, None<ArcGeneratorInitState>]
    void Prepare(Job j, in EquipmentData weapon)
    {
        var state = new ArcGeneratorInitState();
        if (weapon.SubstituteParticleParam.IsValid)
            state.RingEffectEntity = j.Has<Blue>(j.Self) || j.Has<Purple>(j.Self) ? SpawnField(j, weapon) : SpawnRing(j, weapon);
        if (j.Has<Green>(j.Self))
            ShowGrid(j);
        j.Put(j.Self, state);
        j.Add<Buf<ArcTarget>>(j.Self);
    }

    Entity SpawnRing(Job j, in EquipmentData weapon) => Particles.Create(j, new CreateParticleEvent(weapon.SubstituteParticleParam)
    {
        Position = new Vector3(weapon.EmissionPosOffset, Constant.WeaponBackLayer), Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
    });

    void Find(Job j, ref Buf<ArcTarget> targets, in ArcGeneratorInitState state, in Buf<BulletData> arcs, in EquipmentData weapon,
        in LocalToWorld place)
    {
        targets.Clear();
        int wanted = Math.Max(weapon.BulletCount.Value, arcs.Count);
        Vector2 center = CenterOf(j, state, weapon, place.Position);
        foreach (ref readonly QuadrantData unit in Units.Near(center, weapon.BulletRange.Value))
        {
            float distance = Vector2.DistanceSquared(unit.Pos, center);
            if (targets.Count == wanted && distance >= targets[^1].Distance || !j.Has<Enemy>(unit.Entity) || IsHeld(j, unit.Entity))
                continue;
            if (targets.Count < wanted)
                targets.Add(default);
            int i = targets.Count - 1;
            for (; i > 0 && targets[i - 1].Distance > distance; i--)
                targets[i] = targets[i - 1];
            targets[i] = new ArcTarget { Enemy = unit.Entity, Distance = distance };
        }
        int given = 0; // who is near goes to arcs that hang idle, and only then to new ones
        foreach (BulletData shot in arcs.Span)
        {
            if (given < targets.Count && IsLoose(j, shot.BulletEntity))
                targets[given++].Arc = shot.BulletEntity;
        }
    }

    static bool IsLoose(Job j, Entity shot) => j.TryGet(shot, out ArcGeneratorLogic arc) && arc.IsArc && !j.Has<DisableLogic>(shot)
        && j.TryGet(shot, out EquipmentData data) && j.TryGet(shot, out LocalToWorld place)
        && !Reaches(j, arc.ConnectEntity, place.Position, data.BulletRange.Value, out _);

    static Entity TargetOf(Job j, Entity weapon, Entity arc)
    {
        if (j.TryGet(weapon, out Buf<ArcTarget> targets))
        {
            foreach (ref readonly ArcTarget target in targets.Span)
            {
                if (target.Arc == arc)
                    return target.Enemy;
            }
        }
        return default;
    }

    static bool IsHeld(Job j, Entity enemy) => j.TryGet(enemy, out ArcGeneratorBand band) && j.Exists(band.Arc);

    static Vector2 CenterOf(Job j, in ArcGeneratorInitState state, in EquipmentData weapon, Vector2 place) =>
        j.Has<Blue>(j.Self) && j.TryGet(state.RingEffectEntity, out LocalToWorld orb) ? orb.Position : place + weapon.EmissionPosOffset;

    [All<ArcGeneratorInitState>, None<Purple>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in Buf<ArcTarget> targets)
    {
        int next = 0;
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            while (next < targets.Count && !targets[next].Arc.IsNull)
                next++;
            Entity target = next < targets.Count ? targets[next++].Enemy : default;
            Entity arc = SpawnBullet(j, weapon, shot with { CurrentPos = weapon.EmissionPosOffset }, default, new ArcGeneratorLogic
            {
                IsArc = true, ConnectEntity = target, Atk = weapon.Atk.BasicValue,
            }, parent: j.Self);
            j.Set(arc, new NonUniformScale()); // is stretched once it counts
            j.Put(arc, new DirectionData());
            j.Add<SyncRotation>(arc);
            j.Add<IgnoreZ>(arc);
            j.Add<Buf<ChainLink>>(arc);
            Announce(j, arc, shot);
            if (!target.IsNull)
                j.Put(target, new ArcGeneratorBand { Arc = arc });
        }
    }

    [None<DisableLogic>]
    void Stretch(Job j, ref ArcGeneratorLogic arc, ref EquipmentData data, ref Translation start, ref DirectionData direction,
        ref NonUniformScale scale, in EquipmentLogicData bullet, in LocalToWorld place)
    {
        if (!arc.IsArc)
            return;
        if (j.Has<Blue>(j.Self) && j.TryGet(bullet.EquipmentEntity, out ArcGeneratorInitState state) && j.TryGet(state.RingEffectEntity, out Translation orb))
            start.XY = orb.XY;
        start.Z = FrontOfHero;
        if (!Reaches(j, arc.ConnectEntity, place.Position, data.BulletRange.Value, out Vector2 way))
        {
            arc.Charge = 0;
            if (j.TryGet(arc.ConnectEntity, out ArcGeneratorBand band) && band.Arc == j.Self)
                j.Remove<ArcGeneratorBand>(arc.ConnectEntity); // another arc may have him, or this one when he comes back
            arc.ConnectEntity = TargetOf(j, bullet.EquipmentEntity, j.Self);
            if (!Reaches(j, arc.ConnectEntity, place.Position, data.BulletRange.Value, out way))
            {
                scale = default; // nobody left: it isn't seen, and tries again
                return;
            }
            j.Put(arc.ConnectEntity, new ArcGeneratorBand { Arc = j.Self });
        }
        else if (!j.Has<BasicEquipment>(j.Self))
        {
            arc.Charge += Dt;
        }
        data.Atk.BasicValue = arc.Atk * (1 + Math.Clamp(arc.Charge - FullCharge, 0, 1));
        direction.Value = way.Direction();
        scale = new NonUniformScale(data.BulletSize.Value * (1 + Math.Min(arc.Charge * WidthGain, MostWidth)), way.Length() / ArcLength);
    }

    static SpriteSheetParticleValue SparkOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Gold => ArcGeneratorConductorEffect,
        WeaponEvoType.Red => ArcGeneratorRepulsionEffect,
        WeaponEvoType.Green => ArcGeneratorGridEffect,
        WeaponEvoType.Blue => ArcGeneratorPlasmaTrackEffect,
        _ => ArcGeneratorBasicEffect,
    };

    [All<ArcGeneratorLogic>, None<DisableLogic>]
    void Sparkle(Job j, ref Buf<ChainLink> sparks, in DirectionData direction, in NonUniformScale scale, in LocalToWorld place) =>
        Chain(j, ref sparks, new ParticleParam((int)SparkOf(ColorOf(j))), place.Position, direction.Value * (scale.Y * ArcLength));

    static bool Reaches(Job j, Entity target, Vector2 from, float range, out Vector2 way)
    {
        bool isThere = j.TryGet(target, out LocalToWorld place) && !j.Has<Dead>(target) && !j.Has<Destroy>(target);
        way = place.Position - from;
        return isThere && way.Length() <= range;
    }
}
