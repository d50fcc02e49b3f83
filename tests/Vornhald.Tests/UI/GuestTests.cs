using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class GuestTests
{
    [Fact]
    public void A_guest_is_heard_once_and_the_answer_leads_on()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Photograph("guests");
        game.Press("Captain/Above/Bubble");
        game.WaitFor<StoryUIForm>();
        game.Pass(1);
        game.Photograph("talk");
        string first = game.Text("Words");
        game.Press("Next");
        Assert.NotEqual(first, game.Text("Words"));
        game.Press("Next");
        game.Pass(0.5);
        game.Photograph("talk-answers");
        game.Press("Answers/Answer");
        game.Press("Next");
        game.WaitFor("end of the talk", () => !game.Forms.Has<StoryUIForm>());
        Assert.DoesNotContain(DialogType.FirstMeet, account.DialogData.NpcDialogDic["Captain"]);
        Assert.Null(game.Find("Captain/Above/Bubble"));
        game.ExpectNoErrors();
    }
}
