using Tests.Services;
using Vornhald.PlayerData;

namespace Tests.UI;

public class DebugTests
{
    [Fact]
    public void Testers_get_money_things_and_any_battle()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Open<DataDebugWindow>();
        game.Photograph("debug");
        foreach (Button button in game.Forms.Get<DataDebugWindow>()!.SceneObject.GetAll<Button>().Where(button => button.Object.Parent!.Name == "Actions"
            && button.Object.Parent.Parent!.Find("Title")!.Get<RichText>()!.PlainText is "Money" or "Things" or "People" or "Days"))
            button.Press();
        Assert.Equal((9_999_999, 1000), (account.Coin.Value, account.Diamond.Value));
        Assert.All(account.PropData.PropDic.Values, count => Assert.Equal(999, count));
        game.Haste = 8;
        Assert.True(game.Forms.Get<DataDebugWindow>()!.SceneObject.GetAll<Button>().First(button => button.Object.Name == "Endless").Press());
        game.WaitFor<BattleInfoUIForm>();
        Assert.True(BattleContext.Current!.Services.EnemySpawn.IsEndless);
        game.Pass(2);
        game.Photograph("endless");
        Assert.Equal(3, game.Find("EquipmentRoot")!.Descendants().Count(thing => thing.Name == "Lock" && thing.ActiveInTree));
        game.ExpectNoErrors();
    }

    /// <summary>All but what leads out of the battle.</summary>
    static readonly string[] leave = ["The battle's pictures", "Victory", "Defeat", "Mail the save", "Notice board"];

    [Fact]
    public void Every_action_works_in_a_running_battle()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Pass(3);
        DataDebugWindow window = game.Open<DataDebugWindow>();
        string[] maps = [.. Database.Get<MapDatabase>().Values.Select(map => map.Name.Of(game.Game.Texts))];
        // Some fill the window anew, so the rest is pressed in the next round.
        var pressed = new HashSet<string>();
        for (int before = -1; before < pressed.Count; game.Pass(0.2f))
        {
            before = pressed.Count;
            foreach (Button button in window.SceneObject.GetAll<Button>().ToArray())
            {
                if (!button.Object.IsAlive() || button.Object.Parent is not { Name: "Actions" } actions || leave.Contains(button.Object.Name))
                    continue;
                string group = actions.Parent!.Find("Title")!.Get<RichText>()!.PlainText;
                bool isEnough = group == "One more weapon" && BattleContext.Current!.Gains.WeaponCount > 4;
                if (!isEnough && !maps.Contains(group) && pressed.Add($"{group}/{button.Object.Name}"))
                    button.Press();
            }
        }
        game.Photograph("debug-in-battle");
        Assert.Contains("Curses/Lift them all", pressed);
        Assert.True(pressed.Count > 150);
        game.Finish(window.Close());
        game.Pass(5);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_tester_mails_his_save_once_and_chooses_the_server_and_the_pictures()
    {
        using var game = new GameDriver();
        using var server = new MailServer(takesMail: true);
        game.NewPlayer();
        game.Game.SaveAccount();
        game.Game.Save.BinarySave(BattleSnapshot.FileName, new BattleSnapshot());
        game.Game.Mail = MailServer.Sender(server);
        DataDebugWindow window = game.Open<DataDebugWindow>();
        Button Find(string label) => window.SceneObject.GetAll<Button>().First(button => button.Object.Name == label);
        Find("Mail the save").Press();
        Find("Mail the save").Press();
        game.WaitFor("answer", () => server.Heard.Contains("QUIT"));
        Assert.Single(System.Text.RegularExpressions.Regex.Matches(server.Heard, "filename=\"?Account"));
        Assert.Contains("BattleSnapshot", server.Heard);

        string address = game.Game.Services.TestGameServers[0];
        Assert.False(Find(address).Object.Find("Mark")!.Active);
        Find(address).Press();
        Find("2048").Press();
        game.Pass(0.1);
        Assert.True(Find(address).Object.Find("Mark")!.Active);
        Assert.Equal((address, 2048), (game.Game.Server.Url, game.Game.Stage.MaxTextureSize));
        game.ExpectNoErrors();
    }
}
