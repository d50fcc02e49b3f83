namespace Vornhald.UI;

/// <summary>A player as others see him: his card, his honour, his medals, and how much he is liked.</summary>
public sealed class PlayerCard : UIGroupBase
{
    /// <summary>Likes are kept for each account: several may have begun on this computer.</summary>
    static string LikesKey => $"LikeCount_{Account.Instance.UserId}";

    [At("Top/PlayerName")] RichText m_PlayerNameRichText;
    [At("Top/LikeIcon/Like")] RichText m_LikeRichText;
    RichText m_SeasonNameRichText;
    RichText m_HonorPointRichText;
    RichText m_HonorRankRichText;
    RichText m_NoMedalsRichText;
    [At("MedalView")] ScrollRect m_MedalViewScrollRect;
    [At("Card")] PlayerCardArt m_Card;
    Button m_SettingsButton;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    /// <summary>The likes on all boards, as far as the player has seen them.</summary>
    public static long Likes
    {
        get => long.TryParse(GameHost.Current.Preferences.Get(LikesKey, ""), out long known) ? known : 0;
        set => GameHost.Current.Preferences.Set(LikesKey, $"{value}");
    }

    public override void OnInit()
    {
        base.OnInit();
        m_SettingsButton.Click += static () => UIComponent.Current.Open<PlayerInfoSettingUIForm>();
    }

    public void ShowOwn()
    {
        LeaderBoardRule? rule = Boards.CurrentLeaderBoardRule;
        Show(Boards.PlayerName, Boards.SelectPlayerCard.ToString(), $"{Boards.CurrentSeasonHonorPoint}",
            rule == null ? "-" : Account.Instance.GetLeaderBoardScoreAndRank(rule.HonorBoard).Rank, Boards.CurrentSeasonMedals,
            rule?.SeasonStartTime ?? default);
        ShowLikes(Likes);
    }

    public void Show(PlayerRecord record)
    {
        // The server knows the player's own card only after he has chosen another one.
        Show(record.Entry.Name, record.IsOwn ? Boards.SelectPlayerCard.ToString() : record.Detail.PlayerCard, record.Detail.HonorPoint ?? "0",
            record.Detail.HonorRank ?? "-", record.Medals, null);
        if (record.Board.Type == "honor")
            m_SeasonNameRichText.Text = record.Board.ModeName(); // which may be over
        m_LikeRichText.Text = record.Detail.TotalLikeCount();
        m_SettingsButton.Object.Active = false;
    }

    void Show(string? name, string? card, string honor, string rank, IReadOnlyList<(Guid Medal, int Count)> medals, DateTime? since)
    {
        m_PlayerNameRichText.Text = TextMarks.Plain(name);
        m_SeasonNameRichText.Text = BoardNames.OfSeason(Boards.CurrentLeaderBoardRule?.SeasonName);
        m_HonorPointRichText.Text = Ls("Watch.Honor", honor);
        m_HonorRankRichText.Text = rank is "-" or "" ? "" : Ls("Watch.Rank", rank);
        m_Card.Show(Database.Get<PlayerCardDatabase>().Find(card ?? ""));
        m_NoMedalsRichText.Object.Active = medals.Count == 0;
        MedalItem.Fill(this, m_MedalViewScrollRect.Content!, medals.Select(medal => new MedalsOf(medal.Medal, medal.Count, since, DateTime.MaxValue))).Forget();
    }

    public void ShowLikes(long likes) => m_LikeRichText.Text = likes.InDigits();
}

/// <summary>The picture of a card.</summary>
public sealed class PlayerCardArt : UIGroupBase
{
    [At("Paper/Figure")] Image m_FigureImage;

    public void Show(PlayerCardConfig? card) =>
        Bind.Sprite(this, m_FigureImage, card?.CardRefrence is { IsValid: true } picture ? picture : card?.PlayerCardIcon ?? default);
}

/// <summary>Medals of one kind from a certain time. Without a beginning they are somebody else's.</summary>
public sealed record MedalsOf(Guid Medal, int Count, DateTime? From, DateTime To);

/// <summary>A kind of medal and how many there are. Pressing one's own tells when each came.</summary>
public sealed class MedalItem : Cell<MedalsOf>
{
    [At("")] Button m_Button;
    Image m_IconImage;
    [At("CountBg/Count")] RichText m_CountRichText;

    public override void OnInit()
    {
        base.OnInit();
        MedalsOf medals = Given;
        Bind.Sprite(this, m_IconImage, Database.Get<MedalDatabase>().Find(medals.Medal)?.IconReference ?? default);
        m_CountRichText.Text = $"{medals.Count}";
        if (medals.From != null)
            m_Button.Click += () => MedalDetailUIForm.Open(medals);
    }
}

/// <summary>What a medal is for, and when the player got it.</summary>
public sealed class MedalDetailUIForm : BaseUIForm<MedalsOf>
{
    [At("Panel/Icon")] Image m_IconImage;
    [At("Panel/Name")] RichText m_NameRichText;
    [At("Panel/Desc")] RichText m_DescRichText;
    [At("Panel/Count")] RichText m_CountRichText;
    [At("Panel/Records")] ScrollRect m_RecordsScrollRect;
    Button m_CloseButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_CloseButton.Do(Close);
        MedalsOf medals = Given;
        MedalConfig? config = Database.Get<MedalDatabase>().Find(medals.Medal);
        Bind.Sprite(this, m_IconImage, config?.IconReference ?? default);
        (m_NameRichText.Text, m_DescRichText.Text) = (Text(config?.Name ?? default), Text(config?.Desc ?? default));
        MedalData[] own = [.. Account.Instance.LeaderBoardData.MedalDataList.Where(medal => medal.MedalGuid == medals.Medal && medal.Time >= medals.From
            && medal.Time <= medals.To)];
        m_CountRichText.Text = Ls("Watch.Honor", own.Length * (config?.HonorPoint ?? 0));
        MedalRecordItem.Fill(this, m_RecordsScrollRect.Content!, own.Select(static (medal, i) => (medal, i + 1))).Forget();
    }
}

/// <summary>A line for each medal of this kind: which it is, and when it came.</summary>
public sealed class MedalRecordItem : Cell<(MedalData, int)>
{
    RichText m_TextRichText;
    RichText m_DateRichText;

    public override void OnInit()
    {
        base.OnInit();
        (MedalData medal, int number) = Given;
        m_TextRichText.Text = medal.ExtraInfo == "" ? $"{number}" : $"{number}. {MailText.Localize(medal.ExtraInfo)}";
        m_DateRichText.Text = medal.Time.AsDate();
    }
}
