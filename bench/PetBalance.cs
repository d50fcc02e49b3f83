using Engine;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>What each pet does for a player who fights: it shall help, and not play the game for him.</summary>
static class PetBalance
{
    const float Most = 0.25f;

    public static void Print(Night night, int minutes, int seeds)
    {
        PetsDatabase pets = Database.Get<PetsDatabase>();
        List<(PetBaseConfig? Pet, int Level)> companies = [(null, 0),
            .. pets.Values.SelectMany(pet => new (PetBaseConfig?, int)[] { (pet, 1), (pet, pets.MaxLevel) })];
        float[][] runs = Balance.InParallel([.. companies.SelectMany(company => Enumerable.Range(night.Seed, seeds).Select(seed => (company, seed)))],
            run => Play(night, run.company.Pet, run.company.Level, minutes, (uint)run.seed));
        Console.WriteLine("Share of the damage that is a pet's, hero's level, coins and luck at the end");
        foreach (var ((pet, level), same) in companies.Zip(runs.Chunk(seeds)))
        {
            float[] mean = [.. same[0].Select((_, i) => same.Average(run => run[i]))];
            Console.WriteLine($"  {(pet == null ? "nobody" : $"{Path.GetFileNameWithoutExtension(Database.FileOf(pet))} {level}"),-16}"
                + $"{mean[0],6:0%} {mean[1],6:0.0} {mean[2],6:0} {mean[3],6:0} {(mean[0] > Most ? "too much" : "")}");
        }
    }

    /// <summary>Raises a pet before the hero sets out: the night asks only what he takes along.</summary>
    static void Raise(PetBaseConfig? pet, int level)
    {
        if (pet == null)
            return;
        PetItemData own = Account.Instance.PetData.AddPet(pet.Guid);
        while (own.Level < level)
            own.LevelUp();
    }

    static float[] Play(Night night, PetBaseConfig? pet, int level, int minutes, uint seed)
    {
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        HeadlessBattle battle = night.Begin(app, seed, ledger.Watch(ScriptedPlayer.Fight), prepare: _ => Raise(pet, level));
        if (pet != null)
            PetFactory.Create(battle.Battle, pet, battle.World.Get<Translation>(battle.Hero).XY);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50); // nobody falls before the end
        battle.Play(minutes * 60);
        float[] result = [ledger.Helped / Math.Max(1, ledger.Total), battle.Gains.Level, battle.Gains.Coin, battle.World.Get<Player>(battle.Hero).Lucky.Value];
        battle.Leave();
        return result;
    }
}
