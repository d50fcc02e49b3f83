using SkiaSharp;
using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Notes at the edge find a place where they hide nothing, also when the screen below them changes.</summary>
public class NoteTests
{
    /// <summary>An area smaller than a letter, which nobody sees.</summary>
    const float Unseen = 900;
    static readonly Type[] pages =
        [typeof(HallUIForm), typeof(MapOverseaUIForm), typeof(StoreOverSeaUIForm), typeof(GlobalEnhancementOverSeaUIForm), typeof(DailyWeeklyOverSeaTaskUIForm),
            typeof(PetUIForm)];

    [Theory]
    [InlineData(607, 1080)]
    [InlineData(1280, 800)]
    public void They_hide_nothing_that_one_reads_or_presses(int width, int height)
    {
        using var game = new GameDriver(width, height);
        game.Finish(game.Game.LoadResource(null));
        Account account = AccountAfter.Week.Create();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = false;
        game.Finish(game.Game.LoadHall());
        game.WaitFor("the notes at the side", () => game.Forms.GetOverlay<SideTips>() != null);
        game.Forms.GetOverlay<SideTips>()!.Taken = 3; // it has notes of its own
        game.Pass(8);
        var hidden = new List<string>();
        foreach (Type page in pages)
        {
            while (game.Forms.Top is not HallUIForm)
                game.Forms.Close(game.Forms.Top!);
            if (page != typeof(HallUIForm))
                game.Forms.Open(page);
            game.WaitFor(page.Name, () => game.Forms.Top?.GetType() == page);
            RightTips.ShowTips($"Yours: Coins x300, Proof of heroes x{page.Name.Length}");
            game.Pass(2);
            game.Photograph($"notes/{width}-{page.Name}");
            RectTransform note = game.Find("Toast")!.Rect();
            Assert.Contains($"x{page.Name.Length}", game.Text("TipsText"));
            float area = ScreenSpace.Hidden(ScreenSpace.Area(note), ScreenSpace.Taken(game.Forms.Top!.SceneObject));
            if (area > Unseen)
                hidden.Add($"On {page.Name} it hides {area}.");
        }
        RightTips.Tell("Something");
        RightTips.Tell("Something else");
        game.Pass(1);
        Assert.Equal("Something\nSomething else", game.Text("TipsText"));
        game.ExpectNoErrors();
        Assert.True(hidden.Count == 0, string.Join('\n', hidden));
    }

    /// <summary>What waits at home comes first, and then all his deeds in one note.</summary>
    [Fact]
    public void What_came_together_is_told_together_and_new_things_say_what_they_do()
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        AccountAfter.All[1].Create();
        game.Finish(game.Game.LoadHall());
        game.WaitFor("today's gift", () => RightTips.IsShown);
        Assert.Equal("", game.Text("AchievementName"));
        game.WaitFor("his deeds", () => game.Text("AchievementName") != "");
        Assert.Equal("Full house (1): Have 2 heroes\nFull house (2): Have 3 heroes", game.Text("AchievementName"));

        game.WaitFor("their end", static () => !TopTips.HasNews);
        CollectionConfig find = Database.Get<CollectionDatabase>().Values[0];
        Claim.Tell([new CoinRewardConfig(800), new CollectionRewardConfig { CollectionGuid = find.Guid }, new RebornTicketRewardConfig { Count = 2 }]);
        game.Pass(1);
        Assert.EndsWith($"Yours: Second wind x2, 800 coins\n{find.Name.Of(game.Game.Texts)}: {TextMarks.Effect(find.Desc.Of(game.Game.Texts))}\n"
            + "Second wind: Gets you back on your feet, once.",
            game.Text("TipsText"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_note_that_grows_at_the_lower_edge_stays_on_the_screen()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<HelpUIForm>();
        RightTips.Tell("Something");
        game.Pass(1);
        RectTransform note = game.Find("Toast")!.Rect();
        note.AnchoredPosition = note.AnchoredPosition with { Y = note.Size.Y - UiRoot.CanvasSize.Y + 12 };
        RightTips.Tell("Something else");
        RightTips.Tell("And a third thing");
        game.Pass(1);
        Assert.Equal("Something\nSomething else\nAnd a third thing", game.Text("TipsText"));
        Assert.InRange(ScreenSpace.Area(note).Bottom, 0, UiRoot.CanvasSize.Y);
    }

    /// <summary>Else it would show twice: above the window, and blurred behind it.</summary>
    [Fact]
    public void No_note_stays_in_the_picture_behind_a_window()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<HelpUIForm>();
        game.Pass(1);
        byte[] without = Behind();
        RightTips.Tell("Something");
        game.Pass(1);
        byte[] with = Behind();
        Assert.True(RightTips.IsShown);
        Assert.InRange(without.Zip(with).Max(static pair => Math.Abs(pair.First - pair.Second)), 0, 3);

        byte[] Behind()
        {
            Dialogs.Tell("Above", "the page").Forget();
            UniversalDialogUIForm window = game.WaitFor<UniversalDialogUIForm>();
            byte[] picture = SKBitmap.FromImage(window.SceneObject.Find("Backdrop")!.Get<Image>()!.Sprite!.Atlas.Image).Bytes;
            game.Pass(0.5);
            game.Strike(Key.Escape);
            game.WaitFor("the page", () => game.Forms.Top is HelpUIForm);
            game.Pass(0.5);
            return picture;
        }
    }
}
