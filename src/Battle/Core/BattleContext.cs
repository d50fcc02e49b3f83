using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Core;

/// <summary>
/// One battle: its world, clock, events and services, and whatever its systems share. Nothing of it outlives it, so the
/// next battle starts clean.
/// </summary>
public sealed class BattleContext : IDisposable
{
    const int MostTicksAtOnce = 4; // a machine that can't keep up plays slowly
    /// <summary>Belongs to the main thread: what a loading task sets, everything else there must see.</summary>
    [ThreadStatic] static BattleContext? current;

    readonly Dictionary<Type, object> shared = [];
    readonly Lifetime ended = new();
    /// <summary>
    /// Seconds that are due to be played. They begin between two ticks: frames never come to the millisecond, and each shall have its
    /// tick all the same.
    /// </summary>
    double due = BattleClock.Tick / 2;
    /// <summary>Ticks since the frame before, without those of a pause.</summary>
    int ticksInFrame;

    public BattleContext(BattleServices services, ILogger log, int workers = 1, uint seed = 1)
    {
        Services = services;
        Night = (services.EnemySpawn as EnemySpawnComponent)?.Night;
        Log = log;
        World = new World(workers, seed);
        Events = new BattleEvents(this);
        Particles = new Particles(this);
        Frame = new BattleFrame(this);
        current = this;
    }

    /// <summary>The battle that runs, for code on the main thread.</summary>
    public static BattleContext? Current => current is { IsDisposed: false } battle ? battle : null;

    /// <summary>The battle that runs, for code that makes no sense without one.</summary>
    public static BattleContext Running => Current ?? throw new InvalidOperationException("There is no battle.");

    public World World { get; }
    public BattleClock Clock { get; } = new();
    public BattleEvents Events { get; }
    public BattleFrame Frame { get; }
    /// <summary>The hero's entity; none until he is made.</summary>
    public Entity Hero => Services.CenterControlComponent.GetPlayerEntity;
    /// <summary>What the hero has gained here: levels, weapons, coins.</summary>
    public HeroGains Gains => Frame.Find<HeroGains>()!;
    public BattleServices Services { get; }
    /// <summary>What the director does in this battle, part by part. Null where a test tries single rules.</summary>
    internal NightCourse? Night { get; }
    /// <summary>All that the player has brought.</summary>
    public Loadout Loadout { get; init; } = new();
    public BattleNews News { get; init; } = new();
    /// <summary>Pictures and drawings of the battle, to be set before the systems are made.</summary>
    public SpriteData Pictures { get; set; } = SpriteData.Empty;
    public Particles Particles { get; }
    public ILogger Log { get; }
    public IPlayerControlSystem? PlayerControlSystem { get; set; }
    public bool IsDisposed { get; private set; }
    /// <summary>Somebody has won: nothing is hurt any more, unless the hero gets up.</summary>
    public bool IsDecided => Frame.Find<DamageSystem>() is { Enabled: false };

    /// <summary>Cancelled when the battle is left. Everything that waits for it, waits with this.</summary>
    public CancellationToken Ended => ended.Token;

    /// <summary>Battle time that has passed since the frame before.</summary>
    public float PassedInFrame { get; private set; }

    internal SoundInstance? PauseSound { get; set; }

    /// <summary>Finds what several systems share, such as the hash of all units: one of its kind in each battle.</summary>
    public T Get<T>() where T : class, new()
    {
        if (!shared.TryGetValue(typeof(T), out object? thing))
            shared[typeof(T)] = thing = new T();
        return (T)thing;
    }

    /// <summary>The steering and the director have their part in each tick, too.</summary>
    public Action? BeforeTick { get; init; }

    /// <summary>Lets as many ticks pass as the time is worth.</summary>
    public void Advance(float seconds, bool catchesUp = false)
    {
        TimeSystem.GoOnIfFree();
        due += seconds;
        if (!catchesUp)
            due = Math.Min(due, (MostTicksAtOnce + 0.5) * BattleClock.Tick);
        (PassedInFrame, ticksInFrame) = (0, 0);
        while (due >= BattleClock.Tick && !IsDisposed)
        {
            due -= BattleClock.Tick;
            BeforeTick?.Invoke();
            Tick();
        }
    }

    public void Tick(float seconds = BattleClock.Tick)
    {
        if (IsDisposed)
            return;
        Clock.FrameDelta = seconds;
        Clock.Ticks++;
        Frame.Run();
        PassedInFrame += Clock.Delta;
        ticksInFrame += Clock.IsPaused ? 0 : 1;
    }

    /// <summary>A tick that takes no time: whatever has changed takes effect.</summary>
    public void Settle()
    {
        float pace = Clock.TimeScale;
        Clock.TimeScale = 0;
        Tick();
        Clock.TimeScale = pace;
    }

    /// <summary>Work that goes on for a while and ends with the battle at the latest.</summary>
    public async void Start(Func<CancellationToken, Task> work)
    {
        try
        {
            await work(Ended);
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception error)
        {
            Log.LogError(error, "Work of the battle failed");
        }
    }

    /// <summary>Does the work in each tick of so many seconds, however often the screen shows them. It rests in a pause.</summary>
    public void Repeat(float seconds, Action work, Action? atEnd = null) => Start(async left =>
    {
        for (float time = seconds; time > 0; time -= PassedInFrame)
        {
            await Wait.Frame(left);
            for (int i = 0; i < ticksInFrame; i++)
                work();
        }
        atEnd?.Invoke();
    });

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        ended.End();
        PauseSound?.Stop();
        foreach (IDisposable thing in shared.Values.OfType<IDisposable>())
            thing.Dispose();
        World.Dispose();
        if (current == this)
            current = null;
    }
}
