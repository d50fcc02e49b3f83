namespace Vornhald.Battle.Enemies;

/// <summary>One thing a boss can do: behaviours that start together.</summary>
public sealed class SkillVariable
{
    public string Name = "";
    public int Weight;
    public float Duration;
    /// <summary>The pause before the next skill begins when this one is over.</summary>
    public bool ColdDownIncludeDuration;
    /// <summary>In an endless run it is chosen only in the loops of <see cref="UseLoop"/>.</summary>
    public bool PartLoopUse;
    public Int2 UseLoop;
    /// <summary>Terms that are added to the weight at the moment of the choice.</summary>
    public List<SkillWeightFunData> SkillWeightFunList = [];
    /// <summary>The behaviours that start together: three at most.</summary>
    public List<UnitLogicEffectiveConfig> UnitLogicEffectiveConfigs = [];

    /// <summary>A boss may learn something for harder nights: whatever none of its behaviours counts in, it can't do yet.</summary>
    public bool IsKnownIn(MapMode mode) =>
        UnitLogicEffectiveConfigs.Exists(config => config.UnitLogicVariable is { } logic && (logic.SupportMode & mode) != 0);

    /// <summary>Makes the resting entity that holds the skill's behaviours.</summary>
    public SkillEntityData CreateSkillData(World world, Entity boss, MapMode mode)
    {
        var skill = world.Create(new LocalToWorld(), new Parent(boss), new DisableWhenComplete(), new Disabled(),
            new Translation(), new SkillData(), new Buf<ActingOnEntityUnitLogic>());
        foreach (var term in SkillWeightFunList)
        {
            world.Add<Buf<SkillWeightFunData>>(skill);
            world.Get<Buf<SkillWeightFunData>>(skill).Add(term);
        }
        return new()
        {
            BasicWeight = Weight, Duration = Duration, ColdDownIncludeDuration = ColdDownIncludeDuration, MainEntity = skill,
            Effective1 = Add(0), Effective2 = Add(1), Effective3 = Add(2),
            PartLoopUse = PartLoopUse, UseLoop = PartLoopUse ? UseLoop : default,
        };

        UnitLogicEffective Add(int index)
        {
            if (UnitLogicEffectiveConfigs.ElementAtOrDefault(index) is not { UnitLogicVariable: { ComponentType: { } kind } logic } config
                || (logic.SupportMode & mode) == 0)
                return default;
            logic.AddUnitLogic(world, skill);
            return new() { EffectiveObject = config.EffectiveObject, ComponentType = kind, IsValid = true };
        }
    }
}

/// <summary>A behaviour of a skill, and who has it.</summary>
public sealed class UnitLogicEffectiveConfig
{
    public EffectiveObject EffectiveObject;
    public UnitLogicVariableBase? UnitLogicVariable;
}
