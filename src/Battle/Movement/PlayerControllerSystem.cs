namespace Vornhald.Battle.Movement;

/// <summary>Turns the stick into the hero's way, and says where everybody would like to go.</summary>
sealed class PlayerControllerSystem : BattleSystem
{
    const float DustInterval = 0.2f;

    Vector2 stick;
    Entity hero;
    Vector2 heroPlace;
    bool isClimbing, isHeld;

    protected override bool Begin()
    {
        stick = Services.Control.JoyStickValue;
        hero = Services.CenterControlComponent.GetPlayerEntity;
        heroPlace = Services.CenterControlComponent.PlayerPosProp;
        isHeld = Battle.IsHeroHeld();
        isClimbing = World.TryGet(hero, out Climb climb) && climb.InClimb;
        return true;
    }

    [All<Player>, None<Dead, ParkourState, TurnSprintStartDash>]
    void SetPlayerDir(ref DirectionData direction)
    {
        if (!isClimbing)
            direction.Value = direction.StickValue = direction.OppositeValue ? -stick : stick;
    }

    /// <summary>Lets the hero walk or stand in his picture. Some of what he does has one of its own, which must last.</summary>
    [All<Player>, None(typeof(Dead), typeof(ParkourState), typeof(StillState), typeof(SelfAssemblyState),
        typeof(DesperateResistBulletPlayerTrigger), typeof(TurnSprintStartDash), typeof(IgnorePlayerMoveAnimation))]
    void SetPlayerAnimation(Job j, ref PlayAnim wish, in SpriteSheetAnimatorData animator, in DirectionData direction, in SpeedData speed)
    {
        if (isClimbing || j.TryGet(j.Self, out TurnSprint dash) && dash is { Rider: true, Stage: TurnSprintStage.Turned })
            return;
        int wanted = direction.Value == Vector2.Zero && !(j.TryGet(j.Self, out BackToPulsePlace way) && way.IsSpeedUp) ? Animations.Idle : Animations.Walk;
        if (animator.AnimationIndex != wanted)
            wish = new PlayAnim(wanted, speed.Share);
    }

    /// <summary>Lets him raise his arms, walk about with them up for as long as the winds obey, and let them sink.</summary>
    [None<Dead>]
    void Conjure(Job j, ref IgnorePlayerMoveAnimation conjuring, ref PlayAnim wish, in SpriteSheetAnimatorData animator, in SpriteIndex picture,
        in SpeedData speed)
    {
        conjuring.Time -= Clock.Delta;
        int now = animator.AnimationIndex;
        int wanted = conjuring.Time <= 0 ? Animations.Settle
            : now == Animations.Conjure || now == Animations.Raise && !picture.Play ? Animations.Conjure : Animations.Raise;
        if (now != wanted)
            wish = new PlayAnim(wanted, speed.Share);
        else if (wanted == Animations.Settle && !picture.Play)
            j.Remove<IgnorePlayerMoveAnimation>(j.Self);
    }

    [None<DontNeedFootParticle>]
    void PlayerFootParticleLogic(Job j, ref Player player, in DirectionData direction, in LocalToWorld place)
    {
        if (isHeld || direction.Value == Vector2.Zero || (player.FootParticleTimer -= Clock.Delta) > 0)
            return;
        Particles.Create(j, SpriteSheetParticleValue.FootDust, place.Position);
        player.FootParticleTimer = DustInterval;
    }

    [All<DontNeedFootParticle>]
    void PlayerUniqueFootParticleLogic(Job j, ref Player player, in DirectionData direction, in UniqueFootParticle trace)
    {
        if (isHeld || direction.Value == Vector2.Zero || (player.FootParticleTimer -= Clock.Delta) > 0)
            return;
        Particles.Create(j, new ParticleParam(trace.ParticleId) { SyncFlip = true },
            direction.Value.X > 0 ? trace.Offset : -trace.Offset, j.Self);
        player.FootParticleTimer = Particles[trace.ParticleId].LifeTime;
    }

    void CalcORCAAgentVelocity(ref ORCAAgent agent, in DirectionData direction, in SpeedData speed)
    {
        agent.PrefVelocity = direction.Value * speed.Value + direction.Value.Left() * speed.Normal;
        agent.MaxSpeed = agent.PrefVelocity.Length();
    }

    /// <summary>
    /// The field is wide: who has a long way to the hero hurries, unless that one leaves him behind. Those who cross it in rank and
    /// file do it in any case, or they would come when he is long gone.
    /// </summary>
    [All<Enemy, Recycle>, None<Boss, SmallBoss, FollowPath>]
    void Hurry(Job j, ref ORCAAgent agent, in Translation place)
    {
        const float Near = 14, Most = 2.5f;
        Vector2 way = heroPlace - place.XY;
        if (Vector2.Dot(way, agent.PrefVelocity) > Near * agent.MaxSpeed && (Vector2.Dot(way, stick) <= 0 || !j.Has<UpdateDir>(j.Self)))
            Hasten(ref agent, Math.Min(Vector2.Dot(way, agent.PrefVelocity) / (Near * agent.MaxSpeed), Most));
    }

    /// <summary>Keeps a boss near whoever runs from him, and so within reach of his weapons: nobody wins by running, nor waits for minutes.</summary>
    [All<Enemy, Recycle, UpdateDir>, Any<Boss, SmallBoss>, None<UseSkill, Dashing, FollowPath, DespairShadow>]
    void KeepUp(ref ORCAAgent agent, in Translation place)
    {
        const float Near = 6, Most = 4;
        Vector2 way = heroPlace - place.XY;
        if (Vector2.Dot(way, agent.PrefVelocity) > 0) // some have to turn round first
            Hasten(ref agent, Math.Clamp(way.Length() / Near, 1, Most));
    }

    static void Hasten(ref ORCAAgent agent, float haste)
    {
        agent.PrefVelocity *= haste;
        agent.MaxSpeed *= haste;
    }
}
