using Engine;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public sealed class WaveTests : IDisposable
{
    static readonly EnemyConfig kind = Content.Load<EnemyDatabase>().Values.Find(kind => kind.FolderName == "" && kind.EnemyDataConfigs[0].Name == "plain")!;

    readonly TestApp app = new();

    public WaveTests() => Account.LoadSave(null); // an experienced player's battles are saved, which needs all systems

    HeadlessBattle Play(params EnemyGroupConfig[] rounds)
    {
        Database.SetConfig(new EnemyGroupConfigAsset { EnemyGroupConfigs = [.. rounds] });
        var battle = new HeadlessBattle(app.App, new MapConfig { OverseasEasyEnemyGroupConfigAsset = new(nameof(EnemyGroupConfigAsset)) })
        {
            Systems = [],
            Steer = static _ => Vector2.UnitX, // his first step sets the hero free
        };
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f);
        return battle;
    }

    static EnemySubGroupConfig Creatures(int count, float overSeconds = 0, float delay = 0) => new()
    {
        TotalCount = count,
        Delay = delay,
        RefreshType = overSeconds == 0 ? EnemySpawnRefreshType.Instant : EnemySpawnRefreshType.Continuous,
        RefreshTime = overSeconds,
        EnemyParams = [new EnemyParam { Guid = kind.Guid, DataGuid = kind.EnemyDataConfigs[0].Guid }],
        EnemySpawnCenter = new RelativeEnemySpawnCenter(),
        EnemySpawnShape = new OutOfScreenRectangularRingShape { Width = 3 },
        EnemySpawnDir = new LockPlayEnemySpawnDir { UpdatePlayerPos = true },
    };

    [Fact]
    public void Rounds_follow_each_other_and_spread_their_creatures()
    {
        HeadlessBattle battle = Play(
            new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(10, overSeconds: 5)] },
            new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(4, delay: 1)] });
        battle.Play(2.4f);
        Assert.Equal((0, 4), (battle.Director.Round, battle.Director.EnemyCount));
        battle.Play(2.8f);
        Assert.Equal((1, 10), (battle.Director.Round, battle.Director.EnemyCount));
        battle.Play(1);
        Assert.Equal(14, battle.Director.EnemyCount);
        Assert.Empty(app.Logged);
    }

    public void Dispose()
    {
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
