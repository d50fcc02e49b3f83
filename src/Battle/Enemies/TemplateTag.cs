namespace Vornhald.Battle.Enemies;

/// <summary>A mark on the template of a creature, and so on every copy.</summary>
public abstract class TemplateTag
{
    public abstract void AddTo(World world, Entity template);
}

/// <summary>A tag without values of its own.</summary>
public abstract class PlainTemplateTag<T> : TemplateTag where T : struct
{
    public sealed override void AddTo(World world, Entity template) => world.Add<T>(template);
}

/// <summary>Its death wins the battle.</summary>
public sealed class BossAuthoring : TemplateTag
{
    /// <summary>Seconds after which the battle ends even if nobody has beaten it.</summary>
    public float EndGameTime;

    public override void AddTo(World world, Entity template) =>
        world.Put(template, new Boss { EndGameTime = EndGameTime });
}

public sealed class SmallBossAuthoring : PlainTemplateTag<SmallBoss>;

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

/// <summary>It is as strong as the bait says that calls it.</summary>
public sealed class DynamicEnemyAuthoring : PlainTemplateTag<DynamicEnemy>;

/// <summary>It follows the hero on a run, and ends it when it catches him.</summary>
public sealed class ParkourEnemyAuthoring : PlainTemplateTag<ParkourEnemy>;

public sealed class TentacleKindredAuthoring : PlainTemplateTag<TentacleKindred>;
