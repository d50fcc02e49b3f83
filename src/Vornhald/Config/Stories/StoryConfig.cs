namespace Vornhald.Config;

/// <summary>What a guest of the hall has to say: nothing, something, or something special.</summary>
public enum DialogIcon { None, Normal, Special }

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

    /// <summary>A player at a stage that content has no longer goes on to the next one.</summary>
    public StoryStageConfig? GetStoryStageConfig(int index)
    {
        if (GetBeforeStoryStageConfig(index) is { } stage)
            return stage;
        Account.Instance.StoryData.UpdateStoryStage(Guid);
        return GetBeforeStoryStageConfig(GetUpdateStoryStageIndex(index));
    }

    /// <summary>The next stage there is; the last one leads to itself.</summary>
    public int GetUpdateStoryStageIndex(int index) => StoryStageList.Select(static stage => stage.StageIndex)
        .Where(stage => stage > index && stage <= FinishStageIndex + 1).DefaultIfEmpty(FinishStageIndex).Min();

    public bool CheckStoryProgress(int index) => GetStoryStageConfig(index) is { ConditionList.Count: > 0 } stage
        && stage.ConditionList.TrueForAll(static condition => condition.GetConditionFinish())
        && stage.EffectList.OfType<WaitStory>().All(static other => other.CanContinue);

    public void AddKillTargetEnemyCondition(int index, IReadOnlyDictionary<int, int> killed)
    {
        foreach (KillTargetEnemyCondition condition in GetStoryStageConfig(index)?.ConditionList.OfType<KillTargetEnemyCondition>() ?? [])
            condition.AddKillTargetEnemy(killed);
    }

    /// <summary>Each effect decides by the scene and what it gets whether it has anything to do.</summary>
    public void InvokeStoryStageEffect(int index, EffectScene scene, object? userData)
    {
        foreach (EffectBaseConfig effect in GetStoryStageConfig(index)?.EffectList ?? [])
            effect.InvokeEffect(scene, userData);
    }

    /// <summary>Across stages: what a guest still has to say from an earlier stage.</summary>
    public DialogIcon IsNpcHasStoryDialog(int index, string key, bool isCrossStage)
    {
        StoryStageConfig? stage = isCrossStage ? GetBeforeStoryStageConfig(index) : GetStoryStageConfig(index);
        OpenNpcDialog? dialog = stage?.EffectList.OfType<OpenNpcDialog>()
            .FirstOrDefault(dialog => dialog.NpcKey == key && dialog.IsCrossStage == isCrossStage && dialog.Admits(Account.Instance.CurrentHeroGuid));
        return dialog == null ? DialogIcon.None : dialog.IsSpecial && !isCrossStage ? DialogIcon.Special : DialogIcon.Normal;
    }

    public Flowchart? GetNpcStoryDialogAsset(int index, string key) =>
        GetStoryStageConfig(index)?.EffectList.OfType<OpenNpcDialog>().FirstOrDefault(dialog => dialog.NpcKey == key)?.DialogSceneObject;

    public bool IsNpcHide(int index, string key) =>
        GetStoryStageConfig(index)?.EffectList.OfType<HideNpcInBar>().Any(hidden => hidden.DialogKey == key) == true;

    public void AddCrossStageDialog(int index)
    {
        if (GetStoryStageConfig(index) is not { } stage || Account.Instance.StoryData.Find(Guid) is not { } record || record.CrossStageIndex >= index)
            return;
        foreach (OpenNpcDialog dialog in stage.EffectList.OfType<OpenNpcDialog>().Where(static dialog => dialog.IsCrossStage))
            record.AddCrossStageDialog(dialog.NpcKey);
    }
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

/// <summary>What the screen of a festival says about a stage.</summary>
public sealed class ActivityStoryStageConfig
{
    public LocalizedString StoryStageDesc, StoryStageTarget;
    public int StoryStageIndex;
}

public sealed class StoryDatabase : SerializedDatabase<StoryConfig>;
