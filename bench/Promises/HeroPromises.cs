using Vornhald.Battle.Entities;
using Vornhald.Battle.Progression;

namespace Bench.Promises;

/// <summary>What heroes learn, what they wear, and what the blessings on their weapons do for them.</summary>
static class HeroPromises
{
    static readonly Scene[] scenes = [Scene.Usual, Scene.Still, Scene.Walks, Scene.Fall, Scene.Frenzy];

    public static IEnumerable<Promise> Blessings() => from colour in Enum.GetValues<PartType>()
                                                      from entry in colour.Entries()?.Values ?? []
                                                      let text = PromiseBook.Say(entry.Desc)
                                                      from scene in (Scene[])[Scene.Usual, Scene.Fall]
                                                      select Promise.Of(entry.Name.Key[..^".Name".Length], text,
                                                          new Field(scene, Night.Weapon("shotgun")) { Blessing = (colour, entry) }, static field => field with { Blessing = null });

    public static IEnumerable<Promise> Ornaments() => from ornament in Database.Get<OrnamentDatabase>().Values
                                                      from scene in (Scene[])[Scene.Usual, Scene.Walks]
                                                      select Promise.Of($"{ornament.Name.Key.Split('.')[1]}.{ornament.Rarity}", PromiseBook.Say(ornament.Desc), new Field(scene) { Ornament = ornament }, static field => field with { Ornament = null });

    /// <summary>Each step of his way, beside the one before.</summary>
    public static IEnumerable<Promise> Heroes()
    {
        foreach (HeroConfig hero in Database.Get<HeroDatabase>().Values)
        {
            string name = Path.GetFileNameWithoutExtension(Database.FileOf(hero))!;
            int mostBreakthroughs = hero.LevelDetailDescs.Count;
            foreach (Scene scene in scenes)
            {
                for (int i = 1; i <= mostBreakthroughs; i++)
                {
                    yield return Promise.Of($"{name}.breakthrough{i}", PromiseBook.Say(hero.LevelDetailDescs[i - 1].FeaturesDesc),
                        new Field(scene) { Hero = hero, Breakthroughs = i }, static field => field with { Breakthroughs = field.Breakthroughs - 1 });
                }
                for (int i = 1; i <= hero.OverseasHeroProficiencyConfigList.Count; i++)
                {
                    yield return Promise.Of($"{name}.talent{i}", PromiseBook.Say(hero.OverseasHeroProficiencyConfigList[i - 1].ProficiencyDesc),
                        new Field(scene) { Hero = hero, Breakthroughs = mostBreakthroughs, Talents = i }, static field => field with { Talents = field.Talents - 1 });
                }
            }
        }
    }
}
