using System.Globalization;
using System.Net;

namespace Vornhald.Services.Local;

/// <summary>
/// Copies of the player's save, each named by the time at which it was made, in a folder that he chooses: one that he
/// synchronises brings them to his other computers, too.
/// </summary>
/// <param name="folder">Where they lie now.</param>
public sealed class SaveCopies(Func<string> folder)
{
    const int Kept = 10;
    const string Ending = ".vornhald";
    public const string Address = "http://copies" + LocalServers.Here + "/save";

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<string> Files => !Directory.Exists(folder()) ? []
        : [.. Directory.EnumerateFiles(folder(), "*" + Ending).Order(StringComparer.Ordinal)];

    /// <summary>As a storage on the network does: what is put there can be got again.</summary>
    public async Task<HttpResponseMessage> Answer(HttpRequestMessage request, CancellationToken cancellation)
    {
        if (request.Method == HttpMethod.Put && request.Content != null)
        {
            Keep(await request.Content.ReadAsByteArrayAsync(cancellation));
            return new HttpResponseMessage(HttpStatusCode.Created);
        }
        return Files is [.., var newest] ? new(HttpStatusCode.OK) { Content = new ByteArrayContent(await File.ReadAllBytesAsync(newest, cancellation)) }
            : new(HttpStatusCode.NotFound);
    }

    void Keep(byte[] save)
    {
        Directory.CreateDirectory(folder());
        string now = DateTime.UtcNow.ToString("yyyy-MM-dd HH.mm.ss.fff", CultureInfo.InvariantCulture);
        SafeFile.Write(Path.Combine(folder(), now + Ending), save);
        foreach (string old in Files.SkipLast(Kept))
            File.Delete(old);
    }
}
