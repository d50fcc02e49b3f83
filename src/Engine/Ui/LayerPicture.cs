using SkiaSharp;

namespace Engine.Ui;

/// <summary>What a layer looked like last: recorded as drawing commands, and once it stands still as pixels.</summary>
sealed class LayerPicture : IDisposable
{
    const int StillFrames = 3; // a moving layer would be flattened for nothing

    SKPicture? commands;
    SKImage? pixels;
    SKMatrix view;
    ulong stamp;
    int still;

    public void Draw(SKCanvas canvas, ulong stampNow, Action<SKCanvas> record)
    {
        bool isNew = commands == null || stamp != stampNow;
        if (isNew)
        {
            commands?.Dispose();
            using var recorder = new SKPictureRecorder();
            record(recorder.BeginRecording(SKRect.Create(UiRoot.CanvasSize.X, UiRoot.CanvasSize.Y)));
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
            pixels = Flatten(canvas);
        if (pixels == null)
        {
            canvas.DrawPicture(commands);
            return;
        }
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawImage(pixels, 0, 0, SKSamplingOptions.Default);
        canvas.Restore();
    }

    SKImage? Flatten(SKCanvas canvas)
    {
        SKRectI shown = canvas.DeviceClipBounds;
        var info = new SKImageInfo(shown.Right, shown.Bottom, SKColorType.Rgba8888, SKAlphaType.Premul);
        using SKSurface? surface = canvas.Context is { } gpu ? SKSurface.Create(gpu, true, info) : SKSurface.Create(info);
        if (surface == null)
            return null;
        surface.Canvas.SetMatrix(canvas.TotalMatrix);
        surface.Canvas.DrawPicture(commands);
        return surface.Snapshot();
    }

    public void Dispose()
    {
        commands?.Dispose();
        pixels?.Dispose();
    }
}
