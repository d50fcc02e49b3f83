using Tests.Services;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.UI;

/// <summary>Copies of the progress, the words at the door, and the notice board.</summary>
public class CopyTests
{
    static GameDriver Begin(int width = 270, int height = 480)
    {
        var game = new GameDriver(width, height);
        game.NewPlayer();
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        return game;
    }

    [Fact]
    public void A_copy_made_on_one_computer_is_played_on_another()
    {
        string shared = Directory.CreateTempSubdirectory("shared-").FullName;
        using (GameDriver first = Begin())
        {
            Account.Instance.AddCoin(4321);
            first.Game.Copies.CopyFolder = shared;
            Assert.True(first.Finish(first.Game.Copies.UploadSave()));
            first.Open<CloudSaveUIForm>();
            first.WaitFor("the copy", () => first.Find("CurrentDetail") is { Active: true });
            first.Pass(1);
            first.Photograph("copy");
            first.Forms.Close<CloudSaveUIForm>();
            first.Open<SettingUIForm>();
            Assert.NotNull(first.Find("CloudSaveOn"));

            Directory.Move(shared, shared + ".gone");
            File.WriteAllText(shared, ""); // nothing fits in there
            Assert.False(first.Finish(first.Game.Copies.RenewCopy()));
            first.WaitFor("word", () => first.Ui.Object.GetAll<RichText>()
                .Any(static text => text.PlainText.StartsWith("Last night isn't in your copy", StringComparison.Ordinal)));
            Assert.Null(first.Find("CloudSaveOn"));
            Assert.True(new ProgressCopies(first.Game).IsBehind); // as after a new start
            File.Delete(shared);
            Directory.Move(shared + ".gone", shared);
            first.Open<CloudSaveUIForm>();
            first.WaitFor("the last night in the copy", () => first.Find("CurrentDetail") is { Active: true } && !first.Game.Copies.IsBehind);
        }
        using GameDriver second = Begin(1080, 1920);
        second.Game.SaveAccount();
        second.Game.Save.BinarySave(BattleSnapshot.FileName, new BattleSnapshot { m_IsValid = true });
        second.Open<CloudSaveUIForm>();
        second.WaitFor<UniversalDialogUIForm>(); // shall it make a copy of its own?
        second.Pass(0.6);
        second.Strike(Key.Escape);
        second.WaitFor("the folder", () => second.Find("Missing") is { Active: true } && second.Find("Folder") != null);
        second.Press("Missing/Back");
        second.WaitFor("the end of the page", () => !second.Forms.Has<CloudSaveUIForm>());
        second.Finish(second.Game.Copies.UploadSave());
        second.Open<SettingUIForm>();
        second.Press("JoyStickMode/Choices/Row/Static"); // is saved when the screen closes, which must not be over the copy
        second.Open<CloudSaveUIForm>();
        second.WaitFor("its own copy", () => second.Find("CurrentDetail") is { Active: true });
        second.Find("Folder")!.Get<InputField>()!.Enter();
        second.Type($"\"{shared}\""); // as file managers copy it
        second.Strike(Key.Enter);
        second.WaitFor("the choice", () => second.Find("Conflict") is { Active: true });
        Assert.Null(second.Find("CurrentDetail"));
        second.Pass(1);
        second.Photograph("two-progresses");
        second.Press("CloudSaveDetail/Use");
        second.WaitFor("time to think", () => second.Find("WarningButton")?.Get<Button>() is { CanPress: true });
        second.Photograph("two-progresses-question");
        second.Press("WarningButton");
        second.WaitFor<TitleUIForm>();
        Assert.True(second.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.Coin.Value >= 4321);
        Assert.Equal(2, Directory.GetFiles(second.Game.Save.DirPath, "*.aside-*").Length); // what was here, and its interrupted night
        Assert.False(second.Game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!.m_IsValid);
        second.ExpectNoErrors();
        Directory.Delete(shared, recursive: true);
    }

    /// <summary>The progress was damaged, but not the night that he was in.</summary>
    [Fact]
    public void Who_has_only_his_copy_left_goes_on_with_his_night()
    {
        using GameDriver game = Begin();
        game.Finish(game.Game.Copies.UploadSave());
        game.Game.Save.BinarySave(BattleSnapshot.FileName, new BattleSnapshot { m_IsValid = true });
        Assert.False(game.Finish(game.Game.Copies.IsCopyElsewhere()));
        Account.LoadSave(null);
        File.Delete(game.Game.Save.FileOf(GameHost.AccountFile));
        game.Finish(game.Game.Copies.UseCopy());
        Assert.NotNull(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value);
        Assert.True(game.Game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!.m_IsValid);
    }

    /// <summary>The copy is renewed after each night, but only over what this progress has left there itself.</summary>
    [Fact]
    public void Nobody_elses_copy_gives_way_unasked()
    {
        using GameDriver game = Begin();
        byte[] Newest() => File.ReadAllBytes(Directory.GetFiles(game.Game.Copies.CopyFolder).Order(StringComparer.Ordinal).Last());
        Account mine = Account.Instance;
        game.Finish(game.Game.Copies.UploadSave());
        byte[] first = Newest();
        mine.AddCoin(5);
        Assert.True(game.Finish(game.Game.Copies.RenewCopy()));
        byte[] second = Newest();
        Assert.NotEqual(first, second);

        // Another computer goes on with it, and its copy is still on the way.
        File.WriteAllBytes(Path.Combine(game.Game.Copies.CopyFolder, "3000-01-02.vornhald"), second[..^20]);
        Assert.False(game.Finish(game.Game.Copies.IsCopyElsewhere()));
        File.Delete(Path.Combine(game.Game.Copies.CopyFolder, "3000-01-02.vornhald"));
        string newest = Directory.GetFiles(game.Game.Copies.CopyFolder).Order(StringComparer.Ordinal).Last();
        File.Move(newest, newest + ".lost"); // the one before it comes back
        Assert.False(game.Finish(game.Game.Copies.IsCopyElsewhere()));
        File.Move(newest + ".lost", newest);
        Account other = mine.Copy();
        other.LastSaveTime = mine.LastSaveTime.AddHours(-8); // there it is still morning
        game.Game.Save.BinarySave("Other", other);
        File.Copy(game.Game.Save.FileOf("Other"), Path.Combine(game.Game.Copies.CopyFolder, "3000-01-01.vornhald"));
        Assert.True(game.Finish(game.Game.Copies.IsCopyElsewhere()));
        mine.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1); // he has been out, so the hall has news for him
        game.Finish(game.Game.LoadHall());
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.6);
        Assert.Contains("another progress", game.Text("Background/Content"));
        game.Forms.CloseAll();
        int copies = Directory.GetFiles(game.Game.Copies.CopyFolder).Length;
        Assert.False(game.Finish(game.Game.Copies.RenewCopy()));
        File.Delete(Path.Combine(game.Game.Copies.CopyFolder, "3000-01-01.vornhald"));

        Account.CreateNew(new Version(1, 0, 0)); // somebody begins anew
        Assert.False(game.Game.Copies.IsCopied);
        game.Game.AutoCheckSaveAndUpload();
        Assert.False(game.Finish(game.Game.Copies.RenewCopy()));
        Assert.Equal(copies - 1, Directory.GetFiles(game.Game.Copies.CopyFolder).Length);
        Assert.Equal(second, Newest());
        game.Open<CloudSaveUIForm>();
        game.WaitFor("the choice", () => game.Find("Conflict") is { Active: true });
        game.ExpectNoErrors();
    }

    /// <summary>The clock of the other computer is years ahead, or the battery of this one empty.</summary>
    [Fact]
    public void What_is_copied_last_is_the_newest()
    {
        using GameDriver game = Begin();
        game.Finish(game.Game.Copies.UploadSave());
        string folder = game.Game.Copies.CopyFolder, first = Assert.Single(Directory.GetFiles(folder));
        for (int copy = 0; copy < 10; copy++)
            File.Copy(first, Path.Combine(folder, $"2090-01-01 00.00.00.{copy:000}.vornhald"));
        Account.Instance.AddCoin(7);
        Assert.True(game.Finish(game.Game.Copies.UploadSave()));
        Assert.Equal(File.ReadAllBytes(game.Game.Save.FileOf(GameHost.AccountFile)),
            File.ReadAllBytes(Directory.GetFiles(folder).Order(StringComparer.Ordinal).Last()));
    }

    [Fact]
    public void Nobody_hears_of_a_player_who_has_not_agreed()
    {
        using var game = new GameDriver();
        game.Game.Start();
        game.Press("CloudSave");
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.6f);
        Assert.False(game.Forms.Has<CloudSaveUIForm>());
        game.Press("ButtonGroup/Button");
        game.WaitFor<CloudSaveUIForm>();
        Assert.True(game.Find("Agreement")!.Get<Toggle>()!.IsOn);
        game.WaitFor<UniversalDialogUIForm>(); // there is no copy
        game.Pass(0.6f);
        game.Press("ButtonGroup/Button");
        game.Pass(1);
        game.Photograph("copy-missing");
        game.Press("Missing/Back");
        game.WaitFor("the title", () => game.Forms.Top is TitleUIForm);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_damaged_copy_changes_nothing()
    {
        using GameDriver game = Begin();
        game.Game.SaveAccount();
        game.Finish(game.Game.Copies.UploadSave());
        string copy = Assert.Single(Directory.GetFiles(game.Game.Copies.CopyFolder));
        File.WriteAllBytes(copy, File.ReadAllBytes(copy)[..100]);
        game.Open<CloudSaveUIForm>();
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Null(game.Find("SaveDetail/Use"));
        Assert.NotNull(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value);
    }

    [Fact]
    public void A_word_brings_its_parcel_once()
    {
        using GameDriver game = Begin(1080, 1920);
        Account account = Account.Instance;
        long before = account.Coin.Value;
        game.Open<CdkeyUIForm>();
        game.Type("WET SOCKS"); // whoever comes here wants to write
        game.Press("Confirm");
        game.WaitFor("a refusal", () => game.Text("ResultDesc") != "");
        game.Pass(1.2f);
        game.Photograph("gift-code");
        game.Type("DRY SOCKS"); // instead of those
        game.Press("Confirm");
        game.WaitFor<RewardUIForm>();
        Assert.Equal(before + 800, account.Coin.Value);
        Assert.Contains("DRY SOCKS", game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.CdKeyData.ClaimCode);
        game.Finish(game.Forms.Get<RewardUIForm>()!.Close());
        game.Press("Confirm");
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Equal(before + 800, account.Coin.Value);
        game.ExpectNoErrors();
    }

    /// <summary>The player leaves while the server thinks, comes back and says the word again, and then both answers come.</summary>
    [Fact]
    public void A_word_that_is_said_again_before_the_answer_brings_one_parcel()
    {
        using GameDriver game = Begin();
        var answer = new TaskCompletionSource();
        using var server = new BrokenServer("/usegiftWithSign", ServerFault.None) { Pause = answer.Task };
        game.Game.AccountServices.ServerUrl = server.Address;
        long before = Account.Instance.Coin.Value;
        for (int visit = 0; visit < 2; visit++)
        {
            game.Open<CdkeyUIForm>();
            game.Type("dry socks");
            game.Press("Confirm");
            game.Forms.Close<CdkeyUIForm>();
            game.Forms.Release<CdkeyUIForm>();
        }
        game.WaitFor("both questions", () => server.Asked.Count == 2);
        answer.SetResult();
        game.WaitFor("the parcel", () => Account.Instance.Coin.Value > before);
        server.FinishAnswers(game);
        Assert.Equal(before + 800, Account.Instance.Coin.Value);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Notices_are_marked_until_they_are_read_and_lead_to_screens()
    {
        using GameDriver game = Begin(1080, 1920);
        Assert.False(game.Finish(NoticeBoardUIForm.CheckNew())); // who comes for the first time has missed nothing
        game.Game.Preferences.Set("LastRequestTimeForBoard", "2020-01-01T00:00:00");
        Assert.True(game.Finish(NoticeBoardUIForm.CheckNew()));
        NoticeBoardUIForm board = game.Open<NoticeBoardUIForm>();
        game.WaitFor("a page", () => game.Find("Page")!.Get<CanvasGroup>()!.Alpha == 1);
        game.Photograph("notices");
        Toggle house = board.SceneObject.GetAll<Toggle>().Last(static toggle => toggle.Object.Name == "NoticeBar");
        Assert.True(house.Object.Find("RedPoint")!.Active);
        house.IsOn = true;
        game.WaitFor("the other page", () => game.Find("Link") is { ActiveInTree: true });
        game.Pass(1);
        game.Press("Link");
        game.WaitFor<CloudSaveUIForm>();
        game.WaitFor("the board's end", () => !game.Forms.Has<NoticeBoardUIForm>());
        Assert.False(game.Finish(NoticeBoardUIForm.CheckNew())); // told once is enough
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("Rooms", "", "Rooms")]
    [InlineData("News|Rooms", "News", "Rooms")]
    [InlineData("L@Notice.News|L@Notice.Rooms.Title", "L@Notice.News", "L@Notice.Rooms.Title")]
    [InlineData("L@News|新闻|新聞|L@Rooms|房间|房間", "L@News|新闻|新聞", "L@Rooms|房间|房間")]
    public void A_notice_hangs_in_its_group_however_both_are_written(string title, string group, string name) =>
        Assert.Equal((group, name), (new BoardTitle(1, title, "").Group, new BoardTitle(1, title, "").Name));

    /// <summary>
    /// A notice leads only where the player can go himself, and come back from; even when his progress holds things that only a
    /// newer game knows.
    /// </summary>
    [Fact]
    public void Notices_lead_only_to_screens_that_can_be_left()
    {
        using GameDriver game = Begin();
        Account account = Account.Instance;
        var unknown = Guid.NewGuid();
        account.PetData.AddPet(unknown);
        account.HeroData.AddHero(unknown);
        account.WeaponData.AddWeapon(unknown);
        account.MaterialPackData.AddMaterial(unknown, 3);
        account.PropData.AddProp(unknown, 3);
        account.CollectionData.AddCollectionData(unknown);
        account.CdData.AddCdItem(unknown);
        account.OrnamentData.AddOrnament(unknown);
        account.CurrentHeroGuid = unknown;
        game.Finish(game.Game.LoadHall());
        game.Pass(2);
        game.ExpectNoErrors();
        static PageMessage Ask(string form) => PageMessage.Parse("vornhald://openUI?formName=" + form)!;
        foreach (string form in new[] { "DataDebugWindow", "LoadingMapUIForm", "BeginnerTutorialLoadingUIForm", "TitleUIForm", "ComeBackUIForm", "HallUIForm" })
        {
            VornhaldBoard.OnReceivedOpenUI(Ask(form));
            game.Pass(0.2);
            Assert.Equal(1, game.Forms.GetOpeningFormCount());
        }
        foreach (Type form in VornhaldBoard.Offered)
        {
            VornhaldBoard.OnReceivedOpenUI(Ask(form.Name));
            game.Pass(0.6);
            game.ExpectNoErrors();
            for (int screens = 0; screens < 2 && game.Forms.GetOpeningFormCount() > 1; screens++) // one may ask something
            {
                game.Finish(((BaseUIForm)game.Forms.Top!).Close());
                game.Pass(0.3);
            }
            Assert.True(game.Forms.GetOpeningFormCount() == 1, form.Name);
        }
        Assert.NotNull(account.Copy().PetData.GetPetItemData(unknown)); // the newer game finds him again
    }

    /// <summary>What only some editions have, and this one as it ships doesn't.</summary>
    [Fact]
    public void Other_editions_know_phones_reviews_and_other_games()
    {
        ChannelSetting.Edition = new ChannelSetting { PhoneLogin = true, Recommendations = true, ReviewPage = "https://reviews.invalid" };
        try
        {
            using GameDriver game = Begin();
            game.Game.SaveAccount();
            game.Open<CloudSaveUIForm>();
            game.Find("Login/Window/Phone")!.Get<InputField>()!.Text = "555";
            game.Press("GetSmsCode");
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.5f);
            string code = game.Text("Background/Content");
            game.Press("ButtonGroup/Button");
            game.WaitFor("the phone is put away", () => !game.Forms.Has<UniversalDialogUIForm>());
            game.Find("Login/Window/SmsCode")!.Get<InputField>()!.Text = code;
            game.Press("Login/Window/Confirm");
            game.WaitFor("the owner", () => game.Game.Copies.ClientId == "555");
            Assert.False(game.Game.Copies.IsCopied); // his other progress may be there
            game.Forms.CloseAll();

            game.Open<RecommendUIForm>();
            game.WaitFor("a recommendation", () => game.Text("RecommendItem/Name") != "");
            game.Forms.CloseAll();

            Account.Instance.CommentData.isFromBattleEnd = true;
            Account.Instance.AddTaskProgress("KillBoss", 1);
            Assert.True(CommentUIForm.IsDue(TrustedClock.Now));
            game.Open<CommentUIForm>();
            game.Pass(0.5f);
            game.Photograph("comment");
            game.Press("CommentButton_2");
            game.WaitFor("the answer", () => !game.Forms.Has<CommentUIForm>());
            Assert.False(CommentUIForm.IsDue(TrustedClock.Now.AddDays(2)));
            Assert.True(CommentUIForm.IsDue(TrustedClock.Now.AddDays(4)));
            game.ExpectNoErrors();
        }
        finally
        {
            ChannelSetting.Edition = null;
        }
    }
}
