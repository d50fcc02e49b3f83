using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.UI;

public class MailTests
{
    /// <summary>One such mail must not keep the box shut.</summary>
    [Theory]
    [InlineData("[")]
    [InlineData("[null]")]
    [InlineData("""[{ "$type": "HeroConfig" }]""")]
    [InlineData("""[{ "$type": "CoinRewardConfig", "RewardCoin": 99999999999999999999 }]""")]
    public void What_is_no_reward_is_none(string extra) => Assert.Empty(new MailInfo { ExtraInfo = extra }.Gifts);

    [Fact]
    public void A_letter_pays_once_and_can_go()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        var store = new ClientMailData();
        long now = TrustedClock.UtcNow.ToUnixTimeSeconds();
        MailInfo Letter(long id, string? extra, string? version = null, long days = 4) => new()
        {
            Id = id, Title = "L@Mail.Welcome", Content = "L@Mail.WelcomeText", From = "Marlo", CreateTime = now, InvalidTime = now + days * 86400,
            ExtraInfo = extra, Version = version,
        };
        store.UpdateReceiveMails([Letter(1, """[{ "$type": "CoinRewardConfig", "RewardCoin": 500 }]""", days: -1), Letter(2, ""),
            Letter(3, """[{ "$type": "System.Diagnostics.Process" }]"""), Letter(4, "", "99.0")]);
        Assert.True(store.ReceivedMails[0].IsOver(TrustedClock.UtcNow)); // it came while the clock was behind, and can be read all the same
        Assert.Contains("1 (Wild watch · Fastest victory)", MailText.Localize("L@Watch.PrizeText_1,L(Watch.Wild) · L(TimeLeaderBoard)"));
        account.MailData.OnMailUpdateSuccess(store);
        game.Game.AccountServices.Mailbox.Save(store);

        game.Open<MailBoxUIForm>();
        game.Photograph("mail");
        SceneObject paying = game.Find("MailBoxScrollView/Content")!.Children.First(cell => cell.Find("RewardItem")!.Active);
        game.Click(paying.Rect().Center);
        game.Pass(0.6);
        game.Photograph("mail-letter");
        Assert.Equal((500, EnumMailReadState.GotReward), (account.Coin.Value, store.MailStates[1]));
        store.UpdateReceiveMails([Letter(5, """[{ "$type": "CoinRewardConfig", "RewardCoin": 70 }]""")]); // comes while he reads
        game.Press("Delete");
        game.Pass(0.5);
        game.Photograph("mail-after");
        for (int letter = 0; letter < 2; letter++)
        {
            game.Click(game.Find("MailBoxScrollView/Content")!.Children[1].Rect().Center); // read, and it may go
            game.Pass(0.6);
            game.Strike(Key.Escape);
            game.Pass(0.6);
        }
        game.Press("DeleteAll");
        game.Pass(0.3);
        Assert.Equal(570, account.Coin.Value);
        Assert.Single(game.Find("MailBoxScrollView/Content")!.Children); // for a newer version of the game

        store.CheckMailState(TrustedClock.UtcNow, new Version(99, 0));
        Assert.Equal(EnumMailReadState.Received, store.MailStates[4]);
        store.RestoreRewardMailState([5]); // somebody goes on from before the first letter
        Assert.Equal((EnumMailReadState.Read, EnumMailReadState.Deleted, EnumMailReadState.Deleted),
            (store.MailStates[1], store.MailStates[2], store.MailStates[5]));
        Assert.Empty(game.Errors);
    }
}
