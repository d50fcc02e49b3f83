namespace Tests.UI;

public class DialogTests
{
    [Fact]
    public void Dialogs_come_one_after_another_and_take_one_answer_each()
    {
        using var game = new GameDriver();
        var answers = new List<string>();
        UniversalDialogData.Create("Leave?", "The night is not over. You keep the coins, but the chest stays behind.")
            .AddCancelBtn(() => answers.Add("cancelled"))
            .AddBtn("Stay", () => answers.Add("stayed"));
        UniversalDialogData.Create("Second", "text").AddOkBtn(() => answers.Add("ok"));
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        game.Photograph("dialog");
        Button stay = game.Find("ButtonGroup/Button")!.Get<Button>()!;
        game.Press("CancelButton");
        stay.Press();
        Assert.Equal(["cancelled"], answers);

        game.WaitFor("second dialog", () => game.Find("Title")?.Get<RichText>()?.Text == "Second");
        Assert.Single(game.Find("ButtonGroup")!.Children);
        game.Press("ButtonGroup/Button");
        game.WaitFor("answer", () => answers.Count == 2);
        Assert.Equal("ok", answers[1]);
        Assert.False(game.Forms.Has<UniversalDialogUIForm>());
        game.ExpectNoErrors();
    }

    /// <summary>The first dialog of an evening takes longer to come than a second click.</summary>
    [Fact]
    public void Whoever_clicks_twice_is_asked_and_told_once()
    {
        using var game = new GameDriver();
        Task<bool>[] asked = [Ask(), Ask()];
        End();
        Assert.Equal([true, false], asked.Select(game.Finish));
        game.Forms.ReleaseAll();
        Task[] told = [Tell(), Tell()];
        End();
        Assert.All(told, game.Finish);

        static Task<bool> Ask() => Dialogs.Ask("Crumbs of a dream", "Good nose goes. Nobody knows what comes instead.", "Change it");
        static Task Tell() => Dialogs.Tell("A word", "Copied.");
        void End()
        {
            game.WaitFor<UniversalDialogUIForm>();
            game.Press("ButtonGroup/Button");
            game.Pass(0.5);
            Assert.False(game.Forms.Has<UniversalDialogUIForm>());
        }
    }

    /// <summary>A place is left while its last message still loads.</summary>
    [Fact]
    public void A_dialog_that_never_came_keeps_no_other_waiting()
    {
        using var game = new GameDriver();
        UniversalDialogData.Create("Save failed", "text").AddOkBtn();
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Frames(2);
        UniversalDialogData.Create("Leave?", "text").AddOkBtn();
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Equal("Leave?", game.Text("TitleContent/Title"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_dialog_can_show_a_thing_and_forgets_it_afterwards()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        for (int press = 0; press < 2; press++) // before it has come
            UniversalDialogData.Create("New here", DialogThing.Of(Vornhald.Config.Content.Heroes.Values[1])).AddOkBtn();
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.8);
        game.Photograph("dialog-thing");
        Assert.Equal("Odette", game.Text("IconContent/Name"));
        game.Press("ButtonGroup/Button");
        game.WaitFor("end", () => !game.Forms.Has<UniversalDialogUIForm>());
        UniversalDialogData.Create("And", "a text").AddOkBtn();
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Null(game.Find("IconContent"));
    }
}
