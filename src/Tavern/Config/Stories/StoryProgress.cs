namespace Vornhald.Config;

/// <summary>What a guest of the hall has to say: nothing, something, or something special.</summary>
public enum DialogIcon { None, Normal, Special }

/// <summary>Stories as the player knows them.</summary>
public static class StoryProgress
{
    /// <summary>A player at a stage that content has no longer goes on to the next one.</summary>
    public static StoryStageConfig? GetStoryStageConfig(this StoryConfig story, int index)
    {
        if (story.GetBeforeStoryStageConfig(index) is { } stage)
            return stage;
        Account.Instance.StoryData.UpdateStoryStage(story.Guid);
        return story.GetBeforeStoryStageConfig(story.GetUpdateStoryStageIndex(index));
    }

    public static bool CheckStoryProgress(this StoryConfig story, int index) => story.GetStoryStageConfig(index) is { ConditionList.Count: > 0 } stage
        && stage.ConditionList.TrueForAll(static condition => condition.GetConditionFinish())
        && stage.EffectList.OfType<WaitStory>().All(static other => other.CanContinue);

    public static void AddKillTargetEnemyCondition(this StoryConfig story, int index, IReadOnlyDictionary<int, int> killed)
    {
        foreach (KillTargetEnemyCondition condition in story.GetStoryStageConfig(index)?.ConditionList.OfType<KillTargetEnemyCondition>() ?? [])
            condition.AddKillTargetEnemy(killed);
    }

    /// <summary>Each effect decides by the scene whether it has anything to do.</summary>
    public static void InvokeStoryStageEffect(this StoryConfig story, int index, EffectScene scene)
    {
        foreach (EffectBaseConfig effect in story.GetStoryStageConfig(index)?.EffectList ?? [])
            effect.InvokeEffect(scene);
    }

    /// <summary>Across stages: what a guest still has to say from an earlier stage.</summary>
    public static DialogIcon IsNpcHasStoryDialog(this StoryConfig story, int index, string key, bool isCrossStage)
    {
        StoryStageConfig? stage = isCrossStage ? story.GetBeforeStoryStageConfig(index) : story.GetStoryStageConfig(index);
        OpenNpcDialog? dialog = stage?.EffectList.OfType<OpenNpcDialog>()
            .FirstOrDefault(dialog => dialog.NpcKey == key && dialog.IsCrossStage == isCrossStage && dialog.Admits(Account.Instance.CurrentHeroGuid));
        return dialog == null ? DialogIcon.None : dialog.IsSpecial && !isCrossStage ? DialogIcon.Special : DialogIcon.Normal;
    }

    public static Flowchart? GetNpcStoryDialogAsset(this StoryConfig story, int index, string key) =>
        story.GetStoryStageConfig(index)?.EffectList.OfType<OpenNpcDialog>().FirstOrDefault(dialog => dialog.NpcKey == key)?.DialogSceneObject;

    public static void AddCrossStageDialog(this StoryConfig story, int index)
    {
        if (story.GetStoryStageConfig(index) is not { } stage || Account.Instance.StoryData.Find(story.Guid) is not { } record
            || record.CrossStageIndex >= index)
            return;
        foreach (OpenNpcDialog dialog in stage.EffectList.OfType<OpenNpcDialog>().Where(static dialog => dialog.IsCrossStage))
            record.AddCrossStageDialog(dialog.NpcKey);
    }
}

/// <summary>What the screen of a festival says about a stage.</summary>
public sealed class ActivityStoryStageConfig
{
    public LocalizedString StoryStageDesc, StoryStageTarget;
    public int StoryStageIndex;
}
