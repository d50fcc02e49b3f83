using System.IO.Compression;
using System.Text.Json;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Keeps finished atlases in a folder, each under the hash of its sources. Without the folder all works, slower.
/// </summary>
public sealed class AtlasCache(string folder)
{
    const string Packed = ".gz";

    /// <summary>How much room pictures leave on their disk. Saves lie there, too, and need little, but always.</summary>
    public long LeftFree { get; init; } = 100 << 20;

    /// <summary>Copies all that is kept to where a game brings it along, in a tenth of the room.</summary>
    public void PackInto(string target)
    {
        Directory.CreateDirectory(target);
        foreach (string file in Directory.EnumerateFiles(folder, "*.json"))
            File.Copy(file, Path.Combine(target, Path.GetFileName(file)), overwrite: true);
        Parallel.ForEach(Directory.EnumerateFiles(folder, "*.rgba"), file =>
        {
            using FileStream from = File.OpenRead(file);
            using var to = new GZipStream(File.Create(Path.Combine(target, Path.GetFileName(file) + Packed)), CompressionLevel.Optimal);
            from.CopyTo(to);
        });
    }

    /// <summary>One that <see cref="PackInto"/> has packed.</summary>
    internal AtlasContent? Unpack(string name, string hash)
    {
        try
        {
            string file = FileOf(name, hash);
            if (!File.Exists(file + ".rgba" + Packed) || ReadListing(file) is not { } listing)
                return null;
            SKData pixels = SKData.Create((long)listing.Width * listing.Height * 4);
            using var packed = new GZipStream(File.OpenRead(file + ".rgba" + Packed), CompressionMode.Decompress);
            packed.ReadExactly(pixels.Span);
            return new AtlasContent(listing.Width, listing.Height, listing.Entries, new Dictionary<string, string>(), pixels);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or InvalidDataException)
        {
            return null;
        }
    }

    internal AtlasContent? Read(string name, string hash)
    {
        try
        {
            string file = FileOf(name, hash);
            if (!File.Exists(file + ".rgba") || ReadListing(file) is not { } listing)
                return null;
            SKData? pixels = SKData.Create(file + ".rgba");
            return pixels?.Size == (long)listing.Width * listing.Height * 4 && pixels.Span[listing.LastDrawn] != 0
                ? new AtlasContent(listing.Width, listing.Height, listing.Entries, new Dictionary<string, string>(), pixels)
                : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    internal void Write(string name, string hash, AtlasContent atlas)
    {
        try
        {
            Directory.CreateDirectory(folder);
            foreach (string old in Directory.EnumerateFiles(folder, Path.GetFileName(FileOf(name, "*"))))
                File.Delete(old);
            if (!HasRoomFor(atlas.Pixels.Size))
                return;
            string file = FileOf(name, hash);
            try
            {
                using (FileStream stream = File.Create(file + ".new"))
                    stream.Write(atlas.Pixels.AsSpan());
                File.Move(file + ".new", file + ".rgba", overwrite: true);
            }
            finally
            {
                File.Delete(file + ".new"); // half a picture must not take the room that saves need
            }
            File.WriteAllText(file + ".json", JsonSerializer.Serialize(new Listing(atlas.Width, atlas.Height, atlas.Entries,
                Math.Max(0, atlas.Pixels.AsSpan().LastIndexOfAnyExcept((byte)0)))));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Full or read-only: the next start draws the pictures again.
        }
    }

    bool HasRoomFor(long size)
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace - size >= LeftFree;
        }
        catch (ArgumentException)
        {
            return true; // a folder on the network, of which Windows tells nothing
        }
    }

    static Listing? ReadListing(string file) =>
        File.Exists(file + ".json") ? JsonSerializer.Deserialize<Listing>(File.ReadAllText(file + ".json")) : null;

    string FileOf(string name, string hash) =>
        Path.Combine(folder, $"{name.Replace('/', '-').Replace('.', '_')}.{hash}");

    /// <param name="LastDrawn">The last byte that isn't 0. A power cut may leave a file as long as it was, and empty from some place on.</param>
    sealed record Listing(int Width, int Height, AtlasEntry[] Entries, int LastDrawn);
}
