namespace Vornhald.UI;

/// <summary>The terms that are over, and what the player brought home from them.</summary>
public sealed class LeaderBoardHonorShowroomUIForm : PageUIForm
{
    ScrollRect m_SeasonsScrollRect;
    RectTransform m_EmptyRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        ShowSeasons().Forget();
    }

    async Task ShowSeasons()
    {
        string? reply = await GameHost.Current.Server.Get("getSeasonData");
        List<LeaderBoardSeason> seasons = reply == null ? [] : ServiceJson.Read<List<LeaderBoardSeason>>(reply) ?? [];
        if (!SceneObject.IsAlive())
            return;
        LeaderBoardSeason[] won = [.. seasons.Where(static season => SeasonNodeItem.WonIn(season).Count > 0).Reverse()];
        m_EmptyRectTransform.Object.Active = won.Length == 0;
        await SeasonNodeItem.Fill(this, m_SeasonsScrollRect.Content!, won);
    }
}

/// <summary>A term: its medals and the final place on the board of honour.</summary>
public sealed class SeasonNodeItem : Cell<LeaderBoardSeason>
{
    RichText m_SeasonNameRichText;
    RichText m_TimeRichText;
    RichText m_RankRichText;
    RichText m_ScoreRichText;
    ScrollRect m_MedalViewScrollRect;

    internal static List<(Guid Medal, int Count)> WonIn(LeaderBoardSeason season) =>
        Account.Instance.LeaderBoardData.GetMedalDisplayWindowList(season.StartTime, season.EndTime);

    public override async void OnInit()
    {
        base.OnInit();
        LeaderBoardSeason season = Given;
        var medals = WonIn(season);
        m_SeasonNameRichText.Text = BoardNames.OfSeason(season.Name);
        m_TimeRichText.Text = $"{season.StartTime.AsDate()} - {season.EndTime.AsDate()}";
        m_ScoreRichText.Text = Ls("Watch.Honor", Account.Instance.LeaderBoardData.HonorOf(season.StartTime, season.EndTime));
        m_RankRichText.Text = season.EndTime > TrustedClock.Now ? Ls("Watch.NoPlace") : "-";
        MedalItem.Fill(this, m_MedalViewScrollRect.Content!, medals.Select(medal => new MedalsOf(medal.Medal, medal.Count, season.StartTime, season.EndTime)))
            .Forget();
        if (medals.Count > 0 && int.TryParse(await GameHost.Current.Server.Post("queryHonorLevelRank", ("seasonName", season.Name),
            ("userId", Account.Instance.UserId)), out int place)
            && place >= 0 && SceneObject.IsAlive())
            m_RankRichText.Text = Ls("Watch.Rank", place + 1);
    }
}
