namespace Tests.Battle.Movement;

public sealed class AllEnemiesTests
{
    [Fact]
    public void What_happens_to_all_reaches_those_who_fight_or_those_to_come()
    {
        using TestWorld w = TestWorld.With<EnemyControlSystem>();
        Entity Enemy(params object[] more) => w.Create([new Enemy(), new Translation(3, 4), LocalToWorld.At(new(3, 4), 1), new HPData(100),
            new SpeedData(2), new AttackData { Atk = 10 }, new DefenseData { AntiRepulseForce = 1 }, new Buf<DamageEvent>(), new Buf<ForceEvent>(), .. more]);
        Entity fights = Enemy(), fallen = Enemy(new Dead());
        EntityTemplate template = w.World.MakeTemplate(Enemy());
        EnemyControlSystem all = w.Battle.Frame.Find<EnemyControlSystem>()!;

        all.TakeDamageToAllEnemy(7);
        all.ForceEventToAllEnemy(2, isReverse: true);
        all.EnemyAdjust(hpValue: 0.5f, speedValue: 1, atkValue: 0.2f, antiRepulseValue: 2);
        ComponentType freeze = ComponentTypes.Of(typeof(Freeze));
        all.SetEnemiesIgnoreImmuneBuff(freeze);
        all.SetEnemiesIgnoreImmuneBuff(freeze);

        Entity born = w.World.Spawn(template);
        Assert.Equal((7, new Vector2(3, 4)), (w.Get<Buf<DamageEvent>>(fights)[0].Damage, w.Get<Buf<ForceEvent>>(fights)[0].Dir));
        Assert.Equal((0, 0), (w.Get<Buf<DamageEvent>>(fallen).Count, w.Get<Buf<DamageEvent>>(born).Count));
        Assert.Equal((150, 4, 12, 3), (w.Get<HPData>(born).Hp.CurrentValue, w.Get<SpeedData>(born).Value, w.Get<AttackData>(born).Atk,
            w.Get<DefenseData>(born).AntiRepulseForce));
        Assert.Equal((100, 2, 10), (w.Get<HPData>(fights).Hp.CurrentValue, w.Get<SpeedData>(fights).Value, w.Get<AttackData>(fights).Atk));
        Assert.Equal(new ImmuneBuffData(freeze, 1), Assert.Single(w.Get<Buf<ImmuneBuffData>>(born).Span.ToArray()));
    }

    /// <summary>Shares of what they would be without it, however much they have grown.</summary>
    [Fact]
    public void A_curse_reaches_the_grown_creatures_of_an_endless_run()
    {
        using TestWorld w = TestWorld.With(typeof(EnemyControlSystem), typeof(EndlessGrowthSystem));
        (w.Services.IsEndless, w.Services.EndlessLoopRound) = (true, 2);
        ComponentType freeze = ComponentTypes.Of(typeof(Freeze));
        var immunities = new Buf<ImmuneBuffData>();
        immunities.Add(new ImmuneBuffData(freeze, 0)); // as all creatures there have it
        EntityTemplate template = w.World.MakeTemplate(w.Create(new Enemy(), new EndlessEnemy(), new HPData(100), new SpeedData(2),
            new AttackData { Atk = 10, InitAtk = 10 }, new DefenseData(), immunities));
        EnemyControlSystem all = w.Battle.Frame.Find<EnemyControlSystem>()!;
        Entity before = w.World.Spawn(template);
        all.EnemyAdjust(hpValue: 0.3f, speedValue: 0.12f, atkValue: 0.25f, antiRepulseValue: 0);
        all.SetEnemiesIgnoreImmuneBuff(freeze);
        Entity cursed = w.World.Spawn(template);
        w.Tick(times: 2);
        Assert.Equal((1.3f, 1.12f, 1.25f), (Ratio(it => w.Get<HPData>(it).Hp.CurrentValue), Ratio(it => w.Get<SpeedData>(it).Value),
            Ratio(it => w.Get<AttackData>(it).Atk)));
        Assert.Contains(w.Get<Buf<ImmuneBuffData>>(cursed).Span.ToArray(), immunity => immunity.BuffType == freeze && immunity.Probability == 1);

        float Ratio(Func<Entity, float> value) => MathF.Round(value(cursed) / value(before), 3);
    }
}
