using System.Numerics;
using Engine.Data;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Engine.Ui;

public enum TextAlign { Left, Center, Right }

/// <summary>A stretch of a laid-out text that can be clicked.</summary>
public readonly record struct TextLink(string Id, SKRect Area);

/// <summary>A picture in a text. A tinted one takes the text's colour.</summary>
readonly record struct TextSprite(string Name, bool IsTinted, SKRect Area);

/// <summary>A paragraph, shaped and wrapped: dear to make, cheap to draw, so labels keep it until they change.</summary>
sealed class TextLayout : IDisposable
{
    const float LineHeight = 1.36f;
    const float CapHeight = 0.7f;
    static readonly Lock shaping = new();

    readonly record struct Glyph(ushort Id, SKFont Font, Vector2 Offset, float Advance, int Start, int Span);
    readonly record struct Piece(SKTextBlob Blob, SKColor? Color);

    readonly List<Piece> pieces = [];
    readonly List<TextSprite> sprites = [];
    readonly List<(SKRect Line, SKColor? Color)> underlines = [];
    readonly List<TextLink> links = [];

    public float Width { get; private set; }
    public float Height { get; private set; }
    public int Lines { get; private set; }
    public IReadOnlyList<TextLink> Links => links;
    public IReadOnlyList<TextSprite> Sprites => sprites;
    /// <summary>
    /// Where each character of a line without a box begins and ends, for input fields. It begins at its right if it is read
    /// from there.
    /// </summary>
    public IReadOnlyList<(float Start, float End)> Letters { get; private set; } = [];

    /// <param name="maxWidth">0 never wraps.</param>
    public TextLayout(string text, float size, bool bold, float maxWidth = 0, TextAlign align = TextAlign.Left, float boxWidth = 0)
    {
        List<TextSpan> spans = Markup.Parse(text, size);
        string plain = string.Concat(spans.Select(static span => span.Text));
        bold |= plain.AsSpan().ContainsAnyInRange('\u2E80', '\u9FFF'); // Chinese is always bold, and so are the numbers between
        int[]? levels = TextOrder.Levels(plain);
        lock (shaping)
        {
            var glyphs = new List<Glyph>();
            int start = 0;
            for (int i = 0; i < spans.Count; i++)
            {
                TextSpan span = spans[i];
                if (span.Style.Sprite != null)
                {
                    glyphs.Add(new Glyph(0, Typefaces.Font(SKTypeface.Default, size), default, span.Style.Size * 1.2f, start, i));
                }
                else
                {
                    SKShaper[] chain = Typefaces.Chain(span.Style.Bold ?? bold);
                    for (int at = start, next = start + 1, end = start + span.Text.Length; at < end; next++)
                    {
                        if (next < end && levels?[next] == levels?[at])
                            continue;
                        Shape(plain, at, next, IsTurned(levels, at), span.Style.Size, chain, 0, i, glyphs);
                        at = next;
                    }
                }
                start += span.Text.Length;
            }
            Place(plain, levels, size, spans, glyphs, maxWidth, align, boxWidth);
        }
    }

    static bool IsTurned(int[]? levels, int at) => levels != null && levels[at] % 2 == 1;

    void Place(string plain, int[]? levels, float size, List<TextSpan> spans, List<Glyph> glyphs, float maxWidth, TextAlign align, float boxWidth)
    {
        var lines = Break(plain, glyphs, maxWidth);
        if (maxWidth > 0 && lines.Count > 1)
        {
            lines = align == TextAlign.Center ? Balance(plain, glyphs, lines, maxWidth) : KeepCompany(plain, glyphs, lines, maxWidth);
            KeepPhrases(plain, glyphs, lines, maxWidth);
        }
        float top = 0;
        var runs = new Dictionary<(SKFont, SKColor?), (List<ushort> Ids, List<SKPoint> Points)>();
        foreach ((int first, int end, float width) in lines)
        {
            if (levels != null)
                Turn(plain, levels, glyphs, first, end);
            float highest = first == end ? size : 0;
            for (int i = first; i < end; i++)
                highest = Math.Max(highest, spans[glyphs[i].Span].Style.Size);
            float baseline = top + highest * (LineHeight + CapHeight) / 2;
            float x = align switch
            {
                TextAlign.Center => (boxWidth - width) / 2,
                TextAlign.Right => boxWidth - width,
                _ => 0,
            };
            for (int i = first; i < end; i++)
            {
                Glyph glyph = glyphs[i];
                TextStyle style = spans[glyph.Span].Style;
                if (style.Sprite != null)
                    sprites.Add(new TextSprite(style.Sprite, style.TintSprite, SKRect.Create(x, baseline - style.Size * 0.93f, style.Size * 1.15f,
                        style.Size * 1.15f)));
                else
                    AddGlyph(runs, glyph, style, x, baseline);
                if (style.Underline)
                    Underline(style, x, baseline, glyph.Advance);
                if (style.Link != null)
                    AddLink(style.Link, SKRect.Create(x, top, glyph.Advance, highest * LineHeight));
                x += glyph.Advance;
            }
            top += highest * LineHeight;
            Width = Math.Max(Width, width);
        }
        Height = top;
        Lines = lines.Count;
        foreach (((SKFont font, SKColor? color), (List<ushort> ids, List<SKPoint> points)) in runs)
        {
            using var builder = new SKTextBlobBuilder();
            builder.AddPositionedRun(ids.ToArray(), font, points.ToArray());
            if (builder.Build() is { } blob)
                pieces.Add(new Piece(blob, color));
        }
        if (lines.Count == 1 && boxWidth == 0)
            Letters = MeasureLetters(plain.Length, levels, glyphs);
    }

    /// <summary>Turns letters from the order in which a line is read to the one in which they stand there.</summary>
    static void Turn(string text, int[] levels, List<Glyph> glyphs, int first, int end)
    {
        while (end < glyphs.Count && end > first && text[glyphs[end - 1].Start] == ' ') // where a line breaks, a blank would push it aside
            end--;
        for (int level = levels.Max(); level > 0; level--)
        {
            for (int i = first, start = first; i <= end; i++)
            {
                if (i < end && levels[glyphs[i].Start] >= level)
                    continue;
                glyphs.Reverse(start, i - start);
                start = i + 1;
            }
        }
    }

    static void AddGlyph(Dictionary<(SKFont, SKColor?), (List<ushort> Ids, List<SKPoint> Points)> runs, Glyph glyph,
        TextStyle style, float x, float baseline)
    {
        if (!runs.TryGetValue((glyph.Font, style.Color), out var run))
            runs[(glyph.Font, style.Color)] = run = ([], []);
        run.Ids.Add(glyph.Id);
        run.Points.Add(new SKPoint(x + glyph.Offset.X, baseline + glyph.Offset.Y));
    }

    void Underline(TextStyle style, float x, float baseline, float width)
    {
        float y = baseline + style.Size * 0.12f;
        var line = new SKRect(x, y, x + width, y + style.Size * 0.07f);
        if (underlines.Count > 0 && underlines[^1].Line is { } last && last.Top == y && Math.Abs(last.Right - x) < 0.1f
            && underlines[^1].Color == style.Color)
        {
            underlines[^1] = (new SKRect(last.Left, last.Top, line.Right, last.Bottom), style.Color);
        }
        else
        {
            underlines.Add((line, style.Color));
        }
    }

    void AddLink(string id, SKRect area)
    {
        if (links.Count > 0 && links[^1] is { } last && last.Id == id && last.Area.Top == area.Top
            && Math.Abs(last.Area.Right - area.Left) < 0.1f)
        {
            links[^1] = new TextLink(id, new SKRect(last.Area.Left, area.Top, area.Right, last.Area.Bottom));
        }
        else
        {
            links.Add(new TextLink(id, area));
        }
    }

    /// <summary>Centred lines are about equally long, so that no word stands alone.</summary>
    static List<(int First, int End, float Width)> Balance(
        string text, List<Glyph> glyphs, List<(int First, int End, float Width)> lines, float maxWidth)
    {
        float narrow = Math.Max(maxWidth / 2, WidestWord(text, glyphs)), wide = maxWidth;
        while (wide - narrow > 8)
        {
            float middle = (narrow + wide) / 2;
            List<(int First, int End, float Width)> tried = Break(text, glyphs, middle);
            if (tried.Count > lines.Count)
                narrow = middle;
            else
                (wide, lines) = (middle, tried);
        }
        return lines;
    }

    /// <summary>A last line of one short word takes some more from those above.</summary>
    static List<(int First, int End, float Width)> KeepCompany(
        string text, List<Glyph> glyphs, List<(int First, int End, float Width)> lines, float maxWidth)
    {
        float narrow = Math.Max(maxWidth * 0.7f, WidestWord(text, glyphs)), step = maxWidth / 50;
        for (float width = maxWidth - step; lines[^1].Width < maxWidth / 4 && width >= narrow; width -= step)
        {
            List<(int First, int End, float Width)> tried = Break(text, glyphs, width);
            if (tried.Count > lines.Count)
                break;
            if (tried[^1].Width > lines[^1].Width)
                lines = tried;
        }
        return lines;
    }

    /// <summary>
    /// Chinese may break anywhere, even within a word, but reads best where it pauses: the rest of a phrase moves down to its
    /// end, or its end up, if there is room and the lines stay about equally long.
    /// </summary>
    static void KeepPhrases(string text, List<Glyph> glyphs, List<(int First, int End, float Width)> lines, float maxWidth)
    {
        for (int i = 0; i < lines.Count - 1; i++)
        {
            (int first, int end, int next, int last) = (lines[i].First, lines[i].End, lines[i + 1].First, lines[i + 1].End);
            if (next != end || IsPause(end)) // a new paragraph, or all is well
                continue;
            int before = end, after = end;
            while (before > first && !IsPause(before))
                before--;
            while (after < last && !IsPause(after))
                after++;
            foreach (int pause in (int[])[before, after])
            {
                if (pause == first || pause == last || !CanBreakBefore(text, glyphs[pause].Start))
                    continue;
                float above = Advance(first, pause), below = lines[i + 1].Width + Advance(pause, end) - Advance(end, pause);
                (float grown, float shrunk) = pause < end ? (below, above) : (above, below);
                if (grown <= Math.Min(maxWidth, 2 * shrunk))
                {
                    (lines[i], lines[i + 1]) = ((first, pause, above), (pause, last, below));
                    break;
                }
            }
        }

        bool IsPause(int glyph) => glyph > 0 && "，。！？；：、".Contains(text[glyphs[glyph - 1].Start]);

        float Advance(int from, int to)
        {
            float sum = 0;
            for (int i = from; i < to; i++)
                sum += glyphs[i].Advance;
            return sum;
        }
    }

    /// <summary>No line may be narrower, or it would cut the word.</summary>
    static float WidestWord(string text, List<Glyph> glyphs)
    {
        float widest = 0, word = 0;
        for (int i = 0; i < glyphs.Count; i++)
        {
            if (text[glyphs[i].Start] is ' ' or '\n' || i > 0 && CanBreakBefore(text, glyphs[i].Start))
                word = 0;
            if (text[glyphs[i].Start] is not (' ' or '\n'))
                widest = Math.Max(widest, word += glyphs[i].Advance);
        }
        return widest;
    }

    /// <summary>First glyph, end and width of each line; spaces at a line's end don't count.</summary>
    static List<(int First, int End, float Width)> Break(string text, List<Glyph> glyphs, float maxWidth)
    {
        var lines = new List<(int, int, float)>();
        int first = 0, word = 0;
        float width = 0, inked = 0, wordLeft = 0, inkedBeforeWord = 0;
        for (int i = 0; i < glyphs.Count; i++)
        {
            Glyph glyph = glyphs[i];
            char character = text[glyph.Start];
            if (character == '\n')
            {
                lines.Add((first, i, inked));
                (first, word, width, inked, wordLeft, inkedBeforeWord) = (i + 1, i + 1, 0, 0, 0, 0);
                continue;
            }
            if (i > first && CanBreakBefore(text, glyph.Start))
                (word, wordLeft, inkedBeforeWord) = (i, width, inked);
            if (maxWidth > 0 && character != ' ' && i > first && width + glyph.Advance > maxWidth + 0.5f)
            {
                if (word == first) // a word longer than a line is cut
                    (word, wordLeft, inkedBeforeWord) = (i, width, inked);
                lines.Add((first, word, inkedBeforeWord));
                (first, width, inked) = (word, width - wordLeft, inked - wordLeft);
                (wordLeft, inkedBeforeWord) = (0, 0);
            }
            width += glyph.Advance;
            if (character != ' ')
                inked = width;
        }
        lines.Add((first, glyphs.Count, inked));
        return lines;
    }

    static (float Start, float End)[] MeasureLetters(int length, int[]? levels, List<Glyph> glyphs)
    {
        var edges = new (float Left, float Right)?[length];
        float x = 0;
        foreach (Glyph glyph in glyphs)
            edges[glyph.Start] = (edges[glyph.Start]?.Left ?? x, x += glyph.Advance); // a letter may be several signs
        var letters = new (float Start, float End)[length];
        for (int i = 0; i < length; i++)
        {
            letters[i] = edges[i] is { } edge ? IsTurned(levels, i) ? (edge.Right, edge.Left) : edge
                : i > 0 ? (letters[i - 1].End, letters[i - 1].End) : default; // belongs to the letter before it
        }
        return letters;
    }

    /// <summary>Adds glyphs in the order in which the text is read.</summary>
    static void Shape(string text, int start, int end, bool isTurned, float size, SKShaper[] chain, int face, int span, List<Glyph> glyphs)
    {
        if (start == end)
            return;
        using var buffer = new HarfBuzzSharp.Buffer
        {
            Direction = isTurned ? HarfBuzzSharp.Direction.RightToLeft : HarfBuzzSharp.Direction.LeftToRight,
        };
        buffer.AddUtf16(text, start, end - start); // SKShaper.Shape(string) would count clusters in UTF-8 bytes
        buffer.GuessSegmentProperties();
        SKFont font = Typefaces.Font(chain[face].Typeface, size);
        SKShaper.Result shaped = chain[face].Shape(buffer, font);
        int count = shaped.Codepoints.Length;
        int Place(int i) => isTurned ? count - 1 - i : i; // they come from left to right
        int Cluster(int i) => i < count ? (int)shaped.Clusters[Place(i)] : end;
        float Left(int place) => place == 0 ? 0 : place < count ? shaped.Points[place].X : shaped.Width;
        // A letter that it can only put together would stand beside its accent.
        bool Lacks(int i) => shaped.Codepoints[Place(i)] == 0 || char.IsLetter(text[Cluster(i)]) && font.GetGlyph(text[Cluster(i)]) == 0;
        for (int i = 0, next; i < count; i = next)
        {
            next = i + 1;
            bool isBreak = text[Cluster(i)] == '\n', isLast = face == chain.Length - 1;
            SKShaper? other = !Lacks(i) || isBreak ? null : isLast ? Typefaces.Other(text, Cluster(i)) : chain[face + 1];
            if (other == null || other == chain[face])
            {
                int place = Place(i);
                float left = Left(place);
                glyphs.Add(new Glyph((ushort)shaped.Codepoints[place], font, new Vector2(shaped.Points[place].X - left, shaped.Points[place].Y),
                    isBreak ? 0 : Left(place + 1) - left, Cluster(i), span));
                continue;
            }
            while (next < count && Lacks(next) && text[Cluster(next)] != '\n') // the font lacks it
                next++;
            Shape(text, Cluster(i), Cluster(next), isTurned, size, isLast ? [other] : chain, isLast ? 0 : face + 1, span, glyphs);
        }
    }

    /// <summary>
    /// Whether a line may end here: after spaces and beside Chinese characters, but punctuation stays with its word, and what is counted
    /// with its number.
    /// </summary>
    static bool CanBreakBefore(string text, int i) =>
        i > 0 && (text[i - 1] is ' ' or '·' or >= '\u2E80' || text[i] >= '\u2E80')
        && !(i > 1 && text[i - 1] == ' ' && char.IsAsciiDigit(text[i - 2]) && !char.IsAsciiDigit(text[i]))
        && !"\u00A0 ,.!?:;)%…”’，。！？、：；）》」』】·".Contains(text[i]) && !"\u00A0(“‘（《「『【".Contains(text[i - 1]);

    public void Draw(SKCanvas canvas, float y, SKPaint paint, SKColor color, bool inOneColor = false)
    {
        foreach (Piece piece in pieces)
        {
            paint.Color = piece.Color is { } own && !inOneColor ? own.WithAlpha((byte)(own.Alpha * color.Alpha / 255)) : color;
            canvas.DrawText(piece.Blob, 0, y, paint);
        }
        foreach ((SKRect line, SKColor? own) in underlines)
        {
            paint.Color = inOneColor ? color : own ?? color;
            canvas.DrawRect(SKRect.Create(line.Left, y + line.Top, line.Width, line.Height), paint);
        }
    }

    /// <summary>All glyphs in one colour: for shadows and outlines.</summary>
    public void DrawPlain(SKCanvas canvas, float y, SKPaint paint)
    {
        foreach (Piece piece in pieces)
            canvas.DrawText(piece.Blob, 0, y, paint);
    }

    public void Dispose()
    {
        foreach (Piece piece in pieces)
            piece.Blob.Dispose();
    }
}
