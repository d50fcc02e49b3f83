using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>Things out of crates, taken in the middle of a crowd by somebody who has a pet with him.</summary>
static class PropPromises
{
    static readonly Evening night = new() { InCrowd = true, LeastSeconds = 62, Prepare = Company };

    public static IEnumerable<Promise> Props() => NightThing.Props(PromiseBook.Say).Select(night.With);

    static void Company(HeadlessBattle battle)
    {
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        PetFactory.Create(battle.Battle, Database.Get<PetsDatabase>().Values.OfType<MermaidPetConfig>().First(), hero);
        for (int i = 0; i < 10; i++)
            battle.Director.Night.Coins.GenerateCoinProps(hero + 9 * EcsMath.ToVector(i), worth: 5);
    }
}
