namespace Tests.Battle.Combat;

public class StatTests
{
    [Fact]
    public void ScalesMultiplyAndAnOverrideHidesThemAll()
    {
        FloatNumeric stat = 10;
        stat.ModifyBasicScale(2);
        stat.ModifyBasicScale(1.5f);
        Assert.Equal(30, stat.Value);
        stat.SetValue(5);
        stat.ModifyRatio(1);
        Assert.Equal(5, stat.Value);
        stat.RemoveSetValue();
        Assert.Equal(60, stat.Value);
    }

    [Fact]
    public void SumsDropTheScales()
    {
        var sum = new FloatNumeric(10, 0.5f) { BasicScale = 1 } + new FloatNumeric(5, 0.25f);
        Assert.Equal(26.25f, sum.Value);
        Assert.Equal(10, new IntNumeric(7, 0.5f).Value);
    }

    [Theory]
    [InlineData("12", 12)]
    [InlineData("""{"BasicValue":4,"BasicScale":1,"Ratio":0.5}""", 12)]
    public void FilesHoldANumberOrItsParts(string json, float value)
    {
        List<FloatNumeric> stats = GameContent.Reader.Parse<List<FloatNumeric>>($"[{json}]")!;
        Assert.Equal(value, Assert.Single(stats).Value);
    }

    [Fact]
    public void AHigherMaximumHealsAndALowerOneTakesNothing()
    {
        var hp = new HPData(100) { Hp = { CurrentValue = 90 } };
        hp.AddHpAddExpandLimit(30);
        Assert.Equal((120f, 120f), (hp.Hp.MaxValue.Value, hp.Hp.CurrentValue));
        hp.ModifyMaxValue(false, -1000);
        Assert.Equal((1f, 120f), (hp.Hp.MaxValue.Value, hp.Hp.CurrentValue));
        hp.ModifyMaxValue(true, -5);
        Assert.True(hp.Hp.MaxValue.Value > 0);
    }

    [Fact]
    public void RevivalsRunOutBeforeAdvertisementsDo()
    {
        var rules = new MechanicsData(1, 2);
        rules.ReduceReviveCount();
        rules.NoReviveCount = true;
        rules.ReduceReviveCount();
        Assert.Equal((1, 2), (rules.ReviveCount, rules.AdsReviveCount));
    }
}
