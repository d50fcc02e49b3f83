using System.Globalization;
using System.Net;

namespace Vornhald.Services;

/// <summary>The client of the game server: boards, seasons and bans by player. Each function is one form.</summary>
public sealed class ServerComponent(HttpClient http, ServiceSettings settings)
{
    /// <summary>Set by test builds to try another server.</summary>
    public string CustomUrl { get; set; } = "";

    public string Url => CustomUrl != "" ? CustomUrl
        : settings.GameServer == ServiceSettings.Local ? Local.LocalServers.GameServer : settings.GameServer;

    /// <summary>The reply's text, or null when the server can't be reached or refuses.</summary>
    public async Task<string?> Post(string function, params (string Name, string Value)[] fields) => (await Send(function, fields)).Reply;

    async Task<(string? Reply, HttpStatusCode? Status)> Send(string function, params (string Name, string Value)[] fields)
    {
        using var form = new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, field.Value)));
        return await Ask(function, address => http.PostAsync(address, form));
    }

    /// <summary>True when the score has arrived, false when the server will never take it, and null when it got lost on its way.</summary>
    public async Task<bool?> UploadData(string record)
    {
        (string? reply, HttpStatusCode? status) = await Send("uploadData", ("uploadData", record), ("versionCode", Host.AppVersion));
        return reply != null ? true : status?.MeansNever() == true ? false : null;
    }

    /// <summary>What the answer to a wish says, as a number or as text: 0 when it is granted. Null when nobody answers sensibly.</summary>
    public async Task<int?> Ask(string function, params (string Name, string Value)[] fields)
    {
        if (await Post(function, fields) is not { } reply)
            return null;
        try
        {
            string? status = System.Text.Json.Nodes.JsonNode.Parse(reply)?["status"]?.ToString();
            return int.TryParse(status, NumberStyles.Integer, CultureInfo.InvariantCulture, out int code) ? code : null;
        }
        catch (Exception error) when (error is System.Text.Json.JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    public async Task<string?> Get(string function) => (await Ask(function, http.GetAsync)).Reply;

    async Task<(string? Reply, HttpStatusCode? Status)> Ask(string function, Func<string, Task<HttpResponseMessage>> ask)
    {
        try
        {
            using HttpResponseMessage response = await ask($"{Url}/{function}");
            if (response.IsSuccessStatusCode)
                return (await response.Content.ReadAsStringAsync(), response.StatusCode);
            Log.Warning($"The game server answered {(int)response.StatusCode} to {function}.");
            return (null, response.StatusCode);
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Warning($"The game server can't be asked for {function}: {error.Message}");
        }
        return default;
    }

    /// <summary>0 means free to play; null means that the server gave no answer that can be read.</summary>
    public async Task<int?> CheckBan(string userId) =>
        int.TryParse(await Post("checkBan", ("userId", userId)), NumberStyles.Integer, CultureInfo.InvariantCulture,
            out int code) ? code : null;
}
