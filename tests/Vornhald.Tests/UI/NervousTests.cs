using Vornhald.Battle.Core;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Somebody who presses everything twice and leaves in the middle gets what he paid for, once.</summary>
public sealed class NervousTests : IDisposable
{
    readonly GameDriver game = new();
    readonly Account account;

    public NervousTests()
    {
        account = game.NewPlayer();
        game.Finish(game.Game.LoadHall());
    }

    public void Dispose() => game.Dispose();

    void PressTwice(SceneObject button)
    {
        Vector2 place = button.Rect().Center;
        game.Click(place);
        game.Click(place);
    }

    [Fact]
    public void Goods_are_given_once()
    {
        game.Open<StoreOverSeaUIForm>();
        long coins = account.Coin.Value;
        PressTwice(game.Find("GoodsScrollView/Content")!.Children[0].Find("Buy")!);
        game.Pass(1);
        Assert.Equal(coins + 300, account.Coin.Value);
    }

    [Fact]
    public void A_day_that_was_left_before_it_paid_is_still_due()
    {
        account.SignInData.CanSignIn = true;
        game.Forms.Open<DaysSignInOverSeaUIForm>();
        game.WaitFor<DaysSignInOverSeaUIForm>();
        game.Strike(Key.Escape);
        game.WaitFor("hall", () => !game.Forms.Has<DaysSignInOverSeaUIForm>());
        bool due = account.SignInData.CanSignIn;
        Assert.Equal(due ? 0 : 500, account.Coin.Value);
        game.Open<DaysSignInOverSeaUIForm>();
        game.Pass(1);
        Assert.Equal(500, account.Coin.Value);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_night_begins_once()
    {
        game.Open<MapOverseaUIForm>();
        game.Press("btnChoose");
        game.WaitFor("modes", () => game.Find("Easy/Btn") != null);
        PressTwice(game.Find("Easy/Btn")!);
        game.Haste = 8;
        game.WaitFor<BattleInfoUIForm>();
        BattleContext battle = BattleContext.Current!;
        game.Pass(3);
        Assert.Same(battle, BattleContext.Current);
        game.ExpectNoErrors();
    }
}
