namespace Vornhald.Battle.Weapons;

/// <summary>
/// What all weapons do: they cool down, aim and order shots, hand their buffs to new shots, and let shots age and hit.
/// A kind of weapon adds how its ordered shots are made, and whatever is special about them; its own passes come first, so
/// a shot that is ordered in one tick is made in the next, gets the weapon's buffs in the third, and hits from then on.
/// </summary>
[None<Destroy>]
[RunsIn(BattleFrame.Weapons)]
abstract class WeaponSystem<TEquipment, TLogic> : BattleSystem
    where TEquipment : struct, IEquipment where TLogic : struct, IEquipmentLogic
{
    const float ViewsAway = 3, LinksPerUnit = 2;
    /// <summary>Seconds for which a shot waits at most for the weapon's buffs, which take a tick.</summary>
    const float LongestWait = 0.1f;

    WeaponControl control = null!;
    float attack;
    bool hasHero, hasFallen, showsChains;

    protected Entity Hero { get; private set; }
    protected Vector2 HeroPlace { get; private set; }
    /// <summary>Width and height of what every window shows.</summary>
    protected Vector2 View { get; private set; }
    protected float Dt { get; private set; }
    /// <summary>The last direction in which the player steered.</summary>
    protected Vector2 Stick { get; private set; }

    protected override void OnCreate() => control = Battle.Get<WeaponControl>();

    protected override bool Begin()
    {
        Dt = Clock.Delta;
        Stick = Services.Control.LastJoyStickValue;
        Hero = Services.CenterControlComponent.GetPlayerEntity;
        HeroPlace = Services.CenterControlComponent.PlayerPosProp;
        View = Services.CameraControl.View;
        hasHero = World.TryGet(Hero, out Player player);
        hasFallen = World.Has<Disabled>(Hero);
        attack = player.AtkAddition.Value;
        showsChains = Services.Settings is { PerformanceMode: false, GraphicLevel: > GraphicLevel.Low };
        return true;
    }

    protected Entity SpawnBullet(Job j, in EquipmentData weapon, in GenerateJob shot, Vector2 place, in TLogic logic, Entity parent = default) =>
        Bullets.Create(j, Particles, weapon, shot, place, logic, parent);

    protected Entity Launch(Job j, in EquipmentData weapon, in GenerateJob shot, Vector2 place, in TLogic logic) =>
        Bullets.Launch(j, Particles, weapon, shot, place, logic);

    protected static void Announce(Job j, Entity bullet, in GenerateJob shot) => Bullets.Announce(j, bullet, shot);

    /// <summary>
    /// Lays links along a way, as many as it takes now. Only to be seen, and only where the machine is up to it: whoever wants fewer
    /// effects from now on keeps those that are there.
    /// </summary>
    protected void Chain(Job j, ref Buf<ChainLink> links, in ParticleParam look, Vector2 start, Vector2 way)
    {
        if (way.Length() > ViewsAway * View.Y) // whose weapon is gone waits far off for its own end
            return;
        int count = Math.Min((int)MathF.Round(way.Length() * LinksPerUnit), showsChains ? int.MaxValue : links.Count);
        for (; links.Count > count; links.RemoveSwap(links.Count - 1))
            j.Add<Destroy>(links[^1].Particle);
        while (links.Count < count)
        {
            Entity link = Particles.Create(j, new CreateParticleEvent(look) { LifeTime = MathUtility.Infinity });
            j.Put(link, new LinkOf { Shot = j.Self });
            links.Add(new ChainLink(link));
        }
        for (int i = 0; i < count; i++)
        {
            j.Set(links[i].Particle, new Translation(start + way * i / count));
            j.Set(links[i].Particle, new Rotation(way.Angle()));
        }
    }

    /// <summary>How a particle begins that ends only when somebody says so.</summary>
    protected SpriteSheetParticleData Lasting(SpriteSheetParticleValue particle) =>
        Particles[(int)particle] with { LifeTime = MathUtility.Infinity };

    /// <summary>What the visited weapon or shot has become.</summary>
    internal static WeaponEvoType ColorOf(Job j) => j.Has<BasicEquipment>(j.Self) ? WeaponEvoType.Basic
        : j.Has<Red>(j.Self) ? WeaponEvoType.Red : j.Has<Blue>(j.Self) ? WeaponEvoType.Blue
        : j.Has<Green>(j.Self) ? WeaponEvoType.Green : j.Has<Gold>(j.Self) ? WeaponEvoType.Gold
        : j.Has<Purple>(j.Self) ? WeaponEvoType.Purple : WeaponEvoType.Mixed;

    [After]
    void AddEquipmentBuffToLogic(Job j, in TEquipment _, in EquipmentData weapon, ref Buf<NewGenerateEquipmentLogicData> bullets,
        in Buf<BulletBuffCreatorData> bulletBuffs, in Buf<AttackBuffCreatorData> attackBuffs)
    {
        if (bullets.Count == 0)
            return;
        Rng rng = j.Rng();
        foreach (ref readonly NewGenerateEquipmentLogicData made in bullets.Span)
        {
            Entity bullet = made.Value;
            j.Set(bullet, new EquipmentLogicData
            {
                PlayerEntity = Hero, EquipmentEntity = j.Self, AutoDestroy = true,
            });
            j.Put(bullet, TriggerBody.Weapon);
            if (weapon.SyncRotation)
                j.Add<SyncRotation>(bullet);
            if (weapon.FollowPlayerRotation)
                j.Put(bullet, Follow(j, weapon, made.GenerateJob));
            Mark(j, bullet);
            if (!made.IgnoreBulletBuff)
                HandOver(j, bullet, bulletBuffs.Span, attackBuffs.Span, ref rng);
            j.Remove<DisableLogic>(bullet);
        }
        bullets.Clear();
    }

    static void HandOver(
        Job j, Entity bullet, ReadOnlySpan<BulletBuffCreatorData> bulletBuffs, ReadOnlySpan<AttackBuffCreatorData> attackBuffs, ref Rng rng)
    {
        foreach (ref readonly AttackBuffCreatorData buff in attackBuffs)
            j.Append(bullet, buff);
        foreach (ref readonly BulletBuffCreatorData buff in bulletBuffs)
        {
            if (rng.Chance(buff.Probability))
                buff.Give(j, buff.Value, j.Self, bullet);
        }
    }

    /// <summary>Keeps the shot's place beside the aim while the stick turns.</summary>
    static FollowJoyStick Follow(Job j, in EquipmentData weapon, in GenerateJob shot)
    {
        Vector2 aim = EcsMath.ToVector(weapon.StandardAngle), offset = shot.CurrentPos - weapon.StandardPos;
        return new FollowJoyStick
        {
            AngleOffset = weapon.StandardAngle * 180 / MathF.PI, Creator = j.Self, Time = MathUtility.Infinity,
            PosOffset = new Vector2(Vector2.Dot(offset, aim.Left()), Vector2.Dot(offset, aim)),
        };
    }

    /// <summary>Shots are of the same kind and colour as their weapon.</summary>
    static void Mark(Job j, Entity bullet)
    {
        if (j.Has<BasicEquipment>(j.Self))
            j.Add<BasicEquipment>(bullet);
        if (!j.Has<SuperEquipment>(j.Self))
            return;
        Copy<Mixed>(j, bullet);
        Copy<Red>(j, bullet);
        Copy<Gold>(j, bullet);
        Copy<Blue>(j, bullet);
        Copy<Purple>(j, bullet);
        Copy<Green>(j, bullet);
    }

    static void Copy<T>(Job j, Entity bullet) where T : struct
    {
        if (j.TryGet(j.Self, out T color))
            j.Put(bullet, color);
    }

    [After]
    void CalcLifeTime(Job j, in TLogic _, in EquipmentData data, ref EquipmentLogicData bullet, ref SpriteColor color)
    {
        if (!bullet.CustomTimerEnable)
            bullet.Timer += Dt;
        if (j.Has<DisableLogic>(j.Self))
        {
            if (bullet.Timer > LongestWait) // its weapon has evolved or is gone since, so nobody else would ever end it
                j.Add<Destroy>(j.Self);
            return;
        }
        float duration = data.BulletDuration.Value;
        if (!bullet.AutoDestroy || MathUtility.IsInfinity(duration))
            return;
        float left = Math.Max(0, duration - bullet.Timer);
        if (left < data.FadeOutTime)
            color.Value.W *= left / data.FadeOutTime;
        if (bullet.Timer >= duration)
            j.Add<Destroy>(j.Self);
    }

    [After, None<DisableLogic, IgnoreFarDistanceDestroy>]
    void CalcBulletDistance(Job j, in TLogic _, ref EquipmentLogicData bullet, in EquipmentData data, in LocalToWorld place)
    {
        Vector2 away = Vector2.Abs(place.Position - HeroPlace);
        if (away.X <= ViewsAway * View.X && away.Y <= ViewsAway * View.Y)
            return;
        if (j.Has<TurnBack>(j.Self))
            bullet.Timer = data.BulletDuration.Value; // now it comes back
        else
            j.Add<Destroy>(j.Self);
    }

    [After]
    void GenerateJobLogic(Job j, in TEquipment _, ref EquipmentData weapon, ref Buf<GenerateJob> shots, in Buf<EmissionData> steps,
        in EmissionPointData point, in LocalToWorld place)
    {
        shots.Clear();
        if (!control.EnableGenerateJob || hasFallen)
            return;
        weapon.Timer -= Dt;
        if (weapon.Timer > 0 && !weapon.Shooting)
            return;
        Rng rng = j.Rng();
        if (!weapon.Shooting)
        {
            float coldDown = weapon.Pause;
            weapon.Timer = MathUtility.IsInfinity(coldDown) ? float.MaxValue : coldDown;
            weapon.Shooting = true;
            weapon.OneShotTimer = 0;
            weapon.CurrentIndex = 0;
            WeaponSystemUtility.Aim(j, ref weapon, ref rng, point.PointEntity, place.Position, Units, Hero, Stick);
        }
        weapon.OneShotTimer -= Dt;
        if (weapon.OneShotTimer >= 0)
            return;
        if (weapon.ReCalcTR)
            WeaponSystemUtility.Aim(j, ref weapon, ref rng, point.PointEntity, place.Position, Units, Hero, Stick);
        FireVolley(ref weapon, ref shots, steps.Span, ref rng);
    }

    /// <summary>The last volley is always a full one, even if it holds more than was left.</summary>
    static void FireVolley(ref EquipmentData weapon, ref Buf<GenerateJob> shots, ReadOnlySpan<EmissionData> steps, ref Rng rng)
    {
        float interval = weapon.GenerateInterval.Value;
        int count = weapon.BulletCount.Value;
        if (interval == 0)
        {
            for (int i = 0; i < count; i++)
                shots.Add(WeaponSystemUtility.CreateGenerateJob(i, count, weapon, ref rng, steps, isLastAttack: true));
            weapon.Shooting = false;
            return;
        }
        int volley = Math.Max(1, weapon.PerMaxSpawnBulletCount.Value);
        weapon.OneShotTimer += interval * Haste(weapon.Pause, interval * MathF.Ceiling((float)count / volley)); // what a tick is late isn't lost
        bool isLast = weapon.CurrentIndex + volley >= count;
        for (int i = 0; i < volley; i++)
        {
            (int index, int size) = weapon.ApplyToEachSpawnIndividually ? (i, volley) : (weapon.CurrentIndex, count);
            shots.Add(WeaponSystemUtility.CreateGenerateJob(index, size, weapon, ref rng, steps, isLast));
            weapon.CurrentIndex++;
        }
        weapon.Shooting = weapon.CurrentIndex < count;
    }

    /// <summary>
    /// The next attack waits for the last volley of this one. Where that takes longer than the pause, volleys come in quicker
    /// succession, half-way to what would fit: else more shots and shorter pauses would bring nothing, and by all of it too much.
    /// </summary>
    static float Haste(float pause, float attack) => pause <= 0 || attack <= pause ? 1 : MathF.Sqrt(pause / attack);

    [After, None<DisableLogic>]
    void AttackLogic(Job j, in TLogic _, in EquipmentData data, in EquipmentLogicData bullet, in LocalToWorld place,
        in Buf<CollisionEvent> contacts, in Buf<AttackBuffCreatorData> buffs)
    {
        if (contacts.Count == 0 || !hasHero)
            return;
        Rng rng = j.Rng();
        Vector2 direction = j.TryGet(j.Self, out DirectionData way) ? way.Value : default;
        Vector2 before = place.Position - direction * (j.TryGet(j.Self, out SpeedData speed) ? speed.Value * 0.1f : 0);
        bool hits = false;
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld target) || j.Has<Destroy>(contact.Other))
                continue;
            hits = true;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = bullet.EquipmentEntity,
                AttackerBullet = j.Self,
                RepulseVector = data.RepulseType switch
                {
                    RepulseType.BulletPos => (target.Position - before).Direction(),
                    RepulseType.PlayerPos => (target.Position - HeroPlace).Direction(),
                    _ => direction,
                },
                RepulseForce = j.Has<RepulseReverse>(j.Self) ? -data.RepulseForce.Value : data.RepulseForce.Value,
                Damage = new DamageFactors { Attack = attack }.Apply(data.Atk.Value),
                DamageColdDown = data.DamageColdDown.Value,
                LeechLife = data.LeechLife.Value,
            });
            foreach (ref readonly AttackBuffCreatorData buff in buffs.Span)
            {
                if (rng.Chance(buff.Probability))
                    j.Append(buff.Value, new ActingOnEntityBuffer { Creator = j.Self, Value = contact.Other });
            }
        }
        if (hits && !Survives(j))
            j.Add<Destroy>(j.Self);
    }

    /// <summary>Whether the shot goes on after a hit: it pierces, bounces or sticks.</summary>
    static bool Survives(Job j)
    {
        if (j.Has<Rebound>(j.Self) && !j.Has<IgnoreRebound>(j.Self))
            return true;
        if (!j.Has<Penetrate>(j.Self))
            return j.Has<StickyBomb>(j.Self);
        ref Penetrate penetrate = ref j.Own<Penetrate>();
        penetrate.Did();
        if (penetrate.CanRemove())
            j.Remove<Penetrate>(j.Self);
        return true;
    }
}
