using Vornhald.Battle.Movement;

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
        all.SetEnemysIgnoreImmuneBuff(freeze);
        all.SetEnemysIgnoreImmuneBuff(freeze);

        Entity born = w.World.Spawn(template);
        Assert.Equal((7, new Vector2(3, 4)), (w.Get<Buf<DamageEvent>>(fights)[0].Damage, w.Get<Buf<ForceEvent>>(fights)[0].Dir));
        Assert.Equal((0, 0), (w.Get<Buf<DamageEvent>>(fallen).Count, w.Get<Buf<DamageEvent>>(born).Count));
        Assert.Equal((150, 4, 12, 3), (w.Get<HPData>(born).Hp.CurrentValue, w.Get<SpeedData>(born).Value, w.Get<AttackData>(born).Atk,
            w.Get<DefenseData>(born).AntiRepulseForce));
        Assert.Equal((100, 2, 10), (w.Get<HPData>(fights).Hp.CurrentValue, w.Get<SpeedData>(fights).Value, w.Get<AttackData>(fights).Atk));
        Assert.Equal(new ImmuneBuffData(freeze, 1), Assert.Single(w.Get<Buf<ImmuneBuffData>>(born).Span.ToArray()));
    }
}
