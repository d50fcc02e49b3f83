using SkiaSharp;

namespace Engine.Ui;

/// <summary>What a layer looked like last: recorded as drawing commands, and once it stands still as pixels.</summary>
sealed class LayerPicture : IDisposable
{
    const int StillFrames = 3; // a moving layer would be flattened for nothing

    SKPicture? commands;
    SKImage? pixels;
    SKMatrix view;
    SKRectI place; // of the pixels
    ulong stamp;
    int still;

    /// <param name="area">All that it covers, in units of the canvas.</param>
    public void Draw(SKCanvas canvas, ulong stampNow, Action<SKCanvas> record, in SKRect area)
    {
        bool isNew = commands == null || stamp != stampNow;
        if (isNew)
        {
            commands?.Dispose();
            using var recorder = new SKPictureRecorder();
            record(recorder.BeginRecording(UiRoot.Shown));
            commands = recorder.EndRecording();
            stamp = stampNow;
        }
        if (isNew || view != canvas.TotalMatrix)
        {
            (still, view) = (0, canvas.TotalMatrix);
            pixels?.Dispose();
            pixels = null;
        }
        if (pixels == null && ++still >= StillFrames)
            pixels = Flatten(canvas, area);
        if (pixels == null)
        {
            canvas.DrawPicture(commands);
            return;
        }
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawImage(pixels, place.Left, place.Top, SKSamplingOptions.Default);
        canvas.Restore();
    }

    SKImage? Flatten(SKCanvas canvas, in SKRect area)
    {
        place = SKRectI.Intersect(canvas.DeviceClipBounds, SKRectI.Ceiling(canvas.TotalMatrix.MapRect(area), outwards: true));
        if (place.IsEmpty)
            return null;
        var info = new SKImageInfo(place.Width, place.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using SKSurface? surface = canvas.Context is { } gpu ? SKSurface.Create(gpu, true, info) : SKSurface.Create(info);
        if (surface == null)
            return null;
        surface.Canvas.Translate(-place.Left, -place.Top);
        surface.Canvas.Concat(canvas.TotalMatrix);
        surface.Canvas.DrawPicture(commands);
        return surface.Snapshot();
    }

    public void Dispose()
    {
        commands?.Dispose();
        pixels?.Dispose();
    }
}
