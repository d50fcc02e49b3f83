using System.Globalization;
using System.IO.Compression;

namespace Vornhald.Game;

/// <summary>What the player tells, with all that helps to understand it: his saves and the log.</summary>
public static class PlayerReport
{
    const string Folder = "Reports";

    /// <summary>Nothing with a password or a key is among them.</summary>
    public static IEnumerable<string> Files(string privateFolder)
    {
        string saves = Path.Combine(privateFolder, "Save");
        return (Directory.Exists(saves) ? Directory.GetFiles(saves, "*", SearchOption.AllDirectories) : [])
            .Concat(Directory.GetFiles(privateFolder, "vornhald*.log")).Where(static file => new FileInfo(file).Length > 0); // a pipe would never end
    }

    /// <summary>One file with everything; tells where it is.</summary>
    public static async Task<string> Pack(string privateFolder, string report)
    {
        string folder = Path.Combine(privateFolder, Folder);
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, $"Vornhald {DateTime.Now.ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture)}.zip");
        using ZipArchive archive = ZipFile.Open(file, ZipArchiveMode.Create);
        using (var text = new StreamWriter(archive.CreateEntry("report.txt").Open()))
            await text.WriteAsync($"Vornhald {GameHost.AppVersion}\n\n{report}\n");
        foreach (string attached in Files(privateFolder))
        {
            // The log is still being written.
            await using var source = new FileStream(attached, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            await using Stream entry = archive.CreateEntry(Path.GetRelativePath(privateFolder, attached).Replace('\\', '/')).Open();
            await source.CopyToAsync(entry);
        }
        return file;
    }
}
