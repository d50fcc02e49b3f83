using System.Security.Cryptography;

namespace Vornhald.Services;

/// <summary>A part of the program: its size in bytes and the digest of its content.</summary>
public sealed record DllInfo(long Size, string? Md5);

/// <summary>What the newest version consists of, as the update server tells it: its modules by their names.</summary>
public sealed record HotFixVersionInfo(string? CurrentBuildVersionUpdateTips, Dictionary<string, DllInfo>? DllHashs);

/// <summary>
/// Compares this installation with the newest version, so that the player knows how much there is to fetch. The game never
/// runs what a server sends: the new version is installed like this one.
/// </summary>
public sealed class ModuleUpdates(HttpClient http, string address, string programFolder)
{
    /// <summary>Null when nobody answers.</summary>
    public async Task<HotFixVersionInfo?> CheckServerInfo(string channel, string version)
    {
        try
        {
            using var form = new FormUrlEncodedContent([new("platform", "desktop"), new("channel", channel), new("version", version)]);
            using HttpResponseMessage response = await http.PostAsync(address, form);
            return response.IsSuccessStatusCode ? ServiceJson.Read<HotFixVersionInfo>(await response.Content.ReadAsStringAsync()) : null;
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Info($"Nobody tells what is new: {error.Message}");
            return null;
        }
    }

    /// <summary>The modules that are missing here, or are others than in the new version.</summary>
    public IReadOnlyList<DllInfo> CheckDllUpdate(HotFixVersionInfo newest) =>
        [.. newest.DllHashs?.Where(module => !string.Equals(module.Value.Md5, Digest(Path.Combine(programFolder, Path.GetFileName(module.Key))),
            StringComparison.OrdinalIgnoreCase)).Select(static module => module.Value) ?? []];

    internal static string Digest(string file) => File.Exists(file) ? Convert.ToHexString(MD5.HashData(File.ReadAllBytes(file))) : "";

    /// <summary>"3.4 MB": two digits are enough.</summary>
    public static string ToFileSize(long bytes, IFormatProvider culture)
    {
        string[] units = ["B", "KB", "MB", "GB"];
        double size = bytes;
        int unit = 0;
        for (; size >= 1000 && unit < units.Length - 1; unit++)
            size /= 1024;
        return string.Create(culture, $"{(size < 10 ? size.ToString("0.#", culture) : size.ToString("0", culture))} {units[unit]}");
    }
}
