namespace Tests.UI;

public sealed class LabelTests
{
    [Theory, InlineData(0, "N"), InlineData(4, "IV"), InlineData(9, "IX"), InlineData(25, "X"), InlineData(-3, "I")]
    public void Cards_count_in_roman_numerals(int number, string written) => Assert.Equal(written, Labels.IntToRoman(number));
}
