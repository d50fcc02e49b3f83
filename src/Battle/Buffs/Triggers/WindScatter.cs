namespace Vornhald.Battle.Buffs;

public enum WindScatterStage
{
    NotEnable,
    /// <summary>The whirlwinds come closer.</summary>
    Stage1,
    /// <summary>The whirlwinds leave.</summary>
    Stage2,
}

/// <summary>Sends whirlwinds in a frenzy, which circle the hero, come closer and leave.</summary>
[Keep]
public struct WindScatter : IBuffData
{
    [Sum] public int BulletCount;
    /// <summary>How far from the hero they appear.</summary>
    [Sum] public Vector2 GenerateRange;
    /// <summary>The whirlwinds pierce, and none of the weapon's buffs counts for them.</summary>
    public bool IgnoreEnhance;
    /// <summary>The whirlwinds move with the hero.</summary>
    public bool AffectByPlayerPos;
    public float SpeedTowardPlayer;
    public float SpeedPerpendicularToPlayer;
    public float LeaveSpeed;
    public float Stage1Duration;
    public float Stage2Duration;

    // These change while it lasts.
    /// <summary>Whether it may still happen in this frenzy.</summary>
    public bool CanActivate;
    public WindScatterStage Stage;
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The hero conjures for so many seconds more, and neither walks nor stands in his picture.</summary>
public struct IgnorePlayerMoveAnimation { public float Time; }

/// <summary>The weapon whose stages a whirlwind follows.</summary>
public record struct WindScatterBullet(Entity Weapon);

sealed class WindScatterBuffSystem : VolleyBuffSystem<WindScatter>
{
    static readonly Vector3 aboveHero = new(0, 3.5f, -1);

    bool isFrenzied;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isFrenzied = World.TryGet(Hero, out FanaticismStatus frenzy) && !frenzy.BeginsAnew;
        return begins;
    }

    void Scatter(Job j, ref WindScatter buff, in EquipmentData weapon, in Buf<EmissionData> steps, in LocalToWorld place)
    {
        if (!isFrenzied || !buff.CanActivate)
        {
            buff.CanActivate |= !isFrenzied;
            return;
        }
        (buff.CanActivate, buff.Stage, buff.Timer) = (false, WindScatterStage.Stage1, buff.Stage1Duration);
        Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.Weiser_WindScatter)
        {
            Position = aboveHero, Scale = new Vector3(2, 2, 1), Parent = Hero, IgnoreZ = true, LifeTime = buff.Stage1Duration + buff.Stage2Duration,
        });
        j.Put(Hero, new IgnorePlayerMoveAnimation { Time = buff.Stage1Duration + buff.Stage2Duration });
        EquipmentData wind = weapon;
        wind.BulletDuration = buff.Stage1Duration + buff.Stage2Duration;
        wind.FollowPlayerMove = buff.AffectByPlayerPos;
        Rng random = j.Rng();
        for (int i = 0; i < buff.BulletCount; i++)
        {
            GenerateJob shot = Prepare(j, wind, ref random, steps.Span, DirType.Constant, place.Position);
            shot.CurrentPos = EcsMath.ToVector(random.NextFloat(MathF.Tau)) * random.NextFloat(buff.GenerateRange.X, buff.GenerateRange.Y);
            Entity whirlwind = Bullets.Launch(j, Particles, wind, shot, place.Position, new TornadoLogic { ChangeDir = true });
            j.Set(whirlwind, new SpeedData());
            j.Put(whirlwind, new WindScatterBullet(j.Self));
            if (buff.IgnoreEnhance)
                j.Put(whirlwind, new Penetrate { Count = -1, Time = MathUtility.Infinity });
            TornadoSystem.AddTop(j, Particles, wind, whirlwind);
            Bullets.Announce(j, whirlwind, shot, ignoresBuffs: buff.IgnoreEnhance);
        }
    }

    [None<Destroy>]
    void Circle(Job j, in WindScatterBullet whirlwind, ref SpeedData speed, ref DirectionData direction, in LocalToWorld place)
    {
        if (!j.TryGet(whirlwind.Weapon, out WindScatter buff) || buff.Stage == WindScatterStage.NotEnable)
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        Vector2 toHero = (HeroPos - place.Position).Direction();
        Vector2 way = buff.Stage == WindScatterStage.Stage1
            ? toHero * buff.SpeedTowardPlayer + toHero.Left() * buff.SpeedPerpendicularToPlayer
            : -toHero * buff.LeaveSpeed;
        speed.BasicValue = way.Length();
        direction.Value = way.Direction();
    }

    void Advance(ref WindScatter buff)
    {
        if (buff.Stage == WindScatterStage.NotEnable || (buff.Timer -= Dt) > 0)
            return;
        (buff.Stage, buff.Timer) = buff.Stage == WindScatterStage.Stage1
            ? (WindScatterStage.Stage2, buff.Stage2Duration) : (WindScatterStage.NotEnable, 0);
    }
}
