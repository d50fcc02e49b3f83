namespace Vornhald.Battle.PetsProps;

/// <summary>A companion of the hero.</summary>
public struct Pet { public Guid PetGuid; }

/// <summary>How a pet strolls.</summary>
public struct PetMove
{
    /// <summary>Of the current walk.</summary>
    public float Timer;
    public float MaxTime;
    /// <summary>Farther from the hero it runs back.</summary>
    public float MaxRange;
    /// <summary>Shortest and longest walk, slowest and fastest.</summary>
    public Vector2 ColdDownRange;
    public Vector2 SpeedRange;
    public Vector2 Direction;
    /// <summary>Where it turns to.</summary>
    public Vector2 TargetDir;
    public float Speed;
    public bool IsChasePlayerState;
}

public enum PetBehaviorType
{
    Search,
    Attack,
}

/// <summary>When a pet uses its skill.</summary>
public struct PetBehavior
{
    public PetBehaviorType Behavior;
    /// <summary>Seconds since it last changed its mind.</summary>
    public float BehaviorTimer;
    public float ColdDownValue;
    /// <summary>How long the skill takes it.</summary>
    public float SkillTime;
    public bool NoActiveSkill;
    public bool MoveWhenSkill;
}

/// <summary>On the hero: his pets are with him.</summary>
public struct HasPets;

/// <summary>Pets stroll around the hero and use their skills.</summary>
[None<Dead, Destroy>]
sealed class PetSystem : CombatSystem
{
    const float StandsStill = 0.3f, Turning = 0.3f, MostHaste = 1.5f, Arrived = 1.7f;

    /// <summary>They come once he moves.</summary>
    [All<Player>, None<HasPets>]
    void Arrive(Job j)
    {
        j.Add<HasPets>(j.Self);
        Events.Raise(j, new OnPetsArriveEvent());
    }

    [None<AlienHoundSkill>]
    void Stroll(Job j, ref PetMove move, in PetBehavior behavior, ref Translation place)
    {
        bool stands = behavior.Behavior == PetBehaviorType.Attack && !behavior.MoveWhenSkill;
        if (!stands && (move.Timer += Dt) >= move.MaxTime)
            Plan(ref move, j.Rng(), Vector2.Distance(place.XY, HeroPos));
        if (move.IsChasePlayerState)
        {
            move.TargetDir = (HeroPos - place.XY).Direction();
            move.Speed = 1 + (j.TryGet(Hero, out SpeedData hero) ? hero.Value : 0);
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

    /// <summary>Straight to the gems; then it looks for the hero at once.</summary>
    void Fetch(Job j, in AlienHoundSkill run, ref PetMove move, ref PetBehavior behavior, ref Translation place)
    {
        Vector2 way = run.Pos - place.XY;
        (move.Direction, move.Speed) = (way.Direction(), run.PickUpSpeed);
        Go(ref place, move.Direction * Math.Min(move.Speed * Dt, way.Length()));
        if (way.Length() >= Arrived)
            return;
        (behavior.Behavior, behavior.BehaviorTimer, move.MaxTime) = (PetBehaviorType.Search, 0, 0);
        j.Remove<AlienHoundSkill>(j.Self);
    }

    static void Go(ref Translation place, Vector2 way)
    {
        place.XY += way;
        place.Z = place.Y * Constant.YRatio;
    }

    /// <summary>Its legs go as fast as it does. Its skill is seen as long as it lasts.</summary>
    void Animate(Job j, in PetMove move, in PetBehavior behavior, in SpriteSheetAnimatorData animator, ref SpriteSheetAnimationData animation, ref SpriteUv sprite)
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
        bool searches = behavior.Behavior == PetBehaviorType.Search;
        if (behavior.BehaviorTimer < (searches ? behavior.ColdDownValue : behavior.SkillTime))
            return;
        (behavior.Behavior, behavior.BehaviorTimer) = (searches ? PetBehaviorType.Attack : PetBehaviorType.Search, 0);
        if (searches)
            Events.Raise(j, new OnPetUseSkillEvent(pet.PetGuid, j.Self));
    }
}
