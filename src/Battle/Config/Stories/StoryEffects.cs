namespace Vornhald.Config;

/// <summary>Where the effects of a story take place.</summary>
public enum EffectScene { Game, Hall }

/// <summary>Something that a stage of a story does.</summary>
public abstract class EffectBaseConfig
{
    /// <summary>Whenever the hall is entered, or somebody sets out. What happens in a battle, the battle does itself.</summary>
    public virtual void InvokeEffect(EffectScene scene) { }
}

/// <summary>Creatures of a story come to a map.</summary>
public sealed class SpawnEnemyInMap : EffectBaseConfig
{
    [Needed] public Guid MapGuid;
    public EnemyGroupConfig EnemyGroupConfig = new();
}

/// <summary>Something lies on a map whose finding brings creatures.</summary>
public sealed partial class CreateEnemyItemOnMap : EffectBaseConfig
{
    [Needed] public Guid MapGuid;
    public EnemyGroupConfig EnemyGroupConfig = new();
    public SpriteSheetParticleValue ParticleId;
    public Vector2 CreatePos;
    public Guid StoryGuid;
    public int EnemySpawnStageIndex;
    /// <summary>Finding it, or letting the creature escape, leads the story on.</summary>
    public bool AddStoryStage, EnemyEscapeAddStoryStage;
}

/// <summary>A curiosity lies on a map.</summary>
public sealed partial class CreateItemOnMap : EffectBaseConfig
{
    [Needed] public Guid MapGuid, CollectionGuid;
    public Vector2 CreatePos;
}
