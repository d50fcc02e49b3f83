using Microsoft.Extensions.Logging;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The running application: one main thread, and everything that belongs to it. The short static names
/// (<see cref="Time"/>, <see cref="Wait"/>, <see cref="Log"/> ...) mean the application of the thread they are used on,
/// so several can run side by side in tests.
/// </summary>
public sealed class App : IDisposable
{
    [ThreadStatic] static App? current;

    readonly SynchronizationContext? outerContext = SynchronizationContext.Current;
    readonly List<IDrawable> drawables = [];
    bool isOutdated = true; // somebody has come or gone since the last picture

    public App(AppOptions options, IDisplay display)
    {
        if (current != null)
            throw new InvalidOperationException("This thread already runs an application. Dispose that one first.");
        current = this;
        Options = options;
        Display = display;
        Log = options.Log;
        Tasks = new MainThread(Log);
        SynchronizationContext.SetSynchronizationContext(Tasks);
        Scenes = new SceneManager(Log);
        Assets = new AssetStore(options.ContentFolder, Log);
        Sprites = new SpriteLoader(options.PictureCache);
        Assets.Register(Sprites);
        Assets.Register(new PuppetLoader(Sprites));
        Input = new InputState();
    }

    public static App Current => current ?? throw new InvalidOperationException(
        "No application runs on this thread. Scene objects, assets and waits belong to the main thread of one.");
    public static bool IsRunning => current != null;

    public AppOptions Options { get; }
    public ILogger Log { get; }
    public IDisplay Display { get; }
    public Clock Clock { get; } = new();
    public MainThread Tasks { get; }
    public SceneManager Scenes { get; }
    public AssetStore Assets { get; }
    public SpriteLoader Sprites { get; }
    public InputState Input { get; }
    public bool IsQuitting { get; private set; }
    /// <summary>Whether the game is being given up, so that what waits for its things finds nothing any more.</summary>
    public bool IsEnding { get; set; }
    /// <summary>False stops everything while another window has the keyboard.</summary>
    public bool RunInBackground { get; set; } = true;

    /// <summary>Called once a frame before the components, in the order of subscription.</summary>
    public event Action? Updating;
    /// <summary>Called once a frame after the components and the continuations, right before drawing.</summary>
    public event Action? LateUpdating;

    public void Quit() => IsQuitting = true;

    public void Draw(IDrawable drawable)
    {
        int place = drawables.FindIndex(other => other.Order > drawable.Order);
        drawables.Insert(place < 0 ? drawables.Count : place, drawable);
        isOutdated = true;
    }

    public void StopDrawing(IDrawable drawable) => isOutdated |= drawables.Remove(drawable);

    /// <summary>
    /// One frame: operating system events, clock, first-frame hooks, updates, waits and continuations in the order they
    /// came, drawing, end-of-frame waits. A part that fails is logged, and the frame goes on.
    /// </summary>
    public void Frame(double seconds)
    {
        Input.BeginFrame();
        Display.Poll(Input);
        if (Input.QuitAsked)
            Quit();
        if (!RunInBackground && !Input.HasFocus)
            return;
        Clock.Advance(seconds);
        Scenes.RunStarts();
        Guard.Each(Updating, Log);
        Scenes.Update();
        Tasks.RunFrame(Clock);
        Guard.Each(LateUpdating, Log);
        if (isOutdated || Display.IsLost || drawables.Exists(static drawable => drawable.HasChanged))
            Draw();
        Tasks.RunEndOfFrame();
        Scenes.RemoveDestroyed();
    }

    internal void Draw()
    {
        if (!Display.BeginFrame())
            return;
        isOutdated = false;
        DrawAll();
        Display.EndFrame();
    }

    void DrawAll()
    {
        for (int i = 0; i < drawables.Count; i++) // one may come or go meanwhile
            Guard.Run(drawables[i], static (d, app) => d.Draw(app.Display), this, Log);
    }

    /// <summary>What the game looks like at this moment, without showing it: the next frame is drawn anew.</summary>
    public SKImage Picture()
    {
        if (Display.BeginFrame())
            DrawAll();
        isOutdated = true;
        return Display.Capture();
    }

    public void Dispose()
    {
        IsEnding = true;
        Scenes.Dispose();
        Assets.Dispose();
        Display.Dispose();
        SynchronizationContext.SetSynchronizationContext(outerContext);
        current = null;
    }
}

/// <summary>What an application is started with.</summary>
public sealed record AppOptions(string ContentFolder, string PrivateFolder, ILogger Log)
{
    /// <summary>Where finished pictures are kept, which may be deleted at any time.</summary>
    public string PictureCache { get; init; } = Path.Combine(PrivateFolder, "Cache");
}
