namespace Tests.Battle.Weapons;

/// <summary>What a part changes by a number changes in the battle, and by just as much.</summary>
public sealed class PartNumberTests
{
    /// <summary>What is seen of each number of a weapon.</summary>
    static readonly Dictionary<StatType, Func<WeaponFight, float>> seen = new()
    {
        [StatType.Atk] = static fight => FirstHit(fight).Damage,
        [StatType.BulletCount] = static fight => Attacks(fight)[0].Count,
        [StatType.ColdDown] = static fight =>
        {
            List<List<float>> attacks = Attacks(fight);
            bool isSaw = Held(fight).WeaponConfig.WeaponLogicVariable is ChainSawVariable; // which rests only when it has run out
            float pause = attacks.Zip(attacks.Skip(1), static (one, next) => next[0] - one[0]).Min(); // a cat now and then lets one go by
            return pause - (isSaw ? fight.Test.Get<EquipmentData>(Held(fight).WeaponEntity).BulletDuration.Value : 0);
        },
        [StatType.BulletSize] = static fight => Most(fight, 8, shot => fight.Test.Get<NonUniformScale>(shot).X),
        [StatType.BulletSpeed] = static fight => Most(fight, 4, shot => fight.Test.Get<SpeedData>(shot).Value),
        [StatType.BulletDuration] = static fight => Most(fight, 14, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer),
        [StatType.BulletRange] = static fight => Most(fight, 6, shot => fight.Test.World.TryGet(Held(fight).WeaponEntity, out RocketCatBehavior cat)
            ? fight.Test.Get<Translation>(cat.LightTarget).XY.Length() : fight.At(shot).Length()),
        [StatType.RepulseForce] = static fight => Math.Abs(FirstHit(fight).RepulseForce),
        [StatType.LeechLife] = static fight => FirstHit(fight).LeechLife,
    };

    static WeaponDetail Held(WeaponFight fight) => fight.Gains.WeaponDictionary[0];

    public static TheoryData<string, StatType> Numbers => [.. Content.Load<WeaponDatabase>().Values.SelectMany(static weapon => weapon.OverseasPartConfigs
        .SelectMany(static part => part.StatModifiers, (part, change) => ($"{weapon.Name.Subject}.{part.Name.Subject}", change.StatType)))];

    [Theory, MemberData(nameof(Numbers))]
    public void A_number_of_a_part_is_seen_in_battle(string part, StatType stat)
    {
        string[] name = part.Split('.');
        WeaponConfig weapon = WeaponFight.Find(name[0]);
        float With(params string[] parts)
        {
            using WeaponFight fight = new(creatures: 8);
            fight.Hold(weapon, parts: parts);
            return seen[stat](fight);
        }
        StatModifer change = WeaponFight.FindPart(weapon, name[1]).StatModifiers.Find(change => change.StatType == stat);
        float without = With(), with = With(name[1]);
        float expected = change.ModiferType switch
        {
            ModiferType.Basic => without + change.Value,
            ModiferType.Scale => without * (1 + change.Value),
            _ => without * change.Value,
        };
        Assert.Equal(expected, with, 0.05f * expected); // the Key Chain gains a little with any part
    }

    /// <summary>One gets more arrows for coins, another one makes a single pellet of all, and the third is stronger with each part.</summary>
    [Theory]
    [InlineData("Bow", WeaponEvoType.Gold)]
    [InlineData("Shotgun", WeaponEvoType.Blue)]
    [InlineData("Keys", WeaponEvoType.Red)]
    public void A_card_promises_the_number_that_comes(string name, WeaponEvoType colour)
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(WeaponFight.Find(name), colour);
        fight.Test.Tick(times: 2);
        foreach (PartConfig part in held.WeaponConfig.OverseasPartConfigs.Where(part => part.Suits(colour)).SelectMany(static part => new[] { part, part }))
        {
            var promise = fight.Gains.Preview(held, part);
            fight.Gains.AddPartItem(held, new WeaponPart(part));
            fight.Test.Tick(times: 2);
            if (promise is var (stat, _, after))
                Assert.Equal((part.Name.Subject, stat, after), (part.Name.Subject, stat, fight.Test.Get<EquipmentData>(held.WeaponEntity).GetValue(stat)));
        }
    }

    /// <summary>The times at which shots appeared, attack by attack.</summary>
    static List<List<float>> Attacks(WeaponFight fight)
    {
        var attacks = new List<List<float>>();
        var known = new HashSet<Entity>();
        float time = 0;
        fight.Sees(12, () =>
        {
            time += BattleClock.Tick;
            foreach (Entity shot in fight.Shots.Where(known.Add))
            {
                if (attacks.Count == 0 || time - attacks[^1][^1] > 0.5f)
                    attacks.Add([]);
                attacks[^1].Add(time);
            }
            return attacks.Count > 2;
        });
        return attacks;
    }

    static float Most(WeaponFight fight, float seconds, Func<Entity, float> value)
    {
        float most = 0;
        fight.Sees(seconds, () =>
        {
            most = Math.Max(most, fight.Shots.Select(value).DefaultIfEmpty().Max());
            return false;
        });
        return most;
    }

    static DamageEvent FirstHit(WeaponFight fight)
    {
        DamageEvent first = default;
        fight.Sees(8, () => fight.Crowd.Any(creature => fight.Test.Get<Buf<DamageEvent>>(creature) is { Count: > 0 } hits && (first = hits[0]).Damage > 0));
        return first;
    }
}
