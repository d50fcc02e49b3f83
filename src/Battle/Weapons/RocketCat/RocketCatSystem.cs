using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>
/// The cat roams near the hero, looks for creatures with its lamp and launches rockets into the light. Red and green ones
/// need no light, gold ones want a coin for each rocket.
/// </summary>
sealed partial class RocketCatSystem : WeaponSystem<RocketCatEquipment, RocketCatLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(Spin), nameof(LookUp), nameof(RiseAndFall), nameof(Fade), nameof(Prepare), nameof(Decide), nameof(Walk),
        nameof(Show), nameof(Lure), nameof(Spawn), nameof(Steer),
    ];

    const float Hold = 0.05f, LongestAttack = 0.7f, TurnShare = 0.3f, StandChance = 0.3f, WalkSpeed = 1, ExtraSpeed = 1;
    static readonly Vector2 decisionTime = new(1, 3), lightSize = new(1.8f, 1.4f);

    Query rockets = null!;
    int flying;
    float heroSpeed;

    protected override void OnCreate()
    {
        base.OnCreate();
        rockets = World.Query<RocketCatLogic>(typeof(Destroy));
    }

    protected override bool Begin()
    {
        bool begins = base.Begin();
        flying = rockets.Count;
        heroSpeed = World.TryGet(Hero, out SpeedData speed) ? speed.Value : 0;
        return begins;
    }

    static (SpriteSheetParticleValue Idle, SpriteSheetParticleValue Run) LookOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => (RocketCatPouringIdle, RocketCatPouringRun),
        WeaponEvoType.Gold => (RocketCatGoldIdle, RocketCatGoldRun),
        WeaponEvoType.Red => (RocketCatLittleCatIdle, RocketCatLittleCatRun),
        WeaponEvoType.Blue => (RocketCatEraseIdle, RocketCatEraseRun),
        WeaponEvoType.Green => (RocketCatRainIdle, RocketCatRainRun),
        WeaponEvoType.Purple => (RocketCatStingerIdle, RocketCatStingerRun),
        _ => (RocketCatBasicIdle, RocketCatBasicRun),
    };

    [All<RocketCatEquipment>, None<RocketCatBehavior>]
    void Prepare(Job j, in EquipmentData weapon)
    {
        var cat = new RocketCatBehavior { Sprite = Attach(j, LookOf(ColorOf(j)).Idle, default, 0), TargetDir = Vector2.UnitY };
        if (weapon.SubstituteParticleParam.IsValid)
            cat.Rocket = Attach(j, weapon.SubstituteParticleParam, new Vector2(0.1f, 0.7f), -0.000001f);
        if (!j.Has<Red>(j.Self))
        {
            cat.Light = Attach(j, RocketCatLight, new Vector2(0.1f, 1.6f), -0.001f);
            cat.LightTarget = Attach(j, RocketCatLightTarget, default, Constant.WeaponBackLayer);
            j.Put(cat.LightTarget, new Light { Radius = 10, Intensity = 1 });
        }
        j.Put(j.Self, cat);
        j.Put(j.Self, new DirectionData { Value = Vector2.UnitY });
        j.Put(j.Self, new SpeedData());
        j.Put(j.Self, new SpriteUv()); // what hangs on it turns with this
    }

    Entity Attach(Job j, in ParticleParam particle, Vector2 place, float depth) => Particles.Create(j, new CreateParticleEvent(particle)
    {
        Position = new Vector3(place, depth), Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
    });

    /// <summary>Where the light falls on the ground, and half its size.</summary>
    static (Vector2 Center, Vector2 Extent) Lit(in RocketCatEquipment cat, in EquipmentData weapon, Vector2 place, Vector2 direction)
    {
        float range = weapon.BulletRange.Value;
        return (place + direction * range, lightSize * (cat.HeadLightSize * range / 4));
    }

    void Decide(Job j, ref RocketCatBehavior cat, ref EquipmentData weapon, ref SpeedData speed, in RocketCatEquipment equipment,
        in Buf<GenerateJob> shots, in DirectionData direction, in LocalToWorld place)
    {
        cat.ShootColdDownTimer += Dt;
        cat.BehaviorTimer += Dt;
        if (cat.BehaviorTimer < Hold)
            return;
        bool isRed = j.Has<Red>(j.Self);
        float coldDown = weapon.Pause;
        if (cat.Attacks)
        {
            weapon.Timer = Math.Max(weapon.Timer, 2 * Dt); // the next attack begins when he says so
            bool allStarted = !weapon.Shooting && shots.Count == 0; // the first may hit before that
            bool rains = j.TryGet(j.Self, out EndlessRain rain) && rain.Enable; // and a rain has no last one
            if (allStarted && (flying == 0 || isRed) || (allStarted || rains) && cat.BehaviorTimer > LongestAttack * coldDown)
                (cat.Attacks, cat.BehaviorTimer) = (false, 0);
        }
        else if (cat.ShootColdDownTimer >= coldDown && !IsLeftBehind(place) && (isRed || j.Has<Green>(j.Self)
            || SeesSomebody(j, Lit(equipment, weapon, place.Position, direction.Value))))
        {
            (cat.Attacks, cat.BehaviorTimer, cat.ShootColdDownTimer) = (true, 0, 0);
            speed.BasicValue = 0;
            weapon.Timer = 0; // it fires in this very tick
            weapon.Shooting = false;
        }
    }

    /// <summary>First it runs after him: many rockets take long, and a hero who goes straight on would lose it.</summary>
    bool IsLeftBehind(in LocalToWorld place) => Vector2.Distance(HeroPlace, place.Position) > WeaponSystemUtility.Sight;

    bool SeesSomebody(Job j, (Vector2 Center, Vector2 Extent) lit)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(lit.Center, lit.Extent.X))
        {
            if (j.Has<Enemy>(unit.Entity))
                return true;
        }
        return false;
    }

    void Walk(Job j, ref RocketCatBehavior cat, ref DirectionData direction, ref SpeedData speed, in EquipmentData weapon, in LocalToWorld place)
    {
        direction.Value = direction.Value.Rotate(EcsMath.SignedAngle(direction.Value, cat.TargetDir) * TurnShare);
        if (cat.Attacks)
            return;
        Vector2 toHero = HeroPlace - place.Position;
        bool isGreen = j.TryGet(j.Self, out Green green);
        float range = weapon.BulletRange.Value;
        bool isLeftBehind = IsLeftBehind(place);
        if ((cat.DecisionTime -= Dt) <= 0 || isLeftBehind && !cat.IsChasePlayerState)
        {
            Rng rng = j.Rng();
            cat.DecisionTime = rng.NextFloat(decisionTime.X, decisionTime.Y);
            cat.IsChasePlayerState = isLeftBehind || toHero.Length() > (isGreen ? range * green.B : range);
            if (!cat.IsChasePlayerState)
            {
                speed.BasicValue = rng.Chance(StandChance) ? 0 : WalkSpeed;
                Vector2? enemy = isGreen || j.Has<Red>(j.Self) ? null : WeaponSystemUtility.FindNearestEnemy(Units, place.Position, Hero);
                cat.TargetDir = (enemy - place.Position)?.Direction() ?? EcsMath.ToVector(rng.NextFloat(MathF.Tau));
            }
        }
        if (!cat.IsChasePlayerState)
            return;
        cat.TargetDir = toHero.Direction();
        speed.BasicValue = (heroSpeed + ExtraSpeed) * Math.Max(toHero.Length() / (isGreen ? range / 2 : range), 1);
    }

    void Show(Job j, ref RocketCatBehavior cat, ref SpriteUv sprite, in RocketCatEquipment equipment, in DirectionData direction,
        in SpeedData speed, in EquipmentData weapon)
    {
        sprite.FlipX = direction.Value.X < 0;
        bool isRunning = speed.Value > 0;
        if (isRunning != cat.IsRunning)
        {
            cat.IsRunning = isRunning;
            (SpriteSheetParticleValue idle, SpriteSheetParticleValue run) = LookOf(ColorOf(j));
            j.Set(cat.Sprite, Lasting(isRunning ? run : idle) with { PlaySpeed = isRunning ? speed.Value : 1 });
        }
        var angle = new Rotation(direction.Value.Angle());
        j.Set(cat.Rocket, angle);
        j.Set(cat.Light, angle);
        (Vector2 center, Vector2 extent) = Lit(equipment, weapon, default, direction.Value);
        j.Set(cat.LightTarget, new Translation(center, Constant.WeaponBackLayer));
        j.Set(cat.LightTarget, new NonUniformScale(extent.X));
    }

    void Spawn(Job j, ref EquipmentData weapon, in RocketCatBehavior cat, in RocketCatEquipment equipment, in Buf<GenerateJob> shots,
        in DirectionData direction, in LocalToWorld place)
    {
        if (shots.Count == 0 || !cat.Attacks && !shots[^1].IsExtra || j.Has<Gold>(j.Self) && !Pay(j, ref weapon, shots.Count, place.Position))
            return;
        Rng rng = j.Rng();
        (Vector2 center, Vector2 extent) = Lit(equipment, weapon, place.Position, direction.Value);
        Vector2 target = center + extent * new Vector2(rng.NextFloat(-1, 1), rng.NextFloat(-1, 1)); // one for all that start together
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            if (shot.IsExtra) // it goes where it was aimed, lit or not
                Launch(j, Particles, weapon, shot, place.Position, place.Position + EcsMath.ToVector(shot.CurrentAngle) * weapon.BulletRange.Value);
            else if (cat.Attacks)
                Launch(j, Particles, weapon, shot, place.Position, target);
        }
    }

    /// <summary>Red ones go up, and aim when they come back.</summary>
    internal static void Launch(Job j, Particles particles, in EquipmentData weapon, in GenerateJob shot, Vector2 place, Vector2 target)
    {
        bool isRed = j.Has<Red>(j.Self);
        Vector2 start = place + shot.CurrentPos;
        Entity rocket = Bullets.Launch(j, particles, weapon, shot, place, new RocketCatLogic
        {
            TargetPos = isRed ? start : target, RotationTotalTime = Vector2.Distance(start, target) / weapon.BulletSpeed.BasicValue,
        });
        j.Set(rocket, new Rotation(shot.CurrentAngle));
        j.Add<SyncRotation>(rocket);
        if (isRed)
        {
            j.Set(rocket, new SpeedData { BasicValue = weapon.BulletSpeed.Value * RedStart });
            j.Set(rocket, new ColliderShape2D());
            j.Add<IgnoreFarDistanceDestroy>(rocket);
        }
        Announce(j, rocket, shot);
    }

    /// <summary>Turns more and more towards its target, and ends there. One with a nose flies on through whomever it was after.</summary>
    [None<Red, Shake, DisableLogic>]
    void Steer(Job j, ref RocketCatLogic rocket, ref DirectionData direction, in EquipmentLogicData bullet, in EquipmentData data,
        in LocalToWorld place)
    {
        if (rocket.Stage > 0)
            return;
        bool hunts = j.TryGet(j.Self, out Buffs.Track nose) & j.TryGet(nose.Target, out LocalToWorld prey);
        if (hunts) // it cares no more for the light
            rocket.TargetPos = prey.Position;
        Vector2 way = rocket.TargetPos - place.Position;
        float angle = EcsMath.SignedAngle(direction.Value, way.Direction());
        direction.Value = bullet.Timer < rocket.RotationTotalTime
            ? direction.Value.Rotate(angle * bullet.Timer / rocket.RotationTotalTime) : way.Direction();
        if (way.Length() > Arrival)
            return;
        rocket.Stage = 1;
        if (j.TryGet(j.Self, out Gold gold))
            Rest(j, gold.B * data.Pause - Math.Min(rocket.RotationTotalTime, bullet.Timer)); // one with a nose may have been there at once
        else if (!hunts)
            j.Add<Destroy>(j.Self);
    }
}
