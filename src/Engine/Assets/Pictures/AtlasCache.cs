using System.Text.Json;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Keeps finished atlases in a folder, each under the hash of its sources. Without the folder all works, slower.
/// </summary>
sealed class AtlasCache(string folder)
{
    public AtlasContent? Read(string name, string hash)
    {
        try
        {
            string file = FileOf(name, hash);
            if (!File.Exists(file + ".json") || !File.Exists(file + ".rgba"))
                return null;
            Listing listing = JsonSerializer.Deserialize<Listing>(File.ReadAllText(file + ".json"))!;
            SKData? pixels = SKData.Create(file + ".rgba");
            return pixels?.Size == (long)listing.Width * listing.Height * 4
                ? new AtlasContent(listing.Width, listing.Height, listing.Entries, new Dictionary<string, string>(), pixels)
                : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    public void Write(string name, string hash, AtlasContent atlas)
    {
        try
        {
            Directory.CreateDirectory(folder);
            foreach (string old in Directory.EnumerateFiles(folder, Path.GetFileName(FileOf(name, "*"))))
                File.Delete(old);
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
            File.WriteAllText(file + ".json", JsonSerializer.Serialize(new Listing(atlas.Width, atlas.Height, atlas.Entries)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Full or read-only: the next start draws the pictures again.
        }
    }

    string FileOf(string name, string hash) =>
        Path.Combine(folder, $"{name.Replace('/', '-').Replace('.', '_')}.{hash}");

    sealed record Listing(int Width, int Height, AtlasEntry[] Entries);
}
