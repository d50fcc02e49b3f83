namespace Vornhald.Battle.Director;

/// <summary>A mark on the template of a creature, and so on every copy.</summary>
public abstract class TemplateTag
{
    public abstract void AddTo(World world, Entity template);
}

/// <summary>Its death wins the battle.</summary>
public sealed class BossAuthoring : TemplateTag
{
    /// <summary>Seconds after which the battle ends, too.</summary>
    public float EndGameTime;

    public override void AddTo(World world, Entity template) =>
        world.Put(template, new Boss { EndGameTime = EndGameTime });
}

public sealed class SmallBossAuthoring : TemplateTag
{
    public override void AddTo(World world, Entity template) => world.Add<SmallBoss>(template);
}

/// <summary>The time for this boss shrinks with every loop of an endless run.</summary>
public sealed class EndlessBossAuthoring : TemplateTag
{
    public float LoopReduceTime;
    public float EndGameMinTime;

    public override void AddTo(World world, Entity template) =>
        world.Put(template, new EndlessBoss { LoopReduceTime = LoopReduceTime, EndGameMinTime = EndGameMinTime });
}

/// <summary>Its death or escape carries a story on.</summary>
public sealed class StoryEscapeEnemyAuthoring : TemplateTag
{
    public int StoryStageIndex;

    public override void AddTo(World world, Entity template) =>
        world.Put(template, new StoryEscapeEnemy { StoryStageIndex = StoryStageIndex });
}

/// <summary>As strong as the bait that calls it says.</summary>
public sealed class DynamicEnemyAuthoring : TemplateTag
{
    public override void AddTo(World world, Entity template) => world.Add<DynamicEnemy>(template);
}

public sealed class TentacleKindredAuthoring : TemplateTag
{
    public override void AddTo(World world, Entity template) => world.Add<TentacleKindred>(template);
}
