using System.Net;
using System.Text;

namespace Vornhald.Services.Local;

/// <summary>
/// The servers that the game brings along: they answer inside the process by the same protocol as real ones, and open
/// no port. Each function of a server is one entry of its table.
/// </summary>
public sealed class LocalServers : HttpMessageHandler
{
    public const string AccountServer = "http://account.vornhald.invalid";
    public const string GameServer = "http://game.vornhald.invalid";
    public const string ServerList = AccountServer + "/servers.json";

    readonly Dictionary<string, Func<string, string>> functions;

    public LocalServers(ServiceSettings settings, LocalServerState state)
    {
        functions = new AccountFunctions(new Signs(settings.Keys), state).All
            .Concat(GameFunctions.All)
            .ToDictionary(function => function.Address, function => function.Answer);
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        string body = request.Content == null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        var response = functions.TryGetValue(request.RequestUri!.AbsoluteUri, out Func<string, string>? answer)
            ? new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(answer(body), Encoding.UTF8) }
            : new HttpResponseMessage(HttpStatusCode.NotFound) { Content = new StringContent("") };
        response.Headers.Date = DateTimeOffset.UtcNow;
        response.RequestMessage = request;
        return response;
    }
}
