namespace Tests.Battle.Weapons;

/// <summary>Every weapon of the game, as it is configured, in every colour it can take on, among a crowd.</summary>
public sealed class ArsenalTests
{
    const float Enough = 100;
    static readonly List<WeaponConfig> weapons = Content.Load<WeaponDatabase>().Values;

    public static TheoryData<string, WeaponEvoType> Arsenal => [.. weapons.SelectMany(weapon => Enum.GetValues<WeaponEvoType>()
        .Where(color => color == WeaponEvoType.Basic || weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color) != null)
        .Select(color => (weapon.Name.Key, color)))];

    [Theory]
    [MemberData(nameof(Arsenal))]
    public void Every_weapon_hurts_a_crowd(string name, WeaponEvoType color)
    {
        WeaponConfig weapon = weapons.Find(weapon => weapon.Name.Key == name)!;
        using WeaponFight fight = new();
        fight.Hold(weapon, color);
        for (int second = 0; second < 40 && fight.Damage < Enough; second++)
            fight.Test.Tick(times: 60);
        Assert.Empty(fight.Test.Logged);
        Assert.True(fight.Damage >= Enough, $"It did {fight.Damage} damage.");
    }

    [Fact]
    public void All_weapons_together_do_the_same_on_any_number_of_threads()
    {
        float DamageWith(int workers)
        {
            using WeaponFight fight = new(workers: workers);
            foreach (WeaponConfig weapon in weapons)
            {
                WeaponDetail held = fight.Gains.GetWeapon(weapon);
                foreach (PartConfig part in weapon.OverseasPartConfigs)
                    fight.Gains.AddPartItem(held, new WeaponPart(part));
            }
            fight.Test.Tick(times: 400);
            Assert.Empty(fight.Test.Logged);
            return fight.Damage;
        }
        Assert.Equal(DamageWith(1), DamageWith(8));
    }
}
