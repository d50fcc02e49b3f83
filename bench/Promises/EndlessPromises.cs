using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>What an endless night brings: cards of fate, curses, and what its stores sell.</summary>
static class EndlessPromises
{
    static readonly Evening night = new() { Mode = MapMode.Endless, IsEventful = true, InCrowd = true, LeastSeconds = 25 };

    public static IEnumerable<Promise> Cards() => NightThing.Cards(PromiseBook.Say).Select(night.With);
    public static IEnumerable<Promise> Curses() => NightThing.Curses(PromiseBook.Say).Select(night.With);
    public static IEnumerable<Promise> Goods() => NightThing.Goods(PromiseBook.Say).Select(night.With);
}
