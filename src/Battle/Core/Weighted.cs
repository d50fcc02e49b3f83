namespace Vornhald.Battle.Core;

/// <summary>Chance by weights.</summary>
public static class Weighted
{
    /// <summary>Picks one of the candidates, each as likely as its weight; weights of 0 or less never win. Default when none can.</summary>
    public static T? Pick<T>(IReadOnlyList<T> data, Func<T, int> getWeight, Random? random = null) =>
        Pick(data, getWeight, static (item, getWeight) => getWeight(item), random);

    /// <summary>Picks by weights that depend on something else. Handing that over leaves no garbage, which a closure would.</summary>
    public static T? Pick<T, TAbout>(IReadOnlyList<T> data, TAbout about, Func<T, TAbout, int> getWeight, Random? random = null)
    {
        int sum = Sum(data, about, getWeight);
        return sum == 0 ? default : At(data, about, getWeight, (random ?? Luck.Dice).Next(sum));
    }

    /// <summary>Picks with the dice of a battle, so that one seed gives one battle.</summary>
    public static T? Pick<T>(IReadOnlyList<T> data, Func<T, int> getWeight, ref Rng random)
    {
        int sum = Sum(data, getWeight, static (item, getWeight) => getWeight(item));
        return sum == 0 ? default : At(data, getWeight, static (item, getWeight) => getWeight(item), random.NextInt(sum));
    }

    static int Sum<T, TAbout>(IReadOnlyList<T> data, TAbout about, Func<T, TAbout, int> getWeight)
    {
        int sum = 0;
        for (int i = 0; i < data.Count; i++)
            sum += Math.Max(0, getWeight(data[i], about));
        return sum;
    }

    static T At<T, TAbout>(IReadOnlyList<T> data, TAbout about, Func<T, TAbout, int> getWeight, int left)
    {
        int i = 0;
        while ((left -= Math.Max(0, getWeight(data[i], about))) >= 0)
            i++;
        return data[i];
    }
}
