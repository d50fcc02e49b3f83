using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>How much lasting gains are worth in a battle, as the game itself reckons it.</summary>
public sealed class StrengthTests : IDisposable
{
    readonly TestApp app = new();

    public StrengthTests() => Content.Load<HeroDatabase>();

    public void Dispose()
    {
        app.Dispose();
        Assert.Empty(app.Logged);
    }

    /// <summary>Damage of the hero's own weapon, and how many hits of ten it takes to be rid of him.</summary>
    (float Damage, float Staying) StrengthAfter(AccountAfter time, HeroConfig hero)
    {
        const float Hit = 10;
        time.Create(hero);
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]) { HeroConfig = hero };
        battle.Enter(MapMode.Easy);
        World world = battle.World;
        EquipmentData weapon = world.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity);
        float health = world.Get<HPData>(battle.Hero).Hp.MaxValue.Value + (world.TryGet(battle.Hero, out KillToGetTempHp power) ? power.MaxTmpHp : 0);
        float left = new DamageFactors { Defense = world.Get<DefenseData>(battle.Hero).Defense }.Apply(Hit);
        var strength = (weapon.Atk.Value / weapon.ColdDown.Value, health / left * (1 + world.Get<MechanicsData>(battle.Hero).ReviveCount));
        battle.Leave();
        return strength;
    }

    [Fact]
    public void An_evening_a_week_and_a_month_make_a_player_stronger_but_never_a_giant()
    {
        HeroConfig hero = Database.Get<HeroDatabase>().Values[0];
        var first = StrengthAfter(AccountAfter.New, hero);
        Assert.All([("evening", 2.5f), ("week", 6.6f), ("month", 15.2f)], ((string Name, float Times) goal) =>
        {
            var now = StrengthAfter(AccountAfter.All.Single(time => time.Name == goal.Name), hero);
            var (damage, staying) = (now.Damage / first.Damage, now.Staying / first.Staying);
            Assert.True(damage * staying > goal.Times * 0.85 && damage * staying < goal.Times * 1.15,
                $"{goal.Name}: {damage:0.00} times the damage, {staying:0.00} times the staying power, so {damage * staying:0.00} instead of {goal.Times}.");
        });
    }
}
