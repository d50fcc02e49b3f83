using System.Buffers.Binary;
using System.Net.Sockets;

namespace Vornhald.Services;

/// <summary>Public time servers, for when the account services can't tell the time.</summary>
public static class NetworkTime
{
    const int Port = 123, Length = 48, Transmitted = 40;
    const byte ClientOfVersion3 = 0x1B, ModeMask = 7, ServerMode = 4;
    const double Patience = 3;
    /// <summary>Seconds are counted from 1900 in 32 bits. In 2036 they begin anew.</summary>
    static readonly DateTimeOffset firstEra = new(1900, 1, 1, 0, 0, 0, TimeSpan.Zero), secondEra = firstEra.AddSeconds(1L << 32);

    /// <summary>Null when the server can't be reached or tells nonsense.</summary>
    public static async Task<DateTimeOffset?> Ask(string host, int port = Port, double patience = Patience)
    {
        try
        {
            using var patient = new CancellationTokenSource(TimeSpan.FromSeconds(patience));
            using var socket = new UdpClient(AddressFamily.InterNetwork);
            await socket.Client.ConnectAsync(host, port, patient.Token);
            var question = new byte[Length];
            question[0] = ClientOfVersion3;
            await socket.SendAsync(question, patient.Token);
            return Read((await socket.ReceiveAsync(patient.Token)).Buffer);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException or ArgumentException or NotSupportedException)
        {
            Log.Warning($"The time server {host} doesn't answer: {error.Message}");
            return null;
        }
    }

    internal static DateTimeOffset? Read(ReadOnlySpan<byte> reply)
    {
        if (reply.Length < Length || (reply[0] & ModeMask) != ServerMode)
            return null;
        uint seconds = BinaryPrimitives.ReadUInt32BigEndian(reply[Transmitted..]);
        uint fraction = BinaryPrimitives.ReadUInt32BigEndian(reply[(Transmitted + 4)..]);
        if (seconds == 0 && fraction == 0)
            return null; // it doesn't know either
        return (seconds > int.MaxValue ? firstEra : secondEra).AddSeconds(seconds).AddMilliseconds((ulong)fraction * 1000 >> 32);
    }
}
