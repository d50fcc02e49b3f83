namespace Vornhald.Battle.PetsProps;

/// <summary>Pets stroll around the hero and use their skills.</summary>
[None<Dead, Destroy>]
sealed class PetSystem : CombatSystem
{
    const float StandsStill = 0.3f, Turning = 0.3f, MostHaste = 1.5f, Arrived = 1.7f, SparesFor = 3, BeamWidth = 0.4f;
    /// <summary>The distance from the hero beyond which a pet runs faster that stood still for its skill.</summary>
    const float OutOfView = 10;

    [None<AlienHoundSkill>]
    void Stroll(Job j, ref PetMove move, in PetBehavior behavior, ref Translation place)
    {
        bool stands = behavior.Behavior == PetBehaviorType.Attack && !behavior.MoveWhenSkill;
        if (!stands && (move.Timer += Dt) >= move.MaxTime)
            Plan(ref move, j.Rng(), Vector2.Distance(place.XY, HeroPos));
        if (move.IsChasePlayerState)
        {
            Vector2 way = HeroPos - place.XY;
            if (way.Length() < Arrived) // or it would run to and fro across him
                (move.IsChasePlayerState, move.Timer) = (false, move.MaxTime);
            move.TargetDir = way.Direction();
            move.Speed = 1 + (j.TryGet(Hero, out SpeedData hero) ? hero.Value : 0) + Math.Max(0, way.Length() - OutOfView);
        }
        move.Direction = move.Direction.Rotate(Turning * EcsMath.SignedAngle(move.Direction, move.TargetDir));
        if (!stands)
            Go(ref place, move.Direction * (move.Speed * Dt));
    }

    static void Plan(ref PetMove move, Rng random, float distance)
    {
        (move.Timer, move.MaxTime) = (0, random.NextFloat(move.ColdDownRange.X, move.ColdDownRange.Y));
        move.IsChasePlayerState = distance > move.MaxRange;
        if (move.IsChasePlayerState)
            return;
        move.Speed = random.Chance(StandsStill) ? 0 : random.NextFloat(move.SpeedRange.X, move.SpeedRange.Y);
        if (move.Speed > 0)
            move.TargetDir = EcsMath.ToVector(random.NextFloat(MathF.Tau));
    }

    /// <summary>Runs straight to the gems. Then it looks for the hero at once.</summary>
    void Fetch(Job j, in AlienHoundSkill run, ref PetMove move, ref PetBehavior behavior, ref Translation place)
    {
        Vector2 way = run.Pos - place.XY;
        (move.Direction, move.Speed) = (way.Direction(), run.PickUpSpeed);
        Go(ref place, move.Direction * Math.Min(move.Speed * Dt, way.Length()));
        if (way.Length() >= Arrived)
            return;
        behavior.SwitchTo(PetBehaviorType.Search);
        move.MaxTime = 0;
        j.Remove<AlienHoundSkill>(j.Self);
    }

    static void Go(ref Translation place, Vector2 way)
    {
        place.XY += way;
        place.Z = place.Y * Constant.YRatio;
    }

    /// <summary>Moves its legs as fast as it goes. Its skill is seen as long as it lasts.</summary>
    void Animate(Job j, in PetMove move, in PetBehavior behavior, in SpriteSheetAnimatorData animator, ref SpriteSheetAnimationData animation,
        ref SpriteUv sprite)
    {
        sprite.FlipX = move.Direction.X < 0;
        int wanted = behavior.Behavior == PetBehaviorType.Attack ? Animations.Attack : move.Speed > 0 ? Animations.Walk : Animations.Idle;
        if (animator.AnimationIndex != wanted)
            j.PlayAnimation(j.Self, wanted);
        else if (wanted == Animations.Walk)
            animation.Speed = Math.Min(2 * move.Speed / (move.SpeedRange.X + move.SpeedRange.Y), MostHaste);
    }

    void Think(Job j, in Pet pet, ref PetBehavior behavior)
    {
        if (behavior.NoActiveSkill)
            return;
        behavior.BehaviorTimer += Dt;
        if (behavior.Behavior == PetBehaviorType.Attack)
        {
            if (behavior.BehaviorTimer >= behavior.SkillTime)
                behavior.SwitchTo(PetBehaviorType.Search);
        }
        else if ((behavior.SkillColdDownTimer += Dt) >= behavior.ColdDown)
        {
            Events.Raise(j, new OnPetUseSkillEvent(pet.PetGuid, j.Self));
        }
    }

    [None<Destroy>]
    void HitOnce(Job j, ref MagicianBullet bullet, in Buf<CollisionEvent> contacts)
    {
        bool hits = contacts.Count > 0 && j.Has<Translation>(contacts[0].Other);
        if (hits)
        {
            j.Append(contacts[0].Other, new DamageEvent { Attacker = Hero, AttackerBullet = j.Self, Damage = bullet.Damage, DamageColdDown = SparesFor });
            j.Give(contacts[0].Other, new Imprison { Time = bullet.FreezeTime, NoParticle = true }, anew: true);
        }
        if ((bullet.Timer -= Dt) <= 0 || hits)
            j.Add<Destroy>(j.Self);
    }

    /// <summary>A beam breaks when it gets too long, and ends with the robot's skill.</summary>
    [All<Enemy>, None<Dead, Destroy>]
    void HoldInBeam(Job j, in RobotLockState beam, in LocalToWorld place)
    {
        Entity robot = beam.RobotEntity;
        bool isBroken = j.TryGet(robot, out LocalToWorld from) && Vector2.DistanceSquared(from.Position, place.Position) > beam.SkillRadiusSq;
        if (isBroken && j.TryGet(j.Self, out Vulnerable weakness) && weakness.Creator == robot)
            j.Remove<Vulnerable>(j.Self);
        if (isBroken || j.TryGet(robot, out PetBehavior behavior) && behavior.Behavior == PetBehaviorType.Search)
            j.Remove<RobotLockState>(j.Self);
    }

    [All<Dead>]
    void LetGo(Job j, in RobotLockState _) => j.Remove<RobotLockState>(j.Self);

    /// <summary>Lets the robot look for others, once nobody is left in its beams.</summary>
    void Free(Job j, in RobotLockSkill held, ref PetBehavior behavior)
    {
        if (j.Has<RobotLockState>(held.Target0) || j.Has<RobotLockState>(held.Target1) || j.Has<RobotLockState>(held.Target2))
            return;
        behavior.SwitchTo(PetBehaviorType.Search);
        j.Remove<RobotLockSkill>(j.Self);
    }

    /// <summary>Stretches from one to the other while the beam holds.</summary>
    [None<Destroy>]
    void Stretch(Job j, in RobotLine line, ref Translation place, ref Rotation rotation, ref NonUniformScale scale)
    {
        if (!j.Has<RobotLockState>(line.Target) || !j.TryGet(line.Target, out LocalToWorld end) || !j.TryGet(line.RobotEntity, out LocalToWorld start))
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        Bolt.Span(start.Position, end.Position, BeamWidth, ref place, ref rotation, ref scale);
    }
}
