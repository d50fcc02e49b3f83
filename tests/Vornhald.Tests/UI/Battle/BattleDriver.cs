using Vornhald.PlayerData;

namespace Tests.UI.Battle;

/// <summary>The game with a battle on the screen, without the way there.</summary>
sealed class BattleDriver : IDisposable
{
    public BattleDriver(MapMode mode = MapMode.Easy, string locale = "en")
    {
        Ui = new GameDriver(locale: locale);
        Assert.Empty(Database.LoadDatabase(Ui.App.Options.ContentFolder));
        Account.LoadSave(Account.CreateNew(new Version(GameHost.AppVersion)));
        Ui.Game.EnterBattle(Database.Get<MapDatabase>()!.Values[0], mode).Forget();
        Ui.Haste = 4;
        Ui.WaitFor<BattleInfoUIForm>();
        Ui.Haste = 1;
        Ui.Pass(0.5);
    }

    public GameDriver Ui { get; }
    public BattleContext Battle => BattleContext.Current!;
    public EnemySpawnComponent Director => Ui.Game.Stage.Director;
    public Vornhald.OuterSystem.PlayerControllerSystem Gains => Battle.Frame.Find<Vornhald.OuterSystem.PlayerControllerSystem>()!;
    public Entity Hero => Battle.Services.CenterControlComponent.GetPlayerEntity;

    public void Dispose()
    {
        string errors = string.Join('\n', Ui.Errors);
        Ui.Dispose();
        if (errors != "")
            Assert.Fail(errors);
    }
}
