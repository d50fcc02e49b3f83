namespace Vornhald.Config;

/// <summary>
/// Something that a stage of a story does. It is called whenever the hall or a battle is entered. In a battle it gets the
/// map's Guid, or a <see cref="StoryEnemies"/> while the creatures of the battle are chosen.
/// </summary>
public abstract class EffectBaseConfig
{
    public abstract void InvokeEffect(EffectScene scene, object? userData);

    protected static StoryData Stories => Account.Instance.StoryData;
}

/// <summary>The creatures that a battle has to know. Stories add theirs.</summary>
public sealed record StoryEnemies(Guid MapGuid, HashSet<EnemyParam> Enemies);

/// <summary>What stories do outside the account. The hall and the battle register themselves for what concerns them.</summary>
public interface IStoryStage
{
    void SpawnEnemies(SpawnEnemyInMap effect) { }
    void CreateEnemyItem(CreateEnemyItemOnMap effect) { }
    void CreateItem(CreateItemOnMap effect) { }
    void CreateNpc(CreateNpcInBar effect) { }
    void HideNpc(string key) { }
    void RemoveDialogs() { }
    void RefreshDialogs(bool onlyStory) { }
    void RefreshNpcs() { }
}

public static class StoryStages
{
    [ThreadStatic] static List<IStoryStage>? stages;

    public static void Add(IStoryStage stage) => (stages ??= []).Add(stage);
    public static void Remove(IStoryStage stage) => stages?.Remove(stage);
    internal static void Do(Action<IStoryStage> action) => stages?.ForEach(action);
}

/// <summary>Creatures of a story come to a map.</summary>
public sealed class SpawnEnemyInMap : EffectBaseConfig
{
    public Guid MapGuid;
    public EnemyGroupConfig EnemyGroupConfig = new();

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene != EffectScene.Game || userData is not StoryEnemies load || load.MapGuid != MapGuid)
            return;
        load.Enemies.UnionWith(EnemyGroupConfig.EnemySubGroupConfigs.SelectMany(static group => group.EnemyParams));
        StoryStages.Do(stage => stage.SpawnEnemies(this));
    }
}

/// <summary>Something lies on a map whose finding brings creatures.</summary>
public sealed partial class CreateEnemyItemOnMap : EffectBaseConfig
{
    public Guid MapGuid;
    public EnemyGroupConfig EnemyGroupConfig = new();
    public SpriteSheetParticleValue ParticleId;
    public Vector2 CreatePos;
    public Guid StoryGuid;
    public int EnemySpawnStageIndex;
    /// <summary>Finding it, or letting the creature escape, leads the story on.</summary>
    public bool AddStoryStage, EnemyEscapeAddStoryStage;

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene != EffectScene.Game || userData is not StoryEnemies load || load.MapGuid != MapGuid)
            return;
        load.Enemies.UnionWith(EnemyGroupConfig.EnemySubGroupConfigs.SelectMany(static group => group.EnemyParams));
        StoryStages.Do(stage => stage.CreateEnemyItem(this));
    }
}

/// <summary>A curiosity lies on a map.</summary>
public sealed partial class CreateItemOnMap : EffectBaseConfig
{
    public Guid MapGuid, CollectionGuid;
    public Vector2 CreatePos;

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Game && userData is Guid map && map == MapGuid)
            StoryStages.Do(stage => stage.CreateItem(this));
    }
}

/// <summary>A guest comes to the hall.</summary>
public sealed partial class CreateNpcInBar : EffectBaseConfig
{
    public string DialogKey = "";
    public AssetRef HallTemplate;
    public Vector3 HallPos;

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Hall && userData == null)
            StoryStages.Do(stage => stage.CreateNpc(this));
    }
}

public sealed class HideNpcInBar : EffectBaseConfig
{
    public string DialogKey = "";

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Hall)
            StoryStages.Do(stage => stage.HideNpc(DialogKey));
    }
}

/// <summary>A guest has something to say. The story is asked for it; here only what outlasts the stage is written down.</summary>
public sealed class OpenNpcDialog : EffectBaseConfig
{
    /// <summary>To these heroes, or to all; and never to those.</summary>
    public List<Guid> HeroList = [], BesidesHeroList = [];
    public string NpcKey = "";
    public ConfigRef<Flowchart> DialogSceneObject;
    public bool IsCrossStage, IsSpecial;
    public Guid StoryGuid;

    internal bool Admits(Guid hero) => (HeroList.Count == 0 || HeroList.Contains(hero)) && !BesidesHeroList.Contains(hero);

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (IsCrossStage && Stories.Find(StoryGuid) is { } story)
            Database.Get<StoryDatabase>()?.Find(StoryGuid)?.AddCrossStageDialog(story.ItemStageIndex);
    }
}

public sealed class RemoveDialog : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Game && userData is string)
            return;
        StoryStages.Do(static stage => stage.RemoveDialogs());
        Stories.ClearCrossStageDialog(StoryGuid);
    }
}

public sealed class RefreshDialog : EffectBaseConfig
{
    public bool AllType;

    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Hall)
            Later().Forget();
    }

    async Task Later()
    {
        await Wait.Seconds(1);
        StoryStages.Do(stage => stage.RefreshDialogs(!AllType));
    }
}

public sealed class RefreshHallNpc : EffectBaseConfig
{
    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Hall)
            StoryStages.Do(static stage => stage.RefreshNpcs());
    }
}

/// <summary>Looks soon whether the story can go on.</summary>
public sealed class RefreshStageIndex : EffectBaseConfig
{
    public override void InvokeEffect(EffectScene scene, object? userData)
    {
        if (scene == EffectScene.Hall)
            Later().Forget();
    }

    static async Task Later()
    {
        await Wait.Seconds(0.5);
        Stories.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
    }
}

public sealed class AddHero : EffectBaseConfig
{
    public Guid HeroGuid;

    public override void InvokeEffect(EffectScene scene, object? userData) => Account.Instance.HeroData.AddHero(HeroGuid);
}

public sealed class StartNewStory : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene, object? userData) => Stories.StartNewStory(StoryGuid);
}

public sealed class StopStory : EffectBaseConfig
{
    public Guid StoryGuid;

    public override void InvokeEffect(EffectScene scene, object? userData) => Stories.StopStory(StoryGuid);
}

/// <summary>The stage lasts until another story has left one of its own.</summary>
public sealed class WaitStory : EffectBaseConfig
{
    /// <summary>Of the other story.</summary>
    public Guid Guid;
    public int StageIndex;

    public bool CanContinue => Stories.Find(Guid) is { } other && other.ItemStageIndex != StageIndex;
    public override void InvokeEffect(EffectScene scene, object? userData) { }
}
