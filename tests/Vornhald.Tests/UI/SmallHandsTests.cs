namespace Tests.UI;

public sealed class SmallHandsTests
{
    [Fact]
    public void Nothing_breaks_under_a_hand_that_presses_whatever_there_is() => Assert.Null(SmallHands.FindFault(seed: 22, presses: 120));
}
