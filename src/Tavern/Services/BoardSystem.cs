using System.Globalization;

namespace Vornhald.Services;

/// <summary>What the notice server tells: which notices there are now, and where the page of one is.</summary>
public sealed record BoardResponse(List<BoardTitle>? BoardTitles, BoardDetail? BoardDetail);

/// <summary>What stands before a "|" is the group. A text of the game may have such signs itself: "L@News|…|…|L@Rooms|…|…".</summary>
public sealed record BoardTitle(int Id, string Title, string TimerStart)
{
    int Cut => Title.IndexOf("|L@", StringComparison.Ordinal) is >= 0 and var cut ? cut : Title.IndexOf('|');

    public string Group => Cut < 0 ? "" : Title[..Cut];
    public string Name => Title[(Cut + 1)..];
}

public sealed record BoardDetail(int Id, string? TimerEnd, string? UrlLink, string? CustomData);

/// <summary>The notices of whoever runs the servers, and which of them this player has seen.</summary>
public sealed class BoardSystem(HttpClient http, Preferences preferences, string gameName, string hostUrl)
{
    const string LastRequest = "LastRequestTimeForBoard";

    Dictionary<int, BoardDetail?> details = [];
    Lifetime? request;

    public IReadOnlyList<BoardTitle> Titles { get; private set; } = [];
    /// <summary>The pages of the notices in the list; null until somebody wanted to read one.</summary>
    public IReadOnlyDictionary<int, BoardDetail?> Details => details;
    /// <summary>Something had come when <see cref="CheckNew"/> was asked last.</summary>
    public bool HasNewBoard { get; private set; }

    /// <summary>The newest start of a notice that was seen. Whoever asks for the first time has missed nothing.</summary>
    DateTime LastRequestTime
    {
        get => DateTime.TryParse(preferences.Get(LastRequest, ""), CultureInfo.InvariantCulture, out DateTime last) ? last : TrustedClock.Now;
        set => preferences.Set(LastRequest, value.ToString("s", CultureInfo.InvariantCulture));
    }

    public async Task<bool> CheckNew(string channel)
    {
        HasNewBoard = false;
        DateTime last = LastRequestTime;
        await BoardRequest(channel, 0);
        LastRequestTime = Titles.Select(StartOf).Append(last).Max();
        return HasNewBoard;
    }

    public static bool IsRead(Preferences preferences, BoardTitle notice) => preferences.Has(notice.Id.ToString(CultureInfo.InvariantCulture));
    public bool IsRead(BoardTitle notice) => IsRead(preferences, notice);
    public void MarkRead(BoardTitle notice) => preferences.Set(notice.Id.ToString(CultureInfo.InvariantCulture), 1);

    /// <summary>Asks for the list, and with an id also for the page of that notice. When nobody answers, all stays as it is.</summary>
    public async Task BoardRequest(string channel, int id)
    {
        CancelWebRequest();
        request = new Lifetime();
        CancellationToken ended = request.Token;
        try
        {
            using var form = new FormUrlEncodedContent([new("gameType", gameName), new("channel", channel),
                new("id", id.ToString(CultureInfo.InvariantCulture))]);
            using HttpResponseMessage response = await http.PostAsync(hostUrl, form, ended);
            if (response.IsSuccessStatusCode
                && ServiceJson.Read<BoardResponse>(await response.Content.ReadAsStringAsync(ended)) is { BoardTitles: { } titles } reply)
                SetData(titles, reply.BoardDetail);
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Info($"No notices: {error.Message}");
        }
    }

    public void CancelWebRequest() => request?.End();

    /// <summary>Pages that were fetched before are kept for as long as their notices are in the list.</summary>
    void SetData(List<BoardTitle> titles, BoardDetail? detail)
    {
        titles = [.. titles.Where(static title => title?.Title != null).DistinctBy(static title => title.Id)];
        if (titles.Count == 0)
            return;
        DateTime last = LastRequestTime;
        details = titles.ToDictionary(static title => title.Id, title => detail?.Id == title.Id ? detail : details.GetValueOrDefault(title.Id));
        Titles = titles;
        HasNewBoard |= titles.Exists(title => StartOf(title) > last);
    }

    /// <summary>When a notice begins; long ago if that can't be read, so that it isn't news.</summary>
    static DateTime StartOf(BoardTitle notice) =>
        DateTime.TryParse(notice.TimerStart, CultureInfo.InvariantCulture, out DateTime start) ? start : DateTime.MinValue;

    /// <summary>What stands on a notice. Null when it can't be read here, as it is a page for a browser.</summary>
    public async Task<NoticePage?> Read(string address)
    {
        try
        {
            return ServiceJson.Read<NoticePage>(await http.GetStringAsync(address));
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Info($"The notice {(Uri.TryCreate(address, UriKind.Absolute, out Uri? page) ? page : null).InLog()} can't be read: {error.Message}");
            return null;
        }
    }
}

/// <summary>A notice that the game draws itself. Texts may stand for those of the game ("L@key"), as in mails.</summary>
/// <param name="Picture">The address of a drawing.</param>
/// <param name="Message">What its button asks of the game, as a link: "vornhald://openUI?formName=PetUIForm".</param>
public sealed record NoticePage(string? Headline, string? Story, string? Picture, string? Button, string? Message);

/// <summary>What a page asks of the game: a word, and its arguments.</summary>
public sealed record PageMessage(string Path, IReadOnlyDictionary<string, string> Arguments)
{
    const string Scheme = "vornhald://";

    /// <summary>Null for every other link.</summary>
    public static PageMessage? Parse(string? link)
    {
        if (link?.StartsWith(Scheme, StringComparison.Ordinal) != true)
            return null;
        string[] parts = link[Scheme.Length..].Split('?', 2);
        return new(parts[0], FormFields.Read(parts.ElementAtOrDefault(1) ?? ""));
    }
}

/// <summary>Names and values as browsers send them.</summary>
static class FormFields
{
    public static Dictionary<string, string> Read(string text)
    {
        var fields = new Dictionary<string, string>();
        foreach (string[] pair in text.Split('&').Select(static pair => pair.Split('=', 2)).Where(static pair => pair.Length == 2))
            fields[Decoded(pair[0])] = Decoded(pair[1]);
        return fields;
    }

    static string Decoded(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));
}
