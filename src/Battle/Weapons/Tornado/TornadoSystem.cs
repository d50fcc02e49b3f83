namespace Vornhald.Battle.Weapons;

public struct TornadoEquipment : IEquipment;

public struct TornadoLogic : IEquipmentLogic
{
    /// <summary>Whether it has turned: once is enough.</summary>
    public bool ChangeDir;
}

/// <summary>The tornado. In red, A is how much it grows and hurts for all hit points the hero has lost.</summary>
public sealed class TornadoLogicVariable : WeaponLogicVariable<TornadoEquipment>;

/// <summary>Sends out tornadoes that change their mind half-way. Some colours go straight, and green ones circle the hero.</summary>
sealed class TornadoSystem : WeaponSystem<TornadoEquipment, TornadoLogic>
{
    const float Hurt = 0.3f, BadlyHurt = 0.5f;
    /// <summary>Warm, but not red, which belongs to what hurts the hero.</summary>
    static readonly Vector4 flushed = new(1, 0.76f, 0.5f, 1);

    float lost;

    protected override bool Begin()
    {
        lost = World.TryGet(Services.CenterControlComponent.GetPlayerEntity, out HPData hp)
            ? Math.Max(0, (hp.Hp.MaxValue.Value - Math.Max(hp.Hp.CurrentValue, 0)) / hp.Hp.MaxValue.BasicValue) : 0; // however hard he was hit
        return base.Begin();
    }

    [All<TornadoEquipment>, Any(typeof(BasicEquipment), typeof(Mixed), typeof(Gold), typeof(Blue), typeof(Purple))]
    void TornadoSpawnLogic(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity tornado = Launch(j, weapon, shot, place.Position, new TornadoLogic());
            Announce(j, tornado, shot);
            AddTop(j, Particles, weapon, tornado);
        }
    }

    /// <summary>The worse the hero's state, the worse the tornado.</summary>
    [All<TornadoEquipment>]
    void TornadoRedSpawnLogic(Job j, in Red red, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0)
            return;
        EquipmentData stronger = weapon;
        stronger.Atk.ModifyRatio(lost * red.A);
        stronger.BulletSize.ModifyRatio(lost * red.A);
        if (lost < BadlyHurt)
            stronger.ParticleParam = weapon.SubstituteParticleParam;
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity tornado = Launch(j, stronger, shot, place.Position, new TornadoLogic());
            j.Put(tornado, new SpriteColor(lost is >= Hurt and < BadlyHurt ? flushed : Vector4.One));
            Announce(j, tornado, shot);
        }
    }

    [All<TornadoEquipment, Green>]
    void TornadoGreenLogic(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity tornado = SpawnBullet(j, weapon, shot, default, new TornadoLogic(), parent: j.Self);
            Announce(j, tornado, shot);
            AddTop(j, Particles, weapon, tornado);
        }
    }

    /// <summary>Adds a second storey, which some colours have only to be seen.</summary>
    internal static void AddTop(Job j, Particles particles, in EquipmentData weapon, Entity tornado)
    {
        bool isGreen = j.Has<Green>(j.Self);
        if (!isGreen && !j.Has<Blue>(j.Self) && !j.Has<Purple>(j.Self))
            return;
        particles.Create(j, new CreateParticleEvent(weapon.ParticleParam)
        {
            Position = new Vector3(0, isGreen ? 0.5f : 0.3f, -0.1f), Parent = tornado, IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
    }

    [Any<BasicEquipment, Mixed>]
    void TornadoRandomChangeDirLogic(Job j, ref TornadoLogic tornado, ref DirectionData direction, in EquipmentLogicData bullet, in EquipmentData data)
    {
        if (tornado.ChangeDir || bullet.Timer / data.BulletDuration.Value <= 0.5f)
            return;
        tornado.ChangeDir = true;
        Rng rng = j.Rng();
        direction.Value = direction.Value.Rotate(rng.NextFloat(MathF.Tau));
    }
}
