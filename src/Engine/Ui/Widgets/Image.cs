using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>Repeat lays it side by side in its own width.</summary>
public enum ImageFit { Stretch, Contain, Cover, Repeat }

/// <summary>A sprite, stretched, cut in nine or kept in shape; without one a plain surface of its colour.</summary>
public sealed class Image : Graphic
{
    Sprite? sprite;
    float fillAmount = 1, radius;
    ImageFit fit;
    SKRect reach;
    bool flip, surface;

    public Sprite? Sprite { get => sprite; set => Set(ref sprite, value); }
    /// <summary>The part that shows, from the left.</summary>
    public float FillAmount { get => fillAmount; set => Set(ref fillAmount, Math.Clamp(value, 0, 1)); }
    public ImageFit Fit { get => fit; set => Set(ref fit, value); }
    /// <summary>The radius of the corners of a plain surface.</summary>
    public float Radius { get => radius; set => Set(ref radius, value); }
    /// <summary>How far edge and shadow of the sprite reach over the rectangle, on each side.</summary>
    public SKRect Reach { get => reach; set => Set(ref reach, value); }
    /// <summary>Whether it shows its colour without a sprite. Other images without a sprite show nothing.</summary>
    public bool Surface { get => surface; set => Set(ref surface, value); }
    public bool Flip { get => flip; set => Set(ref flip, value); }

    public void SetNativeSize()
    {
        if (sprite != null)
            Rect.SizeDelta = sprite.Size;
    }

    internal override Vector2 Measure(float width) =>
        sprite == null ? Vector2.Zero : sprite.Size - new Vector2(reach.Left + reach.Right, reach.Top + reach.Bottom);

    internal override void Draw(SKCanvas canvas)
    {
        if (Color.Alpha == 0 || fillAmount <= 0 || sprite == null && !surface)
            return;
        SKRect area = sprite == null && radius == 0 ? Rect.Surface
            : new SKRect(-reach.Left, -reach.Top, Rect.Size.X + reach.Right, Rect.Size.Y + reach.Bottom);
        if (area.Width <= 0 || area.Height <= 0)
            return;
        bool cut = fillAmount < 1 || fit is ImageFit.Cover or ImageFit.Repeat || flip;
        if (cut)
        {
            canvas.Save();
            if (fillAmount < 1 || fit is ImageFit.Cover or ImageFit.Repeat)
                canvas.ClipRect(new SKRect(area.Left, area.Top, area.Left + area.Width * fillAmount, area.Bottom));
            if (flip)
                canvas.Scale(-1, 1, area.MidX, 0);
        }
        using var paint = new SKPaint { IsAntialias = true };
        if (sprite == null)
            DrawSurface(canvas, area, paint);
        else
            DrawSprite(canvas, sprite, area, paint);
        if (cut)
            canvas.Restore();
    }

    void DrawSurface(SKCanvas canvas, SKRect area, SKPaint paint)
    {
        paint.Color = Shown;
        if (radius > 0)
            canvas.DrawRoundRect(area, radius, radius, paint);
        else
            canvas.DrawRect(area, paint);
    }

    void DrawSprite(SKCanvas canvas, Sprite shown, SKRect area, SKPaint paint)
    {
        paint.Color = SKColors.White.WithAlpha(Shown.Alpha);
        paint.ColorFilter = Filter();
        if (shown.IsSliced)
            SpriteDrawing.DrawSliced(canvas, shown, area, paint);
        else if (fit == ImageFit.Repeat)
            DrawRow(canvas, shown, area, paint);
        else
            canvas.DrawImage(shown.Picture, Place(shown.Size, area), SpriteDrawing.Smooth, paint);
    }

    static void DrawRow(SKCanvas canvas, Sprite shown, SKRect area, SKPaint paint)
    {
        paint.IsAntialias = false; // else the joints would show
        float width = shown.Size.X, aside = MathF.Ceiling((area.Width / width - 1) / 2);
        for (float x = area.MidX - width * (aside + 0.5f); x < area.Right; x += width)
            canvas.DrawImage(shown.Picture, SKRect.Create(x, area.Top, width, area.Height), SpriteDrawing.Smooth, paint);
    }

    SKRect Place(Vector2 size, SKRect area)
    {
        if (fit == ImageFit.Stretch)
            return area;
        float x = area.Width / size.X, y = area.Height / size.Y;
        float scale = fit == ImageFit.Cover ? Math.Max(x, y) : Math.Min(x, y);
        return SKRect.Create(area.MidX - size.X * scale / 2, area.MidY - size.Y * scale / 2, size.X * scale, size.Y * scale);
    }
}
