using Vornhald.PlayerData;
using static Tests.FullHouse;

namespace Tests.UI;

public class KeyReachTests
{
    /// <summary>Keys alone: arrows lead to all that the pointer can press and jump over none of it, and Tab to what only explains something.</summary>
    [Theory]
    [InlineData(540, 960)]
    [InlineData(960, 540)]
    public void Keys_reach_whatever_the_mouse_can_press(int width, int height)
    {
        using var game = new GameDriver(width, height);
        Account account = Prepare(game, isRich: true);
        var faults = new List<string>();
        Look(Pages(account).Concat(Windows()));
        SetOut(game, account);
        Look(OfNight().Where(static screen => screen.Page != typeof(BattleInfoUIForm))); // there arrows steer
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void Look(IEnumerable<(Type Page, object? Data)> screens)
        {
            foreach ((Type page, object? data) in screens)
            {
                if (Open(game, page, data) is { } opened)
                    faults.AddRange(KeyFaults.Find(game, opened).Select(fault => $"{page.Name}: {fault}"));
                game.Forms.Close(page);
                game.Forms.Release(page);
                game.Pass(0.1);
            }
        }
    }
}
