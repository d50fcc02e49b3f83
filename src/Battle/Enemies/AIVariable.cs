namespace Vornhald.Battle.Enemies;

/// <summary>Chooses among the skills of a boss.</summary>
public interface IAi
{
    float Timer { get; set; }
}

/// <summary>A boss's mind and skills as configured.</summary>
public abstract class AIVariableBase
{
    public List<SkillVariable> SkillVariables = [];

    /// <summary>Returns the entities of the skills, which belong to the template of the boss.</summary>
    public abstract Entity[] AddAI(World world, Entity boss, MapMode mode);
}

public abstract class AIVariable<T> : AIVariableBase where T : struct, IAi
{
    public T Value;

    public override Entity[] AddAI(World world, Entity boss, MapMode mode)
    {
        var skills = new Buf<SkillEntityData>();
        foreach (var skill in SkillVariables.Where(skill => skill.IsKnownIn(mode)))
            skills.Add(skill.CreateSkillData(world, boss, mode));
        world.Put(boss, Value);
        world.Put(boss, skills);
        return [.. skills.Span.ToArray().Select(static skill => skill.MainEntity)];
    }
}
