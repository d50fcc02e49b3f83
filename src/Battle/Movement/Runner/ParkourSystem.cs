namespace Vornhald.Battle.Movement;

/// <summary>
/// The run up the lane: the hero is driven on and steers, obstacles cost him his lead, and the chaser behind him ends it.
/// Everything here is about the one hero, so it happens on the main thread.
/// </summary>
sealed class ParkourSystem : CombatSystem
{
    const float LaneHalf = 8, SteerSpeed = 15, Drive = 6;
    const float CaughtWithin = ParkourState.CaughtWithin, CatchUp = 0.1f, CloseEnough = 1;
    /// <summary>As the run begins the chaser is seen right behind the hero. Then he falls back, ever faster, until the hero has his lead.</summary>
    const float FallsBack = 2;
    const float HitAhead = 5, HitDistance = 1.732f, LeadLost = 3, ShieldTime = 1.5f, RubbleSize = 3;
    const float ObstacleSize = 1.6f, GlowSize = 3.8f;
    static readonly Vector4 glow = new(1, 0.3f, 0.2f, 1);

    readonly List<Entity> found = [];
    Query chasers = null!, obstacles = null!, companions = null!, flames = null!;

    protected override void OnCreate()
    {
        chasers = World.Query<ParkourEnemy, Translation>(typeof(Dead), typeof(Destroy));
        obstacles = World.Query<ParkourObstacle, LocalToWorld>(typeof(Destroy));
        flames = World.Query([typeof(WildfireThreeLogic), typeof(Rotation), typeof(Translation)], [typeof(ParkourWeaponInit)]);
        companions = World.Query<ParkourFollowPlayer, Translation>(typeof(Dead), typeof(Destroy));
    }

    protected override bool Begin() => base.Begin() && Services.Resources.isParkour && Dt > 0
        && World.Has<ParkourState>(Hero) && !World.Has<Dead>(Hero) && !World.Has<Disabled>(Hero);

    protected override void Update()
    {
        bool wasOver = World.Get<ParkourState>(Hero).GameOver;
        TurnFlames();
        Steer();
        Entity chaser = Chase();
        MeetObstacles();
        EndProps();
        foreach (Entity companion in All(companions))
            World.Get<Translation>(companion).Y = HeroPos.Y + World.Get<ParkourFollowPlayer>(companion).Yoffset;
        if (!wasOver && World.Get<ParkourState>(Hero).GameOver)
            Events.Raise(new OnParkourBattleFinish(chaser.IsNull ? BattleResult.Victory : BattleResult.Defeat, chaser));
    }

    List<Entity> All(Query query)
    {
        found.Clear();
        query.Collect(found);
        return found;
    }

    /// <summary>
    /// Turns the hero's fire down the lane, towards the chaser. There it burns on, and hurts nobody. Nor does it look like anything
    /// that could hurt him.
    /// </summary>
    void TurnFlames()
    {
        foreach (Entity flame in All(flames))
        {
            World.Add<ParkourWeaponInit>(flame);
            if (World.TryGet(flame, out SpriteSheetParticleData look))
            {
                SpriteSheetParticleData fire = Particles[(int)SpriteSheetParticleValue.WildfireThreeBonfireFireContinue];
                World.Get<SpriteSheetParticleData>(flame) = fire with { LifeTime = look.LifeTime };
            }
            if (!World.Has<FollowJoyStick>(flame))
                continue;
            World.Get<Rotation>(flame).Angle = EcsMath.Angle(-Vector2.UnitY);
            ref Translation place = ref World.Get<Translation>(flame);
            if (MathF.Abs(place.Y) > 0.1f)
                (place.X, place.Y) = (place.Y, 0);
            World.Get<ParkourState>(Hero).FireEntity = flame;
            World.Remove<FollowJoyStick>(flame);
            World.Remove<ColliderShape2D>(flame);
        }
    }

    void Steer()
    {
        ref ParkourState run = ref World.Get<ParkourState>(Hero);
        if (!run.GameOver)
            run.Timer += Dt; // who is caught just before the end hasn't reached it
        run.GameOver |= run.Timer > run.VictoryTime;
        World.Get<DirectionData>(Hero).StickValue = Vector2.UnitY;
        if (run.GameOver)
            return;
        ref Translation place = ref World.Get<Translation>(Hero);
        place.X = Math.Clamp(place.X + Services.Control.JoyStickValue.X * SteerSpeed * Dt, -LaneHalf, LaneHalf);
        World.Get<Buf<ForceEvent>>(Hero).Add(new ForceEvent(Drive, Vector2.UnitY));
    }

    /// <summary>Gives the chaser who has caught the hero, or none.</summary>
    Entity Chase()
    {
        ref ParkourState run = ref World.Get<ParkourState>(Hero);
        float target = HeroPos.Y - Math.Min(run.LeadDistance, CaughtWithin + FallsBack * run.Timer * run.Timer);
        foreach (Entity chaser in All(chasers))
        {
            ref Translation place = ref World.Get<Translation>(chaser);
            if (!run.Init)
            {
                // The chaser comes here by himself, and never within reach at once: a run may go on with the least lead.
                place.XY = new(0, Math.Min(target, HeroPos.Y - CaughtWithin) - CloseEnough);
                place.Z = place.Y * Constant.YRatio;
                run.Init = true;
            }
            else if (HeroPos.Y < place.Y + CaughtWithin)
            {
                if (run.GameOver)
                    continue;
                run.GameOver = true;
                return chaser;
            }
            else if (MathF.Abs(target - place.Y) >= CloseEnough)
            {
                place.Y += (target - place.Y) * CatchUp;
            }
            run.Gap = HeroPos.Y - place.Y - CaughtWithin;
        }
        return Entity.Null;
    }

    void MeetObstacles()
    {
        bool hasGun = World.TryGet(Hero, out ParkourGunPropState gun), hasArc = World.TryGet(Hero, out ParkourArcGeneratorPropState arc);
        foreach (Entity obstacle in All(obstacles))
        {
            Vector2 place = World.Get<LocalToWorld>(obstacle).Position;
            float ahead = place.Y - HeroPos.Y, distance = Vector2.Distance(place, HeroPos);
            if (hasGun && !World.Get<ParkourObstacle>(obstacle).IsBossSkill)
            {
                if (ahead > 0 && ahead < gun.Dis)
                    Clear(obstacle, place);
            }
            else if (hasArc)
            {
                if (distance < arc.Radius)
                    Clear(obstacle, place);
            }
            else if (!World.Has<ParkourIgnoreObstacle>(Hero) && MathF.Abs(ahead) < HitAhead && distance < HitDistance)
            {
                Clear(obstacle, place);
                Hit(LeadLost);
            }
        }
    }

    /// <summary>Puts one on the lane. A red light tells it from what stands beside the lane.</summary>
    internal static void Put(BattleContext battle, SpriteSheetParticleValue look, Vector2 place, float seconds, bool isBossSkill = false)
    {
        Entity obstacle = battle.Particles.Create(new(look) { Position = new(place, 0), Scale = new(ObstacleSize), LifeTime = seconds });
        battle.World.Put(obstacle, new ParkourObstacle { IsBossSkill = isBossSkill });
        battle.World.Put(obstacle, new Light { Radius = GlowSize, Color = glow });
    }

    void Clear(Entity obstacle, Vector2 place)
    {
        World.Add<Destroy>(obstacle);
        Particles.Create(new CreateParticleEvent(SpriteSheetParticleValue.ObstaclesDestroy)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(RubbleSize),
        });
    }

    /// <summary>Takes lead from the hero. Two blows may have been on their way to him: the first one shields him from the other.</summary>
    internal void Hit(float leadLost)
    {
        if (World.Has<ParkourIgnoreObstacle>(Hero))
            return;
        World.Put(Hero, new ParkourIgnoreObstacle { Timer = ShieldTime, ShieldEntity = Shield(Particles, Hero) });
        World.Get<ParkourState>(Hero).LeadDistance -= leadLost;
        Events.Raise(new ParkourShakeCameraEvent());
    }

    /// <summary>Shows the shield around him while obstacles can't hurt him.</summary>
    internal static Entity Shield(Particles particles, Entity hero) => particles.Create(new CreateParticleEvent(SpriteSheetParticleValue.Shield)
    {
        Position = new Vector3(0, 0, -0.1f), Parent = hero, IgnoreZ = true, LifeTime = MathUtility.Infinity,
    });

    void EndProps()
    {
        if (World.Has<ParkourIgnoreObstacle>(Hero) && (World.Get<ParkourIgnoreObstacle>(Hero).Timer -= Dt) < 0)
        {
            World.Add<Destroy>(World.Get<ParkourIgnoreObstacle>(Hero).ShieldEntity);
            World.Remove<ParkourIgnoreObstacle>(Hero);
        }
        End<ParkourWildFirePropState>();
        End<ParkourGunPropState>();
        End<ParkourArcGeneratorPropState>();
    }

    /// <summary>Ends a prop once its time is up.</summary>
    void End<T>() where T : struct, IParkourPropState
    {
        if (!World.Has<T>(Hero) || (World.Get<T>(Hero).Timer -= Dt) >= 0)
            return;
        Entity weapon = World.Get<T>(Hero).WeaponEntity;
        World.Remove<T>(Hero);
        World.Add<Destroy>(weapon);
        Events.Raise(new ParkourPropTimeOut(weapon));
    }
}
