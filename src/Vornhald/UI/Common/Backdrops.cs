using SkiaSharp;

namespace Vornhald.UI;

/// <summary>Pictures of the game for the backs of forms, small and blurred: half the size is enough behind a form.</summary>
static class Backdrops
{
    const int Height = 480;

    public static Sprite Make(SKImage shown, bool blurred)
    {
        int width = Height * shown.Width / shown.Height;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var paint = new SKPaint();
        if (blurred)
            paint.ImageFilter = SKImageFilter.CreateBlur(5, 5, SKShaderTileMode.Clamp);
        surface.Canvas.DrawImage(shown, SKRect.Create(shown.Width, shown.Height), SKRect.Create(width, Height),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        return new Sprite("", new SpriteAtlas(surface.Snapshot()), SKRect.Create(width, Height), new Vector2(width, Height),
            new Vector2(0.5f), SKRect.Empty);
    }

    /// <summary>What lies below a form that is open. Notes lie above it, where they go on.</summary>
    public static SKImage Below(UIFormBase form)
    {
        (CanvasGroup Group, float Alpha)[] above = [.. UIComponent.Current.GetAll().SkipWhile(other => other != form).Concat<UIBase>(NoteUIGroup.Seen)
            .Select(static other => other.SceneObject.GetOrAdd<CanvasGroup>()).Select(static group => (group, group.Alpha))];
        foreach ((CanvasGroup group, _) in above)
            group.Alpha = 0;
        UiRoot.Current.Arrange();
        SKImage shown = App.Current.Picture();
        foreach ((CanvasGroup group, float alpha) in above)
            group.Alpha = alpha;
        return shown;
    }
}

/// <summary>Full-screen effects of the game's picture are off while any form asks for it, in whatever order they close.</summary>
public sealed class PostProcessing
{
    readonly HashSet<object> holders = [];

    public bool IsOn => holders.Count == 0;
    public event Action<bool>? Changed;

    public void HoldOff(object holder)
    {
        if (holders.Add(holder) && holders.Count == 1)
            Changed?.Invoke(false);
    }

    public void Release(object holder)
    {
        if (holders.Remove(holder) && holders.Count == 0)
            Changed?.Invoke(true);
    }
}
