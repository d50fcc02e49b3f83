using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Vornhald.Framework;
using Vornhald.Services;

namespace Tests.Services;

/// <summary>Whom the game believes what time it is.</summary>
public class TimeTests
{
    /// <summary>Whom the game asks, one after the other, until two clocks agree.</summary>
    [Theory]
    [InlineData("2027-05-01", "2027-05-01", "2027-05-01", 1)]
    [InlineData("2015-01-01", "2027-05-01 2027-05-01 2027-05-01", "2027-05-01", 2)] // the computer's battery is dead
    [InlineData("2027-05-01", "2030-01-01 2027-05-01", "2027-05-01", 2)] // a server is confused
    [InlineData("2031-01-01", "- 2027-05-01 1900-01-01 2027-05-01", "2027-05-01", 4)] // somebody wanted tomorrow's gifts
    [InlineData("2045-05-01", "2045-05-01", "2045-05-01", 1)] // still played
    [InlineData("2027-05-01", "2099-01-01 -", null, 2)]
    public void A_time_counts_when_two_clocks_agree(string computer, string told, string? believed, int asked)
    {
        using var app = new TestApp();
        int count = 0;
        DateTimeOffset? time = app.Finish(TrustedClock.Agreed(At(computer), told.Split(' ').Select(answer =>
        {
            count++;
            return Task.FromResult(answer == "-" ? null : (DateTimeOffset?)At(answer));
        })));
        Assert.Equal((believed, asked), (time?.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture), count));
        static DateTimeOffset At(string day) => DateTimeOffset.Parse(day + "Z", CultureInfo.InvariantCulture);
    }

    [Fact]
    public void A_computer_that_slept_is_noticed()
    {
        DateTimeOffset now = TrustedClock.Computer.GetUtcNow();
        TrustedClock.Synchronise(now.AddHours(5));
        bool[] lost = [TrustedClock.HasLostCount(now), TrustedClock.HasLostCount(now.AddHours(8)), TrustedClock.HasLostCount(now.AddYears(-11))];
        TrustedClock.Synchronise(null);
        Assert.Equal([false, true, true], lost);
        Assert.False(TrustedClock.HasLostCount(now.AddHours(8)));
    }

    public static TheoryData<byte, uint, uint, string?> Replies => new()
    {
        { 0x1C, 3_913_056_000, 1u << 31, "2024-01-01 00:00:00.500" },
        { 0x1C, 0, 1, "2036-02-07 06:28:16.000" }, // the count begins anew
        { 0x1C, 0, 0, null },
        { 0x1B, 3_913_056_000, 0, null }, // our own question, sent back
    };

    [Theory, MemberData(nameof(Replies))]
    public void Time_servers_count_from_1900(byte header, uint seconds, uint fraction, string? time)
    {
        Assert.Equal(time, NetworkTime.Read(Reply(header, seconds, fraction))?.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture));
        Assert.Null(NetworkTime.Read(Reply(header, seconds, fraction)[..47]));
    }

    [Fact]
    public void Without_the_services_time_servers_are_asked_in_turn()
    {
        using var app = new TestApp();
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        Task<UdpReceiveResult> asked = server.ReceiveAsync();
        Task<DateTimeOffset?> answer = NetworkTime.Ask("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port, patience: 60);
        UdpReceiveResult question = app.Finish(asked);
        Assert.Equal((48, 0x1B), (question.Buffer.Length, question.Buffer[0]));
        server.Send(Reply(0x1C, 3_913_056_000, 0), 48, question.RemoteEndPoint);
        Assert.Equal(2024, app.Finish(answer)!.Value.Year);

        var settings = new ServiceSettings { TimeServers = ["nowhere.invalid", "", "::1", "255.255.255.255"] };
        using var http = new HttpClient(new Silence());
        app.Finish(new FenmarlMailRuntime(http, settings, "1.0").SynchronizeWebTime());
        Assert.False(TrustedClock.IsSynchronised);
        Assert.Equal(4, app.Logged.Count(static line => line.Contains("time server")));
    }

    static byte[] Reply(byte header, uint seconds, uint fraction)
    {
        var reply = new byte[48];
        reply[0] = header;
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(40), seconds);
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(44), fraction);
        return reply;
    }

    sealed class Silence : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation) =>
            throw new HttpRequestException("nobody");
    }
}
