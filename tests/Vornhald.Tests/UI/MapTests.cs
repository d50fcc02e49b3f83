using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

public class MapTests
{
    /// <summary>The place comes to the middle even when a reward covers the strip at first.</summary>
    [Fact]
    public void A_new_place_comes_to_the_middle_and_loses_its_lock_before_the_players_eyes()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        MapConfig[] maps = Database.Get<MapDatabase>().OnMap;
        account.MapData.MapItemList[0].IsNew = false;
        account.MapData.AddMap(maps[1].Guid);
        game.Open(RewardUIForm.OpenAsync(new CoinRewardConfig(1))); // once read from disk, it opens before the strip has turned
        game.Strike(Key.Escape);
        game.WaitFor("its end", () => !game.Forms.Has<RewardUIForm>());
        game.Forms.Open<MapOverseaUIForm>();
        game.WaitFor<MapOverseaUIForm>();
        game.Open(RewardUIForm.OpenAsync(new CoinRewardConfig(1)));
        game.Pass(2);
        game.Strike(Key.Escape);
        Assert.Equal(maps[1].Name.Of(game.Game.Texts), game.Text("Words/Name"));
        SceneObject strip = game.Find("ScrollView")!;
        bool IsLocked() => strip.GetAll<Image>().Any(static picture => picture.Object is { Name: "Lock", ActiveInTree: true } @lock
            && Math.Abs(@lock.Rect().Center.X - 540) < 150);
        game.WaitFor("its lock", IsLocked);
        Assert.False(game.Forms.Has<RewardUIForm>());
        game.Photograph("new-place");
        game.WaitFor("its end", () => !IsLocked());
        game.ExpectNoErrors();
    }

    /// <summary>A new place has one step to go to the middle, however far it is from the first one.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_map_opens_where_the_hero_was_last_and_passes_no_others(bool findsPlace)
    {
        const int Last = 6;
        using var game = new GameDriver(960, 540);
        Account account = game.NewPlayer();
        MapConfig[] maps = Database.Get<MapDatabase>().OnMap;
        foreach (MapConfig map in maps[..(Last + 1)])
        {
            account.MapData.AddMap(map.Guid);
            account.MapData.GetMapItemData(map.Guid)!.Win(MapMode.Easy);
        }
        if (findsPlace)
            account.MapData.AddMap(maps[Last + 1].Guid);
        game.Game.Preferences.Set("LastMapIndex", Last);
        var passed = new List<string>();
        game.Forms.Open<MapOverseaUIForm>(onOpen: form => form.SceneObject.Find("Wnd/Bg/SelectMapGroup/ScrollView")!.Get<Carousel>()!
            .SelectionChanged += index => passed.Add(maps[index].Name.Of(game.Game.Texts)));
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        Assert.Equal(maps[Last..(Last + (findsPlace ? 2 : 1))].Select(map => map.Name.Of(game.Game.Texts)), passed);
        Assert.Equal(passed[^1], game.Text("Words/Name"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_tide_that_is_chosen_is_the_next_to_be_won_or_else_that_of_last_night()
    {
        using var game = new GameDriver();
        MapItemData place = game.NewPlayer().MapData.MapItemList[0];
        place.IsNew = false;
        game.Game.Preferences.Set("LastTide", (int)MapMode.Easy);
        var chosen = new List<string>();
        foreach (MapMode won in (MapMode[])[MapMode.Easy, MapMode.Normal, MapMode.Nightmare])
        {
            place.Win(won);
            game.Open<MapOverseaUIForm>();
            game.Pass(1);
            chosen.Add(game.Find("Tides")!.Children.Single(static tide => tide.Find("Chosen")!.Active).Name);
            game.Strike(Key.Escape);
            game.WaitFor("its end", () => !game.Forms.Has<MapOverseaUIForm>());
        }
        Assert.Equal(["Normal", "Nightmare", "Easy"], chosen);
    }

    /// <summary>
    /// All places are won at low tide, the first of them also at high tide, but not the night that he comes from. The last of all is the
    /// tram line, which opens after the second one at high tide.
    /// </summary>
    [Theory]
    [InlineData(7, MapMode.Easy, 0, 0)]
    [InlineData(0, MapMode.Normal, 0, 1)]
    [InlineData(1, MapMode.Normal, 1, 8)] // what is new comes first
    [InlineData(8, MapMode.Easy, 2, 4)] // a run changes nothing
    [InlineData(7, MapMode.Normal, 7, 0)] // all is won at high tide, so spring tide is next
    [InlineData(7, MapMode.Easy, 0, 7, BattleResult.Defeat)]
    [InlineData(3, MapMode.Easy, 0, 3, BattleResult.Victory, true)]
    [InlineData(1, MapMode.Standard, 0, 1)]
    public void A_first_victory_leads_on_to_the_first_place_at_the_lowest_tide(int place, MapMode tide, int highTides, int next,
        BattleResult result = BattleResult.Victory, bool isWon = false)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        MapConfig[] maps = Database.Get<MapDatabase>().OnMap;
        foreach ((int i, MapConfig map) in maps.Index())
        {
            bool isLine = map is ParkourMapConfig;
            if (isLine && highTides < 2)
                continue;
            account.MapData.AddMap(map.Guid);
            MapItemData record = account.MapData.GetMapItemData(map.Guid)!;
            record.IsNew = false;
            MapMode[] won = isLine ? [] : i < highTides ? [MapMode.Easy, MapMode.Normal] : [MapMode.Easy];
            foreach (MapMode mode in won.Where(mode => isWon || (i, mode) != (place, tide)))
            {
                record.Win(mode);
                record.FirstRewards[mode] = Vornhald.PlayerData.TaskStatus.Claim;
            }
        }
        game.Game.Preferences.Set("LastMapIndex", 4);
        NextPlace.Remember(maps[place]);
        BattleSnapshot night = ComeBackTests.Night();
        (night.m_MapGuid, night.m_MapMode) = (maps[place].Guid, tide);
        BattleSettlement.Book(night, result);
        game.Forms.Open<MapOverseaUIForm>();
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        Assert.Equal(maps[next].Name.Of(game.Game.Texts), game.Text("Words/Name"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void While_the_map_turns_no_other_place_passes_behind_its_words()
    {
        using var game = new GameDriver(960, 540);
        game.NewPlayer().MapData.MapItemList[0].IsNew = false;
        game.Open<MapOverseaUIForm>();
        SceneObject words = game.Find("SelectMapGroup/Words")!;
        foreach (string button in (string[])["btnRIght", "btnRIght", "btnRIght", "btnChoose"]) // the last one leads all the way back
        {
            game.Press(button);
            for (int frame = 0; frame < 20; frame++)
                Look($"{button}, frame {frame}");
            game.Pass(0.5);
            Assert.Equal(1, words.Get<CanvasGroup>()!.Alpha);
        }
        Assert.Equal(Database.Get<MapDatabase>().Values[0].Name.Of(game.Game.Texts), game.Text("Words/Name"));

        void Look(string when)
        {
            game.Frames();
            float aside = game.Find("ScrollView")!.Children.Where(static place => place.Active)
                .Min(place => Math.Abs(place.Rect().Center.X - words.Rect().Center.X));
            Assert.True(aside < 200 || words.Get<CanvasGroup>()!.Alpha < 0.4f, $"{when}: {aside:0} beside their place");
        }
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_presses_anything_waits_no_longer_for_his_night_than_he_must(bool isHasty)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        LoadingMapUIForm form = game.Open(LoadingMapUIForm.OpenAsync((Database.Get<MapDatabase>().Values[0], account.CurrentHero!)));
        Task full = form.SetProgress(100);
        game.Pass(0.5);
        if (isHasty)
            game.Strike(Key.Space);
        game.Pass(1);
        Assert.Equal(isHasty, full.IsCompleted);
        Assert.Equal(isHasty, game.Text("Progress") == 1f.Written("P0"));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Only_beginners_are_told_on_their_way_what_beginners_need_to_know(bool isBeginner)
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Account account = (isBeginner ? AccountAfter.All[1] : AccountAfter.Month).Create();
        account.HeroData.GetHeroItemData(account.CurrentHeroGuid)!.AddFame(1); // of a new hero one reads the power
        MapConfig quay = Database.Get<MapDatabase>().Values[0];
        LoadingMapUIForm form = game.Open(LoadingMapUIForm.OpenAsync((quay, account.CurrentHero!)));
        var read = new HashSet<string>();
        for (int night = 0; night < 200; night++)
        {
            form.OnOpen();
            read.Add(game.Text("TipTitle"));
        }
        TipDatabase tips = Database.Get<TipDatabase>();
        Assert.Equal(isBeginner, tips.Beginner.Exists(tip => read.Contains(tip.Title.Of(game.Game.Texts))));
        Assert.True(tips.Universal.TrueForAll(tip => read.Contains(tip.Title.Of(game.Game.Texts))));
    }

    [Fact]
    public void Whoever_has_raised_a_house_rule_reads_on_his_way_out_once_what_it_does()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Account account = AccountAfter.All[1].Create();
        GlobalEnhancementData rules = account.GlobalEnhancementData;
        rules.TakeRaised();
        GlobalEnhancementConfig[] raised = [.. Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig[0].Skills.Take(2)
            .Select(static rule => rule.Value!)];
        foreach (GlobalEnhancementConfig rule in (GlobalEnhancementConfig[])[.. raised, raised[0]])
            rules.UpgradeLevel(rule.Guid);
        List<MapConfig> maps = Database.Get<MapDatabase>().Values;
        LoadingMapUIForm form = game.Open(LoadingMapUIForm.OpenAsync((maps.First(static map => map is ParkourMapConfig), account.CurrentHero!)));
        string title = game.Text("TipTitle"); // on a run they don't count
        game.Finish(form.Close());
        form = game.Open(LoadingMapUIForm.OpenAsync((maps[0], account.CurrentHero!)));
        Assert.NotEqual(title, game.Text("TipTitle"));
        title = game.Text("TipTitle");
        Assert.Equal(string.Join("\n", raised.Select(rule => rule.GetLevelDesc(rules.GetLevel(rule.Guid)).Of(game.Game.Texts))), game.Text("TipContent"));
        Account saved = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!; // whenever the game ends now
        Assert.Empty(saved.GlobalEnhancementData.TakeRaised());
        game.Photograph("loading-raised");
        form.OnOpen();
        Assert.NotEqual(title, game.Text("TipTitle"));
    }

    [Fact]
    public void So_does_whoever_has_learned_something_once_it_works()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Account account = AccountAfter.All[1].Create();
        HeroConfig config = account.CurrentHero!;
        HeroItemData hero = account.HeroData.GetHeroItemData(config.Guid)!;
        hero.AddFame(1); // of a new hero one reads the power
        int waiting = config.OverseasHeroProficiencyConfigList.FindIndex(static talent => talent.ActiveNeedInfluenceLevel == 1);
        for (int i = 0; i < waiting; i++)
            hero.LearnTalent();
        LoadingMapUIForm form = game.Open(LoadingMapUIForm.OpenAsync((Database.Get<MapDatabase>().Values[0], config)));
        LocalizedString[] learned = [config.LevelDetailDescs[0].FeaturesDesc, config.OverseasHeroProficiencyConfigList[waiting].ProficiencyDesc];
        bool[] Told()
        {
            form.OnOpen();
            return [.. learned.Select(gain => game.Text("TipContent").Contains(gain.Of(game.Game.Texts).TrimEnd('.')))];
        }
        hero.LearnTalent();
        Assert.Equal([false, false], Told());
        while (hero.Breakthroughs == 0)
            hero.BreakThrough();
        Assert.Equal([true, true], Told());
        game.Photograph("loading-learned");
        Assert.Equal([false, false], Told());
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void From_closed_places_the_big_button_leads_back_to_where_one_can_go(bool isByKeys)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.MapData.MapItemList[0].IsNew = false;
        game.Forms.Open<MapOverseaUIForm>();
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        for (int i = 0; i < 3; i++)
        {
            if (isByKeys)
                game.Strike(Key.Right);
            else
                game.Press("btnRIght");
            game.Pass(0.5);
        }
        Assert.Equal(Database.Get<MapDatabase>().Values[3].Name.Of(game.Game.Texts), game.Text("Words/Name"));
        game.Photograph("map-closed");
        if (isByKeys)
            game.Strike(Key.Enter);
        else
            game.Press("btnChoose");
        game.Pass(0.5);
        Assert.Equal(Database.Get<MapDatabase>().Values[0].Name.Of(game.Game.Texts), game.Text("Words/Name"));
        Assert.Equal(game.Game.Texts.Get("Forms", "Map.Enter"), game.Text("btnChoose"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void Each_tide_tells_whether_it_is_won_open_or_closed()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        MapItemData quay = account.MapData.MapItemList[0];
        quay.Win(MapMode.Easy, 702);
        quay.Win(MapMode.Easy, 800); // slower: the first one stays the best
        quay.IsNew = false;
        game.Forms.Open<MapOverseaUIForm>();
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        game.Photograph("map");
        Assert.Equal([false, true, true], new[] { "CasironChest", "MithrilChest", "GoldenChest" }.Select(crate => game.Find(crate)!.Find("Lock")!.Active));
        Assert.Contains("11:42", game.Text("Tides/Easy/Time"));
        Assert.True(game.Find("Tides/Normal/Chosen")!.Active, "What he hasn't won yet is chosen");
        game.Press("Tides/Easy/Choose");
        Assert.Equal((true, false), (game.Find("Tides/Easy")!.Find("Chosen")!.Active, game.Find("Tides/Normal")!.Find("Chosen")!.Active));
        game.Click(game.Find("MapPreview")!.Rect().Center);
        game.WaitFor("modes", () => game.Find("Easy/Btn") != null);
        game.Pass(1);
        game.Photograph("map-tides");
        bool Mark(string tide, string mark) => game.Find("OverseaEnterButtonGroup")!.Find($"{tide}/{mark}")!.Active;
        Assert.Equal([(true, true, false), (true, false, true), (false, false, false)], new[] { "Easy", "Normal", "Nightmare" }.Select(tide =>
            (game.Find($"{tide}/Btn")!.Get<Button>()!.Interactable, Mark(tide, "Won"), Mark(tide, "Next"))));
        game.Press("Normal/First/Button");
        Assert.NotNull(game.Find("RewardShowPage"));
        game.Pass(0.5);
        game.Strike(Key.Escape); // closes what lies on top
        Assert.Equal((false, true), (game.Find("RewardShowPage") != null, game.Find("MapStageGroup") != null));
        game.ExpectNoErrors();
    }
}
