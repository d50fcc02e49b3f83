using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The game's window. The 9:16 picture is drawn into a texture of its own, by raw GL (sprites) and Skia (the rest) in
/// turn, and then put into the middle of the window, whatever its shape.
/// </summary>
public sealed unsafe class WindowDisplay : IDisplay
{
    const int CanvasWidth = 1080, CanvasHeight = 1920;
    /// <summary>Pixels that may be left over where a window has the right shape.</summary>
    const int Remainder = 2;

    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly GL gl;
    readonly GRContext skia;
    readonly SpritePass sprites;
    readonly WindowEvents events;
    uint framebuffer, color, stencil;
    SKSurface? surface;
    SKRectI windowPixels;
    SKRectI picture; // inside the window, in pixels
    WindowSides? sides;
    bool hasSides;

    public WindowDisplay(string title)
    {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8); // a finger is a finger, not also a mouse
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw Failure();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        (int width, int height) = LargestOnScreen();
        window = SDL_CreateWindow(title, width, height, flags);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
            throw Failure();
        SDL_SetWindowMinimumSize(window, 180, 320);
        SyncCount = 1;
        gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));

        // SDL has an answer for every name. Skia would believe it, call the egl* functions, and crash on X11.
        using GRGlInterface functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        skia = GRContext.CreateGl(functions);
        sprites = new SpritePass(gl);
        events = new WindowEvents(ToCanvas);
        Fit();
    }

    /// <summary>Of the 9:16 picture inside the window, in pixels.</summary>
    public Vector2 Size => new(picture.Width, picture.Height);
    public SKCanvas Canvas => surface!.Canvas;
    public int Aside => (picture.Left + picture.Width - 1) / picture.Width;

    public string Clipboard
    {
        get => SDL_HasClipboardText() ? SDL_GetClipboardText() ?? "" : "";
        set => SDL_SetClipboardText(value);
    }

    public int SyncCount
    {
        get;
        set
        {
            field = value;
            SDL_GL_SetSwapInterval(value);
        }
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
            float density = SDL_GetWindowPixelDensity(window), scale = picture.Height / (float)CanvasHeight / density;
            SDL_Rect place = new()
            {
                x = (int)(picture.Left / density + area.Left * scale), w = (int)(area.Width * scale),
                y = (int)(picture.Top / density + area.Top * scale), h = (int)(area.Height * scale),
            };
            SDL_SetTextInputArea(window, &place, 0);
            SDL_StartTextInput(window);
        }
    }

    public void Poll(InputState input)
    {
        SDL_Event next;
        while (SDL_PollEvent(&next))
            events.Handle(next, input);
        Fit();
    }

    public bool BeginFrame()
    {
        if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            return false;
        hasSides = false;
        Canvas.Clear(SKColors.Black);
        Canvas.SetMatrix(SKMatrix.CreateScale(Size.X / CanvasWidth, Size.Y / CanvasHeight));
        return true;
    }

    public void DrawSprites(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> instances, in SpriteView view, int aside = 0)
    {
        skia.Flush();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, aside == 0 ? framebuffer : 0);
        if (aside == 0)
            gl.Viewport(0, 0, (uint)picture.Width, (uint)picture.Height);
        else
            gl.Viewport(picture.Left + aside * picture.Width, windowPixels.Height - picture.Bottom, (uint)picture.Width, (uint)picture.Height);
        hasSides |= aside != 0;
        sprites.Draw(atlas, instances, view);
        skia.ResetContext(); // Skia would rely on the state it left, but the sprites have changed that
    }

    public void EndFrame()
    {
        skia.Flush();
        sides?.Draw(hasSides);
        skia.Flush();
        gl.Disable(EnableCap.ScissorTest);
        gl.ColorMask(true, true, true, true);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        int bottom = windowPixels.Height - picture.Bottom;
        gl.BlitFramebuffer(0, 0, picture.Width, picture.Height, picture.Left, bottom, picture.Right,
            bottom + picture.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        skia.ResetContext();
        gl.Flush(); // without a display the swap does not, and the commands pile up in memory
        SDL_GL_SwapWindow(window);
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
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>The largest 9:16 size that leaves room for the window's frame.</summary>
    static (int Width, int Height) LargestOnScreen()
    {
        SDL_Rect room;
        int height = SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room)
            ? Math.Min(room.h * 94 / 100, room.w * 16 / 9)
            : 960;
        return (height * 9 / 16, height);
    }

    /// <summary>Follows the size of the window.</summary>
    void Fit()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        var size = new SKRectI(0, 0, width, height);
        if (size == windowPixels || width == 0 || height == 0)
            return;
        windowPixels = size;
        int pictureHeight = Math.Min(height, width * 16 / 9), pictureWidth = Math.Max(1, pictureHeight * 9 / 16);
        picture = SKRectI.Create((width - pictureWidth) / 2, (height - pictureHeight) / 2, pictureWidth, pictureHeight);

        Release();
        color = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, color);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)pictureWidth, (uint)pictureHeight, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        stencil = gl.GenRenderbuffer(); // Skia clips with it
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, stencil);
        gl.RenderbufferStorage(
            RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)pictureWidth, (uint)pictureHeight);
        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color, 0);
        gl.FramebufferRenderbuffer(
            FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, stencil);

        skia.ResetContext();
        var info = new GRGlFramebufferInfo(framebuffer, (uint)InternalFormat.Rgba8);
        using var target = new GRBackendRenderTarget(pictureWidth, pictureHeight, 0, 8, info);
        surface = SKSurface.Create(skia, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        bool isFull = width - pictureWidth + height - pictureHeight <= Remainder;
        sides = isFull ? null : new WindowSides(skia, color, windowPixels, picture);
    }

    void Release()
    {
        if (surface == null)
            return;
        sides?.Dispose();
        surface.Dispose();
        skia.Flush();
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(color);
        gl.DeleteRenderbuffer(stencil);
    }

    /// <summary>From a place in the window, whose units may be larger than pixels.</summary>
    Vector2 ToCanvas(Vector2 place)
    {
        Vector2 pixel = place * SDL_GetWindowPixelDensity(window) - new Vector2(picture.Left, picture.Top);
        Vector2 unit = pixel * (CanvasHeight / (float)picture.Height);
        return unit with { Y = CanvasHeight - unit.Y };
    }

    /// <summary>Where a place of the canvas is on the player's screen.</summary>
    public Vector2 ToScreen(Vector2 canvas)
    {
        int left, top;
        SDL_GetWindowPosition(window, &left, &top);
        Vector2 pixel = new Vector2(canvas.X, CanvasHeight - canvas.Y) * (picture.Height / (float)CanvasHeight)
            + new Vector2(picture.Left, picture.Top);
        return pixel / SDL_GetWindowPixelDensity(window) + new Vector2(left, top);
    }

    /// <summary>Tells the player something while there is no game to tell it.</summary>
    public static void ShowMessage(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, title, text, null);

    static InvalidOperationException Failure() => new(
        $"No window can be opened: {SDL_GetError()}. It needs a display and a graphics driver with OpenGL 3.3.");
}
