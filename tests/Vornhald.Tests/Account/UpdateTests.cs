using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>What updates bring to those who were here before.</summary>
public sealed class UpdateTests : IDisposable
{
    readonly TestApp app = new();

    public UpdateTests() => Content.Load<HeroDatabase>();

    public void Dispose()
    {
        SaveMigration.Thanks.Clear();
        app.Dispose();
    }

    /// <summary>An account from before there was any of this content gets all of it, once.</summary>
    [Fact]
    public void The_login_tops_up_whatever_content_has_for_everybody()
    {
        Account fresh = Account.CreateNew(new Version(1, 0, 0));
        int[] expected = Owned(fresh);
        Assert.DoesNotContain(0, expected);
        var old = new Account();
        Account.LoadSave(old);
        old.AddFromContent();
        Assert.Equal(expected, Owned(old));
        old.AddFromContent();
        Assert.Equal(expected, Owned(old));

        static int[] Owned(Account account) =>
        [
            account.HeroData.HeroItemList.Count, account.WeaponData.WeaponList.Count, account.WeaponData.GetPartCount(), account.CdData.OwnedList.Count,
            account.MapData.MapItemList.Count, account.MaterialPackData.MaterialBoxItemDatas.Count, account.StoryData.StoryList.Count,
            account.DialogData.NpcDialogDic.Count, account.NoviceTaskData.TaskItemDatas.Count, account.NoviceGuidanceTaskData.NoviceGuidanceTasks.Count,
            account.AchievementData.PlayerAchievementDic.Values.Sum(static kind => kind.Count),
            account.StatisticsData.StatisticsDic.Values.Sum(static kind => kind.Count),
        ];
    }

    [Fact]
    public void Who_had_won_a_place_gets_the_way_and_the_boxes_that_it_opens_since_an_update()
    {
        Account account = Account.CreateNew(new Version(1, 0, 0));
        MapItemData quay = account.MapData.MapItemList[0];
        var garden = (MapRewardConfig)Database.Get<MapDatabase>().Find(quay.Guid)!.CompletionReward[MapMode.Easy];
        account.AddFromContent();
        Assert.Null(account.MapData.GetMapItemData(garden.MapGuid));
        quay.Win(MapMode.Easy);
        quay.FirstRewards[MapMode.Easy] = Vornhald.PlayerData.TaskStatus.Claim;
        account.AddFromContent();
        Assert.NotNull(account.MapData.GetMapItemData(garden.MapGuid));

        MapConfig further = Database.Get<MapDatabase>().Values.First(static map => map.LockStateConfig is VictoryUnlockStateConfig);
        var way = (VictoryUnlockStateConfig)further.LockStateConfig!;
        account.MapData.AddMap(way.Map.Value!.Guid);
        account.AddFromContent();
        Assert.Null(account.MapData.GetMapItemData(further.Guid));
        account.MapData.GetMapItemData(way.Map.Value.Guid)!.Win(way.MapMode);
        account.AddFromContent();
        Assert.NotNull(account.MapData.GetMapItemData(further.Guid));
    }

    /// <summary>Levels took up to 65,000 experience once.</summary>
    [Fact]
    public void Whoever_had_learned_more_than_a_level_takes_now_climbs_at_his_next_login()
    {
        Account account = Account.CreateNew(new Version(1, 0, 0));
        HeroDatabase heroes = Database.Get<HeroDatabase>();
        HeroItemData hero = account.HeroData.HeroItemList[0];
        (OverseasHeroLevelConfig first, OverseasHeroLevelConfig second) = (heroes.OverseasHeroLevelConfigList[0], heroes.OverseasHeroLevelConfigList[1]);
        (int now, first.NeedExp) = (first.NeedExp, 1000);
        hero.AddHeroExp(now + second.NeedExp + 5);
        Assert.Equal(1, hero.HeroLevel);
        first.NeedExp = now;
        account.AddFromContent();
        Assert.Equal((3, 5), (hero.HeroLevel, hero.HeroExp));
        account.AddFromContent();
        Assert.Equal((3, 5), (hero.HeroLevel, hero.HeroExp));
    }

    [Theory]
    [InlineData(15, 0)]
    [InlineData(40, 5000)]
    [InlineData(45, 10_000)]
    public void An_account_of_the_first_edition_keeps_what_it_had(int formerMaterial, long exchanged)
    {
        Account account = Account.CreateNew(new Version(1, 0, 0));
        HeroItemData hero = account.HeroData.HeroItemList[0];
        Guid apples = Guid.NewGuid();
        account.BartendingData.BartendingMaterialItemDatas.Add(apples, 3);
        account.PetData.PetExpItemDic.Add(new Guid("b0ca4879-d9b9-4d36-b31e-89e70989a896"), formerMaterial);
        account.MapData.MapItemList[0].UnlockMapMode(MapMode.Normal);
        Account.UpgradeAccountDataLogic(account, 10); // the purses and the materials of then
        Assert.Equal((exchanged, 3), (account.Coin.Value, account.MaterialPackData.GetMaterialCount(apples)));
        Assert.Single(SaveMigration.Thanks);

        Account.UpgradeAccountDataLogic(account, 0);
        account.AddFromContent();
        Assert.Equal((exchanged + 5000, 1, 5), (account.Coin.Value, account.RebornTicket.Value, account.RefreshTicket.Value));
        Assert.True(account.HeroData.HasSkin(hero.Guid, hero.SkinGuid));
        Assert.NotEmpty(account.StoryData.StoryList);
        Assert.DoesNotContain(app.Logged, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }
}
