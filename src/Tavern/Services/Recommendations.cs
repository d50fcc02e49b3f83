namespace Vornhald.Services;

/// <summary>Something else to play, as the list server describes it.</summary>
public sealed record GameInfo(string Game, string? DownloadURL, string? GameIcon, string? GameDes, string? SubDes, List<string>? GameTags, string? ChannelRate,
    string? ChannelPlayer);

public sealed record RecommendData(int Code, List<GameInfo>? Msg);

/// <summary>Asks what else the makers would like to see played.</summary>
public sealed class Recommendations(HttpClient http, string address, string game)
{
    /// <summary>Empty when nobody answers, or there is nothing.</summary>
    public async Task<IReadOnlyList<GameInfo>> QueryRecommendFenmarlGames(string channel)
    {
        try
        {
            using var form = new FormUrlEncodedContent([new("game", game), new("channel", channel)]);
            using HttpResponseMessage response = await http.PostAsync(address, form);
            return response.IsSuccessStatusCode && ServiceJson.Read<RecommendData>(await response.Content.ReadAsStringAsync()) is { Code: 0, Msg: { } list }
                ? [.. list.Where(static entry => entry?.Game != null)] : [];
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Info($"Nothing is recommended: {error.Message}");
            return [];
        }
    }
}
