namespace Vornhald.Config;

/// <summary>A story in stages. Each stage changes the hall and the maps, and ends when its conditions are met.</summary>
public sealed class StoryConfig : LocSerializedConfig
{
    /// <summary>A note for whoever writes the story.</summary>
    public string StoryEditorDesc = "";
    public List<StoryStageConfig> StoryStageList = [];
    public bool AutoStart;
    /// <summary>Whether it belongs to a festival.</summary>
    public bool IsActivityStory;
    public Guid ActivityGuid;
    /// <summary>The number of the stage that ends the story.</summary>
    public int FinishStageIndex;

    public StoryStageConfig? GetBeforeStoryStageConfig(int index) => StoryStageList.Find(stage => stage.StageIndex == index);

    /// <summary>The next stage there is; the last one leads to itself.</summary>
    public int GetUpdateStoryStageIndex(int index) => StoryStageList.Select(static stage => stage.StageIndex)
        .Where(stage => stage > index && stage <= FinishStageIndex + 1).DefaultIfEmpty(FinishStageIndex).Min();
}

public sealed class StoryStageConfig
{
    /// <summary>A note for whoever writes the story.</summary>
    public string EditorName = "";
    /// <summary>The number of the stage. There may be gaps.</summary>
    public int StageIndex;
    public List<EffectBaseConfig> EffectList = [];
    /// <summary>What has to happen before the next stage. Without any, only an effect or a battle leads on.</summary>
    public List<ConditionBaseConfig> ConditionList = [];
}

public sealed class StoryDatabase : SerializedDatabase<StoryConfig>;
