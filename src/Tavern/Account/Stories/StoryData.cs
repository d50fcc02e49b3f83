namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.StoryState")]
public enum StoryState { InProgress, Finish, Stop }

/// <summary>How far each story is. One that has been told doesn't start again.</summary>
[SavedAs("Vornhald.PlayerData.StoryData")]
public sealed class StoryData
{
    readonly List<StoryItemData> m_StoryList = [];

    public IReadOnlyList<StoryItemData> StoryList => m_StoryList;
    public StoryItemData? Find(Guid story) => m_StoryList.Find(entry => entry.StoryGuid == story);

    static StoryConfig? ConfigOf(StoryItemData story) => Content.Stories.Find(story.StoryGuid);

    /// <summary>Stories that go on, with their configuration; those of a festival only while it is on. A copy: effects may start new ones.</summary>
    (StoryItemData Story, StoryConfig Config)[] Running => [.. m_StoryList.Where(static story => story.ItemStoryState == StoryState.InProgress)
        .Select(static story => (story, config: ConfigOf(story)!))
        .Where(static story => story.config != null && (!story.config.IsActivityStory
        || Account.Instance.ActivityData.GetSingleActivityData(story.config.ActivityGuid) != null))];

    /// <summary>Where each of them is.</summary>
    internal Dictionary<Guid, int> StagesNow =>
        Running.Select(static running => (running.Story.StoryGuid, Stage: running.Config.GetStoryStageConfig(running.Story.ItemStageIndex)))
        .Where(static story => story.Stage != null).ToDictionary(static story => story.StoryGuid, static story => story.Stage!.StageIndex);

    public void CheckNewStory()
    {
        foreach (StoryConfig story in Content.Stories.Values)
        {
            if (story is { AutoStart: true, IsActivityStory: false })
                StartNewStory(story.Guid);
        }
    }

    public void StartNewStory(Guid story)
    {
        if (Find(story) == null)
            m_StoryList.Add(new StoryItemData(story));
    }

    public void StopStory(Guid story) => Find(story)?.StopStory();

    public void UpdateStoryStage(Guid story)
    {
        Find(story)?.UpdateStoryStage();
        if (Host.IsRunning)
            Host.Current.SaveAccount();
    }

    public void CheckStoryProgress(EffectScene scene, bool invokeEffect)
    {
        foreach ((StoryItemData story, StoryConfig config) in Running)
        {
            while (story.ItemStageIndex < config.FinishStageIndex && config.CheckStoryProgress(story.ItemStageIndex))
            {
                UpdateStoryStage(story.StoryGuid);
                if (invokeEffect)
                    InvokeStoryStageEffect(scene);
            }
        }
    }

    public void InvokeStoryStageEffect(EffectScene scene)
    {
        foreach ((StoryItemData story, StoryConfig config) in Running)
            config.InvokeStoryStageEffect(story.ItemStageIndex, scene);
    }

    /// <summary>2 for something special, 1 for something new, 0 for something from before, -1 for nothing.</summary>
    public int IsNpcHasStoryDialog(string key)
    {
        foreach ((StoryItemData story, StoryConfig config) in Running)
        {
            DialogIcon now = config.IsNpcHasStoryDialog(story.ItemStageIndex, key, isCrossStage: false);
            if (now != DialogIcon.None && !story.ItemDialogList.Contains(key))
                return (int)now;
            if (story.CrossStageDialogList.Contains(key)
                && Enumerable.Range(0, story.ItemStageIndex + 1).Any(stage => config.IsNpcHasStoryDialog(stage, key, isCrossStage: true) != DialogIcon.None))
                return 0;
        }
        return -1;
    }

    /// <summary>The story that has the guest's dialog, and its stage. An empty Guid when none has.</summary>
    public (Guid Story, int Stage) GetStoryDialogConfig(string key, bool isCrossStage)
    {
        (Guid Story, int Stage) found = default;
        foreach ((StoryItemData story, StoryConfig config) in Running)
        {
            if (!isCrossStage && !story.ItemDialogList.Contains(key)
                && config.IsNpcHasStoryDialog(story.ItemStageIndex, key, isCrossStage: false) != DialogIcon.None)
                return (story.StoryGuid, story.ItemStageIndex);
            int earlier = story.CrossStageDialogList.Contains(key) ? story.ItemStageIndex : -1;
            while (earlier >= 0 && config.IsNpcHasStoryDialog(earlier, key, isCrossStage: true) == DialogIcon.None)
                earlier--;
            if (earlier < 0)
                continue;
            found = (story.StoryGuid, earlier);
            if (config.IsActivityStory)
                return found;
        }
        return found;
    }

    public void AddDialogProgress(Guid story, string key) => Find(story)?.AddDialogProgress(key);
    public void RemoveCrossStageDialog(Guid story, string key) => Find(story)?.RemoveCrossStageDialog(key);
    public void ClearCrossStageDialog(Guid story) => Find(story)?.ClearCrossStageDialog();

    /// <summary>Goes on with stories after a night: with what the hero has found, who got away from him, and whom he has felled.</summary>
    public void GoOn(NightDeeds night)
    {
        foreach ((Guid story, int stage) in night.StoryFinds)
        {
            StoryStageConfig? found = Content.Stories.Find(story)?.StoryStageList.Find(entry => entry.StageIndex == stage);
            foreach (CreateEnemyItemOnMap effect in found?.EffectList.OfType<CreateEnemyItemOnMap>() ?? [])
            {
                if (effect.AddStoryStage)
                    Find(story)?.UpdateStoryStage();
            }
        }
        night.StoryEscapes.ForEach(Escape);
        foreach ((StoryItemData story, StoryConfig config) in Running)
            config.AddKillTargetEnemyCondition(story.ItemStageIndex, night.KilledKinds);
    }

    /// <summary>A creature that belonged to a stage got away.</summary>
    void Escape(int stage)
    {
        foreach ((StoryItemData story, StoryConfig config) in Running.Where(running => running.Story.ItemStageIndex == stage))
        {
            if (config.GetBeforeStoryStageConfig(stage)?.EffectList is [CreateEnemyItemOnMap { EnemyEscapeAddStoryStage: true }, ..])
                story.UpdateStoryStage();
        }
    }
}

[SavedAs("Vornhald.PlayerData.StoryItemData")]
public sealed class StoryItemData
{
    readonly Guid m_StoryGuid;
    StoryState m_ItemStoryState;
    int m_ItemStageIndex;
    readonly List<string> m_ItemDialogList = [], m_ItemCollectionList = [], m_CrossStageDialogList = [];
    readonly Dictionary<int, int> m_KillTargetEnemyDic = [];
    int m_CrossStageIndex;
    bool m_ReceiveActivityReward;

    StoryItemData() { }
    public StoryItemData(Guid story) => m_StoryGuid = story;

    public Guid StoryGuid => m_StoryGuid;
    public StoryState ItemStoryState => m_ItemStoryState;
    public int ItemStageIndex => m_ItemStageIndex;
    /// <summary>Guests that were heard at this stage.</summary>
    public IReadOnlyList<string> ItemDialogList => m_ItemDialogList;
    public IReadOnlyList<string> ItemCollectionList => m_ItemCollectionList;
    /// <summary>Guests that still have something to say from before.</summary>
    public IReadOnlyList<string> CrossStageDialogList => m_CrossStageDialogList;
    public IReadOnlyDictionary<int, int> KillTargetEnemyDic => m_KillTargetEnemyDic;
    public int CrossStageIndex => m_CrossStageIndex;
    public bool ReceiveActivityReward => m_ReceiveActivityReward;

    public void UpdateStoryStage()
    {
        if (Content.Stories.Find(m_StoryGuid) is not { } config)
            return;
        m_ItemStageIndex = config.GetUpdateStoryStageIndex(m_ItemStageIndex);
        m_ItemDialogList.Clear();
        m_ItemCollectionList.Clear();
        m_KillTargetEnemyDic.Clear();
        if (m_ItemStageIndex >= config.FinishStageIndex)
            m_ItemStoryState = StoryState.Finish;
    }

    public void AddDialogProgress(string key)
    {
        if (!m_ItemDialogList.Contains(key))
            m_ItemDialogList.Add(key);
    }

    public void StopStory() => m_ItemStoryState = StoryState.Stop;

    public void AddCrossStageDialog(string key)
    {
        if (m_CrossStageDialogList.Contains(key))
            return;
        m_CrossStageDialogList.Add(key);
        m_CrossStageIndex = m_ItemStageIndex;
    }

    public void RemoveCrossStageDialog(string key) => m_CrossStageDialogList.Remove(key);
    public void ClearCrossStageDialog() => m_CrossStageDialogList.Clear();
    public void AddKillTargetEnemyDic(int type, int count) => m_KillTargetEnemyDic.Append(type, count);
    public void ActivityStoryReceiveReward() => m_ReceiveActivityReward = true;
}
