using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>The base of tests of single things in a whole battle on the first map. Whatever it logs is a fault.</summary>
public abstract class InWholeBattle : IDisposable
{
    readonly TestApp app = new();
    private protected readonly HeadlessBattle battle;

    protected InWholeBattle()
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { Steer = static _ => Vector2.UnitX };
    }

    public void Dispose()
    {
        battle.Leave();
        Account.LoadSave(null);
        app.Dispose();
        Assert.Empty(app.Logged);
    }
}
