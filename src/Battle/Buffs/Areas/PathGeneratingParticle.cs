namespace Vornhald.Battle.Buffs;

/// <summary>The shot leaves particles on its way.</summary>
public struct PathGeneratingParticle : IBuffData
{
    /// <summary>The weapon leaves them itself.</summary>
    public bool CustomControlInvoke;
    public float Interval;
    public float Duration;
    public ParticleParam ParticleParam;
    /// <summary>Times the size of the shots.</summary>
    public float SizeScaleRatio;
    /// <summary>The particles don't turn with the shot.</summary>
    public bool IsNoDirRotate;
    /// <summary>The particles explode.</summary>
    public bool ExplodeJudge;
    public Explode Explode;
    public float ExplodeTriggerTime;
    public ParticleParam DestroyParticleParam;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A particle that was left: it stands in the way of enemies, explodes, and vanishes.</summary>
public struct PathGeneratingParticleTrigger
{
    public PathGeneratingParticle Path;
    public Entity Equipment;
    public float Age;
    public bool IsInTheWay;
    public bool HasExploded;
    public bool IsVanishing;
}

sealed class PathGeneratingParticleBuffSystem : BuffSystem<PathGeneratingParticle>
{
    /// <summary>The part of its life after which it no longer stands in the way.</summary>
    const float Vanishes = 0.92f;

    [None<Destroy>]
    void Leave(Job j, ref PathGeneratingParticle path, in SpeedData speed, in EquipmentData data, in EquipmentLogicData bullet,
        in Rotation rotation, in LocalToWorld place)
    {
        if (path.CustomControlInvoke || speed.Value <= 0 || Dt == 0 || (path.Timer += Dt) < path.Interval)
            return;
        path.Timer = 0;
        float size = data.BulletSize.Value * (path.SizeScaleRatio > 0 ? path.SizeScaleRatio : 1);
        Entity segment = Particles.Create(j, new CreateParticleEvent(path.ParticleParam)
        {
            Position = new Vector3(place.Position, 0), Scale = new Vector3(size), LifeTime = path.Duration,
        });
        if (!path.IsNoDirRotate)
            j.Set(segment, rotation);
        if (!path.ExplodeJudge)
            return;
        j.Put(segment, data);
        j.Put(segment, new PathGeneratingParticleTrigger
        {
            Path = path, Equipment = bullet.EquipmentEntity,
        });
    }

    [None<Destroy>]
    void Age(Job j, ref PathGeneratingParticleTrigger trigger, in EquipmentData data, in LocalToWorld place)
    {
        if (Dt == 0 || trigger.IsVanishing)
            return;
        trigger.Age += Dt;
        PathGeneratingParticle path = trigger.Path;
        if (!trigger.IsInTheWay)
        {
            trigger.IsInTheWay = true;
            Block(j, path.Explode, data, place, blocks: true);
        }
        if (!trigger.HasExploded && trigger.Age >= path.ExplodeTriggerTime)
        {
            trigger.HasExploded = true;
            ExplodeLogic.Create(j, path.Explode, data, trigger.Equipment, place.Position);
        }
        if (trigger.Age < path.Duration * Vanishes)
            return;
        trigger.IsVanishing = true;
        Block(j, path.Explode, data, place, blocks: false);
        if (path.DestroyParticleParam.IsValid)
            Particles.Switch(j, j.Self, path.DestroyParticleParam.Id);
    }

    void Block(Job j, in Explode explode, in EquipmentData data, in LocalToWorld place, bool blocks)
    {
        ColliderShape2D body = explode.ColliderShape2D;
        Vector2 half = (body.ShapeType == ShapeType.Circle ? new Vector2(body.Radius) : body.Size / 2) * (explode.IsUseBulletSize ? data.BulletSize.Value : 1);
        (int, int) range = ((int)MathF.Ceiling(half.X), (int)half.Y);
        Events.Raise(j, new ChangeGrid(blocks, range, place.Position));
    }
}
