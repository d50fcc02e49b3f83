using Vornhald.Battle.Core;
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
}
