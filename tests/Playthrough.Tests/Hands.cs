using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tests;

/// <summary>A player's mouse, keyboard and eyes on the virtual screen.</summary>
sealed partial class Hands : IDisposable
{
    const uint LeftButton = 1;
    readonly nint display;
    readonly nint root;

    public Hands()
    {
        display = XOpenDisplay(null);
        if (display == 0)
            throw new InvalidOperationException("No screen. Run ./test, which brings a virtual one, or set DISPLAY.");
        root = XDefaultRootWindow(display);
    }

    public void Move(float x, float y)
    {
        XTestFakeMotionEvent(display, -1, (int)x, (int)y, 0);
        XFlush(display);
    }

    public void Press(bool down = true)
    {
        XTestFakeButtonEvent(display, LeftButton, down, 0);
        XFlush(display);
    }

    /// <summary>A key by its X name: "Escape", "w", "Left".</summary>
    public void Key(string name, bool down)
    {
        XTestFakeKeyEvent(display, XKeysymToKeycode(display, XStringToKeysym(name)), down, 0);
        XFlush(display);
    }

    public void SavePicture(string file)
    {
        const int Width = 1080, Height = 1920, ZPixmap = 2;
        nint image = XGetImage(display, root, 0, 0, Width, Height, -1, ZPixmap);
        nint pixels = Marshal.ReadIntPtr(image, 16); // width, height, xoffset, format, then the data
        using SKImage picture = SKImage.FromPixelCopy(
            new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Opaque), pixels, Width * 4);
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        XDestroyImage(image);
    }

    public void Dispose() => XCloseDisplay(display);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XStringToKeysym(string name);
    [LibraryImport("libX11.so.6")]
    private static partial uint XKeysymToKeycode(nint display, nint symbol);
    [LibraryImport("libX11.so.6")]
    private static partial nint XGetImage(
        nint display, nint drawable, int x, int y, uint width, uint height, nint planes, int format);
    [LibraryImport("libX11.so.6")]
    private static partial int XDestroyImage(nint image);
    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);
    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeButtonEvent(
        nint display, uint button, [MarshalAs(UnmanagedType.Bool)] bool down, nuint delay);
    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeKeyEvent(
        nint display, uint key, [MarshalAs(UnmanagedType.Bool)] bool down, nuint delay);
}
