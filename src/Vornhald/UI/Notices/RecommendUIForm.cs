namespace Vornhald.UI;

/// <summary>What else is worth an evening. Only editions that ask for it have it.</summary>
public sealed class RecommendUIForm : PageUIForm
{
    ScrollRect m_GamesScrollRect;
    RichText m_EmptyRichText;
    bool hasClicked;

    public override void OnInit()
    {
        base.OnInit();
        ShowGames().Forget();
    }

    async Task ShowGames()
    {
        IReadOnlyList<GameInfo> games = await GameHost.Current.Recommendations.QueryRecommendFenmarlGames(GameHost.Current.Channel);
        if (!SceneObject.IsAlive())
            return;
        m_EmptyRichText.Object.Active = games.Count == 0;
        await RecommendItem.Fill(this, m_GamesScrollRect.Content!, games);
    }

    internal void Follow(GameInfo game)
    {
        hasClicked = true;
        Tell(game.Game);
        Browser.Open(game.DownloadURL);
    }

    static void Tell(string game) => GameHost.Current.Analytics.Track("click_recommend", ("game_name", game));

    protected override void OnClosed()
    {
        base.OnClosed();
        if (!hasClicked)
            Tell("");
    }
}

/// <summary>One recommended game, with the way to it.</summary>
public sealed class RecommendItem : Cell<GameInfo>
{
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_TagsRichText;
    Button m_DownloadButton;

    public override void OnInit()
    {
        base.OnInit();
        GameInfo game = Given;
        m_NameRichText.Text = MailText.Localize(game.Game);
        m_DescRichText.Text = MailText.Localize(game.GameDes);
        m_TagsRichText.Text = string.Join(" · ", game.GameTags?.Select(MailText.Localize) ?? []);
        m_DownloadButton.Object.Active = !string.IsNullOrEmpty(game.DownloadURL);
        m_DownloadButton.Click += () => ((RecommendUIForm)Parent).Follow(game);
    }
}
