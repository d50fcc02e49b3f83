using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Paints the drawings of content/art. They are cut paper: shapes with flat colours, used again and again. That is all of
/// SVG that is known here; anything else is told as a mistake.
/// </summary>
sealed class SvgPainter(SKCanvas canvas, XElement root)
{
    /// <summary>What a shape takes over from the elements around it.</summary>
    readonly record struct Look(
        SKColor? Fill, SKColor? Stroke, float Width, SKStrokeCap Cap, SKStrokeJoin Join, bool IsEvenOdd, float[]? Dashes)
    {
        public static readonly Look Plain = new(SKColors.Black, null, 1, SKStrokeCap.Butt, SKStrokeJoin.Miter, false, null);
    }

    readonly Dictionary<string, XElement> named = root.Descendants().Where(static element => element.Attribute("id") != null)
        .DistinctBy(static element => element.Attribute("id")!.Value).ToDictionary(static element => element.Attribute("id")!.Value);

    public void Paint() => PaintAll(root, LookOf(root, Look.Plain));

    void PaintAll(XElement parent, in Look look)
    {
        foreach (XElement element in parent.Elements())
            Paint(element, look);
    }

    /// <param name="opacity">Of whatever uses the element.</param>
    void Paint(XElement element, in Look outer, float opacity = 1)
    {
        string kind = element.Name.LocalName;
        if (kind is "defs" or "symbol" or "clipPath" or "title")
            return;
        Look look = LookOf(element, outer);
        opacity *= Number(element, "opacity", 1);
        int before = canvas.Save();
        if (element.Attribute("transform")?.Value is { } transform)
            canvas.Concat(Matrix(transform));
        if (element.Attribute("clip-path")?.Value is { } clip)
            canvas.ClipPath(ClipOf(clip), antialias: true);
        if (kind == "use")
        {
            Use(element, look, opacity);
        }
        else if (kind == "g")
        {
            if (opacity < 1)
                Fade(canvas.LocalClipBounds, opacity);
            PaintAll(element, look);
        }
        else
        {
            using SKPath shape = ShapeOf(element, look)
                ?? throw new FormatException($"<{kind}> is more than our drawings know: they are made of g, use, path, circle, ellipse and rect.");
            Paint(shape, look, opacity, Number(element, "fill-opacity", 1));
        }
        canvas.RestoreToCount(before);
    }

    /// <summary>All that follows fades as one sheet, until the canvas is restored.</summary>
    void Fade(SKRect area, float opacity)
    {
        using var faded = new SKPaint { Color = SKColors.White.WithAlpha((byte)MathF.Round(opacity * 255)) };
        canvas.SaveLayer(area, faded);
    }

    void Paint(SKPath shape, in Look look, float opacity, float fillOpacity)
    {
        if (opacity < 1 && look is { Fill: not null, Stroke: not null })
        {
            Fade(SKRect.Inflate(shape.Bounds, 2 * look.Width, 2 * look.Width), opacity);
            opacity = 1;
        }
        using var paint = new SKPaint { IsAntialias = true };
        if (look.Fill is { } fill)
        {
            paint.Color = fill.WithAlpha((byte)MathF.Round(fill.Alpha * opacity * fillOpacity));
            canvas.DrawPath(shape, paint);
        }
        if (look.Stroke is not { } stroke || look.Width <= 0)
            return;
        paint.IsStroke = true;
        paint.Color = stroke.WithAlpha((byte)MathF.Round(stroke.Alpha * opacity));
        (paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (look.Width, look.Cap, look.Join);
        using SKPathEffect? dashes = look.Dashes == null ? null : SKPathEffect.CreateDash(look.Dashes, 0);
        paint.PathEffect = dashes;
        canvas.DrawPath(shape, paint);
    }

    void Use(XElement use, in Look look, float opacity)
    {
        XElement used = Find(use.Attributes().First(static attribute => attribute.Name.LocalName == "href").Value);
        canvas.Translate(Number(use, "x", 0), Number(use, "y", 0));
        if (used.Name.LocalName != "symbol")
        {
            Paint(used, look, opacity);
            return;
        }
        if (opacity < 1)
            Fade(canvas.LocalClipBounds, opacity);
        float[] box = Numbers(used.Attribute("viewBox")!.Value);
        float width = Number(use, "width", box[2]), height = Number(use, "height", box[3]), scale = Math.Min(width / box[2], height / box[3]);
        canvas.Translate((width - box[2] * scale) / 2, (height - box[3] * scale) / 2);
        canvas.Scale(scale);
        canvas.Translate(-box[0], -box[1]);
        canvas.ClipRect(SKRect.Create(box[0], box[1], box[2], box[3]), antialias: true);
        PaintAll(used, LookOf(used, look));
    }

    XElement Find(string reference) => named.GetValueOrDefault(reference.TrimStart('#'))
        ?? throw new FormatException($"It uses \"{reference}\", which isn't there.");

    SKPath ClipOf(string reference) => Find(reference[4..^1]).Elements().ToArray() is [var only] && ShapeOf(only, Look.Plain) is { } shape
        ? shape : throw new FormatException("A clipPath holds one shape.");

    static SKPath? ShapeOf(XElement element, in Look look)
    {
        float Of(string name) => Number(element, name, 0);
        SKPath path;
        if (element.Name.LocalName == "path")
        {
            path = SKPath.ParseSvgPathData(element.Attribute("d")!.Value) ?? throw new FormatException("A path can't be read.");
        }
        else
        {
            using var builder = new SKPathBuilder();
            switch (element.Name.LocalName)
            {
                case "circle": builder.AddCircle(Of("cx"), Of("cy"), Of("r")); break;
                case "ellipse": builder.AddOval(SKRect.Create(Of("cx") - Of("rx"), Of("cy") - Of("ry"), 2 * Of("rx"), 2 * Of("ry"))); break;
                case "rect": builder.AddRoundRect(SKRect.Create(Of("x"), Of("y"), Of("width"), Of("height")), Of("rx"), Of("rx")); break;
                default: return null;
            }
            path = builder.Detach();
        }
        path.FillType = look.IsEvenOdd ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        return path;
    }

    static Look LookOf(XElement element, Look look)
    {
        foreach (XAttribute attribute in element.Attributes())
        {
            string value = attribute.Value;
            look = attribute.Name.LocalName switch
            {
                "fill" => look with { Fill = Color(value) },
                "stroke" => look with { Stroke = Color(value) },
                "stroke-width" => look with { Width = Number(value) },
                "stroke-linecap" => look with { Cap = Enum.Parse<SKStrokeCap>(value, ignoreCase: true) },
                "stroke-linejoin" => look with { Join = Enum.Parse<SKStrokeJoin>(value, ignoreCase: true) },
                "fill-rule" => look with { IsEvenOdd = value == "evenodd" },
                "stroke-dasharray" => look with { Dashes = Numbers(value) },
                "style" or "class" or "filter" or "mask" => throw new FormatException($"{attribute.Name.LocalName}= is more than our drawings know."),
                _ => look,
            };
        }
        return look;
    }

    static SKColor? Color(string text) => text == "none" ? null
        : SKColor.TryParse(text, out SKColor color) ? color : throw new FormatException($"\"{text}\" is no colour. Write it like #FFC23D.");

    /// <summary>translate, scale and rotate in a row.</summary>
    static SKMatrix Matrix(string text)
    {
        SKMatrix whole = SKMatrix.Identity;
        foreach (string part in text.Split(')', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            string[] call = part.Split('(');
            float[] by = Numbers(call[1]);
            whole = whole.PreConcat((call[0].Trim(' ', ','), by.Length) switch
            {
                ("translate", _) => SKMatrix.CreateTranslation(by[0], by.ElementAtOrDefault(1)),
                ("scale", 1) => SKMatrix.CreateScale(by[0], by[0]),
                ("scale", _) => SKMatrix.CreateScale(by[0], by[1]),
                ("rotate", 1) => SKMatrix.CreateRotationDegrees(by[0]),
                ("rotate", 3) => SKMatrix.CreateRotationDegrees(by[0], by[1], by[2]),
                _ => throw new FormatException($"\"{part})\" is more than our drawings know: they use translate, scale and rotate."),
            });
        }
        return whole;
    }

    static float[] Numbers(string text) => [.. text.Split([' ', ',', '\n'], StringSplitOptions.RemoveEmptyEntries).Select(Number)];
    static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    static float Number(XElement element, string name, float otherwise) => element.Attribute(name) is { } found ? Number(found.Value) : otherwise;
}
