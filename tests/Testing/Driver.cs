using System.Diagnostics;
using Engine;
using Engine.Data;
using Engine.Ui;
using Microsoft.Extensions.Logging;
using SkiaSharp;

namespace Tests;

/// <summary>
/// Runs an application off-screen and does what a player does: presses widgets by name, drags, types, waits. Each step
/// lets as many frames pass as it needs, as fast as the machine can.
/// </summary>
public class Driver : IDisposable, ILogger
{
    const float FrameSeconds = 1 / 60f;
    /// <summary>How long work of the machine may take, which is no time of the game, and how long even a busy machine has for it.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(240), least = TimeSpan.FromSeconds(60);

    readonly bool ownsFolder;

    public Driver(string? contentFolder = null, int width = 540, int height = 960, string? privateFolder = null)
        : this(width, height, contentFolder, privateFolder)
    {
        UiRoot.Create();
    }

    /// <summary>Drives a whole game, which makes its own interface.</summary>
    protected Driver(int width, int height, string? contentFolder, string? privateFolder)
    {
        ownsFolder = privateFolder == null;
        PrivateFolder = privateFolder ?? Directory.CreateTempSubdirectory("vornhald-").FullName;
        Display = new PictureDisplay(width, height);
        App = new App(new AppOptions(contentFolder ?? Path.Combine(AppContext.BaseDirectory, "content"), PrivateFolder, this)
        {
            PictureCache = PictureCache,
        }, Display);
        Display.DrawSpared = App.Draw; // as the back of a form, or for a picture
        SafeFile.Replaced = file => Written?.Invoke(file);
    }

    public App App { get; }
    public PictureDisplay Display { get; }
    public UiRoot Ui => UiRoot.Current;
    /// <summary>Pictures are drawn once for all tests.</summary>
    public static string PictureCache { get; set; } = Path.Combine(AppContext.BaseDirectory, "pictures");
    public string PrivateFolder { get; }
    public List<string> Logged { get; } = [];
    public IEnumerable<string> Errors => Logged.Where(static line => line.StartsWith("Error", StringComparison.Ordinal));

    /// <summary>The game has just replaced this file. Whatever kills it now leaves the private folder as it is.</summary>
    public event Action<string>? Written;

    public void ExpectNoErrors()
    {
        if (Errors.Any())
            throw new InvalidOperationException(string.Join('\n', Errors));
    }

    /// <summary>All clocks alike run this much faster.</summary>
    public float Haste { get => App.Clock.Haste; set => App.Clock.Haste = value; }

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Display.IsShown = false;
            // Loading takes no time of the game, so that a fast machine sees the same as a slow one.
            App.Frame(IsLoading ? 0 : FrameSeconds);
            Display.IsShown = true;
        }
    }

    /// <summary>Lets time pass, as the game's unscaled clock counts it, with everything loaded that was asked for.</summary>
    public void Pass(double seconds)
    {
        FinishLoading();
        for (double end = App.Clock.UnscaledNow + seconds; App.Clock.UnscaledNow < end;)
            Frames();
        FinishLoading();
    }

    protected virtual bool IsLoading => App.Assets.IsLoading;

    /// <summary>Loading takes as long as the machine needs, and what has come may ask for more.</summary>
    void FinishLoading()
    {
        int idle = 0;
        WaitFor("end of the loading", () => (idle = IsLoading ? 0 : idle + 1) > 2);
    }

    /// <summary>Gives up after some seconds as the game counts them, however long the machine takes for them.</summary>
    public void WaitFor(string what, Func<bool> condition, double seconds = 300, Func<string>? obstacle = null)
    {
        double start = App.Clock.UnscaledNow;
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Yield())
        {
            if (App.Clock.UnscaledNow - start > seconds && clock.Elapsed > least || clock.Elapsed > patience)
            {
                throw new TimeoutException($"No {what} after {App.Clock.UnscaledNow - start:0} seconds. {obstacle?.Invoke()}\n"
                    + $"To press: {string.Join(", ", Pressable().Select(static s => s.Object.Name))}.\nLogged:\n{string.Join('\n', Logged.TakeLast(20))}");
            }
            Frames();
        }
    }

    public T Finish<T>(Task<T> work)
    {
        WaitFor("end of the work", () => work.IsCompleted, double.PositiveInfinity);
        return work.GetAwaiter().GetResult();
    }

    public void Finish(Task work)
    {
        WaitFor("end of the work", () => work.IsCompleted, double.PositiveInfinity);
        work.GetAwaiter().GetResult();
    }

    public IEnumerable<Selectable> Pressable() => Ui.Object.GetAll<Selectable>().Where(static widget => widget.CanPress);

    /// <summary>A widget on the screen by its name or the end of its path; the highest when there are several.</summary>
    public SceneObject? Find(string name) => FindAll(name).LastOrDefault();

    IEnumerable<SceneObject> FindAll(string name) => Ui.Object.Descendants().Where(thing =>
        thing.ActiveInTree && (thing.Name == name || thing.Path.EndsWith("/" + name, StringComparison.Ordinal)));

    /// <summary>The text that a label, or the first label below a widget, shows.</summary>
    public string Text(string name) => Find(name)?.GetAll<RichText>().FirstOrDefault()?.PlainText
        ?? throw new InvalidOperationException($"No text {name} on the screen.");

    /// <summary>Waits until the pointer can reach a widget, then clicks its middle. Other screens may have one of that name, too.</summary>
    public void Press(string name)
    {
        SceneObject? target = null;
        WaitFor($"widget {name} to press", () => (target = FindAll(name)
            .LastOrDefault(thing => thing.GetAll<Selectable>().FirstOrDefault() is not { CanPress: false } && IsReached(thing)
            && !Ui.Pointer.IsHasty(thing.Rect().Center))) != null, 60,
            () => Obstacle(name));
        Click(target!.Rect().Center);
    }

    /// <summary>Why a widget can't be pressed.</summary>
    string Obstacle(string name) => Find(name) is not { } target ? "It isn't on the screen."
        : target.GetAll<Selectable>().FirstOrDefault() is { CanPress: false } ? $"{target.Path} is there, but can't be pressed now."
        : Ui.Pointer.Hit(target.Rect().Center) is { } cover ? $"{cover.Path} covers {target.Path}."
        : $"{target.Path} at {target.Rect().Center} is {target.Rect().Size} large: the pointer can't reach it.";

    bool IsReached(SceneObject target)
    {
        for (SceneObject? hit = Ui.Pointer.Hit(target.Rect().Center); hit != null; hit = hit.Parent)
        {
            if (hit == target)
                return true;
        }
        return false;
    }

    /// <summary>A place on the canvas, 1080 x 1920, y up.</summary>
    public void Click(Vector2 place)
    {
        Pointer(PointerPhase.Moved, place);
        Pointer(PointerPhase.Down, place);
        Pointer(PointerPhase.Up, place);
        Frames();
    }

    public void Pointer(PointerPhase phase, Vector2 place, Vector2 wheel = default)
    {
        Display.Pending.Enqueue(input => input.Add(new PointerEvent(phase, 0, place, wheel)));
        Frames();
    }

    public void Drag(Vector2 from, Vector2 to, int steps = 10)
    {
        Pointer(PointerPhase.Down, from);
        for (int i = 1; i <= steps; i++)
            Pointer(PointerPhase.Moved, Vector2.Lerp(from, to, i / (float)steps));
        Pointer(PointerPhase.Up, to);
    }

    /// <summary>Holds the joystick in a direction for a while.</summary>
    public void Steer(Vector2 direction, double seconds)
    {
        Vector2 start = new(540, 700);
        Pointer(PointerPhase.Down, start);
        Pointer(PointerPhase.Moved, start + Vector2.Normalize(direction) * 200);
        Pass(seconds);
        Pointer(PointerPhase.Up, start + Vector2.Normalize(direction) * 200);
    }

    public void Hold(Key key, bool down = true)
    {
        Display.Pending.Enqueue(input => input.Add(new KeyEvent(key, down)));
        Frames();
    }

    public void Strike(Key key)
    {
        Hold(key);
        Hold(key, false);
    }

    public void Type(string text, bool composing = false)
    {
        Display.Pending.Enqueue(input => input.Add(new TextEvent(text, composing)));
        Frames();
    }

    /// <summary>Saves what is shown as a PNG below artifacts/ and gives its file.</summary>
    public string Photograph(string name)
    {
        App.Frame(FrameSeconds);
        string file = Path.Combine(Artifacts, name + ".png");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using SKImage picture = Display.Capture();
        using SKPixmap pixels = picture.PeekPixels()!;
        using SKData data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 1))!; // hundreds are made, and few looked at
        string unfinished = file + Path.GetRandomFileName();
        File.WriteAllBytes(unfinished, data.ToArray());
        File.Move(unfinished, file, overwrite: true); // another test may make the same picture now
        return file;
    }

    /// <summary>The repository's folder for pictures and logs of tests; outside of it one beside the program.</summary>
    static string Artifacts
    {
        get
        {
            for (string? folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            {
                if (Directory.Exists(Path.Combine(folder, "content", "forms")) && Directory.Exists(Path.Combine(folder, "src")))
                    return Path.Combine(folder, "artifacts", "screens");
            }
            return Path.Combine(AppContext.BaseDirectory, "artifacts");
        }
    }

    public virtual void Dispose()
    {
        SafeFile.Replaced = null;
        App.Dispose();
        if (ownsFolder)
            Directory.Delete(PrivateFolder, recursive: true);
        GC.SuppressFinalize(this);
    }

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> text)
    {
        lock (Logged)
            Logged.Add($"{level}: {text(state, error)}{(error == null ? "" : "\n" + error)}");
    }

    bool ILogger.IsEnabled(LogLevel logLevel) => true;
    IDisposable? ILogger.BeginScope<TState>(TState state) => null;
}
