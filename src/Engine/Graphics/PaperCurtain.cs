using SkiaSharp;

namespace Engine;

/// <summary>The change between title, hall and battle: sheets of paper rise like water until nothing else is seen, and sink
/// again.</summary>
public sealed class PaperCurtain : IDrawable
{
    const float Wave = 60, Height = 34;
    static readonly SKColor[] sheets = [new(0x28, 0x64, 0x6A), new(0x1A, 0x43, 0x4D), new(0x0B, 0x21, 0x29)];

    readonly SKPaint paint = new() { IsAntialias = true };
    float risen; // 0 to 1
    bool isClosing;

    /// <summary>Above all forms.</summary>
    public int Order => 100_000;
    public float Duration { get; set; } = 0.5f;

    /// <summary>Hides everything.</summary>
    public Task Show() => Move(closes: true);
    public Task Hide() => Move(closes: false);

    async Task Move(bool closes)
    {
        isClosing = closes;
        risen = closes ? 0 : 1;
        App.Current.StopDrawing(this);
        App.Current.Draw(this);
        while (isClosing == closes && risen != (closes ? 1 : 0))
        {
            await Wait.Frame();
            float step = Time.Delta / Duration;
            risen = Math.Clamp(risen + (closes ? step : -step), 0, 1);
        }
        if (!closes && !isClosing)
            App.Current.StopDrawing(this);
    }

    public void Draw(IDisplay display)
    {
        for (int i = 0; i < sheets.Length; i++)
        {
            // The last sheet covers all; those before it run ahead.
            float share = Math.Clamp(risen * 1.4f - i * 0.2f, 0, 1);
            float top = 1920 + Height - (1920 + 2 * Height) * share * (2 - share);
            if (top >= 1920 + Height)
                continue;
            using var path = new SKPathBuilder();
            float drift = (i * 37 + risen * 240) % (2 * Wave);
            path.MoveTo(-drift, top);
            for (float x = -drift; x < 1080; x += 2 * Wave)
            {
                path.QuadTo(x + Wave / 2, top - Height, x + Wave, top);
                path.QuadTo(x + 1.5f * Wave, top + Height, x + 2 * Wave, top);
            }
            path.LineTo(1080 + 2 * Wave, 1920);
            path.LineTo(-drift, 1920);
            using SKPath sheet = path.Detach();
            paint.Color = sheets[i];
            display.Canvas.DrawPath(sheet, paint);
        }
    }
}
