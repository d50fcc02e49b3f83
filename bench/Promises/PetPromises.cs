using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>Pets, as they come and grown up.</summary>
static class PetPromises
{
    static readonly Evening night = new() { InCrowd = true, Learns = true, LeastSeconds = 40 };

    public static IEnumerable<Promise> Pets()
    {
        var texts = new TextTables("content", NullLogger.Instance);
        return from pet in Database.Get<PetsDatabase>().Values
               from level in (int[])[1, Database.Get<PetsDatabase>().MaxLevel]
               let own = night with { Before = account => Raise(account.PetData.AddPet(pet.Guid), level) }
               select new Promise($"{pet.Name.Key}.{level}", pet.TellSkill(texts, level),
                   own with { Use = battle => PetFactory.Create(battle.Battle, pet, battle.World.Get<Translation>(battle.Hero).XY) }, night);
    }

    static void Raise(PetItemData pet, int level)
    {
        while (pet.Level < level)
            pet.LevelUp();
    }
}
