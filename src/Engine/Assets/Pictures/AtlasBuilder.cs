using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Draws all pictures of one folder of content/art side by side into one image, on all cores.</summary>
static class AtlasBuilder
{
    const int Gap = 8; // as wide as a pixel of the deepest mip level
    const int FullWidth = 4096;
    const float Smaller = 0.9f, Smallest = 0.05f;
    /// <summary>Raise it when the same drawings give another atlas.</summary>
    public const int Version = 9;

    /// <summary>A picture that stands alone fills its image, so that it can be repeated.</summary>
    public static AtlasContent Build(
        IReadOnlyList<(string Address, string File)> files, Motions motions, float scale, bool isAlone, bool inParts, int largest)
    {
        var broken = new SortedDictionary<string, string>(StringComparer.Ordinal);
        List<Drawing> drawings = [.. files.AsParallel().AsOrdered().SelectMany(file =>
        {
            try
            {
                string svg = File.ReadAllText(file.File, Encoding.UTF8);
                return (inParts ? Drawing.ReadParts(svg) : Drawing.Read(file.Address, svg, motions)).ToArray();
            }
            catch (Exception error) when (error is System.Xml.XmlException or FormatException or IOException)
            {
                lock (broken)
                    broken[file.Address] = error.Message;
                return [];
            }
        })];
        (SKRectI[] places, int width, int height) = Place(drawings, scale, isAlone, largest);
        while (!isAlone && Math.Max(width, height) > largest && scale > Smallest)
            (places, width, height) = Place(drawings, scale *= Smaller, isAlone, largest);

        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul, SKColorSpace.CreateSrgb());
        SKData pixels = SKData.Create(info.BytesSize);
        pixels.Span.Clear();
        Parallel.For(0, drawings.Count, i =>
        {
            SKRectI place = places[i];
            nint corner = pixels.Data + place.Top * info.RowBytes + place.Left * info.BytesPerPixel;
            using SKSurface surface = SKSurface.Create(info.WithSize(place.Width, place.Height), corner, info.RowBytes);
            try
            {
                drawings[i].Draw(surface.Canvas, scale * drawings[i].Resolution);
            }
            catch (Exception error)
            {
                lock (broken)
                    broken[drawings[i].Address] = error.Message;
            }
        });
        var entries = drawings.Select((drawing, i) => new AtlasEntry(
            drawing.Address, places[i].Left, places[i].Top, places[i].Width, places[i].Height, drawing.Size.X, drawing.Size.Y,
            drawing.Scale, drawing.Pivot.X, drawing.Pivot.Y,
            [drawing.Slice.Left * scale, drawing.Slice.Top * scale, drawing.Slice.Right * scale, drawing.Slice.Bottom * scale]));
        return new AtlasContent(
            width, height, [.. entries.Where(entry => !broken.ContainsKey(entry.Address))], broken, pixels);
    }

    static (SKRectI[] Places, int Width, int Height) Place(List<Drawing> drawings, float scale, bool isAlone, int largest)
    {
        Vector2[] sizes = [.. drawings.Select(drawing => drawing.Size * drawing.Resolution * scale)];
        return isAlone && sizes is [var size]
            ? Fill((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y))
            : Pack(sizes, Math.Min(FullWidth, largest));
    }

    static (SKRectI[] Places, int Width, int Height) Fill(int width, int height) =>
        ([SKRectI.Create(width, height)], width, height);

    /// <summary>Highest first, in rows from left to right. Places keep the order of the sizes.</summary>
    static (SKRectI[] Places, int Width, int Height) Pack(Vector2[] sizes, int fullWidth)
    {
        var places = new SKRectI[sizes.Length];
        int x = Gap, y = Gap, row = 0, widest = 0;
        foreach (int i in Enumerable.Range(0, sizes.Length).OrderByDescending(i => sizes[i].Y).ThenBy(i => i))
        {
            int width = (int)MathF.Ceiling(sizes[i].X), height = (int)MathF.Ceiling(sizes[i].Y);
            if (x + width + Gap > fullWidth && x > Gap)
                (x, y, row) = (Gap, y + row, 0);
            places[i] = SKRectI.Create(x, y, width, height);
            x += (width + 2 * Gap - 1) / Gap * Gap;
            widest = Math.Max(widest, x);
            row = Math.Max(row, (height + 2 * Gap - 1) / Gap * Gap);
        }
        return (places, widest, y + row + Gap);
    }
}

/// <summary>Where one picture lies in its atlas, in pixels, and what its drawing says of itself.</summary>
sealed record AtlasEntry(
    string Address, int X, int Y, int Width, int Height, float SizeX, float SizeY, float Scale,
    float PivotX, float PivotY, float[] Slice);

/// <summary>The picture of an atlas and its list. Pictures that could not be drawn are named with the reason.</summary>
sealed record AtlasContent(
    int Width, int Height, AtlasEntry[] Entries, IDictionary<string, string> Broken, SKData Pixels);
