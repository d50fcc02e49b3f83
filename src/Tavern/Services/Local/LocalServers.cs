using System.Net;
using System.Text;

namespace Vornhald.Services.Local;

/// <summary>
/// The servers that the game brings along: they answer inside the process by the same protocol as real ones, and open
/// no port. Each function of a server is one entry of its table. Whoever else is asked is asked over the network, and in the
/// clear only on this computer.
/// </summary>
public sealed class LocalServers : DelegatingHandler
{
    /// <summary>No address on any network ends so.</summary>
    internal const string Here = ".vornhald.invalid";
    public const string AccountServer = "http://account" + Here;
    public const string GameServer = "http://game" + Here;
    public const string NoticeServer = "http://notices" + Here;
    public const string GameList = NoticeServer + "/listGames";
    public const string NoticeBoard = NoticeServer + "/boardRequest";
    public const string ServerList = AccountServer + "/servers.json";

    readonly Dictionary<string, Func<string, string?>> functions;
    readonly SaveCopies? copies;

    public LocalServers(ServiceSettings settings, LocalServerState state)
        : base(new HttpClientHandler { Proxy = new WayOut() })
    {
        copies = state.Copies;
        var signs = new Signs(settings.Keys);
        functions = new AccountFunctions(signs, state).All
            .Concat(new CloudFunctions(signs, state).All)
            .Concat(NoticeFunctions.All)
            .Concat(new GameFunctions(state.Watch).All)
            .ToDictionary(function => function.Address, function => function.Answer);
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        Uri address = request.RequestUri!;
        if (!address.Host.EndsWith(Here, StringComparison.Ordinal))
        {
            return address.Scheme == Uri.UriSchemeHttps || address.IsLoopback ? await base.SendAsync(request, cancellation)
                : throw new HttpRequestException("It is only asked over HTTPS.");
        }
        if (copies != null && address.AbsoluteUri == SaveCopies.Address)
            return await copies.Answer(request, cancellation);
        string body = request.Content == null ? address.Query.TrimStart('?') : await request.Content.ReadAsStringAsync(cancellation);
        bool isKnown = functions.TryGetValue(address.GetLeftPart(UriPartial.Path), out Func<string, string?>? answer);
        string? said = answer?.Invoke(body);
        var response = new HttpResponseMessage(said != null ? HttpStatusCode.OK : isKnown ? HttpStatusCode.BadRequest : HttpStatusCode.NotFound)
        {
            Content = new StringContent(said ?? "", Encoding.UTF8),
        };
        response.Headers.Date = TrustedClock.Computer.GetUtcNow();
        response.RequestMessage = request;
        return response;
    }

    /// <summary>The way that this computer takes to others. Whoever is on it is asked directly, though a proxy may be set for all.</summary>
    sealed class WayOut : IWebProxy
    {
        public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => HttpClient.DefaultProxy.Credentials = value; }
        public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);
        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
