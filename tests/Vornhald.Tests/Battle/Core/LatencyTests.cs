namespace Tests.Battle.Core;

/// <summary>
/// Many rules count on how many ticks lie between a cause and its effect. That follows from the order of all systems and
/// from changes that wait for the end of the tick.
/// </summary>
public sealed class LatencyTests : IDisposable
{
    const int NotWithin = 20;

    readonly TestWorld test = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)]);
    readonly Entity hero, weapon, enemy;

    public LatencyTests()
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(1, 1, 1, default, [true]);
        hero = test.Services.GetPlayerEntity = test.Create(
            new Player { AtkAddition = 1 }, new HPData(100), new Translation(), new LocalToWorld());
        weapon = new DoubleBarreledShotgunLogicVariable
        {
            EquipmentData = new EquipmentData
            {
                ColliderShape2D = ColliderShape2D.Circle(1), BulletSize = 1, BulletCount = new(1), BulletDuration = 9, ColdDown = -1,
                Atk = 10, DirType = DirType.None,
            },
        }.CreateWeapon(test.World, hero);
        enemy = test.Create(new Enemy(), new ORCAAgent(), new HPData(5), new Translation(), new LocalToWorld(), SpriteColor.White,
            ColliderShape2D.Circle(1), TriggerBody.Enemy, new Buf<DamageEvent>(), new DefenseData());
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    int TicksUntil(Func<bool> happens)
    {
        int ticks = 0;
        while (!happens() && ticks < NotWithin)
        {
            test.Tick();
            ticks++;
        }
        return ticks;
    }

    [Fact]
    public void A_shot_is_ordered_made_armed_and_hits_tick_by_tick()
    {
        Entity shot = default;
        Assert.Equal(1, TicksUntil(() => test.Get<Buf<GenerateJob>>(weapon).Count > 0));
        Assert.Equal(1, TicksUntil(() => !(shot = test.World.Query<DoubleBarreledShotgunLogic>().First()).IsNull));
        Assert.Equal(1, TicksUntil(() => !test.Has<DisableLogic>(shot)));
        Assert.Equal(1, TicksUntil(() => test.Get<Buf<DamageEvent>>(enemy).Count > 0));
        Assert.Equal(1, TicksUntil(() => test.Has<Dead>(enemy)));
        Assert.Equal(2, TicksUntil(() => test.Get<KillData>(weapon).KillCount > 0));
    }

    [Fact]
    public void A_buff_is_given_in_the_tick_after_its_request_and_acts_from_the_next()
    {
        test.World.Remove<Buf<GenerateJob>>(weapon);
        Entity creator = test.Create(new BuffCreator(), new Freeze { Time = -1 }, new Buf<ActingOnEntityBuffer>());
        test.Get<Buf<ActingOnEntityBuffer>>(creator).Add(new ActingOnEntityBuffer(creator, enemy));
        Assert.Equal(1, TicksUntil(() => test.Has<Freeze>(enemy)));
        Assert.Equal(1, TicksUntil(() => test.Get<SpriteColor>(enemy).BasicColor == StatusColors.Frozen));
    }

    [Fact]
    public void An_event_is_handled_in_the_next_tick()
    {
        test.World.Put(hero, new CreateBlackHole { Interval = 9, Duration = 1 });
        Assert.Equal(2, TicksUntil(() => test.World.Query<BlackHoleArea>().Count > 0));
    }

    [Fact]
    public void What_ends_takes_its_children_along_in_the_next_tick()
    {
        Entity child = test.Create(new Parent(enemy), new Translation(), new LocalToWorld());
        test.World.Add<Destroy>(enemy);
        Assert.Equal(1, TicksUntil(() => !test.World.Exists(enemy)));
        Assert.Equal(1, TicksUntil(() => !test.World.Exists(child)));
    }
}
