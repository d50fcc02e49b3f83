using System.Text.RegularExpressions;

namespace Bench.Promises;

/// <summary>What heroes learn, what they wear, and what the blessings on their weapons do for them.</summary>
static class HeroPromises
{
    static readonly Scene[] scenes = [Scene.Usual, Scene.Still, Scene.Walks, Scene.Fall, Scene.Frenzy];
    /// <summary>Some wait for what happens in none of these.</summary>
    static readonly (string Words, Scene Scene)[] occasions =
    [
        ("[Bb]ubble|Its wave", Scene.Struck), ("[Dd]ash|charge", Scene.Dashes), ("machine|[Cc]oins|burst", Scene.Patient),
        ("last health", Scene.Felled), ("^Elites leave", Scene.FallenElites), ("next frenzy", Scene.Frenzies),
    ];

    static IEnumerable<Scene> Scenes(string text, params Scene[] usual) => usual.Concat(
        from occasion in occasions
        where Regex.IsMatch(text, occasion.Words)
        select occasion.Scene);

    public static IEnumerable<Promise> Blessings()
    {
        foreach (PartType colour in Enum.GetValues<PartType>())
        {
            foreach (AttributeEntryConfig entry in colour.Entries()?.Values ?? [])
            {
                (string name, string text) = (entry.Name.Key[..^".Name".Length], PromiseBook.Say(entry.Desc));
                foreach (Scene scene in Scenes(text, Scene.Usual, Scene.Fall))
                {
                    yield return Promise.Of(name, text, new Field(scene, Night.Weapon("shotgun")) { Blessing = (colour, entry) },
                        static field => field with { Blessing = null });
                }
                foreach (var (words, scene, night) in nights)
                {
                    if (Regex.IsMatch(text, words))
                        yield return night.With(new(name, text,
                            battle => battle.Gains.AddPartItem(battle.Gains.WeaponDictionary[0], new BlessPart(colour, entry)))).Also(scene);
                }
            }
        }
    }

    /// <summary>The nights for what only a whole one has. The field takes the quay's ground away.</summary>
    static readonly (string Words, string Scene, Evening Night)[] nights =
    [
        ("coins lie about", "in a night", new() { Map = "garden", LeastSeconds = 120 }),
        ("new level", "levels come", new() { Map = "garden", InCrowd = true, Learns = true, LeastSeconds = 60 }),
        ("slows you", "in mud", PlacePromises.InMud),
    ];

    public static IEnumerable<Promise> Ornaments() =>
        from ornament in Database.Get<OrnamentDatabase>().Values
        from scene in (Scene[])[Scene.Usual, Scene.Walks]
        select Promise.Of($"{ornament.Name.Subject}.{ornament.Rarity}", PromiseBook.Say(ornament.Desc),
            new Field(scene) { Ornament = ornament }, static field => field with { Ornament = null });

    /// <summary>Each step of his way, beside the one before.</summary>
    public static IEnumerable<Promise> Heroes()
    {
        // With each breakthrough heroes get stronger, too, which its text doesn't speak of.
        foreach (OverseasHeroLevelConfig row in Database.Get<HeroDatabase>().OverseasHeroLevelConfigList)
            (row.AttackAdjust, row.HpAdjust, row.DefenseAdjust, row.SpeedAdjust) = (0, 0, 0, 0);
        foreach (HeroConfig hero in Database.Get<HeroDatabase>().Values)
        {
            string name = Path.GetFileNameWithoutExtension(Database.FileOf(hero))!;
            int mostBreakthroughs = hero.LevelDetailDescs.Count;
            for (int i = 1; i <= mostBreakthroughs; i++)
            {
                string text = PromiseBook.Say(hero.LevelDetailDescs[i - 1].FeaturesDesc);
                foreach (Scene scene in Scenes(text, scenes))
                    yield return Promise.Of($"{name}.breakthrough{i}", text, new Field(scene) { Hero = hero, Breakthroughs = i },
                        static field => field with { Breakthroughs = field.Breakthroughs - 1 });
            }
            for (int i = 1; i <= hero.OverseasHeroProficiencyConfigList.Count; i++)
            {
                string text = PromiseBook.Say(hero.OverseasHeroProficiencyConfigList[i - 1].ProficiencyDesc);
                foreach (Scene scene in Scenes(text, scenes))
                {
                    yield return Promise.Of($"{name}.talent{i}", text,
                        new Field(scene) { Hero = hero, Breakthroughs = mostBreakthroughs, Talents = i },
                        static field => field with { Talents = field.Talents - 1 });
                }
            }
        }
    }
}
