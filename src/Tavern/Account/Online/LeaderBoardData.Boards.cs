using System.Text.Json;

namespace Vornhald.PlayerData;

// What goes to the boards, and what the medals of a term are worth.
public sealed partial class LeaderBoardData
{
    static readonly string honorMedal = "L@" + LeaderBoardTypeData.KeyOf("honor");

    static ServerComponent Server => Host.Current.Server;

    [NotSaved] Task<bool>? querying;

    /// <summary>
    /// The term and its boards. Whoever got no answer asks again, or heard that they are being mended, and so does everybody once
    /// the boards have changed.
    /// </summary>
    public Task<bool> QueryLeaderBoardData(ServerComponent? server = null)
    {
        DateTime now = TrustedClock.Now; // it may also have been ahead until now
        bool isCurrent = m_CurrentLeaderBoardRule is { Maintenance: false, MapData: { } map } && now >= map.StartTime && now < map.EndTime
            && m_CurrentLeaderBoardTypeDataList is { Count: > 0 };
        return isCurrent ? Task.FromResult(true) : querying is { IsCompleted: false } ? querying : querying = Ask(server ?? Server);
    }

    async Task<bool> Ask(ServerComponent server)
    {
        if (await server.Get("getLeaderBoardRule") is not { } rule || ServiceJson.Read<LeaderBoardRule>(rule) is not { } current
            || await server.Get("getLeaderBoardType") is not { } types || ServiceJson.Read<List<LeaderBoardTypeData>>(types) is not { } open)
            return false;
        open.ForEach(static board => board.Init());
        (CurrentLeaderBoardRule, CurrentLeaderBoardTypeDataList) = (current, open);
        await SignAgain(server);
        return true;
    }

    /// <summary>
    /// Boards that don't know the player, as his progress was copied from another computer. Where his name is taken, he chooses
    /// one when he comes.
    /// </summary>
    async Task SignAgain(ServerComponent server)
    {
        (string, string) me = ("userId", Account.Instance.UserId);
        if (string.IsNullOrEmpty(m_PlayerName) || await server.Post("querySelfLikeCount", me) != "-1")
            return;
        int? refusal = await server.Ask("modifyName", me, ("playerName", m_PlayerName));
        if (refusal > 0)
            m_PlayerName = null;
        if (refusal != 0)
            return;
        await server.Post("setPlayerCard", me, ("playerCardGuid", $"{m_SelectPlayerCard}"));
        await server.Post("setSelfConfigVisible", me, ("visible", $"{m_SelfConfigVisible}"));
    }

    /// <summary>Everybody on a board, the best first. Null when nobody answers.</summary>
    public async Task<List<LeaderBoardItemData>?> QueryRanking(string name)
    {
        string? reply = await Server.Post("getLeaderBoardInfo", ("leaderBoardName", name));
        List<LeaderBoardItemData>? entries = reply == "" ? [] : reply == null ? null : ServiceJson.Read<List<LeaderBoardItemData>>(reply);
        AddLeaderBoardItemData(name, entries);
        return entries;
    }

    /// <summary>Nights that the boards don't have yet: the game may end before they are sent, and a server may be silent for days.</summary>
    readonly List<BoardScores> m_Unsent = [];

    /// <summary>Keeps the scores of a night until they are sent. Who has no name on the boards stays off them.</summary>
    public void Keep(BoardScores night)
    {
        if (!string.IsNullOrEmpty(m_PlayerName))
            m_Unsent.Add(night);
    }

    /// <param name="seen">The player looks at the result of this one, and hears what becomes of it.</param>
    /// <param name="asksAgain">Whether he wants to send it again when it got lost.</param>
    public async Task SendNights(BoardScores? seen = null, Func<Task<bool>>? asksAgain = null)
    {
        bool isAnySent = false;
        foreach (BoardScores night in m_Unsent.ToArray())
            isAnySent |= await night.Send(this, night == seen ? asksAgain : null) && m_Unsent.Remove(night);
        if (isAnySent)
            Host.Current.SaveAccount(); // once: whoever comes back after months has hundreds
    }

    /// <summary>Sends a night's score, if the board is open and the player has sent nothing better. False when it got lost on its way.</summary>
    public async Task<bool> UploadMapLeaderBoardData(LeaderBoardTypeData board, float score, string night, Func<Task<bool>>? asksAgain)
    {
        if (!board.IsOpenAt(TrustedClock.Now))
            return true;
        bool isBest = !TryGetSelfUploadData(board.Name, out LeaderBoardUploadData? sent) || sent.UserId != Account.Instance.UserId || board.OrderBy switch
        {
            "ZRANGE" => score <= sent.Score,
            "ZREVRANGE" => score >= sent.Score,
            _ => false,
        };
        return !isBest || await UploadLeaderBoardData(board.Name, score, night, asksAgain);
    }

    /// <summary>One that got lost can be sent again; what has arrived is remembered. True when it has, or never will.</summary>
    public async Task<bool> UploadLeaderBoardData(string leaderBoardName, float score, string detail, Func<Task<bool>>? asksAgain = null)
    {
        var record = new LeaderBoardUploadData
        {
            UserId = Account.Instance.UserId, DeviceId = Host.Current.DeviceId, LeaderBoardName = leaderBoardName, Score = score, Detail = detail,
        };
        bool? isTaken = await Server.UploadData(JsonSerializer.Serialize(record, SaveComponent.FieldsToo));
        if (isTaken == null)
            return asksAgain != null && await asksAgain() && await UploadLeaderBoardData(leaderBoardName, score, detail, asksAgain);
        if (isTaken == true)
            AddSelfUploadData(leaderBoardName, record);
        else if (asksAgain != null)
            SendUIMessage(TavernNews.Refused, Ls("ScoreRefused"));
        return true;
    }

    IEnumerable<MedalData> MedalsOf(DateTime startTime, DateTime endTime) => m_MedalDataList.Where(medal => medal.Time >= startTime && medal.Time <= endTime);

    /// <summary>Medals of that time with their number, in the order of content.</summary>
    public List<(Guid Medal, int Count)> GetMedalDisplayWindowList(DateTime startTime, DateTime endTime)
    {
        List<Guid> order = [.. Database.Get<MedalDatabase>().Values.Select(static medal => medal.Guid)];
        return [.. MedalsOf(startTime, endTime).CountBy(static medal => medal.MedalGuid)
            .Select(static medal => (medal.Key, medal.Value)).OrderBy(medal => order.IndexOf(medal.Key))];
    }

    /// <summary>What the medals of that time count on the board of honour. Its own comes when that has closed.</summary>
    public int HonorOf(DateTime startTime, DateTime endTime) => MedalsOf(startTime, endTime).Where(static medal => medal.ExtraInfo != honorMedal)
        .Sum(static medal => Database.Get<MedalDatabase>().Find(medal.MedalGuid)?.HonorPoint ?? 0);

    public List<(Guid Medal, int Count)> CurrentSeasonMedals =>
        m_CurrentLeaderBoardRule is { } rule ? GetMedalDisplayWindowList(rule.SeasonStartTime, DateTime.MaxValue) : [];

    public int CurrentSeasonHonorPoint => m_CurrentLeaderBoardRule is { } rule ? HonorOf(rule.SeasonStartTime, DateTime.MaxValue) : 0;

    /// <summary>The medals of the term go to the board of honour, whenever there are more.</summary>
    public async Task UploadHonor()
    {
        const int Shown = 10;
        if (m_CurrentLeaderBoardRule is not { } rule || string.IsNullOrEmpty(m_PlayerName))
            return;
        int honor = CurrentSeasonHonorPoint;
        if ((TryGetSelfUploadData(rule.HonorBoard, out LeaderBoardUploadData? sent) && sent.UserId == Account.Instance.UserId ? sent.Score : 0) < honor)
        {
            await UploadLeaderBoardData(rule.HonorBoard, honor, // what gets lost is sent again when he comes back
                JsonSerializer.Serialize(new LeaderBoardMedalDetail { Values = [.. CurrentSeasonMedals.Take(Shown)] }, SaveComponent.FieldsToo));
        }
    }
}
