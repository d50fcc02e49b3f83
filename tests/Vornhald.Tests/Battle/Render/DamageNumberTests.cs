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
}
