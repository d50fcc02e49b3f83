using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.PlayerData;
using Vornhald.Services.Local;

namespace Tests.Config;

public sealed class RewardKindsTests
{
    readonly Account account;

    public RewardKindsTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

    static Guid First<TDatabase>(Func<BaseSerializedConfig, bool>? which = null) where TDatabase : class, IDatabase =>
        Database.Get<TDatabase>().All.First(which ?? (static _ => true)).Guid;

    static readonly Guid thing = Guid.NewGuid();

    /// <summary>Each kind: what the account has of it, by how much that grows, its count before and after doubling, and whether counts add up.</summary>
    (RewardBaseConfig Reward, Func<long> Has, int Gives, int Count, int Doubled, bool AddsUp)[] Kinds()
    {
        Guid weapon = Database.Get<WeaponDatabase>().Values.First(static config => config.LockStateConfig is NoNeedUnlockConfig
            && config.OverseasPartConfigs.Count > 0).Guid;
        PartConfig part = Database.Get<WeaponDatabase>().Find(weapon)!.OverseasPartConfigs[0];
        WeaponItemData owned = account.WeaponData.GetWeaponItemData(weapon)!;
        ((List<PartItemData>)owned.PartItemList).RemoveAll(other => other.Guid == part.Guid);
        Guid hero = account.HeroData.HeroItemList[0].Guid, material = First<MaterialBaseDatabase>(), map = First<MapDatabase>();
        account.ActivityData.AddNewActivity(new StoreActivityItemData("lanterns", thing, default, DateTime.MaxValue));
        long HasPart() => owned.PartItemList.Count(static has => has.PartState == PartState.Enable);
        return
        [
            (new CoinRewardConfig(25), () => account.Coin.Value, 25, 25, 50, true),
            (new DiamondRewardConfig { DiamondNum = 3 }, () => account.Diamond.Value, 3, 3, 3, true),
            (new BindDiamondRewardConfig { BindDiamondNum = 3 }, () => account.BindDiamond.Value, 3, 3, 6, true),
            (new RebornTicketRewardConfig { Count = 2 }, () => account.RebornTicket.Value, 2, 2, 4, true),
            (new RefreshTicketRewardConfig { Count = 2 }, () => account.RefreshTicket.Value, 2, 2, 4, true),
            (new DoubleCoinTicketRewardConfig { Count = 2 }, () => account.DoubleCoinTicket.Value, 2, 2, 2, true),
            (new MaterialRewardConfig(material, 4), () => account.MaterialPackData.GetMaterialCount(material), 4, 4, 8, true),
            (new LiquorMaterialRewardConfig { MaterialGuid = material, Count = 4 }, () => account.MaterialPackData.GetMaterialCount(material), 4, 4, 8, true),
            (new PetExpItemRewardConfig { PetExpGuid = material, Count = 4 }, () => account.MaterialPackData.GetMaterialCount(material), 4, 4, 8, true),
            (new PropRewardConfig(thing, 4), () => account.PropData.PropDic.GetValueOrDefault(thing), 4, 4, 8, true),
            (new OrnamentRewardConfig(First<OrnamentDatabase>()), () => account.OrnamentData.OrnamentItemList.Count, 1, 0, 0, false),
            (new PickUpRewardConfig { CDGuid = First<CDDatabase>(static record => record is PickUpCdConfig) }, () => account.CdData.OwnedList.Count, 1, 0, 0,
                false),
            (new HeroRewardConfig { HeroGuid = First<HeroDatabase>(other => account.HeroData.HeroItemList.All(known => known.Guid != other.Guid)) },
                () => account.HeroData.HeroItemList.Count, 1, 0, 0, false),
            (new HeroSkinRewardConfig(hero, thing), () => account.HeroData.HasSkin(hero, thing) ? 1 : 0, 1, 0, 0, false),
            (new HeroExpRewardConfig { HeroGuid = hero, Exp = 100 }, () => account.HeroData.GetHeroItemData(hero)!.Fame, 100, 100, 100, true),
            (new PetRewardConfig { PetGuid = First<PetsDatabase>(other => account.PetData.PetItemList.All(known => known.Guid != other.Guid)) },
                () => account.PetData.PetItemList.Count, 1, 0, 0, false),
            (new WeaponRewardConfig { WeaponGuid = First<WeaponDatabase>(other => account.WeaponData.WeaponList.All(known => known.Guid != other.Guid)) },
                () => account.WeaponData.WeaponList.Count, 1, 0, 0, false),
            (new BlessRewardConfig { RewardType = PartType.Gold }, () => account.WeaponData.BlessList.Count, 1, 0, 0, false),
            (new SuperWeaponRewardBaseConfig { WeaponGuid = weapon, BlessType = PartType.Purple }, () => owned.SuperWeaponDic.Count, 1, 0, 0, false),
            (new MapRewardConfig { MapGuid = map, MapMode = MapMode.Nightmare },
                () => account.MapData.GetMapItemData(map)!.UnlockMode == (MapMode.Easy | MapMode.Nightmare) ? 1 : 0, 1, 0, 0, false),
            (new CollectionRewardConfig { CollectionGuid = First<CollectionDatabase>() }, () => account.CollectionData.GetCollectionsCount(), 1, 0, 0, false),
            (new BlindBoxTicketRewardConfig { BlindBoxGuid = thing, Count = 3 }, () => account.StoreData.BlindBoxTicketDic.GetValueOrDefault(thing), 3, 3, 6,
                false),
            (new ReviveRewardConfig { Value = 2 }, () => account.GlobalEnhancementData.ReviveCount, 2, 0, 0, false),
            (new FormulaRewardConfig { FormulaConfig = First<BartendingFormulaDatabase>() }, () => account.BartendingData.BartendingFormulaItemDatas.Count, 1,
                0, 0, false),
            // No festival of this kind is configured, so its videos allow no coins.
            (new ActivityLimitMaterialRewardConfig { Key = "lanterns", Count = 5 },
                () => ((StoreActivityItemData)account.ActivityData.FindActivityItemData("lanterns")!).CoinCount, 0, 5, 10, true),
            (new PlayerCardRewardConfig { CardGuid = Database.Get<PlayerCardDatabase>().Values[^1].Guid },
                () => account.LeaderBoardData.PlayerCardDataList.Count, 1, 0, 0, false),
            (new MedalRewardConfig { MedalGuid = First<MedalDatabase>() }, () => account.LeaderBoardData.MedalDataList.Count, 1, 0, 0, false),
            (new UnKnowBoxRewardConfig(), static () => 0, 0, 0, 0, false),
            (new OverseasPartRewardConfig(weapon, part.Guid), HasPart, 1, 1, 1, false),
            (new PartRewardConfig { WeaponGuid = weapon, PartGuid = part.Guid, OverseaPartGuid = part.Guid }, HasPart, 0, 0, 0, false), // it has come before
            (new RandomMaterialRewardConfig { RandomRarity = PropRarity.White, Count = 2 }, static () => 0, 0, 2, 4, true),
            (new RandomPropRewardConfig { RandomRarity = PropRarity.White, Count = 2 }, static () => 0, 0, 2, 4, true),
            (new RandomOrnamentRewardConfig { OrnamentRarity = OrnamentConfig.OrnamentRarity.Gold }, static () => 0, 0, 0, 0, false),
            (new RandomOverseasPartRewardConfig { WeaponGuids = [weapon], Count = 2 }, static () => 0, 0, 2, 2, false),
        ];
    }

    [Fact]
    public void Every_kind_gives_counts_doubles_and_tells_what_it_is()
    {
        var texts = new TextTables(Path.Combine(AppContext.BaseDirectory, "content"), NullLogger.Instance);
        var kinds = Kinds();
        Type[] all = [.. GameContent.Types.Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(RewardBaseConfig)))];
        Assert.Equal(all.Select(static type => type.Name).Order(), kinds.Select(static kind => kind.Reward.GetType().Name).Order());
        foreach (var (reward, has, gives, count, doubled, addsUp) in kinds)
        {
            string name = reward.GetType().Name;
            long before = has();
            reward.GetReward();
            Assert.True(has() - before == gives, $"{name} gave {has() - before}");
            Assert.True(reward.GetCount() == count && reward.CanAccumulate() == addsUp, $"{name} counts {reward.GetCount()}");
            reward.Double();
            Assert.True(reward.GetCount() == doubled, $"{name} doubled is {reward.GetCount()}");
            LocalizedString text = reward.GetItemName();
            Assert.True(text.IsEmpty || texts.Has(text.Table, text.Key), $"{name} has no text {text}");
            Assert.NotEqual("", reward.GetRewardKey());
        }
    }

    [Fact]
    public void What_is_left_to_chance_is_drawn_and_what_is_owned_is_exchanged()
    {
        OrnamentDatabase ornaments = Database.Get<OrnamentDatabase>();
        for (int i = 0; i < 20; i++)
        {
            var drawn = (OrnamentRewardConfig)Payout.ToFixed(new RandomOrnamentRewardConfig { OrnamentRarity = OrnamentConfig.OrnamentRarity.Purple })!;
            Assert.Equal(OrnamentConfig.OrnamentRarity.Purple, ornaments.Find(drawn.Guid)!.Rarity);
        }
        Assert.IsType<CoinRewardConfig>(Payout.ToFixedList([new UnKnowBoxRewardConfig(), new CoinRewardConfig(1)])[1]);

        Guid hero = account.HeroData.HeroItemList[0].Guid;
        List<RewardBaseConfig> given = Payout.Give([new HeroRewardConfig { HeroGuid = hero }, new HeroRewardConfig { HeroGuid = thing }]);
        Assert.IsType<MaterialRewardConfig>(given[0]);
        Assert.IsType<HeroRewardConfig>(given[1]);
        Payout.Give(Enumerable.Repeat(new HeroRewardConfig { HeroGuid = hero }, 20));
        HeroConfig config = Database.Get<HeroDatabase>().Find(hero)!;
        Assert.Equal(config.OverseasHeroProficiencyConfigList.Count, // a lesson for each talent, and then something else
            account.MaterialPackData.GetMaterialCount(config.HeroProficiencyUpgradeMaterial));
    }

    [Fact]
    public void Of_parts_of_which_only_one_may_be_on_the_one_that_was_there_stays()
    {
        WeaponConfig cat = Database.Get<WeaponDatabase>().Values.First(static weapon => weapon.OverseasPartConfigs.Count(static part => part.IsUnique) > 1);
        PartConfig[] only = [.. cat.OverseasPartConfigs.Where(static part => part.IsUnique)];
        account.WeaponData.AddWeapon(cat.Guid);
        WeaponItemData weapon = account.WeaponData.GetWeaponItemData(cat.Guid)!;
        Assert.Equal(only[0], weapon.Unique);
        Payout.Give([new OverseasPartRewardConfig(cat.Guid, only[1].Guid)]);
        Assert.Equal(PartState.Disable, weapon.PartItemList.Single(part => part.Guid == only[1].Guid).PartState);
    }

    /// <summary>Nobody who earns 6,000 coins a night gets 300 of them for a day's work.</summary>
    [Fact]
    public void Gifts_that_come_again_grow_with_the_player_and_purchases_do_not()
    {
        CoinRewardConfig gift = new(300) { Grows = true }, bought = new(300);
        Assert.Equal((300, 300), (gift.GetCount(), bought.GetCount()));
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 100);
        Assert.InRange(gift.GetCount(), 600, 1500);
        int all = 2 * gift.GetCount() + bought.GetCount();
        long before = account.Coin.Value;
        Assert.Equal(all, Payout.Gather(Payout.Give([gift, bought, gift])).Single().GetCount());
        Assert.Equal(before + all, account.Coin.Value);

        RewardBaseConfig?[] again =
        [
            .. Database.Get<MonthlySignInDataBase>().Values.SelectMany(static day => day.MonthlySigninReward),
            .. Database.Get<ActivityDatabase>().Values.SelectMany(static festival => festival.ContentConfigs).OfType<PassOverSeaReward>()
                .SelectMany(static season => season.RewardItems).SelectMany(static row => new[] { row.FreeReward, row.PaidReward }),
            .. Database.Get<DailyTaskDatabase>().Values.SelectMany(static task => task.RewardList),
            .. Database.Get<DailyTaskOverSeaDataBase>().DailyTaskOverSeaEnergyRewards.Select(static row => row.Reward),
            .. Database.Get<WeeklyTaskOverseaDataBase>().Values.Select(static task => task.Reward),
            .. Database.Get<DailyTaskRewardDatabase>().Values.SelectMany(static chest => chest.RewardList).SelectMany(static step => step),
            .. Database.Get<WatchCalendar>().Rewards.Concat(Database.Get<WatchCalendar>().EndlessRewards).SelectMany(static place => place.Rewards),
        ];
        Assert.NotEmpty(again.OfType<CoinRewardConfig>());
        Assert.All(again.OfType<CoinRewardConfig>(), static coins => Assert.True(coins.Grows, $"{coins.RewardCoin} coins"));
    }
}
