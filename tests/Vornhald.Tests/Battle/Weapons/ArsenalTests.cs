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
    public void Every_weapon_hurts_a_crowd_until_it_is_lost(string name, WeaponEvoType color)
    {
        WeaponConfig weapon = weapons.Find(weapon => weapon.Name.Key == name)!;
        using WeaponFight fight = new();
        WeaponDetail held = fight.Hold(weapon, color);
        for (int second = 0; second < 40 && fight.Damage < Enough; second++)
            fight.Test.Tick(times: 60);
        Assert.Empty(fight.Test.Logged);
        Assert.True(fight.Damage >= Enough, $"It did {fight.Damage} damage.");
        int before = fight.Test.World.Count;
        fight.Gains.LoseWeapon(held);
        fight.Test.Tick(times: 120);
        Assert.InRange(fight.Test.World.Count, 0, before + 1000);
    }

    /// <summary>
    /// Flames, poison and whatever grows where a shot hit belong to it. The result tells how many have fallen, and much is given for
    /// them.
    /// </summary>
    [Theory]
    [MemberData(nameof(Arsenal))]
    [InlineData("Weapon.Champagne.Name", WeaponEvoType.Basic, "Part.Champagne.Wet.Name")]
    [InlineData("Weapon.Shotgun.Name", WeaponEvoType.Basic, "Part.Shotgun.Needle.Name")]
    public void Whoever_falls_falls_to_the_weapon(string name, WeaponEvoType color, string part = "")
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(weapons.Find(weapon => weapon.Name.Key == name)!, color);
        if (held.WeaponConfig.OverseasPartConfigs.Find(other => other.Name.Key == part) is { } added)
            fight.Gains.AddPartItem(held, new WeaponPart(added));
        for (int i = 0; i < 40; i++)
            fight.Place(EcsMath.ToVector(i) * (2 + i * 0.1f), hp: 100);
        (int fallen, int before) = (0, 0);
        fight.Sees(15, () =>
        {
            (before, fallen) = (fallen, fallen + fight.Test.Battle.Get<Kills>().All.Length);
            return false;
        });
        Assert.Equal((true, before), (before > 0, fight.Test.Get<KillData>(held.WeaponEntity).KillCount)); // counted a tick later
    }

    /// <summary>Some fire all at once and rest, and the pools of others stay open: each attack is heard, or something goes on.</summary>
    [Theory]
    [MemberData(nameof(Arsenal))]
    public void Every_weapon_is_heard_again_and_again(string name, WeaponEvoType color)
    {
        WeaponConfig weapon = weapons.Find(weapon => weapon.Name.Key == name)!;
        using WeaponFight fight = new();
        fight.Hold(weapon, color);
        WeaponAudioConfig sounds = weapon.WeaponLogicVariable!.WeaponAudioConfig!;
        bool IsHeard() => fight.Test.Services.Sounds.Count(sound => sound == sounds.Shoot || sound == sounds.ShootBeginsInARound) > 2
            || sounds.Living != "" && fight.Test.Services.Sounds.Contains(sounds.Living);
        Assert.True(fight.Sees(30, IsHeard), string.Join(", ", fight.Test.Services.Sounds.Distinct()));
    }

    /// <summary>Whoever takes a place beside the hero for one in the world, or the other way round, does so in the middle unseen.</summary>
    [Theory]
    [MemberData(nameof(Arsenal))]
    public void A_weapon_does_the_same_wherever_the_hero_stands(string name, WeaponEvoType color)
    {
        WeaponConfig weapon = weapons.Find(weapon => weapon.Name.Key == name)!;
        (float Damage, float Distance) At(Vector2 middle, bool withParts)
        {
            using WeaponFight fight = new(middle: middle);
            WeaponDetail held = fight.Hold(weapon, color);
            for (int i = 0; withParts && i < 40; i++)
                fight.Place(EcsMath.ToVector(i) * (2 + i * 0.05f), hp: 1); // some answer each kill
            if (withParts)
                weapon.OverseasPartConfigs.ForEach(part => fight.Gains.AddPartItem(held, new WeaponPart(part)));
            (float sum, int count) = (0, 0);
            fight.Sees(8, () =>
            {
                foreach (Entity shot in fight.Shots.Where(shot => !fight.Test.Has<DisableLogic>(shot))) // the others have no place yet
                    (sum, count) = (sum + fight.At(shot).Length(), count + 1);
                return false;
            });
            return (fight.Damage, 1 + sum / Math.Max(count, 1));
        }
        foreach (bool withParts in (bool[])[false, true])
        {
            var (there, inMiddle) = (At(new Vector2(128, -64), withParts), At(default, withParts));
            Assert.InRange(there.Distance, inMiddle.Distance / 1.4f, inMiddle.Distance * 1.4f);
            Assert.InRange(there.Damage, inMiddle.Damage / 3, inMiddle.Damage * 3); // a hair's breadth decides whom a random shot meets
        }
    }

    /// <summary>The cards of a chest tell both, and whoever leads in both leaves nothing to choose.</summary>
    [Fact]
    public void No_weapon_is_plainly_stronger_than_another_both_early_and_late()
    {
        const float Plainly = 1.35f;
        Assert.Empty(from one in weapons
                     from other in weapons
                     where one.Damage > other.Damage * Plainly && one.Late > other.Late * Plainly
                     select $"{one.Name.Key} leaves {other.Name.Key} behind.");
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
