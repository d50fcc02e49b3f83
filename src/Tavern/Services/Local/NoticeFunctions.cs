using System.Globalization;

namespace Vornhald.Services.Local;

/// <summary>The notices that came with this version of the game.</summary>
public sealed class NoticeDatabase
{
    public List<Notice> Notices = [];
}

public sealed class Notice
{
    /// <summary>The notice's own number for ever: players' computers remember by it what was read.</summary>
    [AtLeast(1)] public int Id;
    /// <summary>The tab on which it hangs.</summary>
    public LocalizedString Group, Title, Story;
    /// <summary>Whoever looks in after this time for the first time is shown the board.</summary>
    public DateTime Start;
    public AssetRef Picture;
    /// <summary>The button below it, and the screen that it opens; without one it is only read.</summary>
    public LocalizedString Button;
    public string Form = "";
}

/// <summary>The notice server: the list of what hangs there, and a page for each.</summary>
static class NoticeFunctions
{
    const string Page = LocalServers.NoticeServer + "/notice";

    /// <summary>These makers have no other game.</summary>
    static readonly GameInfo walk = new("L@Recommend.Walk", null, null, "L@Recommend.WalkText", null, ["L@Recommend.Free", "L@Recommend.Outside"], null, null);

    static List<Notice> Notices => Database.Get<NoticeDatabase>().Notices;

    public static IEnumerable<ServerFunction> All =>
        [new(LocalServers.NoticeBoard, List), new(Page, Read), new(LocalServers.GameList, static _ => ServiceJson.Write(new RecommendData(0, [walk])))];

    static string List(string form) => ServiceJson.Write(new BoardResponse(
        [.. Notices.OrderByDescending(static notice => notice.Start).Select(static notice =>
            new BoardTitle(notice.Id, $"L@{notice.Group.Key}|L@{notice.Title.Key}", notice.Start.ToString("s", CultureInfo.InvariantCulture)))],
        Find(form) is { } asked ? new BoardDetail(asked.Id, null, Page + "?id=" + asked.Id.ToString(CultureInfo.InvariantCulture), null) : null));

    static string Read(string query) => Find(query) is not { } notice ? "" : ServiceJson.Write(new NoticePage($"L@{notice.Title.Key}", $"L@{notice.Story.Key}",
        notice.Picture.Address, notice.Form == "" ? null : $"L@{notice.Button.Key}", notice.Form == "" ? null : $"vornhald://openUI?formName={notice.Form}"));

    static Notice? Find(string fields) =>
        int.TryParse(FormFields.Read(fields).GetValueOrDefault("id"), CultureInfo.InvariantCulture, out int id) ? Notices.Find(notice => notice.Id == id)
        : null;
}
