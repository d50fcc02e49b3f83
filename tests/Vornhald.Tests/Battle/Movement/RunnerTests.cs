using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle;

public sealed class RunnerTests : IDisposable
{
    readonly TestWorld w = TestWorld.With(typeof(TransformSystem), typeof(MoveSystem), typeof(ForceSystem), typeof(ParkourSystem));
    readonly Entity hero;

    public RunnerTests()
    {
        w.Services.isParkour = true;
        w.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 10, new(-50), [.. Enumerable.Repeat(true, 100)]);
        w.Services.GetPlayerEntity = hero = w.Create(new Player(), new ParkourState { LeadDistance = 12, VictoryTime = 5 }, new Translation(0, 0),
            new LocalToWorld(), new DirectionData(), new SpeedData(), new SpriteUv(), new Buf<ForceEvent>());
    }

    public void Dispose() => w.Dispose();

    void Run(int ticks)
    {
        for (int i = 0; i < ticks; i++)
        {
            w.Tick();
            w.Services.PlayerPosProp = w.Get<Translation>(hero).XY;
        }
    }

    [Fact]
    public void The_hero_is_driven_on_within_his_lane_until_he_has_won()
    {
        w.Services.JoyStickValue = Vector2.UnitX;
        Run(60);
        Assert.Equal(8, w.Get<Translation>(hero).X);
        Assert.InRange(w.Get<Translation>(hero).Y, 19, 21.5f);
        Run(250);
        Assert.True(w.Get<ParkourState>(hero).GameOver);
        float end = w.Get<Translation>(hero).Y;
        Run(60);
        Assert.InRange(w.Get<Translation>(hero).Y, end, end + 2);
    }

    [Theory]
    [InlineData(7, false)]
    [InlineData(4, true)]
    public void Whoever_goes_on_with_a_lead_that_was_enough_is_not_caught_at_once(float lead, bool isCaught)
    {
        w.Create(new ParkourEnemy(), new Translation(0, 0), new LocalToWorld());
        w.Get<ParkourState>(hero).LeadDistance = lead;
        Run(120);
        Assert.Equal(isCaught, w.Get<ParkourState>(hero).GameOver);
    }

    [Fact]
    public void An_obstacle_costs_the_lead_and_the_chaser_catches_up()
    {
        Entity chaser = w.Create(new ParkourEnemy(), new Translation(0, 0), new LocalToWorld());
        Run(30);
        Assert.InRange(w.Get<Translation>(hero).Y - w.Get<Translation>(chaser).Y, 11, 17);
        Vector2 ahead = w.Get<Translation>(hero).XY + new Vector2(0.5f, 2);
        w.Create(new ParkourObstacle(), new Translation(ahead), new LocalToWorld());
        w.Create(new ParkourObstacle(), new Translation(ahead + new Vector2(0, 3)), new LocalToWorld()); // met under the shield
        Run(30);
        Assert.Equal(9, w.Get<ParkourState>(hero).LeadDistance);
        Run(70);
        w.Create(new ParkourObstacle(), new Translation(w.Get<Translation>(hero).XY + Vector2.UnitY), new LocalToWorld());
        Run(60);
        Assert.True(w.Get<ParkourState>(hero) is { GameOver: true, Timer: < 5 });
        Run(180); // while he is dragged off, the time of a victory passes
        Assert.True(w.Get<ParkourState>(hero).IsCaught);
    }

    [Fact]
    public void Of_two_blows_in_one_moment_only_the_first_counts()
    {
        Run(1);
        ParkourSystem run = w.Battle.Frame.Find<ParkourSystem>()!;
        run.Hit(3);
        run.Hit(3);
        Assert.Equal(9, w.Get<ParkourState>(hero).LeadDistance);
        Run(100);
        Assert.True(w.World.Query<SpriteSheetParticleData>(typeof(Destroy)).IsEmpty); // no shield stays
    }

    [Fact]
    public void Props_clear_the_way_for_a_while()
    {
        w.World.Put(hero, new ParkourGunPropState { Dis = 10, Timer = 0.1f });
        Entity near = Obstacle(8), far = Obstacle(15), boss = w.Create(new ParkourObstacle { IsBossSkill = true }, new Translation(0, 9), new LocalToWorld());
        Run(1);
        Assert.Equal((true, false, false), (w.Has<Destroy>(near), w.Has<Destroy>(far), w.Has<Destroy>(boss)));
        Run(7);
        Assert.False(w.Has<ParkourGunPropState>(hero));

        Entity Obstacle(float y) => w.Create(new ParkourObstacle(), new Translation(0, y), new LocalToWorld());
    }

    /// <summary>Luck has a say, so each may try a few times.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // into everything that stands in his way
    public void Only_who_looks_ahead_outruns_the_tram(bool looks) => Assert.Equal(looks, Enumerable.Range(1, 6).Any(seed => Outruns((uint)seed, looks)));

    static bool Outruns(uint seed, bool looks)
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Content.Load<MapDatabase>().Values.OfType<ParkourMapConfig>().First(), seed)
        {
            Steer = looks ? ScriptedPlayer.Fight : ScriptedPlayer.Collide,
        };
        battle.Enter(MapMode.Easy);
        while (battle.Result == null && battle.Director.Time < 200)
            battle.Play(1);
        bool isWon = battle.Result == BattleResult.Victory;
        Assert.Equal(isWon, battle.World.Get<ParkourState>(battle.Hero).Timer >= 90);
        BattleSnapshot night = battle.Director.Snapshot!;
        Assert.Equal((isWon, isWon ? default : "Enemy.Tram.Name"),
            (night.m_Hp > 0, Database.Get<EnemyDatabase>().Find(night.m_Deeds.Foe)?.Name.Key)); // whoever is caught hasn't gone home by himself
        Assert.All(battle.Gains.WeaponDictionary, weapon => Assert.NotEmpty(weapon.GetArguments(battle.World))); // the pause tells of dropped ones, too
        battle.Leave();
        return isWon;
    }
}
