namespace Vornhald.Game;

public static partial class GameUtility
{
    /// <summary>
    /// One of the candidates, each as likely as its weight; weights of 0 or less never win. Default when none can.
    /// </summary>
    public static T? WeightToProbability<T>(IReadOnlyList<T> data, Func<T, int> getWeight, Random? random = null)
    {
        int sum = 0;
        foreach (T item in data)
            sum += Math.Max(0, getWeight(item));
        if (sum == 0)
            return default;
        int left = (random ?? Random.Shared).Next(sum);
        foreach (T item in data)
        {
            left -= Math.Max(0, getWeight(item));
            if (left < 0)
                return item;
        }
        return default;
    }

    public static string GetStrConcatList<T>(IEnumerable<T> list, Func<T, string> getStr) =>
        string.Join('、', list.Select(getStr));
}
