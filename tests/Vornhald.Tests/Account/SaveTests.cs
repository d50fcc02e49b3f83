using System.Text;
using Vornhald.PlayerData;

namespace Tests.Accounts;

public sealed class SaveTests : IDisposable
{
    readonly TestApp app = new();
    readonly SaveComponent saves;

    public SaveTests()
    {
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "content"));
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
        for (int end = 0; end < good.Length; end += 100)
        {
            File.WriteAllBytes(file, good[..end]);
            LoadResult<Account> result = saves.BinaryLoad<Account>("Account");
            Assert.True(result.State == LoadState.Unreadable && result.Cause != "", $"cut after {end} bytes");
        }
        var random = new Random(3);
        for (int i = 0; i < 50; i++)
        {
            byte[] bad = (byte[])good.Clone();
            bad[random.Next(16, bad.Length)] ^= (byte)(1 << random.Next(8));
            File.WriteAllBytes(file, bad);
            Assert.NotEqual(LoadState.Missing, saves.BinaryLoad<Account>("Account").State);
        }
        Assert.Equal(LoadState.Loaded, saves.LoadBackup<Account>("Account").State);
        Assert.Empty(Directory.GetFiles(saves.DirPath, "Account.damaged-*")); // whoever only looks leaves nothing behind
        saves.BinarySave("Account", Filler.FullAccount());
        Assert.Single(Directory.GetFiles(saves.DirPath, "Account.damaged-*"));
    }

    /// <summary>Whenever the game is killed, at most the last change is lost.</summary>
    [Fact]
    public void At_every_moment_of_saving_there_is_a_whole_file()
    {
        Account account = Filler.FullAccount();
        saves.BinarySave("Account", account);
        Exception? failure = null;
        var saving = new Thread(() =>
        {
            try
            {
                for (int i = 0; i < 100; i++)
                    saves.BinarySave("Account", account);
            }
            catch (Exception error)
            {
                failure = error;
            }
        });
        saving.Start();
        var next = new SaveComponent(app.Folder);
        var found = new HashSet<LoadState>();
        while (saving.IsAlive)
            found.Add(next.BinaryLoad<Account>("Account").State);
        Assert.Null(failure);
        Assert.Equal([LoadState.Loaded], found);
    }

    /// <summary>The game doesn't wait for these, but whoever needs a file does.</summary>
    [Fact]
    public void What_is_written_beside_the_game_is_there_for_whoever_asks()
    {
        for (int number = 2; number < 20; number += 2)
        {
            Task first = saves.SaveBeside("Night", new BattleSnapshot { m_Number = number });
            saves.SaveBeside("Night", new BattleSnapshot { m_Number = number + 1 });
            Assert.Equal((number + 1, true), (saves.BinaryLoad<BattleSnapshot>("Night").Value!.m_Number, first.IsCompletedSuccessfully));
        }
        string obstacle = Directory.CreateDirectory(saves.FileOf("Night") + ".new").FullName;
        Task failed = saves.SaveBeside("Night", new BattleSnapshot());
        Assert.Equal((19, true), (saves.BinaryLoad<BattleSnapshot>("Night").Value!.m_Number, failed.IsFaulted));
        Directory.Delete(obstacle);
        saves.SaveBeside("Night", new BattleSnapshot { m_Number = 20 });
        Assert.Equal(20, saves.BinaryLoad<BattleSnapshot>("Night").Value!.m_Number);
    }

    [Fact]
    public void Who_begins_anew_after_damage_still_has_what_was_before()
    {
        saves.BinarySave("Account", Filler.FullAccount());
        saves.BinarySave("Account", Filler.FullAccount());
        string file = Path.Combine(saves.DirPath, "Account");
        byte[] good = File.ReadAllBytes(file + ".bak");
        File.WriteAllBytes(file, [1, 2, 3]);
        Assert.Equal(LoadState.Unreadable, saves.BinaryLoad<Account>("Account").State);
        Directory.CreateDirectory(file + ".new"); // in the way of the first attempt
        Assert.ThrowsAny<Exception>(() => saves.BinarySave("Account", Account.CreateNew(new Version(1, 0, 0))));
        Directory.Delete(file + ".new");
        saves.BinarySave("Account", Account.CreateNew(new Version(1, 0, 0)));
        Assert.Equal(LoadState.Loaded, saves.LoadBackup<Account>("Account").State);
        saves.BinarySave("Account", Account.CreateNew(new Version(1, 0, 0)));
        Assert.Equal(good, File.ReadAllBytes(Assert.Single(Directory.GetFiles(saves.DirPath, "Account.before-*"))));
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

    /// <summary>A file whose payload isn't packed, so that its names and bytes can be changed.</summary>
    static byte[] PlainFile(params (string Name, string Other)[] renamed)
    {
        using var payload = new MemoryStream();
        GraphWriter.Write(payload, Filler.FullAccount());
        string text = Encoding.Latin1.GetString(payload.ToArray());
        foreach ((string name, string other) in renamed)
            text = text.Replace((char)name.Length + name, (char)other.Length + other); // each name has its length before it
        return [.. BitConverter.GetBytes(0x4D61E29B), .. new byte[4], .. BitConverter.GetBytes(SaveComponent.SubVersion), .. BitConverter.GetBytes(text.Length),
            .. Encoding.Latin1.GetBytes(text)];
    }

    /// <summary>Whoever renames or removes a saved field takes it from all players who have it: the list only grows.</summary>
    [Fact]
    public void Whatever_version_1_0_0_has_saved_is_still_read()
    {
        ILookup<string, string> now = GameContent.Types.Where(static type => type.IsDefined(typeof(SavedAsAttribute), inherit: false) && !type.IsEnum)
            .SelectMany(static type => SavedType.Of(type).Fields.Select(field => (SavedType.Of(type).Name, Field: SavedType.NameOf(field))))
            .ToLookup(static field => field.Name, static field => field.Field);
        string[] lost = [.. File.ReadLines(Path.Combine(AppContext.BaseDirectory, "saved-1.0.0.txt")).Select(static line => line.Split(": "))
            .SelectMany(type => type[1].Split(' ').Except(now[type[0]]).Select(field => $"{type[0]}.{field}"))];
        Assert.Empty(lost);
    }

    /// <summary>Older games wrote what a class inherits with the name of the class before it, and had other libraries.</summary>
    [Fact]
    public void Names_as_older_games_wrote_them_are_understood()
    {
        string library = new SavedAsAttribute("").Library;
        byte[] old = PlainFile(("m_Value", "Variable`1+m_Value"), ("m_MaxValue", "Variable`1+m_MaxValue"),
            ("m_ShowRedPoint", "BaseActivityItemData+m_ShowRedPoint"),
            (library, library.Replace("Assembly", "Older")), ("m_UserId", "m_Forgotten"));
        Directory.CreateDirectory(saves.DirPath);
        File.WriteAllBytes(Path.Combine(saves.DirPath, "Account"), old);
        LoadResult<Account> loaded = saves.BinaryLoad<Account>("Account");
        Assert.Equal((LoadState.Loaded, ""), (loaded.State, loaded.Cause));
        Account expected = Filler.FullAccount();
        expected.UserId = "";
        Assert.Equal(Filler.Describe(expected), Filler.Describe(loaded.Value));
    }

    [Fact]
    public void Hostile_files_get_little_memory_and_no_types_of_their_own()
    {
        Directory.CreateDirectory(saves.DirPath);
        string file = Path.Combine(saves.DirPath, "Account");
        byte[] good = PlainFile();
        File.WriteAllBytes(file, good);
        Assert.Equal(LoadState.Loaded, saves.BinaryLoad<Account>("Account").State);

        byte[] foreign = Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(good).Replace("Vornhald.PlayerData.CommentData",
            "System.Diagnostics.ProcessStart1"[..31]));
        File.WriteAllBytes(file, foreign);
        LoadResult<Account> loaded = saves.BinaryLoad<Account>("Account");
        Assert.Equal(LoadState.Loaded, loaded.State);
        Assert.Equal(Filler.Describe(new CommentData()), Filler.Describe(loaded.Value!.CommentData));

        var random = new Random(5);
        for (int i = 0; i < 300; i++)
        {
            byte[] bad = (byte[])good.Clone();
            BitConverter.TryWriteBytes(bad.AsSpan(random.Next(16, bad.Length - 4)), random.Next(2) == 0 ? int.MaxValue : random.Next());
            File.WriteAllBytes(file, bad);
            long before = GC.GetAllocatedBytesForCurrentThread();
            saves.BinaryLoad<Account>("Account");
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 256 << 20);
        }
    }

    [Fact]
    public void An_account_of_an_older_game_is_kept_and_brought_up_to_date()
    {
        Directory.CreateDirectory(saves.DirPath);
        byte[] old = PlainFile();
        old[8] = 17;
        File.WriteAllBytes(Path.Combine(saves.DirPath, "Account"), old);
        LoadResult<Account> loaded = saves.BinaryLoad<Account>("Account");
        Assert.Equal((LoadState.Loaded, 17), (loaded.State, loaded.SubVersion));
        Account.LoadSave(loaded.Value);
        Account account = loaded.Value!;
        account.AccumulatedRechargeData.CurrentPoint = 5;
        Guid weapon = new("c6d09ded-c2a5-41dd-a955-daf96f85ae6b");
        account.WeaponData.AddWeapon(weapon);
        SaveMigration.Upgrade(account, loaded.SubVersion);
        Assert.DoesNotContain(app.Logged, static line => line.StartsWith("Error", StringComparison.Ordinal));
        Assert.Equal((0, true, 1), (account.AccumulatedRechargeData.CurrentPoint, account.IsCompleteMaterialBoxTutorial,
            account.NoviceGuidanceTaskData.CurrentMapNum));
        Assert.Contains(account.WeaponData.GetWeaponItemData(weapon)!.PartItemList,
            static part => part.Guid == new Guid("8a212ebe-77b1-420e-b304-2707fbb11a68"));
        Assert.Single(Directory.GetFiles(saves.DirPath, "Account.version-17"));
    }

    [Fact]
    public void Saves_come_by_themselves_and_as_text_for_whoever_asks()
    {
        saves.JsonSave("Drink", new BartendPossessEffectData { isFormula = true, Guid = Guid.Empty });
        Assert.True(saves.JsonLoad<BartendPossessEffectData>("Drink")!.isFormula);
        Assert.Null(saves.JsonLoad<BartendPossessEffectData>("Meal"));

        int saved = 0;
        using var root = new FrameworkRoot(app.App);
        root.Add(saves);
        foreach (float interval in new[] { 9.9f, 10 })
        {
            saves.EnableAutoSave(() => saved++, interval);
            for (int second = 0; second < 41; second++) // a frame lasts a third of a second at most
                app.App.Frame(0.25);
        }
        Assert.Equal(1, saved);
    }
}
