using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class BattleScreensTests : InBattle
{
    [Fact]
    public void The_hero_answers_in_the_very_next_frame()
    {
        BattleContext battle = BattleContext.Current!;
        float X() => battle.World.Get<Translation>(battle.Services.CenterControlComponent.GetPlayerEntity).XY.X;
        float before = X(), time = game.Game.Stage.Director.Time;
        game.Hold(Key.D);
        game.WaitFor("the next tick", () => game.Game.Stage.Director.Time > time); // while a picture loads no time passes
        Assert.True(X() > before);
        game.Hold(Key.D, down: false);
        before = X();
        game.Frames();
        Assert.Equal(before, X());
    }

    [Fact]
    public void The_battle_rests_while_the_pause_is_open()
    {
        Assert.True(game.Display.NeverSleep);
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        game.Pass(1);
        game.Photograph("pause");
        float time = game.Game.Stage.Director.Time;
        game.Pass(1);
        Assert.Equal(time, game.Game.Stage.Director.Time);
        Assert.False(game.Display.NeverSleep, "A screen before which nobody sits may go dark");
        game.Press("Setting");
        game.WaitFor<SettingUIForm>();
        Assert.Equal((null, null), (game.Find("CloudSave"), game.Find("DeleteSave"))); // nobody changes the progress under a fight
        game.Forms.Close<SettingUIForm>();
        game.Press("Continue");
        game.WaitFor("battle", () => game.Game.Stage.Director.Time > time);
        game.App.Input.HasFocus = false; // he looks at something else, beside it
        game.WaitFor<PauseUIForm>();
        game.App.Input.HasFocus = true;
        game.Press("Continue");
        time = game.Game.Stage.Director.Time;
        game.WaitFor("battle", () => game.Game.Stage.Director.Time > time);
        game.App.Input.IsMinimised = true;
        game.WaitFor<PauseUIForm>();
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_window_that_opens_in_a_broad_window_is_as_large_as_one_that_was_there_before()
    {
        float Width()
        {
            game.Pass(1);
            RectTransform panel = game.Find("PauseUIForm/Panel")!.Rect();
            return panel.Size.X * panel.Scale.X;
        }

        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        float upright = Width();
        game.Display.Resize(960, 540);
        float pulled = Width();
        game.Press("Continue");
        game.WaitFor("battle", () => !game.Forms.Has<PauseUIForm>());
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        Assert.Equal(pulled, Width(), 1f);
        game.Display.Resize(540, 960);
        Assert.Equal(upright, Width(), 1f);
    }

    [Fact]
    public void Whoever_goes_home_before_his_bet_is_won_is_told_what_it_costs()
    {
        Gains.ModifyCoinWithOutAddition(900);
        BattleContext.Current!.Get<EndlessDeals>().Sign(Gains);
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        game.Pass(1);
        game.Press("ExitBattle");
        Assert.Contains("900", game.WaitFor<UniversalDialogUIForm>().SceneObject.Find("Background/Content")!.Get<RichText>()!.Text);
    }

    /// <summary>The player may look away while there is nothing to stop yet.</summary>
    [Theory]
    [InlineData("a new start")]
    [InlineData("a card")]
    [InlineData("the last pause")]
    public void A_night_that_goes_on_unseen_waits_for_him(string after)
    {
        Task goesOn = Task.CompletedTask;
        switch (after)
        {
            case "a new start":
                game.Game.Stage.Director.SaveMoment();
                game.Finish(game.Game.Stage.Leave());
                goesOn = game.Game.Stage.Resume(game.Game.Stage.FindInterrupted()!);
                game.Frames(3);
                break;
            case "a card":
                goesOn = Gains.ModifyExp(Gains.LevelUpNeed(2));
                game.WaitFor<LevelUpChooseUIForm>();
                game.Pass(1);
                game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
                break;
            default:
                game.Press("Menu");
                game.WaitFor<PauseUIForm>();
                game.Pass(1);
                game.Press("Continue");
                break;
        }
        game.App.Input.HasFocus = false;
        game.Finish(goesOn);
        game.WaitFor("the pause", () => game.Forms.Top is PauseUIForm { IsLeaving: false });
        game.Pass(1);
        Assert.IsType<PauseUIForm>(game.Forms.Top);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_new_level_gives_one_of_the_cards_and_the_battle_goes_on()
    {
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        game.Photograph("level-up");
        Assert.True(BattleContext.Current!.Clock.IsPaused);
        SceneObject[] cards = [.. game.Find("UpgradeInfo")!.Children];
        Assert.InRange(cards.Length, 2, 4);
        ExpectFrameAroundCards();
        game.Display.Resize(960, 540);
        game.Pass(0.3);
        ExpectFrameAroundCards();
        game.Click(cards[0].Rect().Center);
        game.Click(cards[1].Rect().Center); // too late
        game.Finish(gained);
        WeaponDetail weapon = Gains.WeaponDictionary[0];
        Assert.Equal(1, weapon.WeaponParts.Count + weapon.BlessParts.Count);
        Assert.Equal(2, Gains.Level);
        Assert.False(BattleContext.Current.Clock.IsPaused);
        game.Pass(2);
        game.Photograph("battle");
        game.ExpectNoErrors();

        void ExpectFrameAroundCards() // a lesson draws it around the room that they lie in
        {
            Vector2 room = game.Find("UpgradeInfo")!.Rect().Size, last = cards[^1].Rect().Center - cards[^1].Rect().Size / 2;
            Assert.Equal(cards[0].Rect().Center + cards[0].Rect().Size / 2 - last, room);
        }
    }

    /// <summary>Else he would choose behind the pause, or find a button chosen that he hasn't seen.</summary>
    [Fact]
    public void Who_wants_a_pause_as_cards_come_sees_the_cards()
    {
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor("the cards on their way", static () => BattleContext.Current!.Clock.IsPaused);
        game.Strike(Key.Escape);
        game.WaitFor<LevelUpChooseUIForm>();
        game.Strike(Key.Escape);
        game.Pass(1);
        Assert.IsType<LevelUpChooseUIForm>(game.Forms.Top);
        Assert.Null(game.Ui.Keys.Widget);
        game.Press("UpgradePartItem");
        game.Finish(gained);
    }

    /// <summary>The card of a part names what the weapon has, and would have no use for as what the card makes of it.</summary>
    [Fact]
    public void A_card_tells_what_it_does_not_go_with()
    {
        WeaponDetail weapon = Gains.WeaponDictionary[0];
        PartConfig[] idle = [.. weapon.WeaponConfig.OverseasPartConfigs.Where(static part => !part.Suits(WeaponEvoType.Red))];
        BattleContext.Current!.Get<EndlessFate>().IgnoreBlessList.AddRange([PartType.Blue, PartType.Green]);
        Gains.AddPartItem(weapon, new WeaponPart(idle[0]));
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        game.Photograph("level-up-against");
        SceneObject blessing = game.Find("UpgradeInfo")!.Children[^1];
        Assert.Equal("No use once evolved: " + idle[0].Name.Of(game.Game.Texts), blessing.Find("SuperWeaponConflict/Loss")!.Get<RichText>()!.PlainText);
        RectTransform words = blessing.Find("PartDesc")!.Rect(), warning = blessing.Find("SuperWeaponConflict")!.Rect();
        Assert.True(words.Center.Y - words.Size.Y / 2 >= warning.Center.Y + warning.Size.Y / 2, "The words run into the warning below them.");
        Assert.Equal("", EvolutionLabels.Loss(weapon, idle[1])); // its way is open yet
        game.Click(blessing.Rect().Center);
        game.Finish(gained);
        string red = weapon.WeaponConfig.GetSuperEquipmentConfig(WeaponEvoType.Red)!.Name.Of(game.Game.Texts);
        Assert.Equal("No use once evolved into " + red, EvolutionLabels.Loss(weapon, idle[1]));

        Gains.AddPartItem(weapon, weapon.BlessParts[0]);
        Gains.AddPartItem(weapon, weapon.BlessParts[0]); // now it can't take another colour any more
        gained = Gains.ModifyExp(Gains.LevelUpNeed(3));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        Assert.False(IsWarned());
        game.Press("UpgradePartItem");
        game.Finish(gained);
        Gains.EvoWeapon(weapon, WeaponEvoType.Red); // nor does it evolve again
        gained = Gains.ModifyExp(Gains.LevelUpNeed(4));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        Assert.False(IsWarned());
        game.Press("UpgradePartItem");
        game.Finish(gained);
        game.ExpectNoErrors();

        bool IsWarned() // of colours, on a card that doesn't go with some
        {
            SceneObject marks = game.Find("UpgradeInfo")!.Children[^1].Find("SuperWeaponConflict")!;
            UpgradePartItem.ShowConflicts(marks, Array.Find([.. weapon.WeaponConfig.OverseasPartConfigs],
                static part => part.Suits(WeaponEvoType.Red) && part.NotApplicableWeaponEvoTypes.Count > 0));
            UpgradePartItem.ShowLoss(marks, weapon, "");
            return marks.Active;
        }
    }

    [Fact]
    public void A_fallen_hero_gets_up_for_nothing_then_for_a_ticket_and_then_the_night_is_over()
    {
        BattleContext battle = BattleContext.Current!;
        Entity hero = battle.Hero;
        EnemySpawnComponent director = game.Game.Stage.Director;
        (Guid variant, EntityTemplateHandle foe) = director.Night.Creatures.Templates.First();
        void Fall()
        {
            battle.World.Remove<LockHp>(hero);
            battle.World.Get<HPData>(hero).Hp.CurrentValue = 0;
            battle.World.Put(hero, new Dead { Killer = director.Night.Creatures.GenerateEnemy(variant, new(3, 0), new LockPlayEnemySpawnDir()) });
        }
        battle.Gains.ModifyCoinWithOutAddition(50);
        Fall();
        game.WaitFor<BattleFinishUIForm>();
        game.Pass(1);
        game.Photograph("finish-defeat");
        Assert.Matches("5[0-5]$", game.Text("CoinText"));
        game.Press("Reborn");
        game.WaitFor("battle", () => !battle.Clock.IsPaused);
        Assert.False(battle.World.Has<Dead>(hero));
        Assert.Equal(1, battle.World.Get<HPData>(hero).Hp.FillAmount);
        game.Pass(5);
        Account.Instance.RebornTicket.Modify(2);
        Fall();
        game.WaitFor<BattleFinishUIForm>();
        Assert.Null(game.Find("Reborn"));
        game.Pass(0.5);
        Vector2 secondWind = game.Find("AdReborn")!.Rect().Center;
        game.Click(secondWind);
        game.Click(secondWind);
        game.WaitFor("battle", () => !battle.Clock.IsPaused);
        Assert.Equal((1, 2), (Account.Instance.RebornTicket.Value, battle.World.Get<MechanicsData>(hero).AdsReviveCount));
        game.Pass(5);
        Openings.See(nameof(OverseasHeroManageUIForm));
        Account.Instance.OrnamentData.AddOrnament(Database.Get<OrnamentDatabase>().Values[0].Guid);
        Fall();
        game.WaitFor<BattleFinishUIForm>();
        string told = game.Text("CoinText");
        game.Press("Leave");
        game.WaitFor<ResultUIForm>();
        game.Pass(1.5);
        Assert.EndsWith(game.Text("Facts/Coin/Value"), told);
        game.Photograph("result-defeat");
        Assert.Equal("The tide was stronger", game.Text("TitleContent/Title"));
        Assert.Equal("I wear nothing nice, and something nice lies at home.", game.Text("Joke"));
        Assert.Equal(foe.EnemyConfig.Guid, Account.Instance.LastFoe);
        Vector2 home = game.Find("Confirm")!.Rect().Center;
        game.Game.Preferences.Set("LastMapIndex", 3); // a victory would have led him on
        Database.Get<CollectionDatabase>().Values.ForEach(static item => Account.Instance.CollectionData.AddCollectionData(item.Guid));
        game.Press("Again");
        game.Click(home); // too late
        game.Haste = 8;
        game.WaitFor<BattleInfoUIForm>();
        Assert.Equal(0, game.Game.Preferences.Get("LastMapIndex", -1));
        Assert.False(game.Forms.Has<HallUIForm>());
        Assert.Empty(BattleContext.Current!.World.Query<StoryItem>().ToList()); // what he has lies there no more
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_still_stands_when_time_is_up_hears_that_it_is_morning()
    {
        BattleFinishUIForm.Open(BattleResult.TimeOut);
        game.WaitFor<BattleFinishUIForm>();
        Assert.StartsWith("Morning came first.", game.Text("ResultText"));
        game.ExpectNoErrors();
    }

    /// <summary>A gem and a blow may meet him in one moment.</summary>
    [Fact]
    public void Who_falls_as_he_rises_chooses_before_his_end_is_told()
    {
        BattleContext battle = BattleContext.Current!;
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor("level", () => Gains.Level == 2);
        battle.World.Put(battle.Hero, new Dead());
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(3);
        Assert.IsType<LevelUpChooseUIForm>(game.Forms.Top);
        game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
        game.Finish(gained);
        game.WaitFor<BattleFinishUIForm>();
        Assert.False(game.Forms.Has<LevelUpChooseUIForm>());
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_battle_rests_while_a_magnet_is_offered()
    {
        BattleContext battle = BattleContext.Current!;
        game.Game.Ads.Init(new PaidVideos());
        SendUIMessage(UIMessageKey.ShowMagnetAdReward);
        game.Pass(1);
        game.Press("MagnetAdReward");
        game.WaitFor<MagnetAdRewardUIForm>();
        game.Pass(0.6);
        game.Photograph("magnet");
        Assert.True(battle.Clock.IsPaused);
        game.Press("Discard");
        game.WaitFor("battle", () => !battle.Clock.IsPaused);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_has_other_cards_brought_sees_them_before_he_can_pay_for_more()
    {
        Account.Instance.RefreshTicket.Modify(2);
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        Vector2 refresh = game.Find("Refresh")!.Rect().Center;
        game.Click(refresh); // this one is free
        game.Click(refresh);
        game.Pass(1);
        Assert.Equal(2, Account.Instance.RefreshTicket.Value);
        game.Click(refresh);
        game.Pass(1);
        Assert.Equal(1, Account.Instance.RefreshTicket.Value);
        game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
        game.Finish(gained);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whom_nights_teach_nothing_more_is_told_what_is_due()
    {
        Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuid)!.AddHeroExp(100_000);
        ResultUIForm.Show(BattleResult.Defeat);
        game.WaitFor<ResultUIForm>();
        game.Pass(1.5);
        game.Photograph("result-breakthrough");
        Assert.Equal("Breakthrough due", game.Text("ExpBar/MaxGet"));
    }

    /// <summary>What was done under the effect of a drink counts for deeds with drinks, and not for those that ask for skill.</summary>
    [Fact]
    public void A_night_won_on_the_far_side_is_a_deed()
    {
        AchievementData deeds = Account.Instance.AchievementData;
        deeds.LoginAddAchievement();
        Account.Instance.IsCompleteBeginnerTutorial = true;
        game.Game.Stage.Director.BartendPossessEffectDatas.Add(
            new() { Guid = Bartender.Recipes.Single(static recipe => recipe.Name.Key == "Drink.FarSide.Name").Guid, isFormula = true });
        ResultUIForm.Show(BattleResult.Victory);
        game.WaitFor<ResultUIForm>();
        AchievementStatus Of(string name) =>
            deeds.GetAchievementProgress(Database.Get<AchievementDatabase>().Values.Single(deed => deed.Name.Key == name).Guid);
        Assert.Equal((AchievementStatus.Complete, AchievementStatus.UnComplete), (Of("FarSide.Name"), Of("Untouched.Name")));
        game.Pass(1);
        game.Strike(Key.Escape);
        game.WaitFor<HallUIForm>();
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_hero_with_full_hands_is_helped_otherwise_and_told_how_much()
    {
        (Gains.MaxWeaponPartCount, Gains.MaxWeaponBlessCount) = (0, 0);
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        game.Photograph("level-up-full");
        SceneObject tips = game.Find("UpgradeInfo")!.Children[0];
        Assert.StartsWith("40 coins", tips.Find("PartDesc")!.Get<RichText>()!.PlainText);
        Assert.True(Gains.IsChoosing);
        game.Click(tips.Rect().Center);
        Assert.False(Gains.IsChoosing); // who closes the game now isn't paid twice
        game.Finish(gained);
        Assert.Equal(40, Gains.Coin);
        game.ExpectNoErrors();
    }

    /// <summary>In an endless night a weapon has had six of nearly everything in the end.</summary>
    [Fact]
    public void A_single_part_that_still_fits_is_a_choice_all_the_same()
    {
        WeaponDetail weapon = Gains.WeaponDictionary[0];
        (Gains.MaxWeaponPartCount, Gains.MaxWeaponBlessCount) = (999, 0);
        while (Gains.GetWeaponParts(weapon, -1) is [_, PartConfig other, ..])
            Gains.AddPartItem(weapon, new WeaponPart(other));
        Task gained = Gains.ModifyExp(Gains.LevelUpNeed(2));
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        game.Photograph("level-up-last-part");
        Assert.Equal(["Part", "Help", "Help"],
            game.Find("UpgradeInfo")!.Children.Select(static card => card.Find("KindPaper/Kind")!.Get<RichText>()!.PlainText));
        game.Click(game.Find("UpgradeInfo")!.Children[1].Rect().Center);
        game.Finish(gained);
        Assert.Equal(40, Gains.Coin);
        game.ExpectNoErrors();
    }
}
