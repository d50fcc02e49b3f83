using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Enemies;

/// <summary>
/// Whoever is in the content can do what his file says: each creature, with each thing that it can do, in a real night far
/// from the middle of the map. `places` of bench tries the same all over each map.
/// </summary>
[TakesLong]
public sealed class EveryCreatureTests : IDisposable
{
    readonly TestApp app = new();

    public void Dispose()
    {
        Account.LoadSave(null);
        app.Dispose();
    }

    [Theory]
    [InlineData(MapMode.Easy, "quay", EndOfHold.CreatureFalls)]
    [InlineData(MapMode.Normal, "garden", EndOfHold.HeroIsCarriedOff)]
    [InlineData(MapMode.Nightmare, "arcade", EndOfHold.CreatureIsSwallowed)]
    [InlineData(MapMode.Endless, "quay", EndOfHold.HeroIsCarriedOff)]
    public void What_a_creature_begins_reaches_the_hero_after_a_sign_and_does_not_hold_him_for_good(MapMode tide, string place, EndOfHold end)
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(map => map.Scene == place && !map.IsBeginnerMap));
        battle.Enter(tide);
        CreatureDeed[] deeds = [.. CreatureDeed.All(tide)];
        CreatureDeed.Prepare(battle);
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        string[] faults = [.. deeds.Select(deed => deed.Try(battle, hero, end)).OfType<string>()];
        battle.Leave();
        Assert.True(faults.Length == 0, string.Join('\n', faults));
        Assert.True(deeds.Length > 100);
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Whoever_is_frozen_or_stunned_does_nothing_until_it_is_over()
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(static map => map is { Scene: "quay", IsBeginnerMap: false }));
        battle.Enter(MapMode.Nightmare);
        CreatureDeed[] deeds = [.. CreatureDeed.All(MapMode.Nightmare)
            .Where(static deed => deed.Variant.AIVariable is not BossMindVariable<DespairShadow>)]; // its dark hurts whatever it does
        CreatureDeed.Prepare(battle);
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        string[] faults = [..
            from deed in deeds
            from fault in (string?[])
            [
                deed.TryToRest(battle, hero, new Freeze { Time = 99 }, isBegun: true),
                deed.TryToRest(battle, hero, new Dizziness { Time = 99 }, isBegun: false),
                deed.TryToRest(battle, hero, new Imprison { Time = 99 }, isBegun: true),
            ]
            where fault != null
            select fault];
        battle.Leave();
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    /// <summary>Nobody is hurt on a run, but held up.</summary>
    [Fact]
    public void What_the_tram_does_on_its_run_costs_the_hero_his_lead_after_a_sign()
    {
        const float Lead = 30;
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.OfType<ParkourMapConfig>().First());
        battle.Enter(MapMode.Nightmare);
        World world = battle.World;
        while (world.Query<ParkourEnemy>(typeof(Prefab)).IsEmpty)
            battle.Play(0.1f);
        Entity tram = world.Query<ParkourEnemy>(typeof(Prefab)).First();
        SkillEntityData[] skills = world.Get<Buf<SkillEntityData>>(tram).Span.ToArray();
        world.Put(tram, new Buf<SkillEntityData>()); // it has nothing else in mind
        Assert.Equal(5, skills.Length);
        for (int i = 0; i < skills.Length; i++)
        {
            bool isWarned = false;
            world.Get<ParkourState>(battle.Hero).LeadDistance = Lead;
            world.Remove<Disabled>(skills[i].MainEntity);
            for (int ticks = 0; ticks < 900 && world.Get<ParkourState>(battle.Hero).LeadDistance >= Lead; ticks++)
            {
                foreach (Entity thing in world.Query<ParkourObstacle>().ToList())
                {
                    if (world.Get<ParkourObstacle>(thing).IsBossSkill)
                        world.Get<Translation>(battle.Hero).X = world.Get<Translation>(thing).X; // he doesn't look for the gap
                    else
                        world.Destroy(thing);
                }
                isWarned |= world.Query<SpriteSheetParticleData>().ToList().Exists(sign => (SpriteSheetParticleValue)world.Get<SpriteSheetParticleData>(sign).Id
                    is SpriteSheetParticleValue.MonsterWarning or SpriteSheetParticleValue.ShadowOfTheOldDaysSummonGhost);
                battle.Play(BattleClock.Tick);
            }
            Assert.Equal((i, true, true), (i, isWarned, world.Get<ParkourState>(battle.Hero).LeadDistance < Lead));
            battle.Play(4); // what else belongs to it
            world.Query<ParkourObstacle>().ToList().ForEach(world.Destroy);
        }
        battle.Leave();
        Assert.Empty(app.Logged);
    }
}
