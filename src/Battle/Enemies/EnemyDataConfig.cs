namespace Vornhald.Battle.Enemies;

/// <summary>A variant of a kind of creature: its strength, speed, behaviour and drops.</summary>
public sealed class EnemyDataConfig
{
    public Guid Guid = Guid.NewGuid();
    public string Name = "";
    /// <summary>The name of another variant of this kind: its tags, behaviours, mind and drops are this one's, too, unless it has its own.</summary>
    public string Like = "";
    /// <summary>What makes its template special: a boss, a small boss ...</summary>
    public List<TemplateTag> TemplateTags = [];
    public bool IsElite;
    [AtLeast(1)] public float Hp;
    /// <summary>Damage a second to a hero within reach.</summary>
    [AtLeast(0)] public float Atk;
    public float AntiRepulseForce;
    [AtLeast(0.1)] public float Scale = 1;
    [AtLeast(0)] public float AttackRange = 1;
    public bool IgnoreObstacle;
    /// <summary>Seconds until it leaves by itself; -1 for never.</summary>
    public float Life = -1;
    /// <summary>Drinks that make creatures larger leave it alone.</summary>
    public bool IgnoreScaleAdd;
    public bool IgnoreSpeedAdd;
    /// <summary>Whether it isn't counted among the killed.</summary>
    public bool NoStatistics;
    /// <summary>Other creatures walk through it.</summary>
    public bool IgnoreQuadrant;
    /// <summary>Nothing hits it.</summary>
    public bool RemoveCollider;
    public bool PlayIdleAnimWhenStop;
    public UnitRecycleType UnitRecycleType;
    /// <summary>Buffs that it comes with.</summary>
    public List<BuffVariableBase> BuffVariableBases = [];
    /// <summary>Buffs that it comes with at spring tide, besides the others.</summary>
    public List<BuffVariableBase> NightmareBuffVariableBases = [];
    public List<UnitLogicVariableBase> UnitLogicVariables = [];
    /// <summary>Chooses among skills.</summary>
    public AIVariableBase? AIVariable;
    /// <summary>How fast it walks, stage by stage. There is at least one.</summary>
    public List<SpeedStage> SpeedStages = [];
    /// <summary>What it may leave: one of these, by weight.</summary>
    public List<DropConfig> DropConfigs = [];

    internal void TakeAfter(EnemyDataConfig other)
    {
        if (TemplateTags.Count == 0)
            TemplateTags = other.TemplateTags;
        if (UnitLogicVariables.Count == 0)
            UnitLogicVariables = other.UnitLogicVariables;
        if (SpeedStages.Count == 0)
            SpeedStages = other.SpeedStages;
        if (DropConfigs.Count == 0)
            DropConfigs = other.DropConfigs;
        AIVariable ??= other.AIVariable;
    }

    /// <summary>All that it can do by itself, and with its skills.</summary>
    public IEnumerable<UnitLogicVariableBase> Behaviours => UnitLogicVariables.Concat(AIVariable?.SkillVariables
        .SelectMany(static skill => skill.UnitLogicEffectiveConfigs).Select(static logic => logic.UnitLogicVariable).OfType<UnitLogicVariableBase>() ?? []);
}
