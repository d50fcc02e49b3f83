using System.Security.Cryptography;
using Tests.UI;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.Accounts;

/// <summary>What lies in several files: the game is killed after each write to any of them, and started again from just those.</summary>
public sealed class StartAgainTests
{
    const string Seen = "Agreement";

    /// <summary>The private folder as each write has left it.</summary>
    static List<Dictionary<string, byte[]>> Watch(GameDriver game)
    {
        List<Dictionary<string, byte[]>> states = [Read()];
        game.Written += _ => states.Add(Read());
        return states;

        Dictionary<string, byte[]> Read() => Directory.GetFiles(game.PrivateFolder, "*", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(game.PrivateFolder, file), File.ReadAllBytes);
    }

    static void Restart(Dictionary<string, byte[]> files, Action<GameDriver> look)
    {
        string folder = Directory.CreateTempSubdirectory("killed-").FullName;
        foreach ((string name, byte[] content) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, name))!);
            File.WriteAllBytes(Path.Combine(folder, name), content);
        }
        using (var game = new GameDriver(270, 480, privateFolder: folder) { Haste = 8 })
            look(game);
        Directory.Delete(folder, recursive: true);
    }

    static long Worth => Account.Instance.Coin.Value + Account.Instance.Diamond.Value + Account.Instance.BindDiamond.Value
        + Account.Instance.MaterialPackData.Materials.Values.Sum(static thing => (long)thing.Count);

    /// <summary>Comes in as the player does each evening.</summary>
    static void Enter(GameDriver game)
    {
        game.Finish(game.Game.LoadResource(null));
        Account.LoadSave(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value);
        game.Game.Login.OnLoginIn();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
    }

    static void ReadLetters(GameDriver game) => game.Open<MailBoxUIForm>();

    static void SayWord(GameDriver game)
    {
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        game.Open<CdkeyUIForm>();
        game.Type("dry socks");
        game.Press("CdkeyUIForm/Confirm");
        game.Pass(1);
    }

    static void Buy(GameDriver game, string storeId)
    {
        Task buying = game.Game.Purchases!.Buy(storeId);
        game.Press("ButtonGroup/Button");
        game.Finish(buying);
        game.Pass(1);
    }

    /// <summary>An envelope of a festival that is over.</summary>
    static BaseActivityItemData LeftEnvelope()
    {
        DateTime start = TrustedClock.Now.AddDays(-9);
        BaseActivityItemData festival = Database.Get<ActivityDatabase>().Values.OfType<SpringRedPacket>().First().CreateAccountData("left", start,
            start.AddDays(7))!;
        festival.ResetData(start.AddDays(1));
        festival.Enable = false;
        return festival;
    }

    public static TheoryData<string> Gifts => ["letters", "a word", "days", "a purchase", "the second column"];

    [Theory]
    [MemberData(nameof(Gifts))]
    public void Whoever_starts_again_has_it_once(string what)
    {
        Action<GameDriver> take = what switch
        {
            "letters" => ReadLetters,
            "a word" => SayWord,
            "a purchase" => static game => Buy(game, StoreGoods.Products.First(static goods => goods is StoreItemOverSeaCurrencyConfig).StoreId),
            "the second column" => static game => Buy(game, Database.Get<DaysSignInOverSeaDatabase>().StoreId),
            _ => static game => game.Pass(1), // they come by themselves
        };
        bool isPaid = what is "a purchase" or "the second column";
        var first = new GameDriver(270, 480) { Haste = 8 };
        Account account = first.NewPlayer();
        account.AddCoin(50_000);
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        (account.SignInData.CurSignNum, account.SignInData.CanSignIn, account.SignInData.CanMonthlySignIn) = (2, what == "days", what == "days");
        if (what == "days")
            account.ActivityData.AddNewActivity(LeftEnvelope());
        ClientMailData letters = first.Game.AccountServices.Mailbox.Mails(account.UserId);
        const string Gift = """[{ "$type": "CoinRewardConfig", "RewardCoin": 700 }]""";
        letters.UpdateReceiveMails([new MailInfo { Id = 1, InvalidTime = 4_000_000_000, ExtraInfo = Gift }]);
        first.Game.AccountServices.Mailbox.Save(letters);
        first.Game.SaveAccount();
        long before = Worth;
        List<Dictionary<string, byte[]>> states = Watch(first);
        Enter(first);
        if (isPaid)
            before = Worth;
        take(first);
        long after = Worth;
        Assert.NotEqual(before, after);
        first.ExpectNoErrors();
        first.Dispose();
        var faults = new List<string>();
        foreach ((int write, Dictionary<string, byte[]> files) in states.Index())
        {
            Restart(files, next =>
            {
                Enter(next);
                if (isPaid)
                    AccumulatedRechargeUIForm.Take(); // thanks for it wait in the shop
                else
                    take(next);
                if (Worth != after && !(isPaid && Worth == before))
                    faults.Add($"Killed after write {write}, he has {Worth - before} more instead of {after - before}.");
                faults.AddRange(next.Errors);
            });
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Either his own progress with the night in which it was, or the copy without.</summary>
    [Fact]
    public void Nobody_has_a_copy_and_the_night_that_it_has_replaced()
    {
        var game = new GameDriver(270, 480) { Haste = 8 };
        Account account = game.OldPlayer();
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        game.Game.Preferences.Set(Seen, 1);
        account.AddCoin(7000);
        Assert.True(game.Finish(game.Game.Copies.UploadSave()));
        Assert.False(game.Finish(game.Game.Copies.IsCopyElsewhere()));
        account.AddCoin(-5000);
        game.Game.SaveAccount();
        game.Game.Save.BinarySave(BattleSnapshot.FileName, ComeBackTests.Night());
        List<Dictionary<string, byte[]>> states = Watch(game);
        game.Finish(game.Game.Copies.UseCopy());
        game.Dispose();
        var seen = new HashSet<(bool, bool)>();
        foreach (Dictionary<string, byte[]> files in states.DistinctBy(static files => string.Concat(files
            .Where(static file => Path.GetFileName(file.Key) is GameHost.AccountFile or BattleSnapshot.FileName or "settings.json")
            .OrderBy(static file => file.Key, StringComparer.Ordinal).Select(static file => Convert.ToHexString(SHA256.HashData(file.Value))))))
        {
            Restart(files, next =>
            {
                next.Game.Start();
                next.Press("StartGame");
                next.WaitFor("the night or the hall", () => next.Forms.Has<ComeBackUIForm>() || next.Forms.Has<HallUIForm>());
                seen.Add((Account.Instance.Coin.Value >= 7000, next.Forms.Has<ComeBackUIForm>()));
                next.ExpectNoErrors();
            });
        }
        Assert.Equal([(false, true), (true, false)], seen.Order());
    }
}
