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
    const string Ending = ".vornhald", Name = "yyyy-MM-dd HH.mm.ss.fff";
    public const string Address = "http://copies" + LocalServers.Here + "/save";

    /// <summary>How long each file may take to answer, which one on a dead network may never do.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    /// <summary>Stores and returns copies as a storage on the network does. Nothing that the disk does holds up the game.</summary>
    public async Task<HttpResponseMessage> Answer(HttpRequestMessage request, CancellationToken cancellation)
    {
        string place = folder();
        if (request.Method == HttpMethod.Put && request.Content != null)
        {
            byte[] save = await request.Content.ReadAsByteArrayAsync(cancellation);
            await Task.Run(() => Keep(place, save), cancellation).WaitAsync(cancellation);
            return new HttpResponseMessage(HttpStatusCode.Created);
        }
        return new(HttpStatusCode.OK) { Content = new ByteArrayContent(await Task.Run(() => NewestWhole(place), cancellation).WaitAsync(cancellation)) };
    }

    static IEnumerable<string> NewestFirst(string place) =>
        !Directory.Exists(place) ? [] : Directory.EnumerateFiles(place, "*" + Ending).OrderDescending(StringComparer.Ordinal);

    /// <summary>The newest may still be on its way from another computer. Empty when there is none.</summary>
    static async Task<byte[]> NewestWhole(string place)
    {
        byte[] newest = [];
        foreach (string file in NewestFirst(place))
        {
            try
            {
                byte[] save = await Task.Run(() => SafeFile.Read(file)).WaitAsync(patience);
                if (SaveComponent.IsWhole(save))
                    return save;
                if (newest.Length == 0)
                    newest = save;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or TimeoutException)
            {
                // The next one may be better.
            }
        }
        return newest;
    }

    /// <summary>Later than all that lie there: the clock of another computer may be ahead, and what is copied last is the newest.</summary>
    static DateTime NextTime(string place) => NewestFirst(place)
        .Select(static file => DateTime.TryParseExact(Path.GetFileNameWithoutExtension(file), Name, CultureInfo.InvariantCulture, DateTimeStyles.None,
        out DateTime time) ? time : default)
        .Where(static time => time.Year < DateTime.MaxValue.Year).Select(static time => time.AddMilliseconds(1)).Append(DateTime.UtcNow).Max();

    static void Keep(string place, byte[] save)
    {
        Directory.CreateDirectory(place);
        SafeFile.Write(Path.Combine(place, NextTime(place).ToString(Name, CultureInfo.InvariantCulture) + Ending), save);
        foreach (string old in NewestFirst(place).Skip(Kept))
            File.Delete(old);
    }
}
