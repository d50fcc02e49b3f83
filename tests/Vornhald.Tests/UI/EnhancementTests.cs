using Vornhald.PlayerData;

namespace Tests.UI;

public class EnhancementTests
{
    [Fact]
    public void A_row_opens_when_the_one_below_is_good_enough()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        List<SkillGradeInfo> grades = Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig;
        GlobalEnhancementConfig first = grades[0].Skills[0].Value!, next = grades[1].Skills[0].Value!;
        game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        Assert.Equal(first.Name.Of(game.Game.Texts), game.Find("beingElect")!.Parent!.Find("Name")!.Get<RichText>()!.Text);
        game.Press("UpGrade"); // too poor
        Assert.Equal(0, account.GlobalEnhancementData.GetLevel(first.Guid));

        account.Coin.Modify(100_000);
        first.MaterialNeedNum.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        game.Press("UpGrade");
        game.Pass(0.5);
        game.Photograph("enhancements");
        Assert.Equal((1, 100_000 - first.CoinCost), (account.GlobalEnhancementData.GetLevel(first.Guid), account.Coin.Value));

        Assert.True(GlobalEnhancementData.IsLocked(next));
        game.Click(game.Find("ScrollView/Content")!.Children[^2].Find("Skills")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Photograph("enhancements-locked");
        Assert.Null(game.Find("UpGrade"));
        foreach (GlobalEnhancementConfig skill in grades[0].Skills.Select(static entry => entry.Value!))
        {
            for (int level = 0; level < 3; level++)
                account.GlobalEnhancementData.UpgradeLevel(skill.Guid);
        }
        Assert.False(GlobalEnhancementData.IsLocked(next));

        // Everything he has, with what it does at its level.
        game.Press("Preview");
        game.WaitFor("list", () => game.Find("OwnedScrollView/Content")?.Children.Count == grades[0].Skills.Count);
        game.Pass(0.6);
        game.Photograph("enhancements-owned");
        string effect = first.GetLevelDesc(account.GlobalEnhancementData.GetLevel(first.Guid)).Of(game.Game.Texts);
        Assert.Contains(game.Find("OwnedScrollView/Content")!.Children, line => line.Find("Effect")!.Get<RichText>()!.Text == effect);
        game.Press("Kind_3");
        game.WaitFor("no rules", () => game.Find("PreviewPage/Window/Nothing") != null);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(Key.Down, Key.Enter), InlineData(Key.Enter)]
    public void Keys_go_on_from_the_chosen_rule_and_from_the_lowest_row_to_its_price(params Key[] buy)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(10_000);
        var form = game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        SkillGradeInfo row = Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig[0];
        Assert.Equal(row.Skills[0].Value, form.Selected);
        foreach (Key key in (Key[])[Key.Right, Key.Enter, .. buy])
        {
            game.Strike(key);
            game.Pass(0.4);
        }
        Assert.Equal(row.Skills[1].Value, form.Selected);
        Assert.Equal((0, 1), (account.GlobalEnhancementData.GetLevel(row.Skills[0].Value!.Guid), account.GlobalEnhancementData.GetLevel(form.Selected.Guid)));

        // A window keeps them to itself, though the rules go on above what one sees.
        game.Press("Preview");
        game.Pass(0.6);
        UiRoot.Current.Keys.Widget = null;
        for (int i = 0; i < 8; i++)
        {
            game.Strike(i % 2 == 0 ? Key.Up : Key.Tab);
            Assert.Contains("/PreviewPage/", UiRoot.Current.Keys.Widget!.Object.Path);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whoever_opens_a_row_is_shown_it()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        List<SkillGradeInfo> grades = Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig;
        GlobalEnhancementConfig[] below = [.. grades.Take(3).SelectMany(static grade => grade.Skills).Select(static entry => entry.Value!)];
        foreach (GlobalEnhancementConfig skill in below)
        {
            for (int level = skill == below[^1] ? 1 : 0; level < GlobalEnhancementData.Enough(skill); level++)
                account.GlobalEnhancementData.UpgradeLevel(skill.Guid);
        }
        account.Coin.Modify(100_000);
        below[^1].MaterialNeedNum.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        var form = game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        form.Select(below[^1]);
        ScrollRect rows = game.Find("ScrollView")!.Get<ScrollRect>()!;
        float before = rows.Offset.Y;
        game.Press("UpGrade");
        game.Pass(1);
        Assert.False(GlobalEnhancementData.IsLocked(grades[3].Skills[0].Value!));
        Assert.True(rows.Offset.Y < before); // they grow upwards
        Assert.Empty(game.Errors);
    }

    /// <summary>He has three levels of a rule that stood in the first row once, and none of the one that stands there now.</summary>
    [Fact]
    public void What_is_open_stays_so_when_rules_change_places()
    {
        using var game = new GameDriver();
        GlobalEnhancementData levels = game.NewPlayer().GlobalEnhancementData;
        GlobalEnhancementConfig[][] rows = [.. Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig
            .Select(static row => row.Skills.Select(static entry => entry.Value!).ToArray())];
        GlobalEnhancementConfig came = rows[0][^1], went = rows[1].First(rule => GlobalEnhancementData.Enough(rule) == GlobalEnhancementData.Enough(came));
        void Raise(IEnumerable<GlobalEnhancementConfig> rules)
        {
            foreach (GlobalEnhancementConfig rule in rules)
            {
                while (levels.GetLevel(rule.Guid) < GlobalEnhancementData.Enough(rule))
                    levels.UpgradeLevel(rule.Guid);
            }
        }
        Raise(rows[0].SkipLast(1));
        Assert.Equal([came], GlobalEnhancementData.Missing(went));
        Raise([went]);
        Assert.Empty(GlobalEnhancementData.Missing(went));
        Raise(rows[1]);
        Assert.Equal([came], GlobalEnhancementData.Missing(rows[2][0]));
        Raise([came]);
        Assert.Empty(GlobalEnhancementData.Missing(rows[2][0]));
    }

    [Theory]
    [InlineData(false, 0.4f, 0.6f)]
    [InlineData(true, 0, 0)]
    public void Whoever_wants_stronger_creatures_meets_them_and_learns_more_except_where_all_are_ranked(bool isRanked, float stronger, float learns)
    {
        using var game = new GameDriver();
        Account account = game.OldPlayer();
        foreach (GlobalEnhancementConfig rule in Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig[^2].Skills.Select(static entry => entry.Value!))
        {
            for (int level = 0; level < 3; level++)
                account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
        }
        account.GlobalEnhancementData.UpgradeLevel(GlobalEnhancementConfig.Difficulty);
        account.GlobalEnhancementData.UpgradeLevel(GlobalEnhancementConfig.Difficulty);
        game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        game.Click(game.Find("ScrollView/Content")!.Children[0].Find("Skills")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Photograph("enhancements-tide");

        MapConfig map = Database.Get<MapDatabase>().Values[0];
        game.Finish(game.Game.Stage.Enter(map, MapMode.Normal, isRanked ? new RankedNight(ControlAirDrop: false, DisableDifficult: true, []) : null));
        BattleContext battle = BattleContext.Current!;
        MechanicsData rules = battle.World.Get<MechanicsData>(battle.Services.CenterControlComponent.GetPlayerEntity);
        Assert.Equal(Percent.More(stronger, map.GetEnemyGroupConfigAsset(MapMode.Normal)!.GameLevelMechanicsEntry.HpRatio), rules.EnemyHpAddRatio, 0.001f);
        Assert.Equal(learns, battle.World.Get<Vornhald.Battle.Combat.Player>(battle.Services.CenterControlComponent.GetPlayerEntity).PrestigeAddition.Value,
            0.001f);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Nobody_makes_his_nights_harder_by_mistake_or_for_good()
    {
        using var game = new GameDriver();
        Account account = game.OldPlayer();
        foreach (GlobalEnhancementConfig rule in Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SkipLast(1)
            .SelectMany(static grade => grade.Skills).Select(static entry => entry.Value!))
        {
            for (int level = 1; level < rule.MaxLevel; level++)
                account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
        }
        var form = game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        Assert.NotEqual(GlobalEnhancementConfig.Difficulty, form.Selected.Guid); // not even when there is nothing else to buy
        GlobalEnhancementConfig tide = GlobalEnhancementData.GetGlobalEnhancementType(GlobalEnhancementConfig.Difficulty).Config!;
        form.Select(tide);
        account.AddCoin(tide.CoinCost - account.Coin.Value);
        tide.MaterialNeedNum.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        (int, long) Tide() => (account.GlobalEnhancementData.GetLevel(tide.Guid), account.Coin.Value);
        foreach ((string button, string answer, (int, long) then) in ((string, string, (int, long))[])
            [("UpGrade", "CancelButton", (0, tide.CoinCost)), ("UpGrade", "Button", (1, 0)), ("Lower", "CancelButton", (1, 0)),
                ("Lower", "Button", (0, tide.CoinCost / 2))])
        {
            game.Press(button);
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.5);
            game.Photograph($"enhancements-{button}");
            game.Press($"ButtonGroup/{answer}");
            game.Pass(0.5);
            Assert.Equal(then, Tide());
            Assert.Empty(ScreenFaults.Find(form.SceneObject)); // its text is the longest, and stands there twice
        }
        Assert.Null(game.Find("Lower"));
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hant")]
    public void Each_rule_has_room_for_what_its_last_level_changes(string locale)
    {
        using var game = new GameDriver(locale: locale);
        GlobalEnhancementData levels = game.OldPlayer().GlobalEnhancementData;
        GlobalEnhancementConfig[] rules = [.. Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig
            .SelectMany(static grade => grade.Skills).Select(static entry => entry.Value!)];
        foreach (GlobalEnhancementConfig rule in rules)
        {
            while (levels.GetLevel(rule.Guid) < rule.MaxLevel - 1)
                levels.UpgradeLevel(rule.Guid);
        }
        var form = game.Open<GlobalEnhancementOverSeaUIForm>();
        game.Pass(1);
        foreach (GlobalEnhancementConfig rule in rules)
        {
            levels.BackLevel(rule.Guid);
            form.Select(rule);
            game.Pass(0.3);
            game.Photograph($"enhancements-{rule.Name.Subject}-{locale}");
            Assert.Empty(ScreenFaults.Find(form.SceneObject));
            levels.UpgradeLevel(rule.Guid);
        }
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void A_newcomer_raises_his_first_one_at_the_expense_of_the_house(string locale)
    {
        using var game = new GameDriver(locale: locale);
        Account account = game.NewPlayer();
        account.BeginLessons();
        account.Learn(LessonKind.FirstNight);
        GlobalEnhancementConfig first = Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig[0].Skills[0].Value!;
        game.Open<GlobalEnhancementOverSeaUIForm>();
        game.WaitFor<BeginnerUIForm>();
        game.Pass(0.6);
        game.Press("GoOn");
        game.Pass(0.6);
        game.Photograph($"lessons/first-rule-{locale}");
        game.Press("GoOn");
        game.Pass(0.6);
        game.Photograph($"lessons/next-rules-{locale}");
        Assert.Equal((1, 300 - first.CoinCost), (account.GlobalEnhancementData.GetLevel(first.Guid), account.Coin.Value));
        game.ExpectNoErrors();
    }
}
