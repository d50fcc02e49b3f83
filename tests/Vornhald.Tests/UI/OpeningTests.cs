using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What opens when in the tavern, and that it stays open.</summary>
public sealed class OpeningTests : IDisposable
{
    const int Most = 2;

    readonly TestApp app = new();
    Account account;

    public OpeningTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

    public void Dispose() => app.Dispose();

    /// <summary>What is new then.</summary>
    string[] After(int nights)
    {
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        return [.. Openings.New.Select(static screen => screen.Name)];
    }

    /// <summary>Whoever finds things early has no more at once than others, and no evening without anything: they only come in another order.</summary>
    [Theory]
    [InlineData(1, 99)]
    [InlineData(99, 99)]
    [InlineData(1, 1)]
    [InlineData(99, 3)]
    [InlineData(5, 2)]
    [InlineData(9, 6)]
    public void Each_night_brings_a_little(int things, int company)
    {
        Assert.Empty(After(0));
        Guid ticket = SupplyBoxes.OnOffer.First(static box => box.BoxTicketSupported).TicketGuid;
        var opened = new List<string>();
        int last = 0;
        for (int night = 1; opened.Count < 19; night++)
        {
            if (night == things)
            {
                account.CdData.AddAllCd();
                account.PropData.AddProp(Database.Get<PropsDatabase>().Values[0].Guid, 1);
                account.CollectionData.AddCollectionData(Database.Get<CollectionDatabase>().Values[0].Guid);
            }
            if (night == company)
                account.HeroData.AddHero(Database.Get<HeroDatabase>().Values[1].Guid);
            if (night == company + 1)
                account.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
            if (night == company + 2)
                account.MaterialPackData.AddMaterial(ticket, 1);
            if (After(night).Contains(nameof(StoreOverSeaUIForm)))
                account.MaterialPackData.AddMaterial(ticket, 1); // he buys the first basket at once
            string[] now = After(night);
            Assert.InRange(now.Length, 1, Most);
            last = night;
            opened.AddRange(now);
        }
        Assert.Equal(opened.Distinct(), opened);
        Assert.InRange(last, 14, ChaoticSpaceUIForm.FirstNight);
        Assert.True(opened.IndexOf(nameof(CollectionUIForm)) < opened.IndexOf(nameof(PassOverSeaUIForm)) == things < 99,
            $"What he has found a use for comes before its turn, and else in it: {string.Join(", ", opened)}");
    }

    /// <summary>Somebody may be through with a list on his first evening, or come back on the fifth day for his second night.</summary>
    [Fact]
    public void No_task_asks_for_what_is_closed()
    {
        NoviceGuidanceTaskData guidance = account.NoviceGuidanceTaskData;
        After(1);
        for (; !guidance.IsCompleteAllTask; guidance.ChangeCurrentTaskMap())
        {
            Assert.All(guidance.NoviceGuidanceTasks, static task => Assert.True(Openings.IsOpen(TaskWay.Of(task.Key)!.Name), task.Key));
            foreach (NoviceGuidanceTaskItemData task in guidance.NoviceGuidanceTasks)
                task.TaskStatus = Vornhald.PlayerData.TaskStatus.Claim;
        }
        account.SignInData.NoviceTaskDay = 7;
        Assert.All(account.NoviceTaskData.TaskItemDatas, static task =>
            Assert.True(TaskWay.Of(task.Key) is not { } way || Openings.IsOpen(way.Name), task.Key));
        while (!Openings.IsOpen<DailyWeeklyOverSeaTaskUIForm>())
            After(HallScene.Nights + 1);
        account.ResetIfDue(TrustedClock.Now);
        Assert.All(account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas, static task =>
            Assert.True(task.Key == "LoginGame" || Openings.IsOpen(TaskWay.Of(task.Key)!.Name), task.Key)); // the hall itself pays the day, and counts it
    }

    /// <summary>A hero who can be hired leads to the shop before it has opened by itself, and the shop sells tickets for crates.</summary>
    [Fact]
    public void One_thing_opens_the_next()
    {
        After(3);
        Assert.False(Openings.IsOpen<StoreOverSeaUIForm>());
        Openings.See(nameof(StoreOverSeaUIForm));
        Assert.True(Openings.IsOpen<StoreOverSeaUIForm>());
        Assert.DoesNotContain(nameof(StoreOverSeaUIForm), After(4));

        Assert.False(Openings.IsOpen<SupplyBoxUIForm>());
        Guid ticket = SupplyBoxes.OnOffer.First(static box => box.BoxTicketSupported).TicketGuid;
        account.MaterialPackData.AddMaterial(ticket, 1); // out of a basket
        Assert.True(Openings.IsOpen<SupplyBoxUIForm>());
    }

    /// <summary>A copy of an account may come from anywhere. What it has forgotten comes back by itself, and is nothing new.</summary>
    [Fact]
    public void Nothing_closes_again()
    {
        Assert.Equal([nameof(RepositoryUIForm), nameof(BartendingUIForm)], After(3));
        After(9);
        account.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
        account.PropData.AddProp(Database.Get<PropsDatabase>().Values[0].Guid, 1);
        Assert.Equal([nameof(SummerDrinkUIForm), nameof(PetUIForm)], After(9));
        After(10);
        account.PropData.UseProp(Database.Get<PropsDatabase>().Values[0].Guid, 1);
        account = account.Copy();
        Account.LoadSave(account);
        Assert.Equal([nameof(AirDropUIForm)], After(10));
        Openings.See(nameof(AirDropUIForm));
        Assert.Empty(After(10));

        account = Account.CreateNew(new Version(1, 0, 0));
        Assert.Empty(After(40));
        Assert.True(Openings.IsOpen<ChaoticSpaceUIForm>());
    }

    /// <summary>Accounts of games that remembered nothing keep what those had open after so many nights.</summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "MailBoxUIForm")]
    [InlineData(2, "StoreOverSeaUIForm MailBoxUIForm NoviceTaskUIForm BartendingUIForm")]
    [InlineData(5, "EventUIForm DailyWeeklyOverSeaTaskUIForm")]
    [InlineData(6, "SupplyBoxUIForm")]
    public void Whoever_was_here_before_loses_nothing(int nights, string open)
    {
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        SaveMigration.Upgrade(account, 23);
        Assert.All(open.Split(' ', StringSplitOptions.RemoveEmptyEntries), static screen => Assert.True(Openings.IsOpen(screen), screen));
        Assert.Equal(nights > 0, Openings.IsOpen<GlobalEnhancementOverSeaUIForm>());
    }
}
