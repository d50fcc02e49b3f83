using System.Globalization;
using System.Text.Json;
using static System.FormattableString;

namespace Vornhald.Services.Local;

/// <summary>
/// The game server's boards: the players of this computer among made-up neighbours. It checks what it is sent as a server
/// for strangers would.
/// </summary>
/// <param name="player">Who plays on this computer now. Those who played before him are neither in his way nor on his boards.</param>
public sealed class WatchServer(WatchState state, Func<DateTime> clock, Func<string?>? player = null)
{
    const int NameIsEmpty = 1, NameIsLong = 2, NameHasSigns = 3, NameIsTaken = 4, Unknown = 5;
    /// <summary>The days that a letter with a prize can be read.</summary>
    const int PrizesKept = 60;
    /// <summary>Ten years of medals hang in the cabinet.</summary>
    const int TermsTold = 130;
    const string Done = "0", Refused = "1";

    readonly Dictionary<(string Board, string Player), List<LeaderBoardItemData>> settled = [];

    IEnumerable<KeyValuePair<string, WatchPlayer>> Players => player?.Invoke() is { } now ? state.Players.Where(one => one.Key == now) : state.Players;

    static WatchCalendar? Calendar => Database.Get<WatchCalendar>();
    static WatchSchedule Schedule => new(Calendar!);
    static Neighbourhood Neighbourhood => new(Calendar!, Database.Get<NeighbourNights>().Nights);

    /// <summary>Null for what a proper client doesn't send: it is refused as a whole.</summary>
    internal string? Answer(string function, string form)
    {
        if (Calendar is null)
            return function switch { "getLeaderBoardType" => "[]", "getLeaderBoardRule" => "null", _ => null };
        Dictionary<string, string> fields = FormFields.Read(form);
        string Field(string name) => fields.GetValueOrDefault(name, "");
        DateTime now = clock();
        return function switch
        {
            "getLeaderBoardRule" => Write(Schedule.RuleAt(now)),
            "getLeaderBoardType" => Write(Schedule.BoardsAt(now).Select(static board => board.Info)),
            "getLeaderBoardInfo" => Schedule.Find(Field("leaderBoardName"), now) is { } board ? Write(Ranking(board)) : "",
            "getYesterdayLeaderBoardInfo" => Schedule.Before(Field("leaderBoardName"), now) is { } before ? Write(before.Info) : "",
            "getLeaderBoardReward" => Write(Bands(Calendar.Rewards)),
            "getEndlessLeaderBoardReward" => Write(Bands(Calendar.EndlessRewards)),
            "getSeasonData" => Write(Terms.Select(static term =>
                new LeaderBoardSeason(Schedule.NameOf(term), Schedule.StartOf(term), Schedule.StartOf(term + 1)))),
            "queryHonorLevelRank" => Invariant($"{HonourRank(Field("seasonName"), Field("userId"))}"),
            "queryPlayerRecordDetail" => Detail(Field("leaderBoardName"), Field("userId")),
            "querySelfLikeCount" => state.Players.ContainsKey(Field("userId")) ? Invariant($"{LikesFor(Field("userId"))}") : "-1",
            "clickLikes" => Like(Field("clickUserId"), Field("likePlayerId"), Field("leaderBoardName")),
            "modifyName" => Status(Rename(Field("userId"), Field("playerName"))),
            "setSelfConfigVisible" => Status(Change(Field("userId"), player => player.IsVisible = Field("visible") == "True")),
            "setPlayerCard" => Status(Database.Get<PlayerCardDatabase>().Find(Field("playerCardGuid")) == null ? Unknown
                : Change(Field("userId"), player => player.Card = Field("playerCardGuid"))),
            "uploadData" => Take(Field("uploadData")),
            _ => null,
        };
    }

    static string Write<T>(T record) => JsonSerializer.Serialize(record, SaveComponent.FieldsToo);
    static string Status(int code) => Write(new { status = code });

    int Change(string userId, Action<WatchPlayer> change)
    {
        if (userId == "" || Neighbourhood.Find(userId) != null)
            return Unknown;
        change(state.Of(userId));
        state.Save();
        return 0;
    }

    int Rename(string userId, string name) => name switch
    {
        "" => NameIsEmpty,
        _ when !PlayerNames.CheckNameLengthValid(name) => NameIsLong,
        _ when PlayerNames.IsSpecialChar(name) => NameHasSigns,
        _ when Calendar!.Neighbours.Exists(neighbour => neighbour.Name == name) || Players.Any(other => other.Key != userId && other.Value.Name == name) =>
            NameIsTaken,
        _ => Change(userId, player => player.Name = name),
    };

    /// <summary>A score for a board that is open, by who has a name, and not more than a night can give. The best one stays.</summary>
    string? Take(string json)
    {
        DateTime now = clock();
        LeaderBoardUploadData? sent = Read(json);
        if (sent is not { UserId: { Length: > 0 } userId, LeaderBoardName: { } name } || !state.Players.TryGetValue(userId, out WatchPlayer? sender)
            || sender.Name == ""
            || Schedule.BoardsAt(now).FirstOrDefault(board => board.Name == name) is not { } board || !IsPossible(board, sent.Score))
        {
            Log.Warning("The boards refuse a score.");
            return null;
        }
        if (!sender.Entries.TryGetValue(name, out WatchEntry? best) || (board.IsAscending ? sent.Score < best.Score : sent.Score > best.Score))
        {
            sender.Entries[name] = new WatchEntry(sent.Score, sent.Detail, now);
            if (!state.Save())
                throw new IOException("The score can't be saved."); // he keeps it, and sends it again
        }
        return Done;
    }

    static LeaderBoardUploadData? Read(string json)
    {
        try
        {
            return JsonSerializer.Deserialize<LeaderBoardUploadData>(json, SaveComponent.FieldsToo);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    bool IsPossible(WatchBoard board, float score) => float.IsFinite(score) && score > 0 && board.Kind switch
    {
        "time" => score >= Calendar!.ShortestVictory,
        "kill" => score <= Calendar!.MostKills,
        "round" => score <= Calendar!.MostRounds,
        _ => score <= MostHonour(board),
    };

    /// <summary>Nobody can have more than the first prize of each board of the term.</summary>
    float MostHonour(WatchBoard honour) =>
        BoardsFor(honour).Count() * Calendar!.Rewards.Concat(Calendar.EndlessRewards).Max(static band => HonourOf(band.Rewards));

    static int HonourOf(IEnumerable<RewardBaseConfig> rewards) =>
        rewards.OfType<MedalRewardConfig>().Sum(static medal => Database.Get<MedalDatabase>().Find(medal.MedalGuid)?.HonorPoint ?? 0);

    /// <summary>Everybody, the best first. What has ended doesn't change any more.</summary>
    List<LeaderBoardItemData> Ranking(WatchBoard board)
    {
        DateTime now = clock();
        string asker = player?.Invoke() ?? "";
        if (board.End > now)
            settled.Remove((board.Name, asker)); // the clock may have been ahead
        else if (settled.TryGetValue((board.Name, asker), out List<LeaderBoardItemData>? known))
            return known;
        Neighbourhood neighbours = Neighbourhood;
        var everybody = Players.Select(one => (Id: one.Key, one.Value.Name, Best: one.Value.Entries.GetValueOrDefault(board.Name)?.Score))
            .Concat(Calendar!.Neighbours.Select(neighbour => (Id: Neighbourhood.IdOf(neighbour), neighbour.Name,
            Best: neighbours.BestOf(neighbour, board, now)?.Score)));
        var scores = from one in everybody
                     let score = board.Kind == WatchBoard.Honour ? HonourOf(one.Id, board) : one.Best
                     where score > 0
                     select (one.Id, one.Name, Score: score.Value);
        List<LeaderBoardItemData> ranking =
            [.. (board.IsAscending ? scores.OrderBy(static one => one.Score) : scores.OrderByDescending(static one => one.Score))
            .Select(static one => new LeaderBoardItemData(one.Id, one.Name, one.Score.ToString(CultureInfo.InvariantCulture)))];
        if (board.End <= now)
            settled[(board.Name, asker)] = ranking;
        return ranking;
    }

    /// <summary>The boards of a term that have closed: only their medals bring honour.</summary>
    IEnumerable<WatchBoard> BoardsFor(WatchBoard honour) => Schedule.EndedBefore(honour.End < clock() ? honour.End : clock(), Calendar!.TermDays)
        .Where(board => board.Start >= honour.Start && board.Kind != WatchBoard.Honour);

    /// <summary>It is counted here for everybody, so the last week counts for whoever doesn't look in again.</summary>
    float? HonourOf(string userId, WatchBoard honour) =>
        BoardsFor(honour).Sum(board => BandOf(board, PlaceOn(board, userId)) is { } band ? HonourOf(band.Rewards) : 0);

    bool HasTakenPart(WatchPlayer player, WatchBoard board) => board.Kind == WatchBoard.Honour
        ? BoardsFor(board).Any(one => player.Entries.ContainsKey(one.Name)) : player.Entries.ContainsKey(board.Name);

    /// <summary>The player's place on a board from 1 on; 0 is none.</summary>
    int PlaceOn(WatchBoard board, string userId) => Ranking(board).FindIndex(one => one.UserId == userId) + 1;

    static WatchBand? BandOf(WatchBoard board, int rank) =>
        (board.Mode == MapMode.Endless ? Calendar!.EndlessRewards : Calendar!.Rewards).Find(band => band.Start <= rank && rank <= band.End);

    static Dictionary<string, LeaderBoardRankReward> Bands(List<WatchBand> bands) => bands.Select(static (band, i) => (band, i))
        .ToDictionary(static one => Invariant($"{one.i}"),
        static one => new LeaderBoardRankReward(one.band.Start, one.band.End, RewardText.Write(one.band.Rewards)));

    IEnumerable<int> Terms => Enumerable.Range(0, Math.Max(0, Schedule.TermAt(clock()) + 1)).TakeLast(TermsTold);

    int HonourRank(string seasonName, string userId) =>
        Terms.Where(term => Schedule.NameOf(term) == seasonName).Select(term => PlaceOn(Schedule.HonourOf(term), userId)).FirstOrDefault() - 1;

    /// <summary>Neighbours look in and like what they see, a few more every day.</summary>
    int LikesFor(string userId, string board) => state.Players.Values.Count(player => player.Liked.Contains($"{board}_{userId}"))
        + (Neighbourhood.Find(userId) != null ? Neighbourhood.HashCode($"{userId} is liked on {board}") & 15
            : state.Players.GetValueOrDefault(userId)?.Entries.GetValueOrDefault(board) is not { } entry ? 0
            : Calendar!.Neighbours.Count(neighbour => (Neighbourhood.HashCode($"{neighbour.Name} likes {board}") & 7) < Math.Min(5,
            (clock() - entry.Time).TotalDays)));

    /// <summary>The likes that a player has on all boards together.</summary>
    int LikesFor(string userId) => (state.Players.TryGetValue(userId, out WatchPlayer? player) ? player.Entries.Keys
        : Schedule.EndedBefore(clock(), Calendar!.TermDays).Concat(Schedule.BoardsAt(clock())).Select(static board => board.Name)).Sum(board =>
        LikesFor(userId, board));

    string Like(string from, string to, string board)
    {
        if (!state.Players.TryGetValue(from, out WatchPlayer? player) || from == to || Schedule.Find(board, clock()) is not { } liked
            || PlaceOn(liked, to) == 0 || !player.Liked.Add($"{board}_{to}"))
            return Refused;
        state.Save();
        return Done;
    }

    string Detail(string boardName, string userId)
    {
        if (Schedule.Find(boardName, clock()) is not { } board || PlaceOn(board, userId) == 0)
            return Status(Unknown);
        WatchBoard honour = board.Kind == WatchBoard.Honour ? board : Schedule.HonourOf(Schedule.TermAt(clock()));
        int honourPlace = PlaceOn(honour, userId);
        Neighbour? neighbour = Neighbourhood.Find(userId);
        WatchPlayer? player = neighbour == null ? state.Of(userId) : null;
        WatchEntry? entry = player?.Entries.GetValueOrDefault(boardName);
        return Write(new
        {
            status = 0,
            value = new LeaderBoardItemDetailData
            {
                Detail = neighbour != null ? Write(NeighbourBattle(neighbour, board)) : entry?.Detail,
                PlayerCard = neighbour?.Card.Value?.Guid.ToString() ?? player?.Card, ConfigVisible = player?.IsVisible ?? true,
                Like = Invariant($"{LikesFor(userId, boardName)}"), TotalLike = Invariant($"{LikesFor(userId)}"),
                RecordTime = (neighbour == null ? entry?.Time : Neighbourhood.BestOf(neighbour, board, clock())?.Time)
                    ?.ToString("s", CultureInfo.InvariantCulture),
                HonorRank = honourPlace == 0 ? "-" : Invariant($"{honourPlace}"), HonorPoint = honourPlace == 0 ? "0" : Ranking(honour)[honourPlace - 1].Score,
                MedalList = Write(MedalsOf(userId, honour)),
            },
        });
    }

    LeaderBoardMedalDetail MedalsOf(string userId, WatchBoard honour) => new()
    {
        Values = [.. (from board in BoardsFor(honour)
                      from medal in BandOf(board, PlaceOn(board, userId))?.Rewards.OfType<MedalRewardConfig>() ?? []
                      select medal.MedalGuid).CountBy(static medal => medal).Select(static medal => (medal.Key, medal.Value))],
    };

    /// <summary>The weapons that he likes, better built the better he is. One that has evolved has all that it takes.</summary>
    static LeaderBoardBattleConfig NeighbourBattle(Neighbour neighbour, WatchBoard board)
    {
        var dice = new Random(Neighbourhood.HashCode($"{neighbour.Name} on {board.Name}"));
        return new LeaderBoardBattleConfig
        {
            HeroGuid = neighbour.Hero.Value?.Guid ?? default, HeroSkinGuid = neighbour.Hero.Value?.HeroSkinConfigs[0].Guid ?? default,
            LeaderBoardWeaponDetails = [.. neighbour.Weapons.Select(static weapon => weapon.Value!).Select(weapon =>
            {
                WeaponEvoType form = dice.NextSingle() < neighbour.Skill ? (WeaponEvoType)dice.Next(1, 7) : WeaponEvoType.Basic;
                PartType[] colours = [.. Enum.GetValues<PartType>().Where(colour => form == WeaponEvoType.Mixed || colour.ToWeaponEvoType() == form)];
                int parts = form == WeaponEvoType.Basic ? 1 + (int)(5 * neighbour.Skill) : HeroGains.WeaponPartCount;
                return new LeaderBoardWeaponDetail
                {
                    WeaponGuid = weapon.Guid, WeaponEvoType = form,
                    PartGuids = [.. weapon.GetPartConfigList().OrderBy(_ => dice.Next()).Take(parts).Select(static part => part.Guid)],
                    BlessPartTypes = colours.Length == 0 ? [] : [.. Enumerable.Range(0, HeroGains.WeaponBlessCount).Select(i => colours[i % colours.Length])],
                };
            })],
        };
    }

    /// <summary>
    /// Prizes of boards that have ended go out by post. Their numbers lie below those of letters, so they are brought until
    /// they expire, and whoever has them already takes no notice. Each board has its own, whichever computer closes it: a
    /// progress that is copied to and fro gets all its prizes, and each once.
    /// </summary>
    internal IEnumerable<MailInfo> MailsFor(string userId)
    {
        if (Calendar is null || !state.Players.TryGetValue(userId, out WatchPlayer? player))
            return [];
        DateTime now = clock();
        bool isChanged = false;
        DateTime first = player.Entries.Values.Select(static entry => entry.Time).Append(now).Min(); // prizes wait, however long he is away
        foreach (WatchBoard board in Schedule.EndedBefore(now, (int)(now - first).TotalDays + 1)
            .Where(board => !player.Rewarded.Contains(board.Name) && HasTakenPart(player, board)))
        {
            int rank = PlaceOn(board, userId);
            if (rank == 0)
                continue;
            isChanged = player.Rewarded.Add(board.Name);
            if (BandOf(board, rank) is not { } band)
                continue;
            player.Mails.Add(new MailInfo
            {
                Id = -1L - (uint)Neighbourhood.HashCode(board.Name), From = "Marlo", To = userId,
                Title = "L@Watch.Prize", Content = Invariant($"L@Watch.PrizeText_{rank},L({board.NameKey})"),
                CreateTime = new DateTimeOffset(board.End).ToUnixTimeSeconds(), InvalidTime = new DateTimeOffset(now.AddDays(PrizesKept)).ToUnixTimeSeconds(),
                ExtraInfo = RewardText.Write(band.Rewards.Select(reward => reward is MedalRewardConfig medal ? For(board, medal) : reward)),
            });
        }
        if (isChanged)
            state.Save();
        return player.Mails.Where(mail => mail.InvalidTime > new DateTimeOffset(now).ToUnixTimeSeconds());
    }

    /// <summary>A medal belongs to the term in which it was won, whenever its letter is opened.</summary>
    static MedalRewardConfig For(WatchBoard board, MedalRewardConfig medal) =>
        new() { MedalGuid = medal.MedalGuid, ExtraInfo = "L@" + board.NameKey, Time = board.End.AddSeconds(-1) };
}
