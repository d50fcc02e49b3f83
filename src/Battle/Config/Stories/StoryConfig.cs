namespace Vornhald.Config;

/// <summary>A story in stages. Each stage changes the hall and the maps, and ends when its conditions are met.</summary>
public sealed class StoryConfig : LocSerializedConfig
{
    /// <summary>For whoever writes it.</summary>
    public string StoryEditorDesc = "";
    public List<StoryStageConfig> StoryStageList = [];
    public bool AutoStart;
    /// <summary>Belongs to a festival.</summary>
    public bool IsActivityStory;
    public Guid ActivityGuid;
    /// <summary>Reaching this stage ends the story.</summary>
    public int FinishStageIndex;

    public StoryStageConfig? GetBeforeStoryStageConfig(int index) => StoryStageList.Find(stage => stage.StageIndex == index);

    /// <summary>The next stage there is; the last one leads to itself.</summary>
    public int GetUpdateStoryStageIndex(int index) => StoryStageList.Select(static stage => stage.StageIndex)
        .Where(stage => stage > index && stage <= FinishStageIndex + 1).DefaultIfEmpty(FinishStageIndex).Min();
}

public sealed class StoryStageConfig
{
    /// <summary>For whoever writes it.</summary>
    public string EditorName = "";
    /// <summary>Its number; there may be gaps.</summary>
    public int StageIndex;
    public List<EffectBaseConfig> EffectList = [];
    /// <summary>Without any, only an effect or a battle leads on.</summary>
    public List<ConditionBaseConfig> ConditionList = [];
}

public sealed class StoryDatabase : SerializedDatabase<StoryConfig>;
