using System.Numerics;
using System.Runtime.InteropServices;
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
    public const int Version = 11;

    /// <summary>A picture that stands alone fills its image, so that it can be repeated.</summary>
    public static AtlasContent Build(
        IReadOnlyList<(string Address, string File)> files, Motions motions, float scale, bool isAlone, bool inParts, int largest)
    {
        var broken = new SortedDictionary<string, string>(StringComparer.Ordinal);
        // Loops, no parallel queries: those wait for threads of their own, while all threads may wait for this picture.
        var read = new Drawing[files.Count][];
        Parallel.For(0, files.Count, i => read[i] = Read(files[i]));
        Drawing[] all = [.. read.SelectMany(static drawings => drawings)];
        List<Drawing> drawings = [.. all.Where(static drawing => drawing.Twin == null)];
        (SKRectI[] places, int width, int height) = Place(drawings, scale, isAlone, largest);
        while (Math.Max(width, height) > largest && scale > Smallest)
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
        SKRectI[] seen = places;
        if (drawings.Exists(static drawing => drawing.IsTrimmed))
        {
            using SKData whole = pixels;
            var from = new SKRectI[places.Length];
            int fromWidth = width;
            Parallel.For(0, from.Length, i => from[i] = drawings[i].IsTrimmed ? Trim(whole, fromWidth, places[i]) : places[i]);
            (SKRectI[] to, width, height) = Pack([.. from.Select(static place => new Vector2(place.Width, place.Height))], Math.Min(FullWidth, largest));
            pixels = Move(whole, fromWidth, from, to, width, height);
            (seen, places) = (to, [.. places.Select((place, i) => SKRectI.Create(
                place.Left - from[i].Left + to[i].Left, place.Top - from[i].Top + to[i].Top, place.Width, place.Height))]);
        }
        Dictionary<Drawing, int> indexOf = drawings.Select(static (drawing, i) => (drawing, i)).ToDictionary();
        var entries = all.Select(drawing =>
        {
            int i = indexOf[drawing.Twin ?? drawing];
            return new AtlasEntry(
                drawing.Address, seen[i].Left, seen[i].Top, seen[i].Width, seen[i].Height, drawing.Size.X, drawing.Size.Y,
                drawing.Scale, drawing.Pivot.X, drawing.Pivot.Y,
                [drawing.Slice.Left * scale, drawing.Slice.Top * scale, drawing.Slice.Right * scale, drawing.Slice.Bottom * scale],
                PartOf(places[i], seen[i]));
        });
        return new AtlasContent(
            width, height, [.. entries.Where(entry => !broken.ContainsKey(entry.Address))], broken, pixels);

        Drawing[] Read((string Address, string File) file)
        {
            try
            {
                string svg = File.ReadAllText(file.File, Encoding.UTF8);
                return [.. inParts ? Drawing.ReadParts(svg) : Drawing.Read(file.Address, svg, motions)];
            }
            catch (Exception error) when (error is System.Xml.XmlException or FormatException or IOException)
            {
                lock (broken)
                    broken[file.Address] = error.Message;
                return [];
            }
        }
    }

    /// <summary>The smallest rectangle that holds all that can be seen, with a pixel around it for soft edges.</summary>
    static SKRectI Trim(SKData pixels, int width, SKRectI place)
    {
        ReadOnlySpan<uint> all = MemoryMarshal.Cast<byte, uint>(pixels.Span);
        int left = place.Right, top = place.Bottom, right = place.Left, bottom = place.Top;
        for (int y = place.Top; y < place.Bottom; y++)
        {
            ReadOnlySpan<uint> row = all.Slice(y * width + place.Left, place.Width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (left, right) = (Math.Min(left, place.Left + first), Math.Max(right, place.Left + row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }
        return left >= right ? SKRectI.Create(place.Left, place.Top, 1, 1)
            : SKRectI.Intersect(place, new SKRectI(left - 1, top - 1, right + 1, bottom + 1));
    }

    static SKData Move(SKData pixels, int fromWidth, SKRectI[] from, SKRectI[] to, int width, int height)
    {
        SKData moved = SKData.Create((long)width * height * sizeof(uint));
        moved.Span.Clear();
        Parallel.For(0, from.Length, i =>
        {
            ReadOnlySpan<uint> source = MemoryMarshal.Cast<byte, uint>(pixels.Span);
            Span<uint> target = MemoryMarshal.Cast<byte, uint>(moved.Span);
            for (int y = 0; y < from[i].Height; y++)
                source.Slice((from[i].Top + y) * fromWidth + from[i].Left, from[i].Width).CopyTo(target[((to[i].Top + y) * width + to[i].Left)..]);
        });
        return moved;
    }

    /// <summary>What is kept of a picture, in shares of it, y up: its middle, from that of the whole, and its size.</summary>
    static float[] PartOf(SKRectI whole, SKRectI part) =>
    [
        (part.Left + part.Right - whole.Left - whole.Right) / 2f / whole.Width, (whole.Top + whole.Bottom - part.Top - part.Bottom) / 2f / whole.Height,
        (float)part.Width / whole.Width, (float)part.Height / whole.Height,
    ];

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
    float PivotX, float PivotY, float[] Slice, float[] Part);

/// <summary>The picture of an atlas and its list. Pictures that could not be drawn are named with the reason.</summary>
sealed record AtlasContent(
    int Width, int Height, AtlasEntry[] Entries, IDictionary<string, string> Broken, SKData Pixels);
