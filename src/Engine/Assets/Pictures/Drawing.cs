using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using SkiaSharp;

namespace Engine;

/// <summary>
/// One SVG of content/art, or one frame of it, on its way into an atlas. The drawing's root element tells what else the
/// game must know: data-pivot="x y" in shares with y up, data-slice="left top right bottom" in units, data-scale="1.6"
/// when it stands larger than drawn in the battle's world, data-resolution="0.7" when it is never seen in full size,
/// data-sheets="true" when the atlas shall hold its sheets one by one as well, to be moved while it is shown.
/// </summary>
sealed class Drawing
{
    /// <summary>Stands between a drawing's address and the names of its sheets.</summary>
    public const string Sheets = "/sheets/";
    /// <summary>What a motion may reach beyond the drawing, as a share of its size.</summary>
    const float Room = 0.125f;
    /// <summary>Where a motion names a hue, and how strong dyed colours are at least.</summary>
    const int Hue = 5, Vivid = 55;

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
        Resolution = Numbers("data-resolution", 1)[0];
        Scale = Numbers("data-scale", 1)[0];
    }

    public string Address { get; }
    public Vector2 Origin { get; private init; }
    public Vector2 Size { get; private init; }
    public Vector2 Pivot { get; private init; }
    public SKRect Slice { get; }
    public float Resolution { get; }
    public float Scale { get; }
    /// <summary>Whether its sheets are moved instead of its frames, which only tell how many there are.</summary>
    bool HasSheets => root.Attribute("data-sheets") != null;
    /// <summary>Looks exactly like this one, and shares its place.</summary>
    public Drawing? Twin { get; private init; }
    /// <summary>A frame or a sheet, of whose size most is empty: only what can be seen takes room.</summary>
    public bool IsTrimmed { get; private init; }

    /// <summary>
    /// The drawing at rest, then one for each frame of its motions: "gloop", "gloop/walk1", "gloop/walk2" ... Where it asks
    /// for them its sheets follow: "cat/sheets/00 shadow" ...
    /// </summary>
    public static IEnumerable<Drawing> Read(string address, string svg, Motions motions)
    {
        XElement root = XDocument.Parse(svg).Root!;
        var still = new Drawing(address, root);
        yield return still;
        foreach ((string name, Motion[] frames) in motions.Of(address))
        {
            for (int i = 0; i < frames.Length; i++)
            {
                yield return still.HasSheets ? new Drawing($"{address}/{name}{i + 1}", root) { Twin = still }
                    : still.Move($"{name}{i + 1}", frames[i]);
            }
        }
        foreach (Drawing sheet in still.HasSheets ? ReadParts(svg, address + Sheets) : [])
            yield return sheet;
    }

    /// <summary>
    /// Each sheet of the drawing for itself, from the lowest to the highest: "00 shadow", "01 leg-l" ... Their pivots are
    /// their joints.
    /// </summary>
    public static IEnumerable<Drawing> ReadParts(string svg, string folder = "")
    {
        XElement root = XDocument.Parse(svg).Root!;
        var whole = new Drawing("", root);
        XElement[] sheets = [.. root.Elements().Where(static element => element.Name.LocalName != "defs")];
        for (int i = 0; i < sheets.Length; i++)
        {
            var part = new XElement(root);
            part.Elements().Where(static element => element.Name.LocalName != "defs").Where((_, place) => place != i).Remove();
            Vector2 joint = Joint(sheets[i]) is [var x, var y] ? (new Vector2(x, y) - whole.Origin) / whole.Size : default;
            yield return new Drawing($"{folder}{i:00} {sheets[i].Attribute("id")?.Value}", part)
            {
                Pivot = joint with { Y = 1 - joint.Y },
                IsTrimmed = true,
            };
        }
    }

    static float[] Joint(XElement group) => [.. (group.Attribute("data-pivot")?.Value ?? "0 0").Split(' ')
        .Select(static number => float.Parse(number, CultureInfo.InvariantCulture))];

    /// <summary>
    /// Moves the named groups about their joints, and "all" of it but the shadow about the drawing's pivot.
    /// </summary>
    Drawing Move(string name, Motion motion)
    {
        var moved = new XElement(root);
        XElement[] groups = [.. moved.Elements().Where(element => element.Name.LocalName == "g")];
        foreach (XElement group in groups)
        {
            if (!motion.TryGetValue(group.Attribute("id")?.Value ?? "", out float[]? by))
                continue;
            group.SetAttributeValue("transform", Transform(by, Joint(group)));
            if (by.Length > Hue)
                Dye(group, by[Hue]);
        }
        if (motion.TryGetValue("all", out float[]? whole))
        {
            var body = new XElement(moved.Name.Namespace + "g", new XAttribute("transform", Transform(
                whole, [Origin.X + Size.X * Pivot.X, Origin.Y + Size.Y * (1 - Pivot.Y)])));
            foreach (XElement part in moved.Elements().ToArray())
            {
                if (part.Name.LocalName == "defs" || part.Attribute("id")?.Value == "shadow")
                    continue;
                part.Remove();
                body.Add(part);
            }
            moved.Add(body);
        }
        return new Drawing($"{Address}/{name}", moved).Widen(motion.Values.Any(static by => by.Length <= Hue) ? Size * Room : Vector2.Zero);
    }

    /// <summary>Gives all its colours another hue. Light ones stay light.</summary>
    static void Dye(XElement group, float hue)
    {
        foreach (XAttribute color in group.Descendants().Attributes()
            .Where(static attribute => attribute.Value.StartsWith('#') && attribute.Name.LocalName is "fill" or "stroke"))
        {
            SKColor.Parse(color.Value).ToHsl(out _, out float strength, out float light);
            SKColor dyed = SKColor.FromHsl(hue, Math.Max(strength, Vivid), light);
            color.Value = $"#{dyed.Red:X2}{dyed.Green:X2}{dyed.Blue:X2}";
        }
    }

    /// <summary>Makes room on the left, on the right and above, where arms and hats go. The feet stay on the lower edge.</summary>
    Drawing Widen(Vector2 room)
    {
        Vector2 size = Size + room * new Vector2(2, 1);
        return new Drawing(Address, root)
        {
            Origin = Origin - room, Size = size, Pivot = (Size * Pivot + room * Vector2.UnitX) / size,
            IsTrimmed = room != default
        };
    }

    static string Transform(float[] by, float[] joint)
    {
        float At(int index, float otherwise) => index < by.Length ? by[index] : otherwise;
        return string.Create(CultureInfo.InvariantCulture, $"translate({At(0, 0) + joint[0]} {At(1, 0) + joint[1]}) ")
            + string.Create(CultureInfo.InvariantCulture, $"rotate({At(2, 0)}) scale({At(3, 1)} {At(4, 1)}) ")
            + string.Create(CultureInfo.InvariantCulture, $"translate({-joint[0]} {-joint[1]})");
    }

    public void Draw(SKCanvas canvas, float scale)
    {
        canvas.Scale(scale);
        canvas.Translate(-Origin.X, -Origin.Y);
        new SvgPainter(canvas, root).Paint();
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
