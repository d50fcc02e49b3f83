namespace Vornhald.Config;

/// <summary>Every story has to come to its end.</summary>
static class StoryRules
{
    /// <param name="guests">The keys of all who can speak.</param>
    internal static void Check(StoryConfig story, IReadOnlyCollection<string> guests, Action<bool, string> demand)
    {
        string file = Database.FileOf(story) ?? $"The story {story.Name}";
        demand(story.GetBeforeStoryStageConfig(0) != null && story.GetBeforeStoryStageConfig(story.FinishStageIndex) != null,
            $"{file} needs a stage 0 and its last stage.");
        foreach (IGrouping<int, StoryStageConfig> same in story.StoryStageList.GroupBy(static stage => stage.StageIndex))
            demand(same.Count() == 1, $"{file}: {same.Count()} stages have the StageIndex {same.Key}, so only the first of them ever comes.");
        demand(story.StoryStageList.TrueForAll(stage => stage.StageIndex <= story.FinishStageIndex + 1),
            $"{file}: what comes after the FinishStageIndex {story.FinishStageIndex} never does.");
        var lasting = new HashSet<string>();
        foreach (StoryStageConfig stage in story.StoryStageList.OrderBy(static stage => stage.StageIndex))
        {
            OpenNpcDialog[] talks = [.. stage.EffectList.OfType<OpenNpcDialog>()];
            foreach (string key in talks.Select(static talk => talk.NpcKey).Distinct())
                demand(guests.Contains(key), $"{file}: in stage {stage.StageIndex} speaks \"{key}\", but no guest has this Key.{Spelling.Hint(key, guests)}");
            foreach (string key in stage.ConditionList.OfType<FinishAllDialogCondition>().Where(word => word.StoryGuid == story.Guid)
                .SelectMany(static word => word.DialogKeyList))
            {
                demand(lasting.Contains(key) || talks.Any(talk => talk.NpcKey == key),
                    $"{file}: stage {stage.StageIndex} waits for a word with \"{key}\", who has nothing to say then.");
            }
            lasting.UnionWith(talks.Where(static talk => talk.IsCrossStage).Select(static talk => talk.NpcKey));
        }
    }
}
