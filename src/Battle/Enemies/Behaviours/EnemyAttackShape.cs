namespace Vornhald.Battle.Enemies;

/// <summary>Shows a burning, cutting or shining shape around itself that hurts by touch.</summary>
public struct EnemyAttackShape : IUnitLogic
{
    /// <summary>The shape opens, stays and closes.</summary>
    public ParticleParam StartParticleParam;
    public ParticleParam LoopParticleParam;
    public ParticleParam EndParticleParam;
    /// <summary>Damage a second.</summary>
    public float Damage;
    /// <summary>Seconds for which the whole shape lasts.</summary>
    public float DamageDuration;
    public float EffectiveCooldown;
    public ColliderShape2D ColliderShape2D;
    /// <summary>The body that decides whom it touches.</summary>
    public TriggerBody CollisionFilter;
    /// <summary>How fast it turns, in degrees a second.</summary>
    public float RotationSpeed;
    /// <summary>Seconds to the next shape.</summary>
    public float EffectiveTimer;
    public float Duration { get; set; }
}

/// <summary>A shape that burns now.</summary>
public struct EnemyAttackShapeLogic
{
    public Entity Parent;
    public float Damage;
    public float RotationSpeed;
    /// <summary>Where the shape begins, without its parent's flips.</summary>
    public Vector2 Pos;
    public Vector2 ColliderShapeCenter;
}

public sealed class EnemyAttackShapeLogicVariable : UnitLogicVariable<EnemyAttackShape>
{
    public override IEnumerable<int> ParticleIds =>
        [Value.StartParticleParam.Id, Value.LoopParticleParam.Id, Value.EndParticleParam.Id];
}

sealed class EnemyAttackShapeSystem : UnitLogicSystem<EnemyAttackShape>
{
    [None<Dead, Destroy>]
    void Show(Job j, ref EnemyAttackShape attack)
    {
        if ((attack.EffectiveTimer -= Dt) > 0)
            return;
        attack.EffectiveTimer = attack.EffectiveCooldown;
        var request = new CreateParticleEvent(attack.StartParticleParam) { Parent = j.Self };
        var shape = Particles.Create(j, request);
        j.Put(shape, attack.ColliderShape2D);
        j.Put(shape, attack.CollisionFilter);
        j.Add<Buf<CollisionEvent>>(shape);
        j.Put(shape, new EnemyAttackShapeLogic
        {
            Parent = j.Self, Damage = attack.Damage, RotationSpeed = attack.RotationSpeed,
            Pos = new(request.Position.X, request.Position.Y), ColliderShapeCenter = attack.ColliderShape2D.Center,
        });
        var (start, end) = (Particles[attack.StartParticleParam.Id], Particles[attack.EndParticleParam.Id]);
        var steps = new Buf<ParticleSequence>();
        steps.Add(new(attack.LoopParticleParam, attack.DamageDuration - start.LifeTime - end.LifeTime));
        steps.Add(new(attack.EndParticleParam));
        j.Put(shape, steps);
    }

    [None<Destroy>]
    void Hurt(Job j, in EnemyAttackShapeLogic shape, in Buf<CollisionEvent> contacts, ref Rotation rotation)
    {
        if (j.IsResting(shape.Parent))
            return;
        foreach (ref readonly var contact in contacts.Span)
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = shape.Parent, Damage = shape.Damage, MulByDeltaTime = true, IsEnemySkillDamage = true,
            });
        rotation.Angle += float.DegreesToRadians(shape.RotationSpeed) * Dt;
    }

    [All<SyncFlip>, None<Destroy>]
    void Flip(
        in EnemyAttackShapeLogic shape, in SpriteUv picture, ref Translation place, ref ColliderShape2D outline)
    {
        var flip = new Vector2(picture.FlipX ? -1 : 1, picture.FlipY ? -1 : 1);
        place.XY = flip * shape.Pos;
        outline.Center = flip * shape.ColliderShapeCenter;
    }

    /// <summary>The skill rests with its shape, and begins at once the next time.</summary>
    [All<Destroy>]
    void Rest(Job j, in EnemyAttackShapeLogic shape)
    {
        if (!j.Has<DisableWhenComplete>(shape.Parent))
            return;
        if (j.TryGet(shape.Parent, out EnemyAttackShape attack))
            j.Set(shape.Parent, attack with { EffectiveTimer = 0 });
        j.Add<Disabled>(shape.Parent);
    }
}
