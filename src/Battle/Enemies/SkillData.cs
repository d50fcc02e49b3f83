namespace Vornhald.Battle.Enemies;

/// <summary>An entry of a weighted pick; 0 is never picked.</summary>
public interface IWeight
{
    int Weight { get; set; }
}

/// <summary>Where a skill puts its behaviour.</summary>
public enum EffectiveObject
{
    /// <summary>The behaviour works on the entity of the skill.</summary>
    Default,
    /// <summary>The boss has the behaviour.</summary>
    Self,
    /// <summary>An entity of its own has the behaviour.</summary>
    Independent,
}

/// <summary>One behaviour that a skill switches on.</summary>
public struct UnitLogicEffective
{
    public EffectiveObject EffectiveObject;
    public ComponentType ComponentType;
    public bool IsValid;
}

/// <summary>The boss of this skill is frozen or dizzy, and it waits with him.</summary>
public struct SkillWaits;

/// <summary>Red ground of a skill, which lasts until the skill has struck.</summary>
public struct SkillMark { public Entity Skill; }

/// <summary>One skill of a boss, with up to three behaviours.</summary>
public struct SkillEntityData : IWeight
{
    public int BasicWeight;
    public int Weight { get; set; }
    public float Duration;
    public bool ColdDownIncludeDuration;
    /// <summary>Sleeps below the boss and holds the values of the behaviours.</summary>
    public Entity MainEntity;
    public UnitLogicEffective Effective1;
    public UnitLogicEffective Effective2;
    public UnitLogicEffective Effective3;
    /// <summary>Whether it is chosen only in the endless loops from the first to the second.</summary>
    public bool PartLoopUse;
    public Int2 UseLoop;
}

/// <summary>What a weight function looks at.</summary>
public enum WeightParamX
{
    /// <summary>The share of hit points that the boss has left.</summary>
    Hp,
    /// <summary>The distance to the hero.</summary>
    Distance,
    ExistTime,
    /// <summary>How much higher than the hero the boss stands.</summary>
    YDelta,
}

/// <summary>Makes a skill likelier or rarer: one power law above the threshold, another one up to it.</summary>
public struct SkillWeightFunData
{
    public WeightParamX WeightParamX;
    public float K;
    public float A1;
    public float B1;
    public float A2;
    public float B2;

    public readonly float CalcWeight(float x) => x > K ? A1 * (float)Math.Pow(x, B1) : A2 * (float)Math.Pow(x, B2);
}
