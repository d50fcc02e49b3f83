using System.Runtime.InteropServices;

namespace Vornhald.Battle.Core;

public static class CollectionExtensions
{
    /// <summary>Any of them, all equally likely.</summary>
    public static T PickOne<T>(this IReadOnlyList<T> list) => list[Random.Shared.Next(list.Count)];

    /// <summary>Adds to a count, which begins at 0.</summary>
    public static void Append<T>(this Dictionary<T, int> counts, T key, int value) where T : notnull =>
        CollectionsMarshal.GetValueRefOrAddDefault(counts, key, out _) += value;

    /// <summary>A count that is there.</summary>
    public static ref int Of<T>(this Dictionary<T, int> counts, T key) where T : notnull =>
        ref CollectionsMarshal.GetValueRefOrNullRef(counts, key);
}
