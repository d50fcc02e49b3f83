using System.Text;
using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public sealed class SnapshotTests : IDisposable
{
    readonly TestApp app = new();
    readonly SaveComponent saves;

    public SnapshotTests()
    {
        saves = new SaveComponent(app.Folder);
        Content.Load<MapDatabase>();
    }

    [Fact]
    public void An_interrupted_battle_goes_on_as_it_was()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        TimeLimitedReinforcementConfig help = Content.Load<TimeLimitedReinforcementDatabase>().Values[1];
        battle.Director.SelectTimeLimitedReinforcementConfig = help;
        battle.Enter(MapMode.Easy);
        Crates(battle).WaitPropList.Add(new(Database.Get<PropsDatabase>().Values[0].Guid, AirDropFrom.Default));
        battle.Play(30); // into the second round
        battle.Gains.GetWeapon(battle.Gains.GetNewWeaponList(1)[0]);
        foreach (WeaponDetail weapon in battle.Gains.WeaponDictionary)
        {
            foreach (PartBase part in battle.Gains.GetWeaponPartSelectList(weapon, 3))
                battle.Gains.AddPartItem(weapon, part);
        }
        WeaponDetail changed = battle.Gains.WeaponDictionary[1];
        battle.Gains.EvoWeapon(changed, WeaponEvoType.Mixed, changed.WeaponConfig.WeaponLogicVariable!.GetSuperEquipmentConfig(WeaponEvoType.Mixed)!);
        battle.Gains.WeaponDictionary.ForEach(weapon =>
            battle.World.Get<WeaponTime>(weapon.WeaponEntity).Timer = 12); // a tick on its way back is no difference
        battle.Gains.ModifyCoinWithOutAddition(5000);
        battle.Battle.Get<EndlessDeals>().Sign(battle.Gains);
        battle.Gains.ModifyCoin(70);
        (battle.Gains.TreasureChestCount, battle.Gains.HasCd, battle.Gains.EnableFullLevelUpSmartChoice) = (2, true, true);
        battle.Director.LiquorData = battle.Director.LiquorData with { ExtraTreasureChestCoinAdjustRatio = 0.5f };
        battle.Battle.Frame.Find<NightLedger>()!.DeadCount = 1;
        battle.World.Get<MechanicsData>(battle.Hero).ReviveCount = battle.World.Get<MechanicsData>(battle.Hero).AdsReviveCount = 0;
        battle.World.Get<HPData>(battle.Hero).CurTmpHp = 12;
        battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue = 40;
        Entity pet = PetFactory.Create(battle.Battle, Database.Get<PetsDatabase>().Values[0], Vector2.Zero);
        battle.World.Put(pet, new Diviner { TotalAddLucky = 2 });
        battle.World.Get<Player>(battle.Hero).Lucky.BasicValue += 2;
        AirDropData prop = new(Database.Get<PropsDatabase>().Values[0].Guid, AirDropFrom.Default);
        Crates(battle).CreatePropList.Add(prop);
        Crates(battle).Drop(new AirDrop { AirDropData = prop, LiquorSource = true }, new Vector2(30, 0));
        Database.Get<PropsDatabase>().Values[0].Create(battle.Battle, prop, new Vector2(30, 5));
        Guid bottle = Guid.NewGuid();
        battle.Director.MaterialDictionary[bottle] = 2;
        battle.Battle.Particles.CreatePickup(battle.World, SpriteSheetParticleValue.Coin, new Vector2(30, 0), new EnemyMaterial { Count = 1, Guid = bottle });
        Assert.Equal(1, battle.Director.Round);
        float gems = Gems();
        Assert.True(gems > 0);
        battle.Director.Night.Diary.SaveBattleSnapshot();
        Assert.Equal(Values.Split([' ', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries),
            from left in battle.Saved!.m_TypeStoreObjectQueue
            orderby left.Key.Name
            from word in left.Value.Select(static value => value.GetType().Name).Prepend(left.Key.Name + ":")
            select word);
        string before = Describe(battle);
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved);
        battle.Leave(); // the game ends

        for (int times = 0; times < 2; times++) // a resumed battle may be interrupted again
        {
            BattleSnapshot saved = saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!;
            Assert.True(saved.m_IsValid);
            battle.Resume(saved);
            Assert.Equal(before, Describe(battle));
            Assert.Equal(24, battle.Size); // he sees no farther than before
            Assert.Equal([prop], Crates(battle).CreatePropList);
            List<BattlePropDetail> lying = Crates(battle).GetAllProps();
            Assert.True(Assert.Single(lying.OfType<BattleAirDropDetail>()).m_LiquorSource);
            Assert.Single(lying.OfType<BattleOpenBoxPropDetail>());
            Assert.Equal(3, battle.Director.MaterialDictionary[bottle]); // also the one that still lay there
            Assert.Equal(gems, Gems(), 0.1f);
            Assert.Equal(help, battle.Director.SelectTimeLimitedReinforcementConfig);
            battle.Play(0.2f);
            Assert.Equal(2, battle.Director.Round); // the one that would have come next
            if (times == 0)
                battle.Leave();
        }
        Assert.Empty(app.Logged);

        float Gems() => battle.World.Query<Exp>().ToList().Sum(gem => battle.World.Get<Exp>(gem).Count);
    }

    /// <summary>A deed asks for two minutes without one, and the night may be interrupted meanwhile.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Who_is_pushed_has_taken_no_step(bool walks)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Easy);
        battle.Steer = _ => walks ? Vector2.UnitX : Vector2.Zero;
        battle.Play(1);
        battle.World.Get<Translation>(battle.Hero).XY += Vector2.One;
        battle.Play(0.1f);
        battle.Director.Night.Diary.SaveBattleSnapshot();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave();

        battle.Steer = ScriptedPlayer.StandStill;
        battle.Resume(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!);
        battle.Director.Night.Time = 121;
        battle.Play(0.1f);
        battle.Director.Night.Diary.SaveBattleSnapshot();
        Assert.Equal(!walks, battle.Saved!.m_Deeds.HasRested);
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void What_becomes_of_the_player_meanwhile_doesnt_change_a_night_that_has_begun()
    {
        Account account = AccountAfter.Week.Create();
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        battle.Director.SelectTimeLimitedReinforcementConfig = Content.Load<TimeLimitedReinforcementDatabase>().Values[1]; // he can stand more
        battle.Enter(MapMode.Easy);
        battle.Play(6); // he has arrived
        string taken = Filler.Describe(battle.Battle.Loadout);
        float most = battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value;
        battle.World.Get<HPData>(battle.Hero).CurTmpHp = 5;
        battle.Director.Night.Diary.SaveBattleSnapshot();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave();

        PetBaseConfig pet = Database.Get<PetsDatabase>().Values[^1];
        account.PetData.AddPet(pet.Guid);
        foreach (GlobalEnhancementConfig improvement in Database.Get<GlobalEnhancementOverSeaDatabase>(GlobalEnhancementOverSeaDatabase.Player)!.Values)
            account.GlobalEnhancementData.UpgradeLevel(improvement.Guid);
        BattleSnapshot Saved() => saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!;
        battle.Resume(Saved());
        Assert.Equal((taken, most), (Filler.Describe(battle.Battle.Loadout), battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value));
        battle.Play(0.2f);
        Assert.Equal(5, battle.World.Get<HPData>(battle.Hero).CurTmpHp); // it doesn't only come back, it stays
        battle.Leave();

        BattleSnapshot older = Saved();
        older.m_Loadout = null;
        battle.Resume(older);
        Assert.NotNull(battle.Battle.Loadout.Pet(pet.Guid));
    }

    [Fact]
    public void What_helps_to_the_morning_does_so_from_the_start_and_after_a_new_one()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        float Blow() => battle.World.Get<AttackData>(battle.Director.Night.Creatures.Templates.Values.First().Value.Root).Atk;
        battle.Director.SelectTimeLimitedReinforcementConfig = Content.Load<TimeLimitedReinforcementDatabase>().Values[^1];
        battle.Enter(MapMode.Easy);
        float usual = Blow();
        battle.Play(6); // he has arrived
        float helped = Blow();
        Assert.True(helped < usual);
        battle.Director.SelectTimeLimitedReinforcementConfig = null; // its time is over
        battle.Director.Night.Diary.SaveBattleSnapshot();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave();
        battle.Resume(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!);
        battle.Play(0.2f);
        Assert.Equal(helped, Blow(), 0.001f);
        battle.Leave();
    }

    [Fact]
    public void An_endless_run_keeps_its_fate()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        MapConfig map = Database.Get<MapDatabase>().Values.First(static map => map.GetEnemyGroupConfigAsset(MapMode.Endless) != null);
        var battle = new HeadlessBattle(app.App, map);
        battle.Enter(MapMode.Endless);
        battle.Play(5);
        EndlessFate fate = battle.Battle.Get<EndlessFate>();
        new EndLessProtectiveTalisman { Count = 7, Parts = [PartType.Blue], Guid = map.Guid }.RewardItem(battle.Battle, battle.Gains);
        battle.Gains.MaxWeaponCount = 3;
        WeaponDetail first = battle.Gains.WeaponDictionary[0], other = battle.Gains.GetWeapon(battle.Gains.GetNewWeaponList(1)[0]);
        AttributeEntryConfig[] blue = [.. PartType.Blue.Entries()!.Values];
        Bless(blue[..2]);
        fate.ReturnCurses(battle.Battle, [.. Database.Get<CurseDataBase>().Values.Where(static curse => curse.CurseEntries.OfType<BlessCurseEntry>().Any())
            .Select(static curse => curse.Guid)]);
        Bless(blue[2..]); // which sleep
        fate.TakeCards(battle.Battle, [.. Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All)
            .Where(static card => card.FateCardEntries.Exists(static entry => entry is ChangeWeaponDamage or ChangeWeaponBulletCnt))]);
        battle.Gains.EvoWeapon(other, WeaponEvoType.Mixed);
        foreach (AttributeImprovementPropConfig bought in Database.Get<AttributeImprovementPropDatabase>().Values)
            bought.RewardItem(battle.Battle, battle.Gains);
        battle.Play(5);
        battle.Director.Night.Diary.SaveBattleSnapshot();
        string before = Fate();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave();
        battle.Resume(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!);
        Assert.Equal(before, Fate());

        // What he has paid for and not chosen yet is still his.
        EndlessLevelupConfig level = Database.Get<EndlessSellItemDatabase>().Values.OfType<EndlessLevelupConfig>().First();
        level.RewardItem(battle.Battle, battle.Gains);
        level.RewardItem(battle.Battle, battle.Gains);
        battle.Director.Night.Diary.SaveBattleSnapshot();
        battle.Leave();
        int choices = battle.Choices.Count;
        battle.Resume(battle.Saved!);
        battle.Play(1);
        Assert.Equal(choices + 2, battle.Choices.Count);

        void Bless(AttributeEntryConfig[] entries) => Array.ForEach(entries, entry => battle.Gains.AddPartItem(first, new BlessPart(PartType.Blue, entry)));

        string Fate()
        {
            fate = battle.Battle.Get<EndlessFate>();
            return $"{string.Join(' ', fate.Curses.Select(static curse => curse.Name))} {string.Join(' ', fate.IgnoreBlessList)} "
                + $"{string.Join(' ', fate.DepriveBlessList)}, "
                + $"{fate.Cards.Count} cards for {fate.CardTime:0} s, {Filler.Describe(fate.Protection)} {fate.CarryProtective}, room for "
                + $"{battle.Gains.MaxWeaponCount}, "
                + $"{Describe(battle)}, as fast as {battle.World.Get<SpeedData>(battle.Hero).Value:0.000}, defence "
                + $"{battle.World.Get<DefenseData>(battle.Hero).DamageReduction:0.00}, "
                + string.Join(' ', battle.Gains.WeaponDictionary.Select(weapon => battle.World.Get<EquipmentData>(weapon.WeaponEntity))
                .Select(static weapon => $"{weapon.Atk.Ratio:0.00} {weapon.BulletCount.Value}"));
        }
    }

    /// <summary>Anybody's, anywhere. <c>bench -- nights alone</c> tries many more.</summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void A_night_that_was_closed_is_the_one_that_was_left_alone(int seed)
    {
        (string night, string[] differences) = NightTwins.Close(app.App, seed, longest: 10);
        Assert.True(differences.Length == 0, $"{night}\n{string.Join('\n', differences)}");
    }

    /// <summary>Boards count rounds, and a choice may hold a new one back before anything of it has passed.</summary>
    [Fact]
    public void A_round_that_has_only_just_begun_counts_once_and_brings_what_it_would_have_brought()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map.GetEnemyGroupConfigAsset(MapMode.Endless) != null));
        battle.Enter(MapMode.Endless);
        while (!battle.Director.Night.Rounds.HasBegun)
            battle.Play(BattleClock.Tick);
        battle.Director.Night.Choices.GemWorth = 5;
        battle.Director.SaveMoment();
        battle.Leave();
        var other = new HeadlessBattle(app.App, battle.MapConfig, seed: 8); // no two battles have the same luck
        other.Resume(battle.Saved!);
        other.Play(0.1f);
        Assert.Equal(1, other.Director.TotalEndlessRound);
        Assert.Equal(5, other.Director.Night.Choices.GemWorth, 0.2f);
    }

    /// <summary>Obstacles come in batches, and whoever goes on meets the rest of one, too.</summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(9, true)] // in the middle of the second batch
    public void What_was_still_to_come_comes_when_it_would_have(float seconds, bool isRun)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        List<MapConfig> maps = Database.Get<MapDatabase>().Values;
        MapConfig map = isRun ? maps.OfType<ParkourMapConfig>().First() : maps[0];
        var battle = new HeadlessBattle(app.App, map);
        battle.Enter(MapMode.Easy);
        while (!battle.Director.Night.Rounds.HasBegun)
            battle.Play(BattleClock.Tick);
        int all = battle.Director.Night.Pickups.StillToCome!.Count;
        battle.Play(seconds);
        List<Vector2> things = battle.Director.Night.Pickups.StillToCome!;
        Assert.InRange(things.Count, 1, isRun ? all - 1 : all);
        battle.Director.SaveMoment();
        battle.Leave();
        var other = new HeadlessBattle(app.App, map, seed: 8); // no two battles have the same luck
        other.Resume(battle.Saved!);
        other.Play(BattleClock.Tick);
        List<Vector2> later = other.Director.Night.Pickups.StillToCome!;
        Assert.Equal(things.Select(static thing => thing.X), later.Select(static thing => thing.X));
        Assert.All(things.Zip(later), static thing => Assert.InRange(thing.First.Y - thing.Second.Y, 0, 0.1f));
        Assert.Empty(app.Logged);
    }

    /// <summary>The night is first written down before anything of it is drawn.</summary>
    [Fact]
    public void Whoever_loses_power_in_the_first_moment_of_a_run_meets_all_of_it()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        ParkourMapConfig lane = Database.Get<MapDatabase>().Values.OfType<ParkourMapConfig>().First();
        var battle = new HeadlessBattle(app.App, lane) { Steer = static _ => Vector2.UnitY };
        battle.Enter(MapMode.Easy);
        while (battle.Saved == null)
            battle.Play(BattleClock.Tick);
        battle.Leave();
        battle.Resume(battle.Saved);
        battle.Play(BattleClock.Tick);
        Assert.InRange(battle.Director.Night.Pickups.StillToCome!.Count(static thing => thing.X == (int)Thing.Obstacle),
            lane.ObstaclePutConfigs.Sum(static batch => batch.CountRange.X), lane.ObstaclePutConfigs.Sum(static batch => batch.CountRange.Y));
    }

    /// <summary>Seconds tell to a tick whether he has come, and that is too little: two of him came, or nobody, and the night had no end.</summary>
    [Fact]
    public void Whoever_closes_the_game_as_the_boss_comes_meets_one_of_him()
    {
        const int Before = 4, After = 2;
        Account.Instance.IsCompleteBeginnerTutorial = true;
        MapConfig map = Database.Get<MapDatabase>().Values[0];
        List<EnemyGroupConfig> rounds = map.GetEnemyGroupConfigAsset(MapMode.Easy)!.EnemyGroupConfigs;
        var battle = new HeadlessBattle(app.App, map) { Steer = static _ => Vector2.UnitY };
        battle.Enter(MapMode.Easy);
        battle.Play(5);
        battle.Leave();
        battle.Saved!.m_EnemyGroupIndex = rounds.Count - 1;
        battle.Resume(battle.Saved);
        battle.World.Put(battle.Hero, new LockHp { Time = MathUtility.Infinity });
        battle.Play(rounds[^1].EnemySubGroupConfigs.Find(static group => group.WaitAllDead)!.Delay - Before * BattleClock.Tick);
        Assert.Equal(0, Bosses());
        var moments = new List<byte[]>();
        for (int since = 0; since < After; since += Bosses())
        {
            battle.Play(BattleClock.Tick);
            battle.Director.SaveMoment();
            saves.BinarySave(BattleSnapshot.FileName, battle.Saved);
            moments.Add(File.ReadAllBytes(saves.FileOf(BattleSnapshot.FileName)));
        }
        foreach (byte[] moment in moments.TakeLast(2 * After))
        {
            battle.Leave();
            File.WriteAllBytes(saves.FileOf(BattleSnapshot.FileName), moment);
            battle.Resume(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!);
            battle.Play(0.2f);
            Assert.Equal(1, Bosses());
        }

        int Bosses() => battle.World.Query<Boss>(typeof(Dead)).Count;
    }

    /// <summary>The last round and a whole run are long: who is interrupted there doesn't begin them anew.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_great_stays_as_he_was(bool isRun)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        List<MapConfig> maps = Database.Get<MapDatabase>().Values;
        MapConfig map = isRun ? maps.OfType<ParkourMapConfig>().First() : maps[0];
        var battle = new HeadlessBattle(app.App, map) { Steer = static _ => Vector2.UnitY };
        battle.Enter(MapMode.Easy);
        if (!isRun)
        {
            battle.Play(5);
            battle.Leave();
            battle.Saved!.m_EnemyGroupIndex = map.GetEnemyGroupConfigAsset(MapMode.Easy)!.EnemyGroupConfigs.Count - 1;
            battle.Resume(battle.Saved);
        }
        Protect();
        battle.Play(isRun ? 20 : 40);
        Entity great = Great();
        if (!isRun)
            battle.World.Get<HPData>(great).Hp.CurrentValue *= 0.4f;
        (float hp, float lead) = State();
        battle.Director.SaveMoment();
        (int, int) stand = (battle.Saved!.m_EnemyGroupIndex, battle.Saved.m_GreatCreatures.Count);
        battle.Leave();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Resume(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!);
        Protect();
        battle.Play(1);
        Assert.Equal(stand, (battle.Saved!.m_EnemyGroupIndex, battle.Saved.m_GreatCreatures.Count)); // who loses power now doesn't begin anew
        great = Great();
        Assert.Null(battle.Result);
        Assert.InRange(State().Hp, hp - 0.05f, hp + 0.01f);
        Assert.InRange(State().Lead, lead - 3, lead + 3);
        battle.Play(10);
        great = Great(); // nobody came in his place
        Assert.Equal(isRun, battle.World.TryGet(battle.Hero, out ParkourState run) && run.Timer > 30);
        if (!isRun) // he has fallen, but nobody has won yet: the game may be closed now, or the hero may have fallen with him
        {
            battle.World.Get<HPData>(great).Hp.CurrentValue = 0;
            battle.World.Put(great, new Dead());
            battle.Director.SaveMoment();
            Assert.InRange(Assert.Single(battle.Saved!.m_GreatCreatures).m_Hp, 0.0001f, 0.01f);
        }
        Assert.Empty(app.Logged);

        void Protect() => battle.World.Put(battle.Hero, new LockHp { Time = MathUtility.Infinity });
        Entity Great() => Assert.Single(isRun ? battle.World.Query<ParkourEnemy>(typeof(Dead)).ToList() : battle.World.Query<Boss>(typeof(Dead)).ToList());
        (float Hp, float Lead) State() => (battle.World.Get<HPData>(great).Hp.FillAmount,
            isRun ? battle.World.Get<Translation>(battle.Hero).Y - battle.World.Get<Translation>(great).Y : 0);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Whoever_has_something_for_him_is_still_there(bool isCart)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map.Scene == "garden"));
        battle.Enter(MapMode.Easy);
        battle.Play(6); // he has arrived
        Creatures creatures = battle.Director.Night.Creatures;
        Guid kind = creatures.Templates.First(kind => IsMeant(kind.Value.Value.Root)).Key;
        Entity great = creatures.GenerateEnemy(kind, battle.Center.PlayerPos + new Vector2(0, 20), new LockPlayEnemySpawnDir());
        battle.World.Get<HPData>(great).Hp.CurrentValue = 40;
        battle.Play(0.1f);
        Vector2 goal = Goal();
        battle.Director.SaveMoment();
        battle.Leave();
        battle.Resume(battle.Saved!);
        battle.Play(0.2f);
        great = Assert.Single(battle.Director.Night.Creatures.Fighting.ToList(), IsMeant);
        Assert.Equal(40, battle.World.Get<HPData>(great).Hp.CurrentValue, 0.1f);
        Assert.Equal(goal, Goal()); // its way doesn't begin anew

        Vector2 Goal() => battle.World.TryGet(great, out StraightForwardAndQuit way) ? way.Destination : default;
        bool IsMeant(Entity creature) => isCart ? battle.World.Has<GetHurtByEnemyCollision>(creature) : battle.World.Get<Enemy>(creature).Elite;
    }

    [Fact]
    public void What_lasts_only_at_first_doesnt_begin_again()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map.GetEnemyGroupConfigAsset(MapMode.Endless) != null))
        {
            Steer = static _ => Vector2.UnitX,
        };
        battle.Enter(MapMode.Endless);
        BartendingFormula seat = Database.Get<BartendingFormulaDatabase>().Values.Find(static drink =>
            drink.AdditionalFeatures.Exists(static entry => entry is HeroBuffStatEntry<StillState>))!;
        FateCardEntryConfig barrel = Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All)
            .First(static card => card.FateCardEntries.Exists(static entry => entry is LockHpEntry));
        battle.Director.Drink(new BartendPossessEffectData { Guid = seat.Guid, isFormula = true });
        battle.Battle.Get<EndlessFate>().TakeCards(battle.Battle, [barrel]);
        Assert.Equal((true, true), HeldAndSafe());
        battle.Play(30);
        Assert.Equal((false, false), HeldAndSafe());
        battle.Director.Night.Diary.SaveBattleSnapshot();
        battle.Leave();
        battle.Resume(battle.Saved!);
        battle.Play(BattleClock.Tick);
        Assert.Equal(battle.Saved!.m_HeroPos, battle.Center.PlayerPos); // or he would take what lies where he began
        battle.Play(2.1f); // his hands have found the keys
        Assert.Equal((false, false), HeldAndSafe());

        (bool, bool) HeldAndSafe() => (battle.World.Has<StillState>(battle.Hero), battle.World.Has<LockHp>(battle.Hero));
    }

    /// <summary>Also when it was written down between two rounds. Nights of older games only know how long they have lasted.</summary>
    [Theory, InlineData(12, 0), InlineData(0, 0), InlineData(12, 1)]
    public void Coins_come_when_they_would_have_come(float roundTime, float coinsIn)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Easy);
        battle.Play(6); // he has arrived
        battle.Leave();
        float interval = battle.MapConfig.GetEnemyGroupConfigAsset(MapMode.Easy)!.CoinPutInterval;
        (battle.Saved!.m_Time, battle.Saved.m_RoundTime, battle.Saved.m_CoinsIn) = (coinsIn > 0 ? interval / 2 : 2 * interval - 1, roundTime, coinsIn);
        battle.Resume(battle.Saved);
        battle.Play(0.5f);
        Assert.Equal(0, battle.World.Query<Coin>().Count);
        battle.Play(0.7f);
        Assert.NotEqual(0, battle.World.Query<Coin>().Count);
    }

    [Fact]
    public void Where_the_air_is_thin_he_goes_on_with_what_he_had()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map.IsPlayerLimit));
        battle.Enter(MapMode.Easy);
        foreach ((float left, float found) in new[] { (30f, 30f), (-5f, 0f) }) // whoever was drowning gets another chance
        {
            battle.World.Put(battle.Hero, new LimitData { Value = left });
            battle.Director.Night.Diary.SaveBattleSnapshot();
            battle.Leave();
            battle.Resume(battle.Saved!);
            Assert.Equal(found, battle.World.Get<LimitData>(battle.Hero).Value);
        }
    }

    /// <summary>Some things count on what was there before them, such as a shotgun that gathers its shots.</summary>
    [Fact]
    public void Whatever_he_has_put_on_his_weapons_is_worth_the_same_after_an_interruption()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map.GetEnemyGroupConfigAsset(MapMode.Endless) != null));
        battle.Enter(MapMode.Endless);
        foreach (WeaponConfig weapon in Database.Get<WeaponDatabase>().Values.Where(weapon =>
            !battle.Gains.WeaponDictionary.Exists(held => held.WeaponConfig == weapon)))
            battle.Gains.GetWeapon(weapon);
        battle.Battle.Frame.SetGroup(BattleFrame.Weapons, enabled: false); // their shots don't matter
        PartType[] colors = [PartType.Red, PartType.Blue, PartType.Green];
        for (int i = 0; i < 20; i++)
        {
            foreach (WeaponDetail weapon in battle.Gains.WeaponDictionary)
            {
                PartBase? next = i < colors.Length ? battle.Gains.DrawBlessing(colors[i])
                    : battle.Gains.GetWeaponParts(weapon, -1).MinBy(part => weapon.WeaponParts.Count(held => held.PartConfig == part)) is { } part
                    ? new WeaponPart(part) : null;
                if (next != null)
                    battle.Gains.AddPartItem(weapon, next);
            }
            battle.Play(0.05f);
            battle.Gains.GetCanEvoWeaponList().ForEach(battle.Gains.EvoWeapon);
            battle.Play(0.05f);
        }
        string[] before = Weapons();
        battle.Director.Night.Diary.SaveBattleSnapshot();
        battle.Leave();
        battle.Resume(battle.Saved!);
        battle.Play(0.1f);
        Assert.Equal(before, Weapons());

        string[] Weapons() => [.. battle.Gains.WeaponDictionary.Select(weapon => $"{weapon.WeaponConfig.Name} {weapon.WeaponEvoType} "
            + string.Join(' ', weapon.GetArguments(battle.World).Select(static number => $"{number.Key} {number.Value:0.##}")))];
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // by a drink, which leaves his hit points alone
    public void A_frenzy_leaves_no_strength_behind(bool isForever)
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Easy);
        battle.Play(5);
        float most = battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value;
        if (isForever)
        {
            battle.Director.Drink(new BartendPossessEffectData
            {
                Guid = Database.Get<BartendingFormulaDatabase>().Values
                    .Find(static drink => drink.AdditionalFeatures.Exists(static entry => entry is FanaticismStatusEntry))!.Guid,
                isFormula = true,
            });
            most = battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value;
        }
        else
            battle.World.Get<FanaticismData>(battle.Hero) = battle.World.Get<FanaticismData>(battle.Hero) with { Value = 1, ComboTimer = 1 };
        battle.Play(0.1f);
        Assert.True(battle.World.Has<FanaticismStatus>(battle.Hero));
        battle.Director.Night.Diary.SaveBattleSnapshot();
        BattleSnapshot saved = battle.Saved!;
        battle.Leave();
        battle.Resume(saved);
        Assert.True(battle.World.Has<FanaticismStatus>(battle.Hero));
        if (!isForever)
        {
            Assert.Equal(1.5f * most, battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue, 0.01f);
            battle.World.Get<FanaticismStatus>(battle.Hero).Timer = 0;
            battle.Play(0.1f);
        }
        HPData life = battle.World.Get<HPData>(battle.Hero);
        Assert.Equal((most, most), (life.Hp.MaxValue.Value, life.Hp.CurrentValue));
    }

    [Fact]
    public void What_was_under_way_goes_on()
    {
        HeroConfig otto = Database.Get<HeroDatabase>().Values
            .Find(static hero => hero.AdditionalFeatures.Exists(static entry => entry is SelfAssemblyStatEntry))!;
        Account.Instance.IsCompleteBeginnerTutorial = true;
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.Find(static map => map.Scene == "garden")!) { HeroConfig = otto };
        battle.Enter(MapMode.Normal);
        battle.Play(12); // a crowd has come
        var shield = new Shield { ShieldCount = 3, ShieldHp = 10, ResetColdDown = 99, ResetTimer = 50, Time = MathUtility.Infinity };
        battle.World.Put(battle.Hero, shield);
        battle.World.Put(battle.Hero, new FormerShields(23));
        battle.World.Put(battle.Hero, new SelfAssemblyState());
        battle.Play(0.1f);
        battle.World.Get<SelfAssemblyState>(battle.Hero).Found = 3;
        battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue = 31;
        battle.World.Get<FanaticismData>(battle.Hero).Value = 0.4f;
        battle.World.Get<Buf<RestoreHpEvent>>(battle.Hero).Add(new(0.1f, RestoreType.Continuous, 30));
        foreach (PropBaseConfig prop in Database.Get<PropsDatabase>().Values)
        {
            if (prop is SentryGunPropConfig or HpRecoveryPropConfig)
                Crates(battle).Use(prop, battle.Center.PlayerPos);
        }
        battle.Director.Night.Pickups.GenerateCdProps();
        Entity glutton = Call<Fuse>(), manor = Call<OnionPrince>(), purse = Call<DropCoinWhenHurt>(y: -30); // gluttons eat
        battle.Play(BattleClock.Tick);
        battle.World.Get<HPData>(purse).Hp.CurrentValue *= 0.6f;
        battle.World.Get<HPData>(glutton).AddHpAddExpandLimit(2 * battle.World.Get<HPData>(glutton).Hp.MaxValue.Value);
        battle.World.Get<OnionPrince>(manor).HalfHpSkill = true;
        battle.Play(0.1f);
        string before = Describe();
        int crowd = battle.Director.EnemyCount;
        battle.Director.SaveMoment();
        saves.BinarySave(BattleSnapshot.FileName, battle.Saved!);
        battle.Leave();
        BattleSnapshot night = saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!;
        string left = Left();
        battle.Resume(night);
        Assert.Equal(crowd, battle.Director.EnemyCount); // the glutton is among them, and eats
        battle.Director.SaveMoment(); // as before a store that opens at once
        Assert.Equal(left, Left());
        battle.World.Put(battle.Hero, shield);
        battle.Play(0.2f);
        Assert.Equal(before, Describe());
        Assert.Equal(2, battle.World.Query<AssemblyPart>().Count);
        Assert.Equal(31, battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue, 2f);

        Entity Call<T>(float y = 30) where T : struct
        {
            Creatures creatures = battle.Director.Night.Creatures;
            Guid kind = creatures.Templates.First(kind => battle.World.Has<T>(kind.Value.Value.Root)).Key;
            return creatures.GenerateEnemy(kind, battle.Center.PlayerPos + new Vector2(0, y), new LockPlayEnemySpawnDir());
        }

        string Left() => $"{night.m_Shields} shields, {string.Join(' ', night.m_GreatCreatures.Select(static great => great.m_Hp.ToString("0.00")).Order())}, "
            + string.Join(' ', night.m_Crowds.Select(static kind => $"{kind.Ones.ToArray().Sum(static one => one.Hp + one.Worth):0.00}").Order());

        string Describe()
        {
            World world = battle.World;
            Entity great = world.Query<Fuse>().First(), house = world.Query<OnionPrince>().First();
            return $"{world.Get<SelfAssemblyState>(battle.Hero).Found} parts, "
                + $"{string.Join(' ', world.Get<Buf<ShieldEvent>>(battle.Hero).Span.ToArray().Select(static layer => layer.Hp))} shields, "
                + $"{world.Get<FanaticismData>(battle.Hero).Value:0.0} of a frenzy, {world.Get<Buf<RestoreHpEvent>>(battle.Hero).Count} healing, "
                + $"a glutton of {world.Get<HPData>(great).Hp.CurrentValue:0}, "
                + $"a manor that has withdrawn: {world.Get<OnionPrince>(house).HalfHpSkill}, "
                + $"a gun for {world.Get<SentryGun>(world.Query<SentryGun>().First()).Timer:0} s, {world.Query<Cd>().Count} record, "
                + $"{world.Query<Coin>().ToList().Sum(coin => world.Get<Coin>(coin).Count)} coins, "
                + $"as fast as {world.Get<SpeedData>(battle.Hero).Value:0.00}";
        }
    }

    /// <summary>Such a group falls with its round, which nobody would do who came back as one of the crowd.</summary>
    [Fact]
    public void Whoever_only_passes_by_is_gone_when_the_night_goes_on()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true;
        MapConfig map = Database.Get<MapDatabase>().Values[0];
        List<EnemyGroupConfig> rounds = map.GetEnemyGroupConfigAsset(MapMode.Easy)!.EnemyGroupConfigs;
        int rain = rounds.FindIndex(static round => round.EnemySubGroupConfigs.Exists(static group => group.DeadInNextGroup));
        var battle = new HeadlessBattle(app.App, map);
        battle.Enter(MapMode.Easy);
        battle.Play(6); // he has arrived
        battle.Leave();
        battle.Saved!.m_EnemyGroupIndex = rain;
        battle.Resume(battle.Saved);
        battle.World.Put(battle.Hero, new LockHp { Time = MathUtility.Infinity });
        battle.Play(rounds[rain].EnemySubGroupConfigs.Find(static group => group.DeadInNextGroup)!.Delay + 6); // and others are still to come
        Assert.True(battle.Director.Night.Creatures.Fighting.ToList().Count(creature => !battle.World.Has<UpdateDir>(creature)) > 20);
        battle.Director.SaveMoment();
        battle.Leave();
        battle.Resume(battle.Saved);
        Assert.DoesNotContain(battle.Director.Night.Creatures.Fighting.ToList(), creature => !battle.World.Has<UpdateDir>(creature));
    }

    static Crates Crates(HeadlessBattle battle) => battle.Battle.Frame.Find<Crates>()!;

    static string Describe(HeadlessBattle battle)
    {
        HPData hp = battle.World.Get<HPData>(battle.Hero);
        NightLedger told = battle.Battle.Frame.Find<NightLedger>()!;
        return $"{battle.Director.Time:0.0} s, luck {battle.World.Get<Player>(battle.Hero).Lucky.Value}, "
            + $"{battle.Battle.Get<StagePets>().StagePetEntities.Count} pets, level {battle.Gains.Level}, {battle.Gains.Exp} of {battle.Gains.TotalExp} and "
            + $"{battle.Gains.Coin} coins, "
            + $"{told.KillEnemyCount} kills of {told.KillEnemyTypeDic.Count} kinds, {told.DeadCount} deaths, "
            + $"{battle.World.Get<MechanicsData>(battle.Hero).TotalReviveCount} lives, {battle.Battle.Frame.Find<DamageSystem>()!.TotalDamage} damage, "
            + $"rules {Filler.Describe(battle.Director.LiquorData)}, a crate in {Crates(battle).Timer:0.0} s, "
            + $"{battle.Battle.Get<EndlessDeals>().Stake} at stake, {battle.Gains.TreasureChestCount} chests, record {battle.Gains.HasCd}, "
            + $"chooses himself: {!battle.Gains.EnableFullLevelUpSmartChoice}, "
            + $"{hp.Hp.CurrentValue:0.0} of {hp.Hp.MaxValue.Value:0.0} and {hp.CurTmpHp:0.0} borrowed: "
            + string.Join("; ", battle.Gains.WeaponDictionary.Select(weapon =>
                $"{weapon.WeaponConfig.Name} {weapon.WeaponEvoType} {battle.World.Get<KillData>(weapon.WeaponEntity).KillCount} kills in "
                + $"{battle.World.Get<WeaponTime>(weapon.WeaponEntity).Timer:0.0} s "
                + string.Join(' ', weapon.WeaponParts.Concat<PartBase>(weapon.BlessParts).Select(static part => part.Name))
                + $" {battle.World.Get<EquipmentData>(weapon.WeaponEntity).ColdDown.Value:0.00}"));
    }

    /// <summary>Players' files have these names: whoever changes one loses what stands under it.</summary>
    const string Fields = """
        m_IsValid m_StartDateTime m_HeroGuid m_HeroSkinGuid m_MapGuid m_MapMode m_IsLeaderBoard m_MapSpeedMode m_ControlAirDrop
        m_DisableDifficult m_EnemyGroupIndex m_AsyncEnemyGroupIndex m_EndlessLoopRound m_TotalEndlessRound m_HeroPos m_BattleWeaponDetails
        m_BattleSnapshotEvents m_BattleTreasureChestDetails m_BattlePropDetails m_ActivityEnemySpawnList m_MaterialDictionary m_CollectionList
        m_EndlessWeaponCount m_StagePets m_Coin m_ActivityCoin m_Level m_Time m_Hp m_MaxHp m_TotalHit m_PetAddLucky m_ReviveCount
        m_TreasureChestCount m_TypeStoreObjectQueue m_SelectTimeLimitedReinforcement m_FanaticismStatusColdDown m_FanaticismStatusTotalTime
        m_RefreshWeaponCount m_LiquorPossessEffectData m_RoundData m_LiquorData m_Chapter m_MapLevel m_Loadout
        m_Number m_IsOver m_Result m_Deeds m_Rules m_RunTimer m_RunLead m_RoundTime m_GreatCreatures m_FelledBosses m_IsChoosing m_Choices
        m_TmpHp m_LostAir m_SpareAir m_Frenzy m_FrenzyHp m_Healing m_Shields m_HeroValues m_PetValues m_Crowds m_AsyncTime
        m_PropsAtWork m_Heals m_Magnets m_Records m_LastChoice m_MagnetRound m_GemWorth m_ThingsOfRound m_Come m_AsyncCome m_CoinsIn
        """;

    /// <summary>What systems leave has no names there, only this order: a new value stands behind all others of its system.</summary>
    const string Values = """
        Crates: List`1 List`1 List`1 Single
        DamageSystem: Single
        GroundLoot: Single Int32 Int32 Single Int32 Int32
        HeroGains: Single Single Int32 List`1 List`1 List`1 Single HashSet`1 Boolean Int32 Int32 HashSet`1 Int32 List`1 List`1 List`1 Single
            Dictionary`2 Guid Single Boolean List`1 Int32 Dictionary`2 Int32 Int32 Int32 Boolean Int32
        NightLedger: Int32 Int32 Dictionary`2
        """;

    [Fact]
    public void A_night_of_another_edition_is_read_but_for_what_only_that_knows()
    {
        Assert.Equal(Fields.Split([' ', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries),
            SavedType.Of(typeof(BattleSnapshot)).Fields.Select(static field => field.Name));
        Assert.Equal([new(new(1, 2), new(3, 4), 5, 6)], new CrowdOfKind { m_Numbers = [1, 2, 3, 4, 5, 6] }.Ones);
        Guid weapon = Guid.NewGuid();
        var night = new BattleSnapshot
        {
            m_IsValid = true, m_HeroPos = new(3, 4), m_LiquorData = { EnemyDropCoin = { WorthRange = new(1, 2) }, GetSameWeapon = true },
            m_BattlePropDetails = [new BattleAirDropDetail { m_EffectData = new(weapon, AirDropFrom.Pet), m_NeedGenerateExtraEnemy = true }],
            m_LiquorPossessEffectData = [new() { LevelDic = { [weapon] = new(3, true) } }],
            m_TypeStoreObjectQueue =
            {
                [typeof(DamageSystem)] = new([7.5f]),
                [typeof(NightLedger)] = new([3, 1, new Dictionary<int, int> { [-1] = 2 }]),
                [typeof(HeroGains)] = new([
                    weapon, true, new List<PartType> { PartType.Blue }, new HashSet<PartType> { PartType.Gold }, new HashSet<Guid> { weapon },
                    new Dictionary<Guid, int> { [weapon] = 5 }, new List<AirDropData> { new(weapon, AirDropFrom.Endless) },
                ]),
            },
        };
        night.AddWeapon(weapon, isDefault: true, 0);
        night.EvoWeapon(0, weapon, WeaponEvoType.Green);
        string all = Filler.Describe(night);
        saves.BinarySave(BattleSnapshot.FileName, night);
        Assert.Equal(all, Filler.Describe(saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value));

        using var payload = new MemoryStream();
        GraphWriter.Write(payload, night);
        string foreign = Encoding.Latin1.GetString(payload.ToArray()).Replace("Assembly-Game", "Assembly-Else")
            .Replace("OuterSystem.DamageSystem", "OuterSystem.DamageStatue").Replace("Vornhald.BattleSnapshotEvoWeapon", "Vornhald.BattleSnapshotEvoUmbrel")
            .Replace("Dictionary`2[[System.Int32", "Dictionary`2[[System.Int16");
        using var stream = new MemoryStream(Encoding.Latin1.GetBytes(foreign));
        BattleSnapshot read = GraphReader.Read<BattleSnapshot>(stream)!;
        Assert.Equal([typeof(NightLedger), typeof(HeroGains)], read.m_TypeStoreObjectQueue.Keys);
        Assert.Equal([3, 1, null!], read.m_TypeStoreObjectQueue[typeof(NightLedger)]);
        Assert.IsType<BattleSnapshotGetWeapon>(Assert.Single(read.m_BattleSnapshotEvents));
        Assert.Equal(night.m_HeroPos, read.m_HeroPos);
    }

    public void Dispose()
    {
        Account.Instance.IsCompleteBeginnerTutorial = false; // other tests share the account
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
