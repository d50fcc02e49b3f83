using Engine;
using Tests.Accounts;
using Tests.Battle.Buffs;
using Tests.Battle.Director;

namespace Bench;

/// <summary>All that can come upon a hero, each ended in every way beside each other thing that he may have.</summary>
static class HeroEffects
{
    public static int Print(string[] words)
    {
        HeroEffect[] all = [.. HeroEffect.All()];
        WrongWordException.ThrowIfUnknown("effect on heroes", words, all.Select(static effect => effect.Name));
        return Balance.InParallel([.. all.Where(other => words.Length == 0 || words.Contains(other.Name))], other => Try(other, all)).Sum();
    }

    /// <summary>How much he keeps or loses beside it.</summary>
    static int Try(HeroEffect other, HeroEffect[] all)
    {
        using App app = Balance.NewApp();
        AccountAfter.New.Create(null);
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Endless);
        var trials = new EffectTrials(battle);
        string[] faults = [..
            from what in Enum.GetValues<EffectTrials.Event>()
            from one in all
            where !one.IsForGood && one != other && (one.Kind == "" || one.Kind != other.Kind)
            from fault in trials.Faults(one, other, what)
            select fault];
        battle.Leave();
        Console.WriteLine($"{other.Name}: {faults.Length}" + string.Concat(faults.Select(static fault => $"\n  {fault}")));
        return faults.Length;
    }
}
