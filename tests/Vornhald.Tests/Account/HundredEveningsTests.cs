using Vornhald.PlayerData;
using Vornhald.UI;

namespace Tests.Accounts;

/// <summary>A player who comes home a hundred times, and hears whoever wants to be heard.</summary>
public sealed class HundredEveningsTests
{
    const int Evenings = 100, LongestSilence = 40;
    /// <summary>Who has come may stay, so this one never ends.</summary>
    const string Arrivals = "Story.Strangers.Name";

    /// <summary>Some players always agree, others never.</summary>
    bool agrees;

    static StoryData Stories => Account.Instance.StoryData;

    [Fact]
    public void Nobody_falls_silent_or_says_a_thing_again_at_once_and_all_stories_end()
    {
        using var game = new GameDriver();
        List<string> wrong = [];
        HashSet<Guid> ended = [];
        foreach (bool answer in new[] { true, false })
        {
            agrees = answer;
            game.NewPlayer();
            Live(game, wrong);
            ended.UnionWith(Stories.StoryList.Where(static story => story.ItemStoryState != StoryState.InProgress).Select(static story => story.StoryGuid));
            wrong.AddRange(Ordinary.Where(static story => Stories.Find(story.Guid) is { ItemStoryState: StoryState.InProgress })
                .Select(static story => $"{story.Name.Key} stops at {Stories.Find(story.Guid)!.ItemStageIndex}"));
        }
        wrong.AddRange(Ordinary.Where(story => !ended.Contains(story.Guid)).Select(static story => $"{story.Name.Key} never ends"));
        Assert.Empty(wrong);
    }

    static IEnumerable<StoryConfig> Ordinary =>
        Database.Get<StoryDatabase>().Values.Where(static story => !story.IsActivityStory && story.Name.Key != Arrivals);

    void Live(GameDriver game, List<string> wrong)
    {
        Account account = Account.Instance;
        List<HeroConfig> heroes = Database.Get<HeroDatabase>().Values;
        Dictionary<string, int> lastTalk = [];
        Dictionary<Flowchart, int> told = [];
        for (int evening = 1; evening <= Evenings; evening++)
        {
            account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", evening);
            account.CurrentHeroGuid = heroes[evening % heroes.Count].Guid;
            account.DialogData.ClearAllDialog();
            account.DialogData.AddDialog(evening % 3 == 0 ? DialogType.Defeat : DialogType.Victory, 0.2f);
            foreach (StoryItemData story in Stories.StoryList.Where(static story => story.ItemStoryState == StoryState.InProgress).ToArray())
                GoOut(story, Database.Get<StoryDatabase>().Find(story.StoryGuid)!);
            Stories.InvokeStoryStageEffect(EffectScene.Hall);
            Stories.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
            foreach (DialogConfig guest in Database.Get<DialogDatabase>().Values)
            {
                if (GuestTalk.Choose(guest.Key) is not { } talk)
                    continue;
                if (talk.Begin() is not { } words)
                {
                    wrong.Add($"{evening}: {guest.Key} has a bubble but no words ({talk.Type} {talk.Index})");
                    continue;
                }
                if (told.TryGetValue(words, out int before) && before >= evening - 1)
                    wrong.Add($"{evening}: {guest.Key} says the same as yesterday ({talk.Type} {talk.Index})");
                game.Finish(words.Run(command => Task.FromResult(command is Ask question && !agrees ? question.Answers.Count - 1 : 0)));
                talk.End(words);
                (told[words], lastTalk[guest.Key]) = (evening, evening);
            }
        }
        wrong.AddRange(Database.Get<DialogDatabase>().Values.Where(guest => lastTalk.GetValueOrDefault(guest.Key) < Evenings - LongestSilence)
            .Select(static guest => $"{guest.Key} has fallen silent"));
    }

    /// <summary>The hero finds what lies outside for a story, and does what it asks for.</summary>
    static void GoOut(StoryItemData story, StoryConfig config)
    {
        if (config.GetStoryStageConfig(story.ItemStageIndex) is not { } stage)
            return;
        foreach (ConditionBaseConfig condition in stage.ConditionList)
            Meet(condition, config);
        if (stage.EffectList.OfType<CreateEnemyItemOnMap>().Any(static thing => thing.AddStoryStage || thing.EnemyEscapeAddStoryStage))
            story.UpdateStoryStage();
    }

    static void Meet(ConditionBaseConfig condition, StoryConfig story)
    {
        Account account = Account.Instance;
        switch (condition)
        {
            case KillTargetEnemyCondition kills:
                kills.AddKillTargetEnemy(Enumerable.Range(-1, Database.Get<EnemyDatabase>().Values.Count + 1).ToDictionary(static kind => kind, static _ => 5));
                break;
            case HasCollectionCondition thing when story.StoryStageList.SelectMany(static stage => stage.EffectList).OfType<CreateItemOnMap>()
                .Any(lying => lying.CollectionGuid == thing.CollectionGuid):
                account.CollectionData.AddCollectionData(thing.CollectionGuid);
                break;
            case HasWeaponCondition weapon:
                account.WeaponData.AddWeapon(weapon.WeaponGuid);
                break;
            case HasSuperWeaponCondition weapon:
                account.StatisticsData.AddSuperWeapon($"{weapon.WeaponGuid}+{(int)weapon.Type}");
                break;
            case HasHeroCondition hero:
                account.HeroData.AddHero(hero.HeroGuid);
                break;
            case HasCompleteAchievement deed:
                account.AchievementData.SetTaskStatus(deed.AchievementGuid, AchievementStatus.Complete);
                break;
            case HasFinishAchievementCondition deed:
                account.AchievementData.SetTaskStatus(deed.AchievementGuid, AchievementStatus.Complete);
                break;
            case ParkourVictoryCondition:
                account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "ParkourVictory", 1);
                break;
        }
    }
}
