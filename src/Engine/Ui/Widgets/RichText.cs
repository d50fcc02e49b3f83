using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// A label with tags for colour, size, sprites and links. What is too long first shrinks a little, then wraps, then
/// shrinks on: nothing is cut.
/// </summary>
public sealed class RichText : Graphic
{
    static readonly SKColor ink = new(0x0B, 0x21, 0x29);

    string text = "";
    float size = 28, shadow, outline;
    bool? bold;
    bool wrap = true, paragraph, top;
    TextAlign align;
    TextLayout? layout;
    (int Version, Vector2 Room) made;
    (int Version, float Width, Vector2 Size) measured;
    readonly Dictionary<string, Sprite?> sprites = [];

    public string Text { get => text; set => Set(ref text, value ?? ""); }
    public float FontSize { get => size; set => Set(ref size, value); }
    /// <summary>Null is bold from 32 up.</summary>
    public bool? Bold { get => bold; set => Set(ref bold, value); }
    internal bool IsBold => bold ?? size >= 32;
    public TextAlign Align { get => align; set => Set(ref align, value); }
    /// <summary>Starts at the upper edge instead of standing in the middle.</summary>
    public bool Top { get => top; set => Set(ref top, value); }
    public bool Wrap { get => wrap; set => Set(ref wrap, value); }
    /// <summary>Running text wraps before it shrinks.</summary>
    public bool Paragraph { get => paragraph; set => Set(ref paragraph, value); }
    /// <summary>How far an ink copy lies below.</summary>
    public float Shadow { get => shadow; set => Set(ref shadow, value); }
    /// <summary>The width of the line of ink round the letters, with which the text reads on any ground.</summary>
    public float Outline { get => outline; set => Set(ref outline, value); }

    /// <summary>The size of the text as it is drawn, shrunk and wrapped.</summary>
    public Vector2 ShownSize => new(Layout().Width, Layout().Height);
    public float PreferredWidth => Measure(0).X;

    /// <summary>The text as it is read, without tags.</summary>
    public string PlainText => WithoutMarks(text);
    public static string WithoutMarks(string text) => Markup.Plain(text);

    /// <summary>The key of the layout's text, so that it changes with the language.</summary>
    public string? TextKey { get; set; }

    /// <summary>Asked for in every frame where a widget is as large as its text.</summary>
    internal override Vector2 Measure(float width)
    {
        if (measured.Version != Version || measured.Width != width)
        {
            using var free = new TextLayout(text, size, IsBold, wrap ? width : 0);
            measured = (Version, width, new Vector2(MathF.Ceiling(free.Width), MathF.Ceiling(free.Height)));
        }
        return measured.Size;
    }

    /// <summary>Smaller ones are hard to read on a screen.</summary>
    public const float ReadableLetters = 26;
    const float Smallest = 0.45f;
    float shownScale = 1;

    /// <summary>The size of the letters as they were drawn last: a text that doesn't fit into its place has smaller ones.</summary>
    internal float ShownLetters => size * shownScale;

    TextLayout Layout()
    {
        if (layout != null && made == (Version, Rect.Size))
            return layout;
        layout?.Dispose();
        layout = Fit(Rect.Size);
        made = (Version, Rect.Size);
        foreach (string name in layout.Sprites.Select(static sprite => sprite.Name))
        {
            if (sprites.TryAdd(name, null))
                LoadSprite(name).Forget();
        }
        return layout;
    }

    /// <summary>Lays the text out on one line if that leaves it readable, else on as many as make its letters largest.</summary>
    TextLayout Fit(Vector2 room)
    {
        TextLayout? line = paragraph ? null : Shrink(room, 0, wrap ? 0.8f : Smallest);
        if (line != null && (!wrap || ShownLetters >= ReadableLetters))
            return line;
        float onOneLine = line == null ? 0 : shownScale;
        if (Shrink(room, wrap ? room.X : 0, Math.Max(Smallest, onOneLine + 0.01f)) is { } lines)
        {
            line?.Dispose();
            return lines;
        }
        shownScale = line == null ? Smallest : onOneLine;
        return line ?? new TextLayout(text, size * Smallest, IsBold, wrap ? room.X : 0, align, room.X);
    }

    TextLayout? Shrink(Vector2 room, float maxWidth, float smallest)
    {
        for (float scale = 1; scale >= smallest; scale *= 0.95f)
        {
            var fitted = new TextLayout(text, size * scale, IsBold, maxWidth, align, room.X);
            if (fitted.Width <= room.X + 1 && (fitted.Height <= room.Y + 1 || fitted.Lines == 1))
            {
                shownScale = scale;
                return fitted;
            }
            fitted.Dispose();
        }
        return null;
    }

    async Task LoadSprite(string name)
    {
        AssetHandle<Sprite> handle = App.Current.Assets.Load<Sprite>(UiRoot.Current.InlineSprite(name));
        sprites[name] = await handle.Loaded;
        Changed();
    }

    internal override void Draw(SKCanvas canvas)
    {
        if (text == "" || Color.Alpha == 0)
            return;
        TextLayout shown = Layout();
        float y = top ? 0 : (Rect.Size.Y - shown.Height) / 2;
        using var paint = new SKPaint { IsAntialias = true };
        if (shadow > 0)
        {
            paint.Color = ink.WithAlpha((byte)(Shown.Alpha * 0.6f));
            shown.DrawPlain(canvas, y + shadow, paint);
        }
        if (outline > 0)
        {
            paint.Color = ink.WithAlpha(Shown.Alpha);
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = outline;
            paint.StrokeJoin = SKStrokeJoin.Round;
            shown.DrawPlain(canvas, y, paint);
            paint.Style = SKPaintStyle.Fill;
        }
        // Dark words stand on a light face, where colours made for dark ground are lost.
        shown.Draw(canvas, y, paint, Shown, inOneColor: Tint is { } tint && IsDark(tint));
        foreach (TextSprite inline in shown.Sprites)
        {
            if (sprites.GetValueOrDefault(inline.Name) is not { } sprite)
                continue;
            paint.Color = SKColors.White.WithAlpha(Shown.Alpha);
            paint.ColorFilter = inline.IsTinted ? SKColorFilter.CreateBlendMode(Shown.WithAlpha(255), SKBlendMode.SrcIn) : null;
            SKRect place = SKRect.Create(inline.Area.Left, inline.Area.Top + y, inline.Area.Width, inline.Area.Height);
            if (IsDark(Shown) && !inline.IsTinted)
                DrawEdge(canvas, sprite.Picture, place, paint);
            canvas.DrawImage(sprite.Picture, place, SpriteDrawing.Smooth, paint);
        }
    }

    static bool IsDark(SKColor color) => color is { Red: < 80, Green: < 80, Blue: < 80 };

    /// <summary>Draws an edge round a picture: like words, pictures for dark ground would be lost on a light one.</summary>
    static void DrawEdge(SKCanvas canvas, SKImage picture, SKRect place, SKPaint paint)
    {
        const int Steps = 8;
        const float Width = 0.05f;
        using SKColorFilter filter = paint.ColorFilter = SKColorFilter.CreateBlendMode(ink, SKBlendMode.SrcIn);
        for (int i = 0; i < Steps; i++)
        {
            (float up, float aside) = MathF.SinCos(i * MathF.Tau / Steps);
            SKRect moved = place;
            moved.Offset(aside * Width * place.Width, up * Width * place.Height);
            canvas.DrawImage(picture, moved, SpriteDrawing.Smooth, paint);
        }
        paint.ColorFilter = null;
    }

    /// <summary>The link under a point given from the upper left corner, y down.</summary>
    internal string? LinkAt(Vector2 local)
    {
        if (text == "")
            return null;
        TextLayout shown = Layout();
        float y = top ? 0 : (Rect.Size.Y - shown.Height) / 2;
        foreach (TextLink link in shown.Links)
        {
            SKRect area = link.Area;
            area.Inflate(8, 8); // fingers are wide
            if (area.Contains(local.X, local.Y - y))
                return link.Id;
        }
        return null;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        layout?.Dispose();
    }
}
