namespace Vornhald.Battle.PetsProps;

/// <summary>A companion of the hero.</summary>
public struct Pet { public Guid PetGuid; }

/// <summary>How a pet strolls.</summary>
public struct PetMove
{
    /// <summary>Seconds of the current walk.</summary>
    public float Timer;
    public float MaxTime;
    /// <summary>How far from the hero it goes, before it runs back.</summary>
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
    /// <summary>Seconds without its skill.</summary>
    [GoesOn] public float SkillColdDownTimer;
    public float ColdDownValue;
    /// <summary>The share that its traits take off the pause between two skills.</summary>
    public float ColdDownValueReduceRatio;
    /// <summary>The share that its traits add to the damage of its skill.</summary>
    public float AttackAddRatio;
    /// <summary>How long the skill takes it.</summary>
    public float SkillTime;
    /// <summary>Whether it waits for something else than its time.</summary>
    public bool NoActiveSkill;
    public bool MoveWhenSkill;

    public readonly float ColdDown => ColdDownValue * (1 - ColdDownValueReduceRatio);

    public void SwitchTo(PetBehaviorType behavior)
    {
        (Behavior, BehaviorTimer) = (behavior, 0);
        if (behavior == PetBehaviorType.Attack)
            SkillColdDownTimer = 0;
    }
}

/// <summary>The hound runs to where most gems lie.</summary>
public struct AlienHoundSkill
{
    public Vector2 Pos;
    public float PickUpSpeed;
}

/// <summary>A shot of the magician: it holds whom it hits.</summary>
public struct MagicianBullet
{
    public float Timer;
    public float Damage;
    public float FreezeTime;
}

/// <summary>The robot holds this enemy in its beam.</summary>
public struct RobotLockState
{
    public Entity RobotEntity;
    /// <summary>The square of the distance at which the beam breaks.</summary>
    public float SkillRadiusSq;
}

/// <summary>The first three enemies that the robot holds.</summary>
public struct RobotLockSkill { public Entity Target0, Target1, Target2; }

/// <summary>The beam as it is seen.</summary>
public record struct RobotLine(Entity RobotEntity, Entity Target);

public enum SlotMachineRobotItemType
{
    Prop,
    Exp,
    Coin,
    None,
}

/// <summary>What the slot machine has shown last.</summary>
public struct SlotMachineRobotItem { public SlotMachineRobotItemType Type; }

/// <summary>Luck that a diviner has brought the hero in this battle.</summary>
public struct Diviner { public float TotalAddLucky; }
