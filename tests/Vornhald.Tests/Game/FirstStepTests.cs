using Engine;
using Vornhald.PlayerData;

namespace Tests.Game;

/// <summary>Whoever can't wait presses and pulls while a wave still covers the screen, on a slow machine all in one frame.</summary>
public sealed class FirstStepTests : IDisposable
{
    readonly GameDriver game = new(270, 480);

    public FirstStepTests() => game.OldPlayer();

    public void Dispose() => game.Dispose();

    void Pull()
    {
        foreach (PointerEvent next in (PointerEvent[])[new(PointerPhase.Down, 0, new(540, 500)), new(PointerPhase.Moved, 0, new(940, 500))])
            game.Display.Pending.Enqueue(input => input.Add(next));
        game.Frames();
    }

    [Fact]
    public void He_walks_as_soon_as_the_night_begins()
    {
        game.Finish(game.Game.LoadHall());
        Task going = game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy);
        game.WaitFor<LoadingMapUIForm>();
        game.Frames(5);
        Pull();
        game.Finish(going);
        game.Pass(1);
        BattleContext battle = BattleContext.Current!;
        Assert.True(battle.World.Get<Translation>(battle.Services.CenterControlComponent.GetPlayerEntity).XY.X > 2);
    }

    [Fact]
    public void He_walks_as_soon_as_the_tavern_is_there()
    {
        game.Finish(Transition.Show());
        game.Finish(game.Game.LoadHall());
        Pull();
        game.Pass(1);
        float start = game.Game.Hall!.Walker.Place.X;
        game.Finish(Transition.Hide());
        game.Pass(0.5);
        Assert.True(game.Game.Hall.Walker.Place.X > start + 50);
    }
}
