namespace Tests.Battle;

public sealed class MovementTests
{
    static readonly Type[] moving =
    [
        typeof(TransformSystem), typeof(QuadrantSystem), typeof(EnemyControlSystem), typeof(PlayerControllerSystem),
        typeof(ORCASystem), typeof(MoveSystem), typeof(ForceSystem),
    ];

    static TestWorld OpenField(int workers = 1)
    {
        TestWorld w = TestWorld.With(workers, moving);
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 100 * 100)]);
        return w;
    }

    static Entity Hero(TestWorld w) => w.Services.GetPlayerEntity = w.Create(new Translation(0, 0), new LocalToWorld(),
        new Player(), new DirectionData(), new SpeedData(4, 5), new MoveData(), new SpriteUv(),
        new ORCAAgent { Radius = 0.3f, TimeHorizon = 1 }, new Buf<RestoreHpEvent>());

    static Entity Enemy(TestWorld w, Vector2 place) => w.Create(new Translation(place), new LocalToWorld(), new Enemy(),
        new DirectionData(), new UpdateDir(), new SpeedData(2.6f, 2.6f), new SpriteUv(),
        new ORCAAgent { Position = place, Radius = 0.4f, TimeHorizon = 2 });

    [Fact]
    public void Speed_and_the_pace_of_the_walk_follow_from_what_is_stored()
    {
        Assert.Equal((4f, 0f, 1f), Of(new SpeedData(4)));
        Assert.Equal((5.5f, 0f, 1.1f), Of(new SpeedData(3, 5) { FixValue = new(0.5f, 1) }));
        Assert.Equal((2f, 0f, 0f), Of(new SpeedData(0) { FixValue = new(0, 2) })); // no speed of its own: no steps
        Assert.Equal((-2f, 0f, 1f), Of(new SpeedData(-2)));
        Assert.Equal((4f, 3f, 5f), Of(new SpeedData(4, 0) { NormalValue = 3 }));
        Assert.Equal((1.5f, 1f), (new SpeedData(4) { FixValue = new(0.5f, 0) }.Share, new SpeedData(0).Share)); // or who was held would be stone for good

        static (float, float, float) Of(SpeedData speed) => (speed.Value, speed.Normal, speed.AnimationSpeed);
    }

    [Fact]
    public void Who_comes_from_afar_hurries_unless_the_hero_leaves_him_behind()
    {
        using TestWorld w = OpenField();
        Hero(w);
        Entity[] creatures = [.. new[] { 10f, 28, -28, -28 }.Select(x => Enemy(w, new(x, 0)))];
        foreach (Entity creature in creatures)
            w.World.Put(creature, new Recycle());
        w.World.Remove<UpdateDir>(creatures[3]);
        w.Get<DirectionData>(creatures[3]).Value = Vector2.UnitX; // he marches in step, wherever the hero is
        w.Services.JoyStickValue = Vector2.UnitX;
        w.Tick();
        Assert.Equal([2.6f, 5.2f, 2.6f, 5.2f], creatures.Select(it => MathF.Round(w.Get<ORCAAgent>(it).MaxSpeed, 2)));
    }

    [Fact]
    public void Who_marches_past_the_hero_goes_along_a_wall_and_on()
    {
        using TestWorld w = OpenField();
        Hero(w);
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50),
            [.. Enumerable.Range(0, 100 * 100).Select(static cell => cell % 100 != 55 || cell / 100 > 60)]); // up to 11 above the hero
        Entity creature = Enemy(w, new(3, 0));
        w.World.Remove<UpdateDir>(creature);
        w.Get<DirectionData>(creature).Value = new Vector2(0.8f, 0.6f);
        w.Tick(times: 600);
        Assert.True(w.Get<Translation>(creature).X > 6);
    }

    /// <summary>Two of these neighbours leave him a gap between lines that hardly cross.</summary>
    [Fact]
    public void Who_is_hemmed_in_goes_no_faster_than_he_can()
    {
        ORCALine[] lines =
        [
            new(new(-25.973871f, -6.674359f), new(-0.3159791f, 0.9487661f)), new(new(21.385042f, 9.098808f), new(0.3160062f, -0.94875705f)),
            new(new(-4.478406f, 13.693287f), new(0.90741277f, 0.42024058f)), new(new(3.6984625f, -2.7595248f), new(-0.8671436f, -0.49805826f)),
        ];
        Assert.InRange(ORCALine.Solve(lines, maxSpeed: 4, new(0.70540667f, -1.0923066f)).Length(), 0, 4.1f);
    }

    [Fact]
    public void Who_marches_straight_up_gets_past_a_wall()
    {
        using TestWorld w = OpenField();
        Hero(w);
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50),
            [.. Enumerable.Range(0, 100 * 100).Select(static cell => cell / 100 != 55 || cell % 100 is < 47 or > 52)]); // six wide
        Entity creature = Enemy(w, new(0, 2));
        w.World.Remove<UpdateDir>(creature);
        new FixedEnemySpawnDir { Angle = 0 }.SetDir(w.World, creature, default, ref w.World.Random);
        w.Tick(times: 600);
        Assert.True(w.Get<Translation>(creature).Y > 8);
    }

    [Fact]
    public void Whose_way_round_a_wall_is_taken_waits_and_doesnt_tremble()
    {
        using TestWorld w = OpenField();
        Hero(w);
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50),
            [.. Enumerable.Range(0, 100 * 100).Select(static cell => cell / 100 != 44 || cell % 100 is < 30 or > 53)]); // below the hero
        w.Get<SpeedData>(Enemy(w, new(-1, -6.4f))) = new SpeedData(0);
        Entity creature = Enemy(w, new(-4, -6.4f));
        w.Tick(times: 240);
        float way = 0;
        for (int i = 0; i < 60; i++)
        {
            Vector2 before = w.Get<Translation>(creature).XY;
            w.Tick();
            way += Vector2.Distance(before, w.Get<Translation>(creature).XY);
        }
        Assert.InRange(way, 0, 0.5f);
    }

    /// <summary>Those around them push them now to one side, now to the other.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_crowd_that_comes_to_a_wall_goes_along_it_and_doesnt_tremble(bool flees)
    {
        using TestWorld w = OpenField();
        Hero(w);
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Range(0, 100 * 100).Select(static cell => cell % 100 != 60)]);
        Entity[] crowd = [.. Enumerable.Range(0, 40).Select(i => Enemy(w, new(4 + i % 5, i / 5 - 3.7f)))];
        foreach (Entity creature in crowd)
        {
            w.World.Remove<UpdateDir>(creature);
            new FixedEnemySpawnDir { Angle = 270 }.SetDir(w.World, creature, default, ref w.World.Random);
            if (flees)
                w.World.Add<Escaping>(creature);
        }
        w.Tick(times: 120);
        int turns = 0;
        Vector2[] places = Places(), steps = new Vector2[crowd.Length];
        for (int tick = 0; tick < 120; tick++)
        {
            w.Tick();
            Vector2[] now = Places();
            for (int i = 0; i < now.Length; i++)
            {
                Vector2 step = now[i] - places[i];
                turns += Vector2.Dot(step, steps[i]) < -0.0001f ? 1 : 0;
                steps[i] = step;
            }
            places = now;
        }
        Assert.InRange(turns, 0, 40);

        Vector2[] Places() => [.. crowd.Select(it => w.Get<Translation>(it).XY)];
    }

    /// <summary>Elites who are kept in view may come to the same corner of it.</summary>
    [Fact]
    public void Who_stands_on_one_spot_doesnt_stay_there_as_one()
    {
        using TestWorld w = OpenField();
        Hero(w);
        Entity[] creatures = [.. Enumerable.Range(0, 3).Select(_ => Enemy(w, new(10, 0)))];
        w.Tick(times: 120);
        Vector2[] places = [.. creatures.Select(it => w.Get<Translation>(it).XY)];
        Assert.All(places, place => Assert.InRange(place.Length(), 0, 7));
        Assert.All(places, place => Assert.Single(places, other => Vector2.Distance(place, other) < 0.7f));
    }

    /// <summary>He walks at 2.6 a second, and the hero runs away at nearly twice that.</summary>
    [Fact]
    public void Nobody_runs_away_from_a_boss()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w), boss = Enemy(w, new(-10, 0));
        w.World.Put(boss, new Recycle());
        w.World.Put(boss, new Boss { EndGameTime = 600 });
        w.Services.JoyStickValue = Vector2.UnitX;
        for (int tick = 0; tick < 3600; tick++)
        {
            w.Tick();
            w.Services.PlayerPosProp = w.Get<Translation>(hero).XY;
        }
        Assert.True(w.Get<Translation>(hero).X > 100);
        Assert.InRange(w.Get<Translation>(hero).X - w.Get<Translation>(boss).X, 6, WeaponSystemUtility.Sight);
    }

    /// <summary>They stand around the hero, who doesn't fell them, closer than the boss could pass.</summary>
    [Fact]
    public void A_boss_comes_through_his_own_crowd()
    {
        using TestWorld w = OpenField();
        Hero(w);
        for (int i = 0; i < 400; i++)
            Enemy(w, EcsMath.ToVector(i * 2.4f) * (2 + i * 0.02f));
        Entity boss = Enemy(w, new(-20, 3));
        w.World.Put(boss, new Boss { EndGameTime = 600 });
        w.Get<ORCAAgent>(boss).Radius = 1.7f;
        Vector2 last = w.Get<Translation>(boss).XY;
        for (int i = 0; i < 600; i++)
        {
            w.Tick();
            Vector2 place = w.Get<Translation>(boss).XY;
            Assert.InRange(Vector2.Distance(place, last), 0, 2.7f / 60);
            last = place;
        }
        Assert.InRange(last.Length(), 1.9f, 2.5f); // he stops before the hero
    }

    /// <summary>All want to the hero, so the ring around him grows; nobody stands in another or trembles.</summary>
    [Fact]
    public void A_crowd_stays_readable_and_is_the_same_for_any_number_of_workers()
    {
        Vector2[][] crowds = [.. new[] { 1, 8 }.Select(workers =>
        {
            using TestWorld w = OpenField(workers);
            Hero(w);
            var random = new Random(1);
            Entity[] enemies = [.. Enumerable.Range(0, 300).Select(_ =>
                Enemy(w, EcsMath.ToVector(random.NextSingle() * MathF.Tau) * (12 + random.NextSingle() * 10)))];
            w.Tick(times: 600);
            Vector2[] before = Places();
            w.Tick();
            Vector2[] then = Places();
            w.Tick();
            Vector2[] now = Places();
            Assert.InRange(Enumerable.Range(0, 300).Average(i => Vector2.Distance(now[i] - then[i], then[i] - before[i])), 0, 0.01);
            Assert.All(now, place => Assert.InRange(place.Length(), 0.5f, 12));
            for (int i = 0; i < now.Length; i++)
                Assert.DoesNotContain(now[..i], other => Vector2.Distance(other, now[i]) < 0.5f);
            return now;

            Vector2[] Places() => [.. enemies.Select(enemy => w.Get<Translation>(enemy).XY)];
        })];
        Assert.Equal(crowds[0], crowds[1]);
    }

    [Fact]
    public void The_hero_follows_the_stick_and_his_way_is_counted()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.Services.JoyStickValue = Vector2.UnitX;
        w.Tick(0.25f, times: 4);
        Assert.Equal(4, w.Get<Translation>(hero).X, 1e-4);
        Assert.Equal(4, w.Get<SpeedData>(hero).DeltaValue, 1e-4);
        Assert.Equal(4, w.Get<MoveData>(hero).TotalMoveX, 1e-4);
        w.Get<DirectionData>(hero).OppositeValue = true;
        w.Tick(0.25f);
        Assert.Equal((3f, true), (MathF.Round(w.Get<Translation>(hero).X, 3), w.Get<SpriteUv>(hero).FlipX));
        w.Services.JoyStickValue = Vector2.Zero;
        w.Tick(0.25f, times: 4);
        Assert.Equal((1f, true), (w.Get<MoveData>(hero).StopTime, w.Get<SpriteUv>(hero).FlipX));
    }

    [Theory]
    [InlineData(typeof(Player), TurnSprintStage.Ready, true)]
    [InlineData(typeof(Player), TurnSprintStage.Turned, false)]
    [InlineData(typeof(SelfAssemblyState), TurnSprintStage.Ready, false)]
    [InlineData(typeof(DesperateResistBulletPlayerTrigger), TurnSprintStage.Ready, false)]
    public void He_is_drawn_walking_unless_he_does_something_else(Type state, TurnSprintStage dash, bool walks)
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.World.Put(hero, new PlayAnim { IsWanted = false });
        w.World.Put(hero, new SpriteSheetAnimatorData { AnimationIndex = Animations.Attack });
        w.World.Put(hero, new TurnSprint { Rider = true, Stage = dash });
        w.World.Add(hero, ComponentTypes.Of(state));
        w.Services.JoyStickValue = Vector2.UnitX;
        w.Tick();
        Assert.Equal(walks, w.Get<PlayAnim>(hero).IsWanted);
    }

    [Fact]
    public void Who_rushes_again_and_again_stands_in_between_and_looks_at_the_hero()
    {
        using TestWorld w = OpenField();
        Hero(w);
        Entity enemy = Enemy(w, new(9, 0));
        w.World.Put(enemy, new Dash { HasColdDown = true });
        w.World.Put(enemy, new SpriteSheetAnimatorData { AnimationIndex = Animations.Walk });
        w.World.Put(enemy, new PlayAnim { AnimationIndex = Animations.Walk });
        w.Tick(times: 5);
        Assert.Equal((9, true, Animations.Idle), (w.Get<Translation>(enemy).X, w.Get<SpriteUv>(enemy).FlipX, w.Get<PlayAnim>(enemy).AnimationIndex));
    }

    [Theory]
    [InlineData(6, true)]
    [InlineData(-6, false)]
    public void Who_keeps_his_distance_looks_at_the_hero(float x, bool looksLeft)
    {
        using TestWorld w = OpenField();
        Hero(w);
        Entity enemy = Enemy(w, new(x, 0));
        w.World.Add<KeepDistancing>(enemy); // which lets him stand
        w.Tick(times: 2);
        Assert.Equal((x, looksLeft), (w.Get<Translation>(enemy).X, w.Get<SpriteUv>(enemy).FlipX));
    }

    [Fact]
    public void Fliers_look_at_the_hero_while_their_crowd_pushes_them_to_and_fro()
    {
        using TestWorld w = OpenField();
        Hero(w);
        Entity[] crowd = [.. Enumerable.Range(0, 60).Select(i => Enemy(w, new Vector2(8 + i % 6, i / 6 - 5) * 0.5f))];
        foreach (Entity creature in crowd)
            w.World.Add<IgnoreObstacles>(creature);
        w.Tick(times: 5); // they set off
        for (int i = 0; i < 30; i++)
        {
            w.Tick();
            Assert.All(crowd, creature => Assert.True(w.Get<SpriteUv>(creature).FlipX));
        }
    }

    [Fact]
    public void A_jump_to_another_place_is_no_speed()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.World.Put(hero, TransportTag.After(new SpeedData(4)));
        w.Get<Translation>(hero).X = 40;
        w.Tick(0.05f);
        Assert.Equal(4, w.Get<SpeedData>(hero).DeltaValue);
        w.Tick(0.06f);
        Assert.False(w.Has<TransportTag>(hero));
    }

    [Fact]
    public void Nor_is_it_his_speed_how_fast_somebody_drags_him()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.Services.JoyStickValue = Vector2.UnitX;
        w.Tick(times: 2);
        w.World.Put(hero, new Imprison { Time = -1 });
        w.Services.JoyStickValue = Vector2.Zero;
        w.Get<Translation>(hero).X = 40;
        w.Tick();
        Assert.Equal(0, w.Get<SpeedData>(hero).DeltaValue);
        w.World.Remove<Imprison>(hero);
        w.Tick();
        Assert.Equal(0, w.Get<SpeedData>(hero).DeltaValue);
    }

    [Fact]
    public void Pushes_add_up_to_a_limit_and_fade()
    {
        using TestWorld w = OpenField();
        var forces = new Buf<ForceEvent>();
        Entity unit = w.Create(new Translation(0, 0), forces);
        Push(20, new(1, 0));
        Push(20, new(1, 0));
        w.Tick(0.1f);
        Assert.Equal(3, w.Get<Translation>(unit).X, 1e-5); // 30 a second at most
        w.Get<Buf<ForceEvent>>(unit).Clear();
        Push(5, new(0, 2));
        w.Tick(0.1f); // acts with its whole strength, and is used up
        w.Tick(0.1f);
        Assert.Equal(1, w.Get<Translation>(unit).Y, 1e-5);

        void Push(float value, Vector2 direction) => w.Get<Buf<ForceEvent>>(unit).Add(new ForceEvent(value, direction));
    }

    /// <summary>Some ground is closed to one side only.</summary>
    [Theory]
    [InlineData(Walkable.Enemy, true)]
    [InlineData(Walkable.Player, false)]
    public void A_push_or_a_leap_takes_the_hero_only_where_he_could_walk(Walkable closedTo, bool isThrough)
    {
        using TestWorld w = OpenField();
        PathFindingGrid map = w.Battle.Get<PathFindingGrid>();
        map.LockGrid(51, 50, closedTo); // from 1 to 2
        Assert.Equal(isThrough, map.Push(new(0.9f, 0.5f), new(0.6f, 0), isPlayer: true).X > 1);
        Assert.Equal(isThrough, map.Reach(new(0, 0.5f), new(4, 0), isPlayer: true).X > 1);
    }

    [Theory]
    [InlineData(2, 8)]
    [InlineData(-2, 12)]
    public void The_hero_may_draw_everybody_to_him_in_pulses_or_push_them_off(float force, float x)
    {
        using TestWorld w = TestWorld.With(typeof(TransformSystem), typeof(MonsterAttraction), typeof(ForceSystem));
        w.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 100 * 100)]);
        w.World.Put(Hero(w), new MonsterForce { Force = force, Interval = 1 });
        Entity enemy = w.Create(new Enemy(), new Translation(10, 0), new LocalToWorld(), new Buf<ForceEvent>());
        w.Tick(0.1f, times: 10);
        Assert.Equal(10, w.Get<Translation>(enemy).X);
        w.Tick(0.1f, times: 10);
        Assert.Equal(x, w.Get<Translation>(enemy).X, 1e-4); // 10 away: 2 x 10 a second, for one tick
    }

    [Fact]
    public void Enemies_turn_to_whom_they_are_told()
    {
        using TestWorld w = OpenField();
        w.Services.PlayerPosProp = new(0, 10);
        Entity away = Enemy(w, new(0, 0)), once = Enemy(w, new(5, 10)), other = Enemy(w, new(30, 0)), deserted = Enemy(w, new(30, 10));
        w.Get<UpdateDir>(away).Reverse = true;
        w.World.Add<UpdateOnce>(once);
        w.World.Put(deserted, new UpdateDirByEntity { TargetEntity = other });
        w.Tick();
        Assert.Equal((-Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY), (Look(away), Look(once), Look(deserted)));
        w.Services.PlayerPosProp = new(0, -30);
        w.World.Destroy(other);
        w.Tick(times: 2);
        Assert.Equal((Vector2.UnitY, -Vector2.UnitX), (Look(away), Look(once)));
        Assert.True(Look(deserted).Y < -0.7f); // his friend is gone, so he is after the hero again

        Vector2 Look(Entity enemy) => w.Get<DirectionData>(enemy).Value;
    }

    [Fact]
    public void Speed_goes_through_its_stages_over_and_over()
    {
        using TestWorld w = OpenField();
        Entity enemy = Enemy(w, new(20, 0));
        w.World.Put(enemy, new SpeedControl
        {
            SpeedStages = [new SpeedStage { Speed = 1, Duration = 1 }, new SpeedStage { Speed = 5, Duration = 0.5f, Immediately = Bool.False }],
        });
        var speeds = new List<float>();
        for (int i = 0; i < 8; i++)
        {
            w.Tick(0.25f);
            speeds.Add(w.Get<SpeedData>(enemy).BasicValue);
        }
        Assert.Equal([1, 1, 1, 1, 3, 1, 1, 1], speeds); // halfway to 5 after half its time, then from the start
    }

    [Fact]
    public void A_full_push_takes_a_climber_over_an_obstacle()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.World.Put(hero, new Climb { Distance = 2 });
        for (int y = 49; y <= 51; y++)
            w.Battle.Get<PathFindingGrid>().LockGrid(51, y, Walkable.All); // just right of him, and too long to go round
        w.Services.JoyStickValue = Vector2.UnitX;
        w.Services.AxisValue = new(0.9f, 0);
        w.Tick(0.1f, times: 5);
        Assert.InRange(w.Get<Translation>(hero).X, 0.5f, 1);
        w.Services.AxisValue = Vector2.UnitX;
        w.Tick(0.1f);
        Assert.True(w.Has<IgnoreZ>(hero));
        float start = w.Get<Climb>(hero).StartPoint.X;
        w.Tick(0.1f, times: 6);
        Assert.Equal(start + 2, w.Get<Translation>(hero).X, 1e-4);
        Assert.False(w.Has<IgnoreZ>(hero));
    }

    [Fact]
    public void Whoever_is_dragged_off_a_handrail_stays_where_he_was_left()
    {
        using TestWorld w = OpenField();
        Entity hero = Hero(w);
        w.World.Put(hero, new Climb { InClimb = true, FootholdPoint = new(2, 0, 0) });
        w.Get<Translation>(hero).Y = -5;
        w.Tick(0.1f, times: 2);
        Assert.Equal((-5, false), (w.Get<Translation>(hero).Y, w.Get<Climb>(hero).InClimb));
    }
}
