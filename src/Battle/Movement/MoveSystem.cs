namespace Vornhald.Battle.Movement;

/// <summary>Moves everybody: enemies as the crowd lets them, the hero by the stick, everything else straight on.</summary>
sealed class MoveSystem : BattleSystem
{
    const float FacingDeadZone = 1, Standing = 0.01f, LongStop = 120, DepthPeriod = 0.15f;
    /// <summary>From here on even the largest step aside for the hero.</summary>
    const float NearHero = 6;

    float dt, heroX, depthTimer;
    /// <summary>Where enemies want to go.</summary>
    Vector2 target;
    bool pushesFully, isLate;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        ICenterControlComponent center = Services.CenterControlComponent;
        heroX = center.PlayerPosProp.X;
        pushesFully = Services.Control.AxisValue.LengthSquared() > 0.99f; // a stick at its edge may be a hair short of 1
        isLate = Battle.Night?.Time > LongStop;
        target = center.IsSubstituteProp ? center.SubstitutePositionProp : center.PlayerPosProp;
        if (Map.Valid)
            Map.Aim(target);
        return Map.Valid;
    }

    protected override void Update()
    {
        Run(nameof(EnemyMoveJob));
        Run(nameof(FleeJob));
        Run(nameof(EnemyIgnoreObstacleMoveJob));
        Run(nameof(IgnoreObstaclesFlipWithDirectionLogic));
        Run(nameof(LieInWait));
        Run(nameof(PlayerMoveJob));
        Run(nameof(ClimbOver));
        Run(nameof(MoveJob));
        Run(nameof(TransportTagRemoveJob));
        Run(nameof(TotalMoveAdd));
        Run(nameof(GoAlong));
        Run(nameof(UpdateAnimationSpeedJob));
        Run(nameof(HurryLegs));
        Run(nameof(PlayIdleAnimWhenStopLogic));
        Run(nameof(WithoutAnimationSpeedControlLogic));
        Run(nameof(EntityORCAPositionJob));
        depthTimer += dt;
        if (depthTimer <= DepthPeriod || Clock.IsPaused)
            return;
        depthTimer = 0;
        Run(nameof(ResetZ));
        Run(nameof(ResetAttackOffsetZ));
    }

    /// <summary>Only who comes for the hero is led round walls: whoever marches past him would be led back to him, again and again.</summary>
    [FreeToMove, All<Enemy>, None<IgnoreObstacles, Dash, ParkourEnemy, Escaping>]
    void EnemyMoveJob(ref Translation place, ref SpriteUv sprite, in ORCAAgent agent, in DirectionData direction)
    {
        Vector2 step = agent.Velocity * dt;
        bool isPushedBack = Vector2.Dot(direction.Value, step) < 0;
        bool marchesPast = Vector2.Dot(direction.Value, target - place.XY) < 0;
        place.XY = isPushedBack ? Map.Push(place.XY, step) // with a wall behind him he would only tremble on his way round it
            : marchesPast ? March(place.XY, step, agent.PrefVelocity)
            : Chase(place.XY, step, agent.PrefVelocity);
        Face(ref sprite, place, direction.Value.X);
    }

    /// <summary>
    /// Leads him round a wall. Where somebody stands in his way there he waits, or he would tremble between the two. Near the hero that may
    /// be the hero himself, and he would wait for ever.
    /// </summary>
    Vector2 Chase(Vector2 from, Vector2 step, Vector2 wish)
    {
        Vector2 to = Map.Chase(from, step), way = to - from;
        bool isTaken = Vector2.Dot(way, step) < 0 && Vector2.Dot(way, wish) > 0;
        return isTaken && Vector2.Distance(from, target) > NearHero ? from : to;
    }

    /// <summary>
    /// Lets him go along a wall to his own side, as the crowd pushes him now to one, now to the other. Where somebody stands in his way he waits.
    /// </summary>
    Vector2 March(Vector2 from, Vector2 step, Vector2 wish)
    {
        Vector2 own = wish.Direction() * step.Length();
        if (Map.EnemyMayStand(from + step) || Map.EnemyMayStand(from + own))
            return Map.Push(from, step);
        Vector2 to = Map.Walk(from, own, isPlayer: false);
        return Vector2.Dot(to - from, step) > 0 ? to : from;
    }

    /// <summary>Whoever flees is never led round walls, not even where he runs towards a decoy that others are after.</summary>
    [FreeToMove, All<Enemy, Escaping>, None<IgnoreObstacles, Dash, ParkourEnemy>]
    void FleeJob(ref Translation place, ref SpriteUv sprite, in ORCAAgent agent, in DirectionData direction)
    {
        place.XY = March(place.XY, agent.Velocity * dt, agent.PrefVelocity);
        Face(ref sprite, place, direction.Value.X);
    }

    [FreeToMove, All<Enemy, IgnoreObstacles>, None<IgnoreObstaclesFlipWithDirection, DespairShadow>]
    void EnemyIgnoreObstacleMoveJob(ref Translation place, ref SpriteUv sprite, in ORCAAgent agent, in DirectionData direction)
    {
        place.XY += agent.Velocity * dt;
        Face(ref sprite, place, direction.Value.X); // in a crowd they are pushed to and fro
    }

    [FreeToMove, All<Enemy, IgnoreObstacles, IgnoreObstaclesFlipWithDirection>]
    void IgnoreObstaclesFlipWithDirectionLogic(ref SpriteUv sprite, in Translation place, in DirectionData direction) =>
        Face(ref sprite, place, direction.Value.X);

    /// <summary>Lets whoever rushes again and again stand in between.</summary>
    [FreeToMove, All<Enemy>]
    void LieInWait(ref SpriteUv sprite, ref PlayAnim wish, in Dash dash, in SpriteSheetAnimatorData animator, in Translation place, in DirectionData direction)
    {
        if (!dash.HasColdDown)
            return;
        Face(ref sprite, place, direction.Value.X);
        if (animator.AnimationIndex == Animations.Walk)
            wish = new PlayAnim(Animations.Idle);
    }

    /// <summary>
    /// Turns the picture to where it goes; whoever stands looks at the hero. Right above or below him it would turn to and fro.
    /// </summary>
    void Face(ref SpriteUv sprite, in Translation place, float x)
    {
        if (MathF.Abs(place.X - heroX) > FacingDeadZone)
            sprite.FlipX = x == 0 ? place.X > heroX : x < 0;
    }

    [FreeToMove, All<Player>, None<IgnoreObstacles>]
    void PlayerMoveJob(ref Translation place, ref SpriteUv sprite, in DirectionData direction, in SpeedData speed)
    {
        place.XY = Map.Walk(place.XY, direction.StickValue * (speed.Value * dt), isPlayer: true);
        if (direction.Value.X != 0)
            sprite.FlipX = direction.Value.X < 0;
    }

    /// <summary>A full push against an obstacle with free ground behind takes the hero over it.</summary>
    [FreeToMove, All<Player>, None<IgnoreObstacles>]
    void ClimbOver(Job j, ref Climb climb, ref Translation place, in DirectionData direction)
    {
        const float Duration = 0.6f, Depth = -1, CarriedOff = 1;
        if (climb.InClimb)
        {
            Vector3 last = On(climb);
            climb.ClimbTimer += dt;
            Vector3 way = On(climb);
            bool goesOn = Vector2.Distance(place.XY, new(last.X, last.Y)) < CarriedOff; // a boss may have dragged him away meanwhile
            if (goesOn)
                place = new Translation(way.X, way.Y, Depth);
            if (goesOn && climb.ClimbTimer < Duration)
                return;
            place.Z = climb.FootholdPoint.Z;
            (climb.InClimb, climb.ClimbTimer) = (false, 0);
            j.Remove<IgnoreZ>(j.Self);
            return;
        }
        Vector2 foothold = place.XY + direction.Value * climb.Distance;
        if (!pushesFully || Map.PlayerMayStand(place.XY + direction.Value) || !Map.PlayerMayStand(foothold))
            return;
        climb.InClimb = true;
        climb.StartPoint = new Vector3(place.XY, place.Z);
        climb.FootholdPoint = new Vector3(foothold, place.Z);
        j.PlayAnimation(j.Self, climb.AnimationId);
        j.Add<IgnoreZ>(j.Self);

        static Vector3 On(in Climb climb) => Vector3.Lerp(climb.StartPoint, climb.FootholdPoint, Math.Min(climb.ClimbTimer / Duration, 1));
    }

    [None<Player, Enemy, Parabola>]
    void MoveJob(ref Translation place, in DirectionData direction, in SpeedData speed) =>
        place.XY += direction.Value * (dt * speed.Value);

    [All<Player>, None<Dead, Destroy>]
    void TransportTagRemoveJob(Job j, ref TransportTag jump)
    {
        if ((jump.TransportDeltaTimer -= dt) <= 0)
            j.Remove<TransportTag>(j.Self);
    }

    [FreeToMove]
    void TotalMoveAdd(Job j, ref MoveData data, ref SpeedData speed, in Translation place, in DirectionData direction)
    {
        data.HasWalked |= direction.StickValue != Vector2.Zero;
        data.AchievementFlag |= isLate && !data.HasWalked;
        float x = MathF.Abs(place.X - data.LastPos.X), y = MathF.Abs(place.Y - data.LastPos.Y);
        data.TotalMoveX += x;
        data.TotalMoveY += y;
        data.Way += new Vector2(x, y).Length();
        data.StopTime = x < Standing && y < Standing ? data.StopTime + dt : 0;
        data.MaxStopTime = Math.Max(data.MaxStopTime, data.StopTime);
        data.LastPos = new Vector3(place.XY, place.Z);
        speed.DeltaValue = dt == 0 ? 0
            : j.TryGet(j.Self, out TransportTag jump) ? jump.RealTimeSpeedValue
            : new Vector2(x, y).Length() / dt;
    }

    /// <summary>However far somebody drags the hero, it is neither his speed nor his way.</summary>
    [CarriedAlong, None<Dead>]
    void GoAlong(ref MoveData data, ref SpeedData speed, in Translation place)
    {
        data.LastPos = new Vector3(place.XY, place.Z);
        speed.DeltaValue = 0;
    }

    [FreeToMove, None<WithoutAnimationSpeedControl, LimitBuff, StillState>]
    void UpdateAnimationSpeedJob(ref SpriteSheetAnimationData animation, in SpriteSheetAnimatorData animator, in SpeedData speed)
    {
        if (animator.AnimationIndex == Animations.Walk)
            animation.Speed = speed.AnimationSpeed;
    }

    [FreeToMove, All<Enemy, Recycle>, None<WithoutAnimationSpeedControl>]
    void HurryLegs(ref SpriteSheetAnimationData animation, in SpriteSheetAnimatorData animator, in SpeedData speed, in ORCAAgent agent)
    {
        float usual = new Vector2(speed.Value, speed.Normal).Length();
        if (agent.MaxSpeed > usual && usual > 0 && animator.AnimationIndex == Animations.Walk)
            animation.Speed *= agent.MaxSpeed / usual;
    }

    [FreeToMove, All<PlayIdleAnimWhenStop>, None<WithoutAnimationSpeedControl, LimitBuff, StillState>]
    void PlayIdleAnimWhenStopLogic(ref PlayAnim wish, in SpriteSheetAnimatorData animator, in SpeedData speed)
    {
        if (speed.Value > 0 && animator.AnimationIndex == Animations.Idle)
            wish = new PlayAnim(Animations.Walk, speed.AnimationSpeed);
        else if (speed.Value <= 0 && animator.AnimationIndex == Animations.Walk)
            wish = new PlayAnim(Animations.Idle);
    }

    [None<Dead, Destroy>]
    void WithoutAnimationSpeedControlLogic(ref SpriteSheetAnimationData animation, ref WithoutAnimationSpeedControl pace)
    {
        if (pace.Reset)
            return;
        pace.Reset = true;
        animation.Speed = pace.AnimSpeed;
    }

    [None<ParkourEnemy>]
    void EntityORCAPositionJob(ref ORCAAgent agent, in Translation place) => agent.Position = place.XY;

    [None<HpBarData, HpBarFillData, IgnoreZ, Fall, Parabola, AttackOffset>]
    void ResetZ(ref Translation place) => place.Z = place.Y * Constant.YRatio;

    [None<HpBarData, HpBarFillData, IgnoreZ, Fall, Parabola>]
    void ResetAttackOffsetZ(ref Translation place, in AttackOffset offset) =>
        place.Z = place.Y * Constant.YRatio + offset.ZOffset;
}
