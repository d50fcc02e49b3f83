using Engine.Audio;
using Microsoft.Extensions.Logging;
using Vornhald.PlayerData;

namespace Tests.Battle;

/// <summary>
/// A battle with only the systems under test, a fixed seed and services whose values a test sets. Everything recorded
/// in a tick has happened when the tick returns.
/// </summary>
sealed class TestWorld : IDisposable, ILogger
{
    TestWorld(int workers, Type[] systems, SpriteData? pictures = null, TestServices? services = null)
    {
        Services = services ?? new TestServices();
        Battle = new BattleContext(Services.All, this, workers, seed: 7) { Pictures = pictures ?? SpriteData.Empty };
        Battle.Frame.Create(systems);
    }

    public static TestWorld With<T>(int workers = 1) where T : BattleSystem => new(workers, [typeof(T)]);
    public static TestWorld With(SpriteData pictures, params Type[] systems) => new(1, systems, pictures);
    /// <summary>Makes a world with services, which systems may read once when they are made.</summary>
    public static TestWorld With(TestServices services, params Type[] systems) => new(1, systems, services: services);
    public static TestWorld With(params Type[] systems) => new(1, systems);
    public static TestWorld With(int workers, params Type[] systems) => new(workers, systems);

    public BattleContext Battle { get; }
    public World World => Battle.World;
    public TestServices Services { get; }
    /// <summary>What was logged; empty in a healthy test.</summary>
    public List<string> Logged { get; } = [];

    public Entity Create(params ReadOnlySpan<object> components) => World.Create(components);
    public ref T Get<T>(Entity entity) where T : struct => ref World.Get<T>(entity);
    public bool Has<T>(Entity entity) where T : struct => World.Has<T>(entity);

    public void Tick(float seconds = BattleClock.Tick, int times = 1)
    {
        for (int i = 0; i < times; i++)
            Battle.Tick(seconds);
    }

    public void Dispose() => Battle.Dispose();

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> text) =>
        Logged.Add($"{text(state, error)}: {error}");
    bool ILogger.IsEnabled(LogLevel logLevel) => true;
    IDisposable? ILogger.BeginScope<TState>(TState state) => null;
}

/// <summary>Everything a battle asks of the rest of the game, as plain values.</summary>
sealed class TestServices : ICenterControlComponent, IControlComponent, IEnemySpawnComponent, IResourcesComponent,
    IAudioEvent, ICameraControlComponent
{
    public BattleServices All => new(this, this, this, this, Settings, this, this);

    public Vector2 PlayerPosProp { get; set; }
    public Entity GetPlayerEntity { get; set; }
    public Vector2 SubstitutePositionProp { get; set; }
    public bool IsSubstituteProp { get; set; }
    public float Coin { get; set; }
    public int OpenForms { get; set; }
    public int GetOpeningFormCount() => OpenForms;
    public bool FollowPlayer { get; set; } = true;
    public Vector2 Position { get; set; }

    public Vector2 JoyStickValue { get; set; }
    public Vector2 LastJoyStickValue { get; set; } = Vector2.UnitX;
    public Vector2 AxisValue { get; set; }
    public Vector2 LastDeltaJoyStickValue { get; set; }

    public LiquorData LiquorData { get; set; }
    public CancellationTokenSource CancellationTokenSource { get; } = new();
    public int Round { get; set; }
    public bool IsEndless { get; set; }
    public bool Start { get; set; } = true;
    public bool MapModeIsStandardOrWildOrEndless { get; set; }
    public int EndlessLoopRound { get; set; }
    public float Experience { get; private set; }
    public void GatherExp(float count) => Experience += count;
    public void FindCoins(int count) => Coin += count;
    public Dictionary<Guid, int> MaterialDictionary { get; } = [];
    public void CloseBattle() => Start = false;
    public Dictionary<Guid, EntityTemplate> Templates { get; } = [];
    public EntityTemplate FindTemplate(Guid variant) => Templates.GetValueOrDefault(variant);

    public ColliderShape2D HeroColliderShape2D { get; set; }
    public bool DefaultNight { get; set; }
    public bool isParkour { get; set; }
    public bool IsPlayerLimit { get; set; }
    public bool IsLimitBuff { get; set; }
    public float LimitMaxValue { get; set; }
    public float LimitAddPerSceond { get; set; }
    public ParticleParam TreasureChestParticleParam { get; set; }
    public float NightLightIntensity { get; set; }

    public SettingData Settings { get; } = new() { GraphicLevel = GraphicLevel.High };

    public List<string> Sounds { get; } = [];
    /// <summary>Stands for all of them, and knows where the latest was.</summary>
    public SoundInstance Sound { get; } = new() { Width = 1, IsPlaying = false };
    public SoundInstance StartEvent(string path, bool autoRelease = true)
    {
        Sounds.Add(path);
        return Sound;
    }

    public float CameraRectWidth { get; set; } = 27;
    public float CameraRectHeight { get; set; } = 48;
    public Vector2 Field { get => field == default ? new(CameraRectWidth, CameraRectHeight) : field; set; }
}
