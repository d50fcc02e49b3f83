using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>Stories between the hall and the maps.</summary>
public sealed class StoryTests : IDisposable
{
    const float Entrance = 6;

    readonly TestApp app = new();
    readonly HeadlessBattle battle;
    readonly StoryData stories;

    public StoryTests()
    {
        battle = new HeadlessBattle(app.App, Content.Load<MapDatabase>().Values[0]);
        Account account = Account.CreateNew(new Version(1, 0, 0));
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        stories = account.StoryData;
    }

    public void Dispose()
    {
        BattleContext.Current?.Dispose();
        app.Dispose();
    }

    /// <summary>The hero walks to the thing in a battle of its own.</summary>
    void Find<T>(Action<HeadlessBattle> found) where T : struct
    {
        battle.Enter(MapMode.Easy);
        battle.Play(Entrance);
        Entity thing = Assert.Single(battle.World.Query<T>().ToList());
        Vector2 place = battle.World.Get<Translation>(thing).XY;
        Assert.True(battle.Battle.Get<PathFindingGrid>().PlayerMayStand(place));
        Assert.InRange(Vector2.Distance(place, battle.World.Get<Translation>(battle.Hero).XY), 0, 45); // wherever he is on the map, which repeats
        battle.World.Get<Translation>(battle.Hero).XY = place;
        battle.Play(3);
        Assert.Empty(battle.World.Query<T>().ToList());
        found(battle);
        battle.Leave();
        stories.CheckStoryProgress(EffectScene.Hall, invokeEffect: false);
    }

    [Fact]
    public void A_story_goes_on_with_what_the_hero_finds()
    {
        StoryItemData story = stories.StoryList[0];
        Find<StoryItem>(static battle =>
        {
            foreach (Guid item in battle.Battle.Frame.Find<GroundLoot>()!.CollectionList)
                Account.Instance.CollectionData.AddCollectionData(item);
        });
        Assert.Equal(1, story.ItemStageIndex);
        Find<StoryEnemyItem>(static battle =>
        {
            Assert.True(battle.Director.EnemyCount >= 24);
            Account.Instance.StoryData.GoOn(battle.Director.Snapshot!.m_Deeds);
        });
        Assert.Equal((2, StoryState.InProgress), (story.ItemStageIndex, story.ItemStoryState));
        stories.UpdateStoryStage(story.StoryGuid);
        Assert.Equal((3, StoryState.Finish), (story.ItemStageIndex, story.ItemStoryState));
        battle.Enter(MapMode.Easy);
        Assert.Empty(battle.World.Query<StoryItem>().ToList());
        Assert.Empty(app.Logged);
    }

    /// <summary>Seven tureens of soup come after a quarter of a minute, once.</summary>
    [Theory, InlineData(5), InlineData(17)]
    public void A_break_keeps_no_guest_of_a_story_away_and_brings_none_twice(float seconds)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        stories.StartNewStory(new("7e0f4a0d-6b7e-4d0f-9a53-2c1f6f0e8b14"));
        battle.Enter(MapMode.Easy);
        battle.Play(Entrance);
        LetAllLive();
        battle.Play(seconds);
        battle.Director.SaveMoment();
        battle.Leave();
        battle.Resume(battle.Saved!);
        LetAllLive();
        battle.Play(12);
        EnemyDataConfig tureen = Database.Get<EnemyDatabase>().Values.SelectMany(static kind => kind.EnemyDataConfigs)
            .First(static variant => variant.Name == "tureen");
        float soup = Health(battle.Director.FindTemplate(tureen.Guid).Root);
        Assert.Equal(7, battle.Director.Night.Creatures.Fighting.ToList().Count(creature => Health(creature) == soup));

        void LetAllLive()
        {
            battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 99);
            battle.Battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false);
        }

        float Health(Entity creature) => battle.World.Get<HPData>(creature).Hp.MaxValue.Value;
    }

    /// <summary>The next nights may bring what the story waits for; who wanted a word in private still does.</summary>
    [Fact]
    public void A_word_that_waits_outlasts_its_stage()
    {
        const string Guest = "Widow";
        StoryItemData Start(Guid guid)
        {
            stories.StoryList.ToList().ForEach(static story => story.StopStory());
            stories.StartNewStory(guid);
            return stories.Find(guid)!;
        }

        StoryItemData story = Start(new("fe2e9f7e-69f1-5dee-9e64-d01a4e56d349"));
        story.UpdateStoryStage();
        story.AddCrossStageDialog(Guest);
        story.UpdateStoryStage();
        story.UpdateStoryStage();
        Assert.Equal((3, 0), (story.ItemStageIndex, stories.IsNpcHasStoryDialog(Guest)));
        story.RemoveCrossStageDialog(Guest);
        Assert.Equal(-1, stories.IsNpcHasStoryDialog(Guest));
    }

    /// <summary>What he has told in one of them he doesn't tell again instead of the other.</summary>
    [Fact]
    public void A_guest_of_two_stories_goes_on_with_the_one_that_waits()
    {
        const string Guest = "Otto";
        Guid vote = new("e6cee514-8029-58ab-9322-94c4c459412e"), sock = new("f70e6674-fbb4-54f5-840f-37e2b36640a1");
        stories.StartNewStory(sock);
        stories.Find(sock)!.UpdateStoryStage();
        Assert.Equal((vote, 0), stories.GetStoryDialogConfig(Guest, isCrossStage: false));
        stories.AddDialogProgress(vote, Guest);
        Assert.Equal((1, (sock, 1)), (stories.IsNpcHasStoryDialog(Guest), stories.GetStoryDialogConfig(Guest, isCrossStage: false)));
    }

    [Fact]
    public void A_story_counts_a_creature_by_what_it_is()
    {
        List<EnemyConfig> creatures = Database.Get<EnemyDatabase>().Values;
        var condition = new KillTargetEnemyCondition { StoryGuid = stories.StoryList[0].StoryGuid, EnemyGuid = creatures[3].Guid, KillCount = 5 };
        condition.AddKillTargetEnemy(new Dictionary<int, int> { [2] = 9, [3] = 4 });
        Assert.False(condition.GetConditionFinish());
        condition.AddKillTargetEnemy(new Dictionary<int, int> { [3] = 1 });
        Assert.True(condition.GetConditionFinish());
    }
}
