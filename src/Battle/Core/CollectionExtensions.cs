using System.Runtime.InteropServices;

namespace Vornhald.Battle.Core;

public static class CollectionExtensions
{
    /// <summary>Picks any of them, all equally likely.</summary>
    public static T PickOne<T>(this IReadOnlyList<T> list) => list[Luck.Dice.Next(list.Count)];

    /// <summary>Adds to a count, which begins at 0 and doesn't run over: nobody has less because he got more.</summary>
    public static void Append<T>(this Dictionary<T, int> counts, T key, int value) where T : notnull
    {
        ref int count = ref CollectionsMarshal.GetValueRefOrAddDefault(counts, key, out _);
        count = (int)Math.Min(int.MaxValue, (long)count + value);
    }

    /// <summary>The count itself, to be changed. The key must be there.</summary>
    public static ref int Of<T>(this Dictionary<T, int> counts, T key) where T : notnull =>
        ref CollectionsMarshal.GetValueRefOrNullRef(counts, key);
}
