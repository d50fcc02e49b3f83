namespace Tests.Battle;

public sealed class DamageNumberTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(7, 10f)]
    [InlineData(305, 10.48f, 10f, 9.52f)]
    public void A_number_stands_over_whom_it_is_about(int number, params float[] digits)
    {
        var numbers = new DamageNumbers();
        numbers.Show(number, new Vector2(10, 5));
        numbers.Advance(0.35f); // it has risen and doesn't fade yet
        var list = new RenderList();
        numbers.Gather(list, SpriteData.Empty);
        list.Sort();
        Assert.Equal(digits, list.Sprites.ToArray().Select(static digit => MathF.Round(digit.Position.X, 2)));
        numbers.Advance(0.4f);
        list.Clear();
        numbers.Gather(list, SpriteData.Empty);
        Assert.Equal(0, list.Sprites.Length);
    }

    [Theory]
    [InlineData(0.1f, 0.1f, 1)] // the same spot, at once
    [InlineData(0.1f, 5, 2)]
    [InlineData(0.4f, 0.1f, 2)]
    public void Hits_that_fall_close_together_make_one_number(float later, float aside, int count)
    {
        var numbers = new DamageNumbers();
        numbers.Show(5, new Vector2(0.1f, 0.1f));
        numbers.Advance(later);
        numbers.Show(4, new Vector2(0.1f + aside, 0.1f));
        numbers.Advance(0.1f);
        var list = new RenderList();
        numbers.Gather(list, SpriteData.Empty);
        Assert.Equal(count, list.Sprites.Length);
    }
}
