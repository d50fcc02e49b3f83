using System.Diagnostics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tests;

/// <summary>A player's mouse, keyboard and eyes, and a virtual screen that nobody else uses.</summary>
sealed partial class Hands : IDisposable
{
    const int Width = 1080, Height = 1920;
    const uint LeftButton = 1;
    readonly nint display;
    readonly nint root;

    public Hands()
    {
        // The virtual screen finds a free number and tells it, and ends once nobody looks at it any more.
        var start = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24", "-nolisten", "tcp", "-terminate"])
        {
            RedirectStandardOutput = true,
        };
        using Process screen = Process.Start(start)!;
        Screen = ":" + screen.StandardOutput.ReadLine();
        display = XOpenDisplay(Screen);
        if (display == 0)
            throw new InvalidOperationException($"There is no virtual screen \"{Screen}\".");
        root = XDefaultRootWindow(display);
    }

    /// <summary>What DISPLAY has to be for whoever wants to be seen there.</summary>
    public string Screen { get; }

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

    /// <summary>Presses the cross of the window, for a screen without window frames.</summary>
    public void CloseWindow()
    {
        const int ClientMessage = 33, LongFormat = 32;
        XQueryTree(display, root, out _, out _, out nint windows, out uint count);
        for (int i = 0; i < count; i++)
        {
            nint window = Marshal.ReadIntPtr(windows, i * nint.Size);
            var message = new long[24]; // an event as X lays it out
            message[0] = ClientMessage;
            message[4] = window;
            message[5] = XInternAtom(display, "WM_PROTOCOLS", false);
            message[6] = LongFormat;
            message[7] = XInternAtom(display, "WM_DELETE_WINDOW", false);
            XSendEvent(display, window, false, 0, message);
        }
        XFree(windows);
        XFlush(display);
    }

    public void SavePicture(string file)
    {
        const int ZPixmap = 2;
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
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint children, out uint count);
    [LibraryImport("libX11.so.6")]
    private static partial int XFree(nint data);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, [MarshalAs(UnmanagedType.Bool)] bool onlyIfExists);
    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(
        nint display, nint window, [MarshalAs(UnmanagedType.Bool)] bool propagate, nint mask, [In] long[] message);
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
