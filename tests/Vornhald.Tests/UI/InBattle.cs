using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>A new player's first battle has just begun.</summary>
public abstract class InBattle : IDisposable
{
    protected readonly GameDriver game = new();

    protected InBattle()
    {
        game.NewPlayer();
        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        game.Pass(1);
    }

    protected static HeroGains Gains => BattleContext.Current!.Gains;

    public virtual void Dispose()
    {
        int errors = game.Errors.Count();
        game.Dispose();
        Assert.Empty(game.Errors.Skip(errors)); // whatever was under way
        GC.SuppressFinalize(this);
    }
}
