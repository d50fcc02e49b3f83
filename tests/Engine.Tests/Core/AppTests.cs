using Engine;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Core;

public sealed class AppTests : IDisposable
{
    readonly App app = new(new AppOptions("content", "private", NullLogger.Instance), new PictureDisplay(9, 16));

    public void Dispose() => app.Dispose();

    [Fact]
    public void Work_continues_on_the_main_thread_in_order()
    {
        var steps = new List<string>();
        int thread = Environment.CurrentManagedThreadId;
        async Task Walk(string name, Func<Task> wait)
        {
            steps.Add(name);
            await wait();
            Assert.Equal(thread, Environment.CurrentManagedThreadId);
            steps.Add(name + "!");
        }
        Walk("a", static async () => await Wait.Frame()).Forget();
        Walk("b", () => Wait.Seconds(0)).Forget();
        Walk("c", () => Wait.EndOfFrame()).Forget();
        Assert.Equal(["a", "b", "c"], steps);
        app.Frame(0.1);
        Assert.Equal(["a", "b", "c", "a!", "b!", "c!"], steps);
    }

    [Fact]
    public void Time_scale_stops_scaled_waits_only()
    {
        Time.Scale = 0;
        Task scaled = Wait.Seconds(0.05), real = Wait.RealSeconds(0.05);
        app.Frame(0.1);
        Assert.False(scaled.IsCompleted);
        Assert.True(real.IsCompleted);
        Time.Scale = 1;
        app.Frame(0.1);
        Assert.True(scaled.IsCompleted);
    }

    [Fact]
    public void Time_stands_still_in_the_background_if_asked_to()
    {
        void Frames(bool inBackground, bool hasFocus)
        {
            (app.RunInBackground, app.Input.HasFocus) = (inBackground, hasFocus);
            app.Frame(0.1);
        }

        Frames(inBackground: true, hasFocus: false);
        Assert.Equal(1, Time.Frame);
        Frames(inBackground: false, hasFocus: false);
        Assert.Equal(1, Time.Frame);
        app.Input.QuitAsked = true;
        Frames(inBackground: false, hasFocus: false);
        Assert.True(app.IsQuitting);
        Frames(inBackground: false, hasFocus: true);
        Assert.Equal(2, Time.Frame);
    }

    [Fact]
    public void Components_run_their_hooks_in_order_and_a_failing_one_stops_nobody()
    {
        var steps = new List<string>();
        var parent = new SceneObject("parent");
        var broken = parent.Add(new Recorder("broken", steps) { Fails = true });
        var child = new SceneObject("child", parent);
        child.Add(new Recorder("child", steps));
        app.Frame(0.1);
        parent.Active = false;
        app.Frame(0.1);
        parent.Destroy();
        Assert.Equal(
            [
                "broken create", "broken enable", "child create", "child enable", "broken start", "child start",
                "broken update", "child update", "broken disable", "child disable", "child destroy", "broken destroy",
            ],
            steps);
        Assert.False(broken.IsAlive());
        Assert.False(child.IsAlive());
    }

    /// <summary>Whoever plays next in the same process has to hear of it, too.</summary>
    [Fact]
    public void Every_log_hears_once_of_each_failure()
    {
        Listener first = new(), second = new();
        foreach (Listener listener in new[] { first, first, second })
            Guard.Run("part", static (_, _) => throw new InvalidOperationException("as asked"), 0, listener);
        Assert.Equal((1, 1), (first.Heard, second.Heard));
    }

    /// <summary>Somebody closes the window while a curtain moves: whatever waits for that finds nothing any more.</summary>
    [Fact]
    public void What_the_end_interrupts_is_no_failure()
    {
        var log = new Listener();
        var player = new Thread(() => // each has an application of his own
        {
            using var other = new App(new AppOptions("content", "private", log), new PictureDisplay(9, 16));
            var gone = new TaskCompletionSource();
            new SceneObject("curtain").Add(new Last(gone.SetResult));
            GoOn(gone.Task).Forget();
        });
        player.Start();
        player.Join();
        Assert.Equal(0, log.Heard);

        static async Task GoOn(Task wait)
        {
            await wait;
            throw new InvalidOperationException("as asked");
        }
    }

    sealed class Last(Action act) : Component
    {
        protected override void OnDestroy() => act();
    }

    sealed class Listener : ILogger
    {
        public int Heard { get; private set; }
        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> text) => Heard++;
        public bool IsEnabled(LogLevel logLevel) => true;
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;
    }

    sealed class Recorder(string name, List<string> steps) : Component
    {
        public bool Fails;
        protected override void OnCreate() => steps.Add(name + " create");
        protected override void OnEnable() => steps.Add(name + " enable");
        protected override void OnStart() => steps.Add(name + " start");
        protected override void OnDisable() => steps.Add(name + " disable");
        protected override void OnDestroy() => steps.Add(name + " destroy");
        protected override void OnUpdate()
        {
            steps.Add(name + " update");
            if (Fails)
                throw new InvalidOperationException("as asked");
        }
    }
}
