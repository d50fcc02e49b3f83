using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Weapons;

/// <summary>What weapons throw, leave and call comes to somebody, and whoever puts more on a weapon loses nothing by it.</summary>
public sealed class ArrivalTests
{
    /// <summary>The night is one in which creatures walk as they like, and the hero keeps away from them.</summary>
    /// <param name="share">
    /// The share of all such things that must come to somebody. Before anybody asked it was a fifth of the slashes, and hardly one of the
    /// others.
    /// </param>
    [Theory]
    [InlineData("Tongue", WeaponEvoType.Red, typeof(SlashArea), 0.45f)]
    [InlineData("Shotgun", WeaponEvoType.Purple, typeof(DoubleBarreledShotgunShadow), 0.1f)]
    [InlineData("Champagne", WeaponEvoType.Mixed, typeof(LaunchGrenadeLogic), 0.2f)]
    [InlineData("Trimmer", WeaponEvoType.Mixed, typeof(ChainSawLogic), 0.6f)]
    [InlineData("Light", WeaponEvoType.Basic, typeof(HolyLightLogic), 0.5f)]
    public void It_comes_to_somebody(string weapon, WeaponEvoType colour, Type thing, float share)
    {
        using var app = new TestApp();
        AccountAfter.New.Create(Content.Load<HeroDatabase>().Values[0]);
        var (made, arrived) = (new HashSet<Entity>(), new HashSet<Entity>());
        Query? things = null;
        var battle = new HeadlessBattle(app.App, Content.Load<MapDatabase>().Values[0], seed: 5)
        {
            GetsUp = static _ => true,
            Steer = battle =>
            {
                made.UnionWith((things ??= battle.World.Query([thing])).ToList());
                foreach (Entity creature in battle.Director.Night.Creatures.Fighting.ToList())
                {
                    foreach (ref readonly DamageEvent blow in battle.World.Get<Buf<DamageEvent>>(creature).Span)
                        arrived.UnionWith([blow.AttackerBullet, blow.Attacker]);
                }
                return ScriptedPlayer.Fight(battle);
            },
        };
        battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true };
        battle.Enter(MapMode.Easy);
        battle.World.Get<MechanicsData>(battle.Hero).EnemyHpAddRatio += 10; // so that there is always somebody left
        battle.Director.Night.Creatures.LoadEnemy();
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1;
        battle.Gains.EvoWeapon(battle.Gains.GetWeapon(WeaponFight.Find(weapon), isDefault: true), colour);
        battle.Play(75);
        battle.Leave();
        Assert.InRange(made.Count(arrived.Contains) / (float)made.Count, share, 1);
    }

    static readonly Dictionary<string, Func<WeaponFight, float>> gains = new()
    {
        ["rockets in a frenzy"] = static fight =>
        {
            fight.Test.World.Put(fight.Hero, new FanaticismStatus(60));
            return fight.Made(12);
        },
        ["ground gained"] = static fight =>
        {
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            fight.Test.Tick(times: 420);
            return fight.At(fight.Hero).X;
        },
        ["slashes"] = static fight => fight.Made(12),
        ["damage close by"] = static fight =>
        {
            fight.Place(new Vector2(1, 0));
            fight.Test.Tick(times: 400);
            return fight.Damage;
        },
        ["bites"] = static fight =>
        {
            int begun = 0;
            fight.Sees(12, () =>
            {
                begun += fight.Shots.Count(pool => fight.Test.Get<SwampGreenBulletData>(pool) is { CanAttack: true, CurrentTime: < 0.02f });
                return false;
            });
            return begun;
        },
    };

    /// <summary>A shorter pause cut attacks short, and each fish and each shot pushed the hero about as much as the first.</summary>
    [Theory]
    [InlineData("RocketCat", WeaponEvoType.Green, "Nap", 3, "rockets in a frenzy", 1, 1.3f)]
    [InlineData("Bell", WeaponEvoType.Blue, "Louder", 3, "ground gained", 1, 1.25f)]
    [InlineData("Shotgun", WeaponEvoType.Gold, "Loader", 5, "ground gained", 0.8f, 1.5f, "Kick")]
    [InlineData("Tongue", WeaponEvoType.Red, "Another", 6, "slashes", 1.8f, 2.2f, "Fast", "Fast")] // more than its pause has room for
    [InlineData("Trimmer", WeaponEvoType.Basic, "Bar", 5, "damage close by", 0.9f, 1.2f)]
    [InlineData("Puddle", WeaponEvoType.Green, "Skipped", 3, "bites", 1.6f, 1.9f)] // sooner than it has rested
    public void More_of_a_part_takes_nothing_away(string weapon, WeaponEvoType colour, string part, int count, string what, float least, float most,
        params string[] others)
    {
        float With(int parts)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Hold(WeaponFight.Find(weapon), colour, [.. others, .. Enumerable.Repeat(part, parts)]);
            return gains[what](fight);
        }
        Assert.InRange(With(count) / With(0), least, most);
    }

    /// <summary>A drink brings one. What comes once in each frenzy came once a night with it, or never.</summary>
    [Theory]
    [InlineData("Tornado", WeaponEvoType.Mixed, typeof(WindScatterBullet))]
    [InlineData("RocketCat", WeaponEvoType.Green, typeof(RocketCatLogic))]
    public void A_frenzy_without_end_brings_as_much_as_others_do(string weapon, WeaponEvoType colour, Type thing)
    {
        const float Usual = 30, Watched = 20;
        float Made(bool isEndless)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Test.Services.LiquorData = new LiquorData { FanaticismForever = isEndless };
            if (isEndless)
                fight.Test.World.Put(fight.Hero, new FanaticismStatus(float.MaxValue));
            fight.Hold(WeaponFight.Find(weapon), colour);
            fight.Test.Tick(times: isEndless ? 2500 : 5);
            if (!isEndless)
                fight.Test.World.Put(fight.Hero, new FanaticismStatus(Usual));
            var made = new HashSet<Entity>();
            Query things = fight.Test.World.Query([thing]);
            fight.Sees(Watched, () =>
            {
                made.UnionWith(things.ToList());
                return false;
            });
            return made.Count;
        }
        Assert.InRange(Made(isEndless: true) / Made(isEndless: false), 0.8f, 1.2f);
    }

    [Fact]
    public void A_weapon_that_goes_out_leaves_no_saw_on_its_way()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Trimmer"), WeaponEvoType.Blue);
        fight.Test.Tick(times: 90);
        fight.Test.Get<SpriteUv>(fight.Hero).FlipX = true; // he turns round, and throws it
        Assert.True(fight.SeesShot(2, shot => !fight.Test.Has<Parent>(shot)));
        fight.Test.World.Put(fight.Hero, new FlameOut { Interval = 100, FlameTime = 3, IntervalTimer = 0.01f });
        fight.Test.Tick(times: 10);
        float before = fight.Damage;
        fight.Test.Tick(times: 150);
        Assert.Equal(before, fight.Damage);
        Assert.True(fight.Sees(5, () => fight.Damage > before));
    }

    [Fact]
    public void A_pool_heals_by_as_much_a_second_as_its_text_says()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Champagne"), WeaponEvoType.Green);
        Query pools = fight.Test.World.Query<ChampagneBulletData, LocalToWorld>(typeof(Destroy));
        Assert.True(fight.Sees(10, () => pools.Count > 0));
        float Health() => fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue;
        fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue = 10;
        fight.Sees(5, () =>
        {
            Vector2 pool = pools.ToList().Select(pool => fight.Test.Get<LocalToWorld>(pool).Position).FirstOrDefault();
            (fight.Test.Get<Translation>(fight.Hero).XY, fight.Test.Services.PlayerPosProp) = (pool, pool);
            return false;
        });
        Assert.Equal(4, (Health() - 10) / 5, 0.5f);
    }
}
