using Engine;
using SkiaSharp;

namespace Tests;

public sealed class AtlasCacheTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("atlas-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Pictures_that_a_game_brings_along_are_those_that_were_drawn_or_none()
    {
        byte[] pixels = [.. Enumerable.Range(0, 4 * 3 * 4).Select(static i => (byte)i)];
        AtlasEntry entry = new("ui/star", 1, 1, 2, 1, 20, 10, 1, 0.5f, 0.5f, [0, 0, 0, 0], [0, 0, 1, 1]);
        var own = new AtlasCache(Path.Combine(folder, "own"));
        own.Write("ui", "hash", new AtlasContent(4, 3, [entry], new Dictionary<string, string>(), SKData.CreateCopy(pixels)));
        string brought = Path.Combine(folder, "brought");
        own.PackInto(brought);

        AtlasContent known = new AtlasCache(brought).Unpack("ui", "hash")!;
        Assert.Equal((4, 3), (known.Width, known.Height));
        Assert.Equal(pixels, known.Pixels.ToArray());
        Assert.Equal("ui/star", Assert.Single(known.Entries).Address);
        Assert.Null(new AtlasCache(brought).Unpack("ui", "other"));

        string packed = Assert.Single(Directory.GetFiles(brought, "*.gz"));
        File.WriteAllBytes(packed, File.ReadAllBytes(packed)[..12]);
        Assert.Null(new AtlasCache(brought).Unpack("ui", "hash"));
    }

    /// <summary>Else the game would be without its pictures from then on.</summary>
    [Fact]
    public void What_a_power_cut_has_emptied_is_drawn_again()
    {
        var cache = new AtlasCache(folder);
        var pixels = SKData.CreateCopy([0, 0, 0, 0, 9, 9, 9, 9, 9, 9, 9, 9, 0, 0, 0, 0]);
        cache.Write("ui", "hash", new AtlasContent(2, 2, [], new Dictionary<string, string>(), pixels));
        Assert.NotNull(cache.Read("ui", "hash"));
        File.WriteAllBytes(Assert.Single(Directory.GetFiles(folder, "*.rgba")), [0, 0, 0, 0, 9, 9, 9, 9, 0, 0, 0, 0, 0, 0, 0, 0]);
        Assert.Null(cache.Read("ui", "hash"));
    }

    [Fact]
    public void On_a_disk_that_is_nearly_full_the_room_is_left_to_saves()
    {
        var cache = new AtlasCache(folder) { LeftFree = new DriveInfo(folder).TotalSize };
        cache.Write("ui", "hash", new AtlasContent(1, 1, [], new Dictionary<string, string>(), SKData.CreateCopy(new byte[4])));
        Assert.Empty(Directory.GetFiles(folder));
    }
}
