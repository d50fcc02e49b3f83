using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What the instruments of a battle say about props, drinks and wounds.</summary>
public sealed class HudTests : InBattle
{
    static PropBaseConfig Prop<T>() => Database.Get<PropsDatabase>().Values.OfType<T>().Cast<PropBaseConfig>().First();

    void Take(PropBaseConfig prop)
    {
        BattleContext.Current!.Events.Raise(new OnClaimAirDropPropsEvent(new AirDropData(prop.Guid, AirDropFrom.Endless), default));
        game.Pass(0.3);
    }

    float Left(int place) => game.Find("PropTimerArea")!.Children[place].Find("PropProgress")!.Get<Image>()!.FillAmount;

    /// <summary>The key 2 clears the picture for whoever films it.</summary>
    [Fact]
    public void A_battle_can_be_filmed_without_its_instruments()
    {
        game.Strike(Key.Two);
        Assert.NotNull(game.Find("BattleInfoUIForm"));
        game.Game.Stage.RecordMode = true;
        game.Strike(Key.Two);
        Assert.Null(game.Find("BattleInfoUIForm"));
        game.Photograph("film");
        game.Strike(Key.Two);
        Assert.NotNull(game.Find("BattleInfoUIForm"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void No_lock_lies_over_the_weapon_that_he_holds()
    {
        for (int drinks = 0; drinks < 2; drinks++)
            new WeaponLimitEntry { Value = 2 }.Invoke(BattleContext.Current!, BattleContext.Current!.Hero);
        game.Forms.Get<BattleInfoUIForm>()!.RefreshEndlessWeapon();
        Assert.Equal(3, game.Find("EquipmentRoot")!.Descendants().Count(static thing => thing.Name == "Lock" && thing.ActiveInTree));
    }

    [Fact]
    public void A_boss_is_seen_through_his_bar()
    {
        BattleContext battle = BattleContext.Current!;
        Creatures creatures = game.Game.Stage.Director.Night.Creatures;
        creatures.GenerateEnemy(creatures.Templates.First(static kind => kind.Value.EnemyConfig.Name.Key.Contains("Mayor")).Key,
            battle.World.Get<LocalToWorld>(battle.Hero).Position + 9 * Vector2.UnitY, new LockPlayEnemySpawnDir());
        game.WaitFor("his bar", () => game.Find("BossHpBar") != null);
        CanvasGroup bar = game.Find("BossHpBar")!.Get<CanvasGroup>()!;
        Assert.Equal(1, bar.Alpha); // the view has gone to him
        game.WaitFor("him below it", () => bar.Alpha < 0.5f);
        game.WaitFor("him elsewhere", () => bar.Alpha == 1);
    }

    [Fact]
    public void A_frenzy_tells_how_long_it_lasts_by_the_players_own_clock()
    {
        BattleContext battle = BattleContext.Current!;
        string Told() => game.Text("Fanaticism/Name");
        string word = Told();
        battle.World.Get<FanaticismData>(battle.Hero).Value = 1;
        game.WaitFor("a frenzy", () => Told() != word);
        game.Pass(0.1); // time itself runs faster in it
        int before = int.Parse(string.Concat(Told().Where(char.IsDigit)));
        Assert.InRange(before, 19, 20);
        game.Pass(5);
        Assert.InRange(int.Parse(string.Concat(Told().Where(char.IsDigit))), before - 6, before - 4);
        battle.World.Get<FanaticismStatus>(battle.Hero).Timer = float.MaxValue; // as some drinks have it
        game.Pass(0.1);
        Assert.Equal(word, Told());
    }

    [Fact]
    public void Props_tell_how_long_they_help_and_crates_when_they_come()
    {
        BattleContext battle = BattleContext.Current!;
        battle.Frame.Find<Crates>()!.WaitPropList.AddRange(
            [new(Prop<MagnetPropConfig>().Guid, AirDropFrom.Endless), new(Prop<LockHpPropConfig>().Guid, AirDropFrom.Endless)]);
        Take(Prop<HpRecoveryPropConfig>());
        game.Pass(3);
        float before = Left(0);
        Take(Prop<HpRecoveryPropConfig>()); // makes the first last longer
        Assert.True(Left(0) > before);
        Take(Prop<MagicIcePropConfig>());
        Assert.Equal(2, game.Find("PropTimerArea")!.Children.Count);
        game.Game.Stage.Director.Night.Screens.ShowHurt();
        game.Pass(0.12);
        game.Photograph("hud");
        Assert.NotNull(game.Find("AirDrop"));
        game.Haste = 4;
        game.Pass(10);
        Assert.Single(game.Find("PropTimerArea")!.Children);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_pause_shows_what_was_drunk()
    {
        game.Game.Stage.Director.BartendPossessEffectDatas.Add(new BartendPossessEffectData { Guid = Bartender.Recipes[0].Guid, isFormula = true });
        game.Press("Menu");
        game.WaitFor("drink", () => game.Find("Drinks")?.Children.Count == 1);
        game.Pass(0.5);
        game.Click(game.Find("Drinks")!.Children[0].Rect().Center);
        game.WaitFor<BartendingLiquorUIForm>();
        game.Pass(0.5);
        game.Photograph("pause-drink");
        Assert.Null(game.Find("Cast"));
        game.ExpectNoErrors();
    }

    void HoldDown(string name, string photograph)
    {
        Vector2 place = game.Find(name)!.Rect().Center;
        game.Pointer(PointerPhase.Down, place);
        game.Pass(0.3);
        game.Photograph(photograph);
    }

    void LetGo(string name)
    {
        game.Pointer(PointerPhase.Up, game.Find(name)!.Rect().Center);
        game.Pass(0.1);
    }

    [Fact]
    public void A_held_weapon_tells_what_the_cards_would_make_of_it()
    {
        Gains.MaxWeaponPartCount = 0; // so that only blessings are offered
        Gains.ModifyExp(Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        string form = game.Text("PartDesc").Split(": ")[^1];
        HoldDown("EquipmentItem/Frame", "level-up-held");
        Assert.Contains($"\n{form}: ", game.Text("EquipmentDetailPanel"));
        LetGo("EquipmentItem/Frame");
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_key_that_steers_chooses_nothing_until_it_has_been_let_go()
    {
        game.Hold(Key.A);
        Gains.ModifyExp(Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Hold(Key.S); // pressed before the cards could be seen
        game.Hold(Key.A, down: false);
        game.Pass(1);
        game.Hold(Key.D); // and on he steers
        Assert.Null(game.Ui.Keys.Widget);
        game.Hold(Key.S, down: false);
        game.Hold(Key.D, down: false);
        game.Hold(Key.S); // somebody slow: it goes no farther than to the first card
        Selectable? first = game.Ui.Keys.Widget;
        Assert.NotNull(first);
        game.Display.Pending.Enqueue(static input => input.Add(new KeyEvent(Key.S, IsDown: true, IsRepeat: true)));
        game.Frames(2);
        Assert.Same(first, game.Ui.Keys.Widget);
        game.Hold(Key.Down); // another finger is quick
        Selectable? second = game.Ui.Keys.Widget;
        Assert.NotSame(first, second);
        game.Hold(Key.Down, down: false);
        game.Hold(Key.S, down: false);
        game.Strike(Key.S);
        Assert.NotSame(second, game.Ui.Keys.Widget);
    }

    [Fact]
    public void Cards_of_fate_can_be_read_while_they_last()
    {
        BattleContext battle = BattleContext.Current!;
        List<FateCardEntryConfig> hand = [.. Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All).Take(4)];
        battle.Get<EndlessFate>().TakeCards(battle, hand, seconds: 3);
        PetFactory.CreateRandom(battle, 12, Vector2.Zero);
        game.Pass(0.2);
        RectTransform cards = game.Find("TimeLimitedFateCard")!.Rect();
        Assert.True(game.Find("PropTimerArea")!.Children[^1].Rect().Center.X < cards.Center.X - cards.Size.X / 2, "The last pet stands before the cards");
        HoldDown("TimeLimitedFateCard", "hud-fate");
        Assert.Equal(hand.Count, game.Text("FateCardContent").Split('\n').Length);
        LetGo("TimeLimitedFateCard");
        Assert.Null(game.Find("FateCardPanel"));
        game.WaitFor("end of the hand", () => game.Find("TimeLimitedFateCard") == null);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_pause_tells_of_curses_of_what_keeps_them_away_and_of_fate()
    {
        EndlessFate fate = BattleContext.Current!.Get<EndlessFate>();
        fate.Curses.AddRange(Database.Get<CurseDataBase>().Values.Take(3));
        var talisman = Database.Get<EndlessSellItemDatabase>().Values.OfType<EndLessProtectiveTalisman>().First();
        talisman.RewardItem(BattleContext.Current, Gains);
        fate.TakeCards(BattleContext.Current, [.. Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All).Take(5)]);
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        game.Pass(0.6);
        HoldDown("CurseSidBar", "pause-curses");
        Assert.Equal(3, game.Text("SidContent").Split('\n').Length);
        LetGo("CurseSidBar");
        HoldDown("ProtectiveSidBar", "pause-protection");
        Assert.EndsWith(talisman.Desc.Of(game.Game.Texts), game.Text("SidContent"));
        LetGo("ProtectiveSidBar");
        HoldDown("FateSidBar", "pause-fate");
        Assert.Equal(5, game.Text("SidContent").Split('\n').Length);
        LetGo("FateSidBar");
        Assert.Null(game.Find("SidContent"));
        game.ExpectNoErrors();
    }

    /// <summary>The settings open over a pause.</summary>
    [Fact]
    public void Another_language_reaches_a_night_that_has_begun()
    {
        NightTask task = Database.Get<LessonDatabase>().Tasks[0];
        game.Forms.Get<BattleInfoUIForm>()!.Teach(task);
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        game.Pass(0.6);
        game.Game.Texts.Locale = "zh-Hans";
        game.Frames(2);
        LocalizedString[] written = [Account.Instance.CurrentHeroSkin!.Name, Gains.WeaponDictionary[0].Name, task.Title];
        Assert.Equal(written.Select(text => text.Of(game.Game.Texts)),
            [game.Text("PauseUIForm/Panel/HeroName"), game.Text("PauseWeaponAttrItem/Name"), game.Text("NightWords/Title")]);
        HoldDown("Attributes/Luck", "pause-luck");
        Assert.Contains(game.Text("SidContent"), static letter => letter > 0x2E80);
    }

    [Fact]
    public void A_run_shows_how_far_the_hero_is_and_nobody_gets_up_from_it()
    {
        BattleContext battle = BattleContext.Current!;
        battle.World.Put(battle.Hero, new ParkourState { Timer = 758, VictoryTime = 2000 });
        MapConfig quay = game.Game.Stage.MapConfig!;
        game.Game.Stage.MapConfig = new ParkourMapConfig
        {
            Guid = quay.Guid, Name = quay.Name, Scene = quay.Scene, OverseasEasyEnemyGroupConfigAsset = quay.OverseasEasyEnemyGroupConfigAsset,
        };
        game.Finish(game.Forms.Get<BattleInfoUIForm>()!.Close());
        game.Open<BattleInfoUIForm>();
        game.Photograph("hud-run");
        Assert.Equal("37%", game.Text("Distance"));
        Assert.Null(game.Find("EquipmentRoot"));
        game.Open(BattleFinishUIForm.OpenAsync(BattleResult.Defeat));
        Assert.Null(game.Find("Reborn"));
        game.ExpectNoErrors();
    }
}
