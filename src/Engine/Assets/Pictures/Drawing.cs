using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>One SVG of content/art, or one frame of it, on its way into an atlas. The drawing's root element tells what
/// else the game must know: data-pivot="x y" in shares with y up, data-slice="left top right bottom" in units.</summary>
sealed class Drawing
{
    readonly XElement root;

    Drawing(string address, XElement root)
    {
        Address = address;
        this.root = root;
        float[] box = Numbers("viewBox", 0, 0, 64, 64);
        Origin = new Vector2(box[0], box[1]);
        Size = new Vector2(box[2], box[3]);
        float[] pivot = Numbers("data-pivot", 0.5f, 0.5f);
        Pivot = new Vector2(pivot[0], pivot[1]);
        float[] slice = Numbers("data-slice", 0, 0, 0, 0);
        Slice = new SKRect(slice[0], slice[1], slice[2], slice[3]);
    }

    public string Address { get; }
    public Vector2 Origin { get; }
    public Vector2 Size { get; }
    public Vector2 Pivot { get; }
    public SKRect Slice { get; }

    /// <summary>The drawing at rest, then one for each frame of its motions: "gloop", "gloop/walk1", "gloop/walk2" ...</summary>
    public static IEnumerable<Drawing> Read(string address, string svg, Motions motions)
    {
        XElement root = XDocument.Parse(svg).Root!;
        yield return new Drawing(address, root);
        foreach ((string name, Motion[] frames) in motions.Of(address))
        {
            for (int i = 0; i < frames.Length; i++)
                yield return new Drawing($"{address}/{name}{i + 1}", Move(root, frames[i]));
        }
    }

    /// <summary>Turns and shifts the named groups about their joints.</summary>
    static XElement Move(XElement still, Motion motion)
    {
        var moved = new XElement(still);
        foreach (XElement group in moved.Elements().Where(element => element.Name.LocalName == "g"))
        {
            if (group.Attribute("id") is not { } id || !motion.TryGetValue(id.Value, out float[]? by))
                continue;
            string joint = group.Attribute("data-pivot")?.Value ?? "0 0";
            string[] xy = joint.Split(' ');
            float At(int index, float otherwise) => index < by.Length ? by[index] : otherwise;
            group.SetAttributeValue("transform", string.Create(CultureInfo.InvariantCulture,
                $"translate({At(0, 0)} {At(1, 0)}) rotate({At(2, 0)} {joint}) translate({joint}) ")
                + string.Create(CultureInfo.InvariantCulture,
                $"scale({At(3, 1)} {At(4, 1)}) translate({-float.Parse(xy[0], CultureInfo.InvariantCulture)} {-float.Parse(xy[1], CultureInfo.InvariantCulture)})"));
        }
        return moved;
    }

    public void Draw(SKCanvas canvas, float scale)
    {
        using var svg = new SKSvg();
        using SKPicture picture = svg.FromSvg(root.ToString())
            ?? throw new FormatException("It holds no drawing.");
        canvas.Scale(scale);
        canvas.Translate(-Origin.X, -Origin.Y);
        canvas.DrawPicture(picture);
    }

    float[] Numbers(string attribute, params float[] otherwise)
    {
        if (root.Attribute(attribute)?.Value is not { } text)
            return otherwise;
        float[] read = [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
        return read.Length == otherwise.Length ? read
            : throw new FormatException($"{attribute} needs {otherwise.Length} numbers, not \"{text}\".");
    }
}
