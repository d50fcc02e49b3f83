using System.Runtime.CompilerServices;
using Vornhald.UI;

namespace Tests.Game;

public sealed class EndTests
{
    /// <summary>Each game that stayed would hold some hundred megabytes, and its guests would listen to the stories of the next one.</summary>
    [Fact]
    public void A_game_that_is_over_leaves_nothing_in_memory()
    {
        WeakReference game = PlayInTheHall();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(game.IsAlive);
    }

    /// <summary>A method of its own, or its variables would hold on to the game.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference PlayInTheHall()
    {
        using var game = new GameDriver();
        game.OldPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.ExpectNoErrors();
        return new WeakReference(game.Game);
    }
}
