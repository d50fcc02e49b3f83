using Vornhald.PlayerData;

namespace Tests.Accounts;

public sealed class SaveTests : IDisposable
{
    readonly TestApp app = new();
    readonly SaveComponent saves;

    public SaveTests()
    {
        Database.LoadDatabase(Path.Combine(AppContext.BaseDirectory, "content"));
        saves = new SaveComponent(app.Folder);
    }

    public void Dispose() => app.Dispose();

    static Account Rich()
    {
        var account = new Account { UserId = "小明", CreateAccountVersion = new Version(1, 2, 3), LastSaveTime = new DateTime(2026, 12, 23, 4, 5, 6, DateTimeKind.Utc) };
        account.Coin.Modify(1234);
        Guid hero = Guid.NewGuid(), map = Guid.NewGuid();
        account.HeroData.AddHero(hero).HeroLevel = 7;
        account.WeaponData.AddWeapon(hero);
        account.MapData.AddMap(map);
        account.MapData.GetMapItemData(map)!.Win(MapMode.Nightmare);
        account.MaterialPackData.AddMaterial(hero, 5);
        account.AllowTrialHeroHashSet.Add(map);
        account.StatisticsData.AddProgress("Kill", 99, false);
        account.MailData.GotRewardIds.Add(3_000_000_000);
        return account;
    }

    /// <summary>Everything that is saved, as text.</summary>
    static string Describe(object? value, int depth = 0) => value switch
    {
        null => "-",
        string or Guid or DateTime or Version => $"{value}",
        System.Collections.IDictionary map => "{" + string.Join(",", map.Keys.Cast<object>().Select(key => $"{key}:{Describe(map[key], depth + 1)}")) + "}",
        System.Collections.IEnumerable list => "[" + string.Join(",", list.Cast<object>().Select(item => Describe(item, depth + 1))) + "]",
        _ when value.GetType().IsPrimitive || value.GetType().IsEnum => $"{value}",
        _ => value.GetType().Name + "(" + string.Join(",", SavedType.Of(value.GetType()).Fields
            .Select(field => $"{field.Name}={Describe(field.GetValue(value), depth + 1)}")) + ")",
    };

    [Fact]
    public void An_account_comes_back_as_it_was()
    {
        Account account = Rich();
        saves.BinarySave("Account", account);
        LoadResult<Account> loaded = saves.BinaryLoad<Account>("Account");
        Assert.Equal((LoadState.Loaded, SaveComponent.SubVersion), (loaded.State, loaded.SubVersion));
        Assert.Equal(Describe(account), Describe(loaded.Value));
        saves.BinarySave("Account", loaded.Value!);
        Assert.Equal(Describe(account), Describe(saves.BinaryLoad<Account>("Account").Value));
    }

    [Fact]
    public void Damaged_files_are_told_kept_and_have_a_backup()
    {
        Assert.Equal(LoadState.Missing, saves.BinaryLoad<Account>("Account").State);
        saves.BinarySave("Account", Rich());
        string file = Path.Combine(saves.DirPath, "Account");
        byte[] good = File.ReadAllBytes(file);
        saves.BinarySave("Account", Rich());
        var random = new Random(3);
        for (int i = 0; i < 150; i++)
        {
            byte[] bad = i < 100 ? good[..(good.Length * i / 100)] : (byte[])good.Clone();
            if (i >= 100)
                bad[random.Next(16, bad.Length)] ^= (byte)(1 << random.Next(8));
            File.WriteAllBytes(file, bad);
            LoadResult<Account> result = saves.BinaryLoad<Account>("Account");
            Assert.True(result.State == LoadState.Unreadable && result.Cause != "" || i >= 100, $"cut at {i} %");
        }
        Assert.NotEmpty(Directory.GetFiles(saves.DirPath, "Account.damaged-*"));
        Assert.Equal(LoadState.Loaded, saves.LoadBackup<Account>("Account").State);
    }

    [Fact]
    public void Nothing_is_made_that_only_the_file_knows()
    {
        // A root of another class, as a hostile or foreign file has it.
        saves.BinarySave("Account", new AdsData());
        Assert.Equal(LoadState.Unreadable, saves.BinaryLoad<Account>("Account").State);
        byte[] lengthOfTenGigabytes = [.. new byte[12], 0xFF, 0xFF, 0xFF, 0x7F, .. new byte[100]];
        File.WriteAllBytes(Path.Combine(saves.DirPath, "Account"), lengthOfTenGigabytes);
        Assert.Equal(LoadState.Unreadable, saves.BinaryLoad<Account>("Account").State);
        Assert.Throws<ArgumentException>(() => saves.BinaryLoad<Account>("../Account"));
    }
}
