using Vornhald.Framework;

namespace Tests.Framework;

public sealed class WeightedPickTests
{
    [Fact]
    public void Candidates_win_as_often_as_they_weigh()
    {
        int[] weights = [3, 0, -2, 1];
        var random = new Random(5);
        int[] wins = new int[weights.Length];
        for (int i = 0; i < 4000; i++)
            wins[Weighted.Pick(Enumerable.Range(0, 4).ToList(), item => weights[item], random)]++;
        Assert.Equal([0, 0], wins[1..3]);
        Assert.InRange(wins[0], 2850, 3150);
        Assert.Null(Weighted.Pick(["a"], _ => 0));
    }
}
