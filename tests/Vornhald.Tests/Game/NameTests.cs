using Vornhald.PlayerData;

namespace Tests.Game;

public class NameTests
{
    [Theory]
    [InlineData("Marlo", true, false)]
    [InlineData("海边的小酒馆", true, false)]
    [InlineData("Captain8", false, false)]
    [InlineData("a b", true, true)]
    [InlineData("你好，", true, true)]
    [InlineData("\u200b", true, true)]
    [InlineData("海\u3000边", true, true)]
    [InlineData("a|b\\", true, false)]
    public void Names_are_short_and_without_punctuation(string name, bool isShort, bool isSpecial) =>
        Assert.Equal((isShort, isSpecial), (PlayerNames.CheckNameLengthValid(name), PlayerNames.IsSpecialChar(name)));
}
