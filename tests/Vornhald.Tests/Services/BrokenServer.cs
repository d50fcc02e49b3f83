using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tests.Accounts;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.Services;

public enum ServerFault { None, Silent, Slow, CutOff, NoJson, WrongSign, Status500, NoDate, Year2099 }

/// <summary>
/// Services behind a real socket of this computer. They answer as the built-in ones do, and at one path, or everywhere, with a
/// fault for as long as it is set. Those of the boards are below /game, and notices below /notices.
/// </summary>
sealed class BrokenServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly HttpMessageInvoker services = new(new LocalServers(new ServiceSettings(), new LocalServerState
    {
        Watch = new(new WatchState(), static () => PlayedDays.Evening),
    }));
    readonly string? path;

    public BrokenServer(string? path, ServerFault fault)
    {
        (this.path, Fault) = (path, fault);
        listener.Start();
        Address = $"http://{listener.LocalEndpoint}";
        Serve();
    }

    public string Address { get; }
    public volatile ServerFault Fault;
    public List<string> Asked { get; } = [];

    public int TimesAsked(string path)
    {
        lock (Asked)
            return Asked.Count(asked => asked == path);
    }

    /// <summary>What is answered on a path in place of the service there, one after the other; the last answer stays.</summary>
    public ConcurrentDictionary<string, Queue<string>> Answers { get; } = [];
    /// <summary>Nobody is answered before it has ended.</summary>
    public volatile Task Pause = Task.CompletedTask;
    int waiting;

    /// <summary>Lets the game hear every answer that is on its way.</summary>
    public void FinishAnswers(GameDriver game)
    {
        int idle = 0;
        game.WaitFor("the answers", () => (idle = Volatile.Read(ref waiting) == 0 ? idle + 1 : 0) > 60);
    }

    async void Serve()
    {
        try
        {
            while (true)
                Answer(await listener.AcceptTcpClientAsync().ConfigureAwait(false));
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    async void Answer(TcpClient client)
    {
        Interlocked.Increment(ref waiting);
        using (client)
        {
            try
            {
                NetworkStream stream = client.GetStream();
                using var unused = new CancellationTokenSource(10_000); // somebody opens a line, and then asks nothing
                (string asked, string question) = await Read(stream, unused.Token).ConfigureAwait(false);
                lock (Asked)
                    Asked.Add(asked);
                await Pause.ConfigureAwait(false);
                ServerFault fault = path == null || asked == path ? Fault : ServerFault.None;
                await Task.Delay(fault switch { ServerFault.Slow => 6000, ServerFault.Silent => 60_000, _ => 0 }).ConfigureAwait(false);
                await stream.WriteAsync(await Reply(asked, question, fault).ConfigureAwait(false)).ConfigureAwait(false);
            }
            catch (Exception error) when (error is IOException or ObjectDisposedException or OperationCanceledException)
            {
                // The game has lost its patience, or is over.
            }
        }
        Interlocked.Decrement(ref waiting);
    }

    static async Task<(string Path, string Body)> Read(NetworkStream stream, CancellationToken unused)
    {
        var text = new StringBuilder();
        var buffer = new byte[4096];
        for (int end = -1, length = 0; end < 0 || text.Length < end + 4 + length;)
        {
            int count = await stream.ReadAsync(buffer, unused).ConfigureAwait(false);
            if (count == 0)
                throw new IOException();
            text.Append(Encoding.UTF8.GetString(buffer, 0, count));
            string so = text.ToString();
            end = so.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            string? header = so.Split("\r\n").FirstOrDefault(static line => line.StartsWith("Content-Length: ", StringComparison.Ordinal));
            length = header == null ? 0 : int.Parse(header["Content-Length: ".Length..], CultureInfo.InvariantCulture);
        }
        string[] parts = text.ToString().Split("\r\n\r\n", 2);
        return (parts[0].Split(' ')[1], parts[1]);
    }

    async Task<byte[]> Reply(string asked, string question, ServerFault fault)
    {
        string[] way = asked.Split('/', 3);
        string address = way[1] switch
        {
            "game" => $"{LocalServers.GameServer}/{way[2]}",
            "notices" => $"{LocalServers.NoticeServer}/{way[2]}",
            _ => LocalServers.AccountServer + asked,
        };
        using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new StringContent(question) };
        using HttpResponseMessage answer = await services.SendAsync(request, default).ConfigureAwait(false);
        string body = Answers.TryGetValue(asked, out Queue<string>? answers) ? answers.Count > 1 ? answers.Dequeue() : answers.Peek()
            : asked == "/servers.json" ? $$"""{"isForceServer":true,"urls":["{{Address}}"]}"""
            : await answer.Content.ReadAsStringAsync().ConfigureAwait(false);
        body = fault switch
        {
            ServerFault.NoJson => "<html>Sign in to this hotel's network</html>",
            ServerFault.WrongSign => body.Replace("\"sign\":\"", "\"sign\":\"0", StringComparison.Ordinal),
            _ => body,
        };
        DateTime now = fault == ServerFault.Year2099 ? new(2099, 1, 1) : TrustedClock.Computer.GetUtcNow().UtcDateTime;
        string date = fault == ServerFault.NoDate ? "" : $"Date: {now:R}\r\n";
        string status = fault == ServerFault.Status500 ? "500 Internal Server Error" : "200 OK";
        int missing = fault == ServerFault.CutOff ? 10 : 0;
        return Encoding.UTF8.GetBytes($"HTTP/1.1 {status}\r\n{date}Connection: close\r\nContent-Length: "
            + $"{Encoding.UTF8.GetByteCount(body) + missing}\r\n\r\n{body}");
    }

    public void Dispose()
    {
        listener.Dispose();
        services.Dispose();
    }
}
