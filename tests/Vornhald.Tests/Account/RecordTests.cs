using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>The rules of the account's records, on the game's own content.</summary>
public sealed class RecordTests
{
    static readonly DateTime noon = new(2026, 12, 23, 12, 0, 0);
    readonly Account account;

    public RecordTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
        account.ResetIfDue(noon);
    }

    [Fact]
    public void A_new_account_has_what_is_free()
    {
        HeroItemData hero = Assert.Single(account.HeroData.HeroItemList);
        Assert.Equal((1, 0, account.CurrentHeroGuid), (hero.HeroLevel, hero.Breakthroughs, hero.Guid));
        Assert.True(account.HeroData.HasSkin(hero.Guid, hero.SkinGuid));
        Assert.All(account.WeaponData.WeaponList, static weapon => Assert.Equal([PartType.Blue, PartType.Green, PartType.Red], weapon.SupportPartType));
        Assert.Equal(MapMode.Easy, Assert.Single(account.MapData.MapItemList).UnlockMode);
        Assert.Equal(4, account.StoreData.DailySpecial.Distinct().Count());
        Assert.Equal(3, account.StatisticsData.GetStatisticsCount(AchievementDataType.Collect, "Bless"));
        Assert.Equal(0, Assert.Single(account.MaterialPackData.MaterialBoxItemDatas).Count);
        AchievementConfig two = Database.Get<AchievementDatabase>().Values.First(static deed => deed.AchievementKey == "Hero");
        Assert.Equal(1, account.AchievementData.ProgressOf(two.Guid));
    }

    [Fact]
    public void Money_is_counted_and_never_leaves_its_limits()
    {
        account.AddCurrency(100, CurrencyType.Cash);
        Assert.Equal((100, 0), (account.Coin.Value, account.GetValueByCurrency(CurrencyType.Cash)));
        Assert.Equal((true, false, false, true), (account.CanAfford(1_000_000_000, CurrencyType.Voucher), account.CanAfford(-1), account.CanAfford(101),
            account.CanAfford(100)));
        account.Afford(-40);
        account.Afford(-1000);
        account.Afford(-7, CurrencyType.Diamond); // eyes are no coins
        Assert.Equal(0, account.Coin.Value);
        Assert.Equal(1040, account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas.Single(static task => task.Key == "SpendMoney").Progress);
        account.AddCurrency(long.MaxValue / 2, CurrencyType.Coin);
        Assert.Equal(9_999_999, account.Coin.Value);
        account.AddCurrency(7, CurrencyType.ProofOfHeroes);
        account.Afford(-5, CurrencyType.ProofOfHeroes);
        Assert.Equal(2, account.GetValueByCurrency(CurrencyType.ProofOfHeroes));
        Assert.False(account.CanAfford(0, CurrencyType.PassTokens)); // no season is on
        Guid prop = Database.Get<PropsDatabase>().Values[0].Guid;
        account.PropData.AddProp(prop, 3);
        account.PropData.AddProp(prop, int.MaxValue);
        Assert.Equal(int.MaxValue, account.PropData.PropDic[prop]);
        account.PropData.AddCarryProp(prop);
        account.PropData.UseProp(prop, int.MaxValue);
        Assert.Empty(account.PropData.CarryPropList); // nobody carries what he hasn't
    }

    /// <summary>A night goes on as it was last saved, and what the player had spent since then isn't spent.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_ticket_that_was_spent_for_nothing_comes_back_as_what_it_was(bool isReborn)
    {
        account.ModifyRebornTick(1);
        account.ModifyRefreshTick(1);
        var night = new BattleSnapshot { m_StartDateTime = noon, m_Number = 3 };
        Assert.Equal((true, false), (account.SpendTicket(night, isReborn), account.SpendTicket(night, isReborn)));
        account.ReturnTickets(night);
        Assert.Equal((1, 1), (account.RebornTicket.Value, account.RefreshTicket.Value));
        account.SpendTicket(night, isReborn);
        night.m_Number++; // saved since then
        account.ReturnTickets(night);
        Assert.Equal(1, account.RebornTicket.Value + account.RefreshTicket.Value);
    }

    /// <summary>Somebody has changed his save by hand, or it is damaged.</summary>
    [Theory]
    [InlineData(500, 0, 100, 5, 500)]
    [InlineData(500, 0, 100, -20, 480)]
    [InlineData(long.MaxValue, 0, 100, 5, long.MaxValue)]
    [InlineData(-50, 0, 100, 7, 0)]
    [InlineData(5, 100, 0, 3, 5)] // there is nothing between such limits
    public void What_lies_beyond_the_limits_of_a_purse_isnt_lost(long value, long least, long most, long change, long left)
    {
        var purse = new LongVariable(value, least, most);
        purse.Modify(change);
        Assert.Equal(left, purse.Value);
    }

    [Fact]
    public void Heroes_climb_to_the_next_breakthrough_and_wait_there()
    {
        HeroItemData hero = account.HeroData.HeroItemList[0];
        HeroDatabase heroes = Database.Get<HeroDatabase>();
        hero.AddHeroExp(heroes.GetLevelConfig(0, 1)!.NeedExp + heroes.GetLevelConfig(0, 2)!.NeedExp + 5);
        Assert.Equal((3, 5), (hero.HeroLevel, hero.HeroExp));
        hero.AddHeroExp(10_000_000);
        Assert.Equal((10, heroes.GetLevelConfig(0, 10)!.NeedExp), (hero.HeroLevel, hero.HeroExp));
        hero.BreakThrough();
        Assert.Equal((1, 1, 0), (hero.Breakthroughs, hero.HeroLevel, hero.HeroExp));
        hero.AddHeroExp(10_000_000);
        Assert.Equal(20, hero.FullLevel);
        Assert.Equal(1, account.NoviceTaskData.TaskItemDatas.Single(static task => task.Key == "UpToLevel5").Progress); // he is one hero, not two

        hero.AddFame(5000);
        Assert.Equal((2, 2900), (hero.Rank, hero.Fame));
        hero.AddFame(3000);
        hero.AddFame(1);
        Assert.Equal((3, 100f), (hero.Rank, hero.RankProgress));

        account.HeroData.RecordHeroExpGained(7500);
        Assert.Equal((500, 0), (account.HeroData.CalculateLimitedExp(1000), account.HeroData.CalculateLimitedExp(-5)));
    }

    [Fact]
    public void A_weapon_keeps_enough_colours_and_parts_to_choose_from()
    {
        WeaponItemData weapon = account.WeaponData.WeaponList.First(static weapon =>
            Database.Get<WeaponDatabase>().Find(weapon.Guid)!.OverseasPartConfigs.Count >= 7);
        Assert.False(weapon.SetSuperWeapon(PartType.Red, enable: false));
        account.WeaponData.AddBless(PartType.Gold);
        Assert.True(weapon.SetSuperWeapon(PartType.Red, enable: false));

        Guid[] parts = [.. Database.Get<WeaponDatabase>().Find(weapon.Guid)!.OverseasPartConfigs.Select(static part => part.Guid).Take(7)];
        ((List<PartItemData>)weapon.PartItemList).Clear();
        foreach (Guid part in parts)
            weapon.SetPartState(part, PartState.Enable);
        Assert.True(weapon.SetPartState(parts[0], PartState.Disable));
        Assert.False(weapon.SetPartState(parts[1], PartState.Disable));
        weapon.SetPartState(Guid.NewGuid(), PartState.Enable);
        Assert.Equal((7, 6), (weapon.PartItemList.Count, weapon.EnablePartCount));
        MapConfig map = Database.Get<MapDatabase>().Values[0];
        Assert.Equal(parts[1..], account.Pack(default, map).Weapons.First(taken => taken.Guid == weapon.Guid).PartsOn);
    }

    [Fact]
    public void Tasks_count_complete_and_can_be_changed()
    {
        Assert.Equal([TaskLevel.Easy, TaskLevel.Medium, TaskLevel.Hard], account.DailyTaskData.PlayerTaskList.Select(static task => task.TaskLevel));
        DailyTaskItemData task = account.DailyTaskData.PlayerTaskList[0];
        DailyTaskItemData other = account.DailyTaskData.RefreshDailyTask(task)!;
        Assert.NotEqual(task.Guid, other.Guid);
        Assert.Equal(2, account.DailyTaskData.RefreshCount);
        account.AddTaskProgress(other.Key, other.Target + 3);
        account.AddTaskProgress(other.Key, 1);
        Assert.Equal((other.Target + 3, DailyTaskStatus.Complete, true), (other.Progress, other.DailyTaskStatus, account.DailyTaskData.NewItem));
        account.DailyTaskData.SetTaskStatus(other.Guid, DailyTaskStatus.Claim);
        Assert.False(account.DailyTaskData.NewItem);

        int[] tiers = [.. new[] { 29, 1, 39, 1, 29, 1 }.Select(energy =>
        {
            account.DailyTaskData.AddTaskEnergy(energy);
            return account.DailyTaskData.WeekRewardLevel;
        })];
        Assert.Equal([0, 1, 1, 2, 2, 3], tiers);

        NoviceGuidanceTaskData guidance = account.NoviceGuidanceTaskData;
        account.AddTaskProgress("Brand", 1); // of the second set, while the first one is shown
        for (int set = 1; set <= 3; set++)
        {
            Assert.Equal((set, false), (guidance.CurrentMapNum, guidance.IsCompleteAllTask));
            if (set == 2)
                Assert.Contains(guidance.NoviceGuidanceTasks, static task => task.TaskStatus == Vornhald.PlayerData.TaskStatus.Complete);
            guidance.ChangeCurrentTaskMap();
            Assert.Equal(set, guidance.CurrentMapNum);
            foreach (NoviceGuidanceTaskItemData done in guidance.NoviceGuidanceTasks)
                done.TaskStatus = Vornhald.PlayerData.TaskStatus.Claim;
            guidance.ChangeCurrentTaskMap();
        }
        Assert.True(guidance.IsCompleteAllTask);
    }

    [Fact]
    public void Achievements_complete_each_other_and_mark_what_is_new()
    {
        AchievementConfig kill = Database.Get<AchievementDatabase>().Values.First(static achievement => achievement.AchievementKey == "Kill");
        account.AddTaskProgress("Kill", kill.AchievementTarget + 1);
        Assert.Equal(AchievementStatus.Complete, account.AchievementData.GetAchievementProgress(kill.Guid));
        Assert.True(account.AchievementData.NewItem);
        Assert.Equal([1, 0, 0, 0, 1], account.AchievementData.GetAchievementNum().Take(5));
        AchievementItemData counter = account.AchievementData.PlayerAchievementDic[AchievementDataType.Collect]
            .First(static entry => Database.Get<AchievementDatabase>().Find(entry.Guid)!.AchievementKey == "GetAchievement");
        Assert.Equal(1, counter.Progress);
        account.AchievementData.SetTaskStatus(kill.Guid, AchievementStatus.Claim);
        Assert.False(account.AchievementData.NewItem);
        Assert.Equal(kill.AchievementTarget + 1, account.StatisticsData.GetStatisticsCount(AchievementDataType.Fight, "Kill"));
        account.AddTaskProgress("Kill", 5, liquorOrNot: true);
        Assert.Equal(kill.AchievementTarget + 1, account.StatisticsData.GetStatisticsCount(AchievementDataType.Fight, "Kill"));
        account.AddTaskProgress("Challenger", 1); // a secret counts only as one, however hard it is
        Assert.Equal([1, 0, 0, 1, 2], account.AchievementData.GetAchievementNum().Take(5));
    }

    [Fact]
    public void A_box_shows_and_gives_only_what_is_in_it()
    {
        MaterialBoxMaterial box = Database.Get<MaterialBaseDatabase>().GetMaterials<MaterialBoxMaterial>()
            .First(static box => box.MaterialRewardCountByWeightList.Exists(static material =>
            material.CountAndWeight.Exists(static entry => entry.Count == 0)));
        Assert.All(box.Draw(50).OfType<MaterialRewardConfig>(), static material => Assert.True(material.Count > 0));
        account.MaterialPackData.AddMaterial(box.Guid, 0);
        Assert.Null(account.MaterialPackData.GetMaterialItemData(box.Guid));
    }

    [Fact]
    public void Boxes_keep_their_promise()
    {
        SupplyBoxDataBase boxes = Database.Get<SupplyBoxDataBase>();
        foreach (SupplyBoxBaseConfig box in boxes.Values)
        {
            for (int turn = 0; turn < 2; turn++)
            {
                for (int draw = 1; draw < box.GetMaxTime(); draw++)
                    Assert.False(account.SupplyBoxData.IsMaxTime(box.Guid), $"{box.Name} at {draw}");
                Assert.True(account.SupplyBoxData.IsMaxTime(box.Guid), $"{box.Name}");
                account.SupplyBoxData.ResetSupplyBoxTimes(box.Guid);
            }
            Assert.Equal(box.GetMaxTime() * 2, account.SupplyBoxData.SupplyBoxDrawCountDic[box.Guid]);
        }
        DateTime start = boxes.RotateTimeSeed;
        Assert.Equal((0, TimeSpan.FromSeconds(1)), (boxes.GetRotateBoxRound(start.AddDays(14).AddSeconds(-1)),
            boxes.GetRotateBoxRemainTime(start.AddDays(14).AddSeconds(-1))));
        Assert.Equal((1, 1, TimeSpan.FromDays(14)), (boxes.GetRotateBoxRound(start.AddDays(14)), boxes.GetRotateBoxIndex(start.AddDays(14)),
            boxes.GetRotateBoxRemainTime(start.AddDays(14))));
        Assert.Equal((0, TimeSpan.FromDays(15)), (boxes.GetRotateBoxRound(start.AddDays(-1)), boxes.GetRotateBoxRemainTime(start.AddDays(-1))));
    }

    [Fact]
    public void Purchases_of_a_turn_outlast_a_wrong_date()
    {
        AccumulatedRechargeData points = account.AccumulatedRechargeData;
        (points.CurrentPoint, Guid taken) = (50, Guid.NewGuid());
        points.RechargeRewards.Add(taken);
        points.Turn(80, 900); // somebody's clock says 2060
        Assert.Equal((0, 0), (points.CurrentPoint, points.RechargeRewards.Count));
        points.Turn(900, 901); // and another one then
        points.Turn(901, 80);
        Assert.Equal((50, taken), (points.CurrentPoint, points.RechargeRewards[0]));
        points.Turn(80, 81);
        Assert.Equal(0, points.CurrentPoint);
    }

    [Fact]
    public void The_bar_sells_so_much_and_no_more()
    {
        SellItemBaseConfig goods = Database.Get<SellItemDatabase>(SellItemDatabase.Limited)!.Values[0];
        Assert.Equal(goods.Guid, goods.Itemguid);
        account.StoreData.PurchaseItem(goods.Itemguid, goods.PurchasesNum - 1);
        account.StoreData.RefreshItems();
        account.AdsData.ExchangeTicketCount = 0;
        account.ResetIfDue(noon.AddDays(1));
        Assert.Equal((1, true, 3, AdsData.MaxExchangeTicketCount), (account.StoreData.GetPurchaseNum(goods.Itemguid),
            account.StoreData.CanPurchase(goods.Itemguid), account.StoreData.RefreshNum, account.AdsData.ExchangeTicketCount));
        account.StoreData.PurchaseItem(goods.Itemguid, 1);
        Assert.False(account.StoreData.CanPurchase(goods.Itemguid));
        Guid surprise = Database.Get<UnknownBoxDatabase>().Values[0].Itemguid;
        for (int i = 0; i < 5; i++)
        {
            Assert.True(account.StoreData.CanPurchase(surprise));
            account.StoreData.PurchaseBox();
        }
        Assert.False(account.StoreData.CanPurchase(surprise));

        account.StoreData.AddBlindBoxTicket(surprise, 3);
        Assert.Equal((7, 10), (account.StoreData.UseBlindBoxTicket(surprise, 10), account.StoreData.UseBlindBoxTicket(Guid.NewGuid(), 10)));
    }

    [Fact]
    public void Improvements_end_at_their_last_level()
    {
        GlobalEnhancementConfig hp = Database.Get<GlobalEnhancementOverSeaDatabase>(GlobalEnhancementOverSeaDatabase.Player)!.Values[0];
        for (int i = 0; i < hp.MaxLevel + 3; i++)
            account.GlobalEnhancementData.UpgradeLevel(hp.Guid);
        Assert.Equal((hp.MaxLevel - 1, hp.MaxLevel - 1), (account.GlobalEnhancementData.GetLevel(hp.Guid), account.GlobalEnhancementLevel));
        // Whoever climbed them when there were more, and smaller ones, stands at the top.
        account.GlobalEnhancementData.GlobalEnhancementDic[GlobalEnhancementType.PlayerEnhancementType][hp.Guid] = hp.MaxLevel + 2;
        account.AddCoin(hp.CoinCost);
        Assert.Equal((hp.MaxLevel - 1, hp.MaxLevel - 1), (account.GlobalEnhancementData.GetLevel(hp.Guid), account.GlobalEnhancementLevel));
        Assert.DoesNotContain(hp, GlobalEnhancementData.Affordable);
    }

    /// <summary>A battle asks nothing else what he owns, so whatever is mixed up here was bought in vain.</summary>
    [Fact]
    public void What_he_has_improved_comes_along_at_night()
    {
        account.GlobalEnhancementData.AddReviveCount(3);
        account.PropData.CdLevelUp();
        Guid[] pets = [.. Database.Get<PetsDatabase>().Values.Take(2).Select(static pet => pet.Guid)];
        foreach (Guid pet in pets)
            account.PetData.AddPet(pet);
        account.PetData.RemoveCarryPet(pets[0]);
        Loadout night = account.Pack(account.CurrentHeroGuid, Database.Get<MapDatabase>().Values[0]);
        Assert.Equal((3, 2, 1), (night.ExtraLives, night.CrateColdLevel, night.CrateDistanceLevel));
        Assert.Equal(pets[1], Assert.Single(night.Pets, static pet => pet.IsCarried).Guid);
    }

    [Fact]
    public void Records_of_music_come_in_pieces()
    {
        FragmentCdConfig record = Database.Get<CDDatabase>().Values.OfType<FragmentCdConfig>().First();
        int pieces = 0;
        for (int i = 0; i < 400 && !account.CdData.OwnedList.Contains(record.Guid); i++)
            pieces += account.CdData.VictoryAddCd(record.MapList[0]) == record ? 1 : 0;
        Assert.Equal(record.Target, pieces);
        Assert.Contains(record.Guid, account.CdData.OwnedList);
        Assert.Empty(account.CdData.FragmentDic);
        Assert.True(account.CdData.NeedPickUp(record.MapList[0]));
        account.CdData.AddPickUpCd(record.MapList[0]);
        Assert.False(account.CdData.NeedPickUp(record.MapList[0]));
        account.CdData.SetPlayCd(Guid.NewGuid()); // an update has taken it away
        account.AddFromContent();
        Assert.Contains(account.CdData.NowPlayCd, account.CdData.OwnedList);
    }

    [Fact]
    public void Each_victory_opens_the_next_mode()
    {
        MapItemData map = account.MapData.MapItemList[0];
        map.Win(MapMode.Easy);
        Assert.Equal((MapMode.Easy | MapMode.Normal, Vornhald.PlayerData.TaskStatus.Complete), (map.UnlockMode, map.FirstRewards[MapMode.Easy]));
        map.Win(MapMode.Normal);
        map.Win(MapMode.Nightmare);
        Assert.Equal((true, true, true), (account.IsPassTheFirstLevel, account.UnlockChaoticSpace, map.UnlockMode.HasFlag(MapMode.Endless)));
    }
}
