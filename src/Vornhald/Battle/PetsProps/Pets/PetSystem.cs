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
    const float StandsStill = 0.3f, Turning = 0.3f;
    const int Idle = 0, Walk = 1;

    /// <summary>They come once he moves.</summary>
    [All<Player>, None<HasPets>]
    void Arrive(Job j)
    {
        j.Add<HasPets>(j.Self);
        Events.Raise(j, new OnPetsArriveEvent());
    }

    void Stroll(Job j, ref PetMove move, in PetBehavior behavior, ref Translation place, ref SpriteUv sprite)
    {
        bool stands = behavior.Behavior == PetBehaviorType.Attack && !behavior.MoveWhenSkill;
        if (!stands && (move.Timer += Dt) >= move.MaxTime)
            Plan(ref move, j.Rng(), Vector2.Distance(place.XY, HeroPos));
        if (move.IsChasePlayerState)
        {
            move.TargetDir = (HeroPos - place.XY).Direction();
            move.Speed = 1 + (j.TryGet(Hero, out SpeedData hero) ? hero.Value : 0);
        }
        var (from, to) = (move.Direction, move.TargetDir);
        move.Direction = from.Rotate(Turning * MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)));
        if (!stands)
            place.XY += move.Direction * (move.Speed * Dt);
        place.Z = place.Y * Constant.YRatio;
        sprite.FlipX = move.Direction.X < 0;
        int animation = stands || move.Speed == 0 ? Idle : Walk;
        if (j.TryGet(j.Self, out SpriteSheetAnimatorData animator) && animator.AnimationIndex != animation)
            j.PlayAnimation(j.Self, animation);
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
