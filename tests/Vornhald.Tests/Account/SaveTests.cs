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

    [Fact]
    public void An_account_with_every_field_filled_comes_back_as_it_was()
    {
        Account account = Filler.FullAccount();
        saves.BinarySave("Account", account);
        LoadResult<Account> loaded = saves.BinaryLoad<Account>("Account");
        Assert.Equal((LoadState.Loaded, ""), (loaded.State, loaded.Cause));
        Assert.Equal(SaveComponent.SubVersion, loaded.SubVersion);
        Assert.Equal(Filler.Describe(account), Filler.Describe(loaded.Value));
        saves.BinarySave("Account", loaded.Value!);
        Assert.Equal(Filler.Describe(account), Filler.Describe(saves.BinaryLoad<Account>("Account").Value));
    }

    [Fact]
    public void Damaged_files_are_told_kept_and_have_a_backup()
    {
        Assert.Equal(LoadState.Missing, saves.BinaryLoad<Account>("Account").State);
        saves.BinarySave("Account", Filler.FullAccount());
        string file = Path.Combine(saves.DirPath, "Account");
        byte[] good = File.ReadAllBytes(file);
        saves.BinarySave("Account", Filler.FullAccount());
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
