using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The game's window. The picture is drawn into a texture of its own, by raw GL (sprites) and Skia (the rest) in turn, and
/// then put into the window. It fills the whole window, whatever its shape; the canvas lies in the middle.
/// </summary>
public sealed unsafe class WindowDisplay : IDisplay
{
    const int IconSize = 256;

    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly GL gl;
    readonly GRContext skia;
    readonly SpritePass sprites;
    readonly WindowEvents events;
    uint framebuffer, color, stencil;
    SKSurface? surface;

    public WindowDisplay(string title, string? icon = null)
    {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8); // a finger is a finger, not also a mouse
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8); // and a pen is a mouse, not also a finger: each tap would press twice
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw Failure();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        (int width, int height) = SizeOnScreen();
        // X ends whoever meets a broken graphics driver. This one lives on, and can tell the player.
        bool isOnX = SDL_GetCurrentVideoDriver() == "x11";
        delegate* unmanaged[Cdecl]<nint, nint, int> usual = isOnX ? XSetErrorHandler(&GoOn) : null;
        window = SDL_CreateWindow(title, width, height, flags);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (isOnX)
            XSetErrorHandler(usual);
        if (context == null)
            throw Failure();
        SDL_SetWindowMinimumSize(window, 180, 320);
        if (icon != null && !OperatingSystem.IsWindows()) // there the program itself has it, in every size
            ShowIcon(icon);
        SyncCount = 1;
        gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));

        // SDL has an answer for every name. Skia would believe it, call the egl* functions, and crash on X11.
        using GRGlInterface functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        skia = GRContext.CreateGl(functions);
        sprites = new SpritePass(gl);
        events = new WindowEvents(ToCanvas);
        FollowWindow();
    }

    public CanvasFit Fit { get; private set; }
    public SKCanvas Canvas => surface!.Canvas;
    public bool IsLost { get; private set; }

    public string Clipboard
    {
        get => SDL_HasClipboardText() ? SDL_GetClipboardText() ?? "" : "";
        set => SDL_SetClipboardText(value);
    }

    public string SteeringKeys => WindowEvents.SteeringKeys;

    public int SyncCount
    {
        get;
        set
        {
            field = value;
            SDL_GL_SetSwapInterval(value);
        }
    }

    public bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => SDL_SetWindowFullscreen(window, value);
    }

    public bool NeverSleep
    {
        get => !SDL_ScreenSaverEnabled();
        set => _ = value ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }

    public SKRect? TextArea
    {
        set
        {
            if (value is not { } area)
            {
                SDL_StopTextInput(window);
                return;
            }
            float density = SDL_GetWindowPixelDensity(window);
            SKRect pixels = Fit.Matrix.MapRect(area);
            SDL_Rect place = new()
            {
                x = (int)(pixels.Left / density), w = (int)(pixels.Width / density),
                y = (int)(pixels.Top / density), h = (int)(pixels.Height / density),
            };
            SDL_SetTextInputArea(window, &place, 0);
            SDL_StartTextInput(window);
        }
    }

    public void Poll(InputState input)
    {
        SDL_Event next;
        while (SDL_PollEvent(&next))
        {
            IsLost |= next.Type is >= SDL_EventType.SDL_EVENT_WINDOW_FIRST and <= SDL_EventType.SDL_EVENT_WINDOW_LAST;
            events.Handle(next, input);
        }
        FollowWindow();
    }

    public bool BeginFrame()
    {
        if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            return false;
        Canvas.Clear(SKColors.Black);
        Canvas.SetMatrix(Fit.Matrix);
        return true;
    }

    public void DrawSprites(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> instances, in SpriteView view)
    {
        skia.Flush();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)Fit.Width, (uint)Fit.Height);
        sprites.Draw(atlas, instances, view.Center, Fit.Reach(view));
        skia.ResetContext(); // Skia would rely on the state it left, but the sprites have changed that
    }

    public void EndFrame()
    {
        skia.Flush();
        gl.Disable(EnableCap.ScissorTest);
        gl.ColorMask(true, true, true, true);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        gl.BlitFramebuffer(0, 0, Fit.Width, Fit.Height, 0, 0, Fit.Width, Fit.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        skia.ResetContext();
        gl.Flush(); // without a display the swap does not, and the commands pile up in memory
        SDL_GL_SwapWindow(window);
        IsLost = false;
    }

    public SKImage Capture()
    {
        using SKImage shown = surface!.Snapshot();
        return shown.ToRasterImage(ensurePixelData: true);
    }

    public void Dispose()
    {
        sprites.IsClosed = true;
        Release();
        skia.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>The size of the window at the start: of the shape of the screen, with some room around it.</summary>
    static (int Width, int Height) SizeOnScreen()
    {
        SDL_Rect room;
        return SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room) ? (room.w * 85 / 100, room.h * 85 / 100) : (1280, 720);
    }

    void ShowIcon(string file)
    {
        using SKBitmap? picture = SKBitmap.Decode(file, new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (picture == null)
            return;
        SDL_Surface* surface = SDL_CreateSurfaceFrom(
            IconSize, IconSize, SDL_PIXELFORMAT_RGBA32, picture.GetPixels(), picture.RowBytes);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>Follows the size of the window.</summary>
    void FollowWindow()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        var fit = new CanvasFit(width, height);
        if (fit == Fit || width == 0 || height == 0)
            return;
        (Fit, IsLost) = (fit, true);

        Release();
        color = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, color);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        stencil = gl.GenRenderbuffer(); // Skia clips with it
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, stencil);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)width, (uint)height);
        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color, 0);
        gl.FramebufferRenderbuffer(
            FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, stencil);

        skia.ResetContext();
        var info = new GRGlFramebufferInfo(framebuffer, (uint)InternalFormat.Rgba8);
        using var target = new GRBackendRenderTarget(width, height, 0, 8, info);
        surface = SKSurface.Create(skia, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    void Release()
    {
        if (surface == null)
            return;
        surface.Dispose();
        skia.Flush();
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(color);
        gl.DeleteRenderbuffer(stencil);
    }

    /// <summary>Turns a place in the window, whose units may be larger than pixels, into one on the canvas.</summary>
    Vector2 ToCanvas(Vector2 place) => Fit.ToCanvas(place * SDL_GetWindowPixelDensity(window));

    /// <summary>Where a place of the canvas is on the player's screen.</summary>
    public Vector2 ToScreen(Vector2 canvas)
    {
        int left, top;
        SDL_GetWindowPosition(window, &left, &top);
        return Fit.ToPixel(canvas) / SDL_GetWindowPixelDensity(window) + new Vector2(left, top);
    }

    /// <summary>Tells the player something while there is no game to tell it.</summary>
    public static void ShowMessage(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, title, text, null);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int GoOn(nint display, nint error) => 0;

    [DllImport("libX11.so.6"), DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    static extern delegate* unmanaged[Cdecl]<nint, nint, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    static InvalidOperationException Failure() => new(
        $"No window can be opened: {SDL_GetError()}. It needs a display and a graphics driver with OpenGL 3.3.");
}
