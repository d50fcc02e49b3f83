namespace Vornhald.Battle.Director;

/// <summary>
/// The battle director: enters a battle, starts it, sends its waves and pickups, and ends it. There is one for the whole
/// run of the game; what belongs to a single battle is reset when that battle is left.
/// </summary>
public sealed partial class EnemySpawnComponent(IBattleLoader loader, IBattleScreens screens, IBattleCamera camera)
    : IEnemySpawnComponent
{
    readonly SerialQueue queue = new();
    /// <summary>Thrown anew for each battle, so that one seed gives one battle.</summary>
    Random dice = new();

    /// <summary>One for each battle; leaving it cancels everything that the battle still waits for.</summary>
    public CancellationTokenSource CancellationTokenSource { get; private set; } = new();
    CancellationToken Left => CancellationTokenSource.Token;

    /// <summary>The battle runs: not before its start, and no longer once it is won or settled.</summary>
    public bool Start { get; private set; }
    public MapMode MapMode { get; private set; }
    /// <summary>Real seconds of battle, without pauses.</summary>
    public float Time { get; internal set; }
    /// <summary>The ordered group that comes now: the clock of the battle's progress.</summary>
    public int Round { get; private set; }
    public int AsyncRound { get; private set; }
    public int EndlessLoopRound { get; private set; }
    public int TotalEndlessRound { get; private set; }

    public bool IsEndless => MapMode == MapMode.Endless;
    public float EndlessGrowth => loader.MapConfig?.OverseasEndlessEnemyGroupConfigAsset.Value?.GrowthIn(EndlessLoopRound) ?? 1;
    public bool MapModeIsStandardOrWildOrEndless => MapMode is MapMode.Standard or MapMode.Wild or MapMode.Endless;

    /// <summary>Stretches the groups that come over time, or hastens them when negative.</summary>
    public float RefreshTimeRatio { get; set; }
    /// <summary>Slows the groups of ranked battles while the field is crowded.</summary>
    public float EnemyRefreshBlockingTimeRatio { get; private set; }
    /// <summary>Seconds that it has cost so far.</summary>
    public float BlockingTime { get; private set; }
    /// <summary>That the hero has dealt.</summary>
    public float TotalDamage => Battle.Frame.Find<DamageSystem>()!.TotalDamage;

    public LiquorData LiquorData { get; set; }
    public LiquorReferenceData LiquorReferenceData { get; set; } = new();
    public Action<bool>? OnDayAlternatesWithNight
    {
        get => LiquorReferenceData.OnDayAlternatesWithNight;
        set => LiquorReferenceData.OnDayAlternatesWithNight = value;
    }

    /// <summary>Materials found in this battle.</summary>
    public Dictionary<Guid, int> MaterialDictionary { get; private set; } = [];

    static BattleContext Battle => BattleContext.Current
        ?? throw new InvalidOperationException("No battle is loaded.");
    static World World => Battle.World;
    static BattleServices Services => Battle.Services;
    static OuterSystem.PlayerControllerSystem Gains => Battle.Gains;
    static Entity Hero => Services.CenterControlComponent.GetPlayerEntity;
    static Vector2 PlayerPos => Services.CenterControlComponent.PlayerPosProp;
    static Vector2 View => Services.CameraControl.View;
    /// <summary>Half a creature: whatever appears at the edge of the view keeps so far off it.</summary>
    const float Unseen = 2;
    /// <summary>Creatures appear beyond what will ever be seen, or they would pop up while the view still grows.</summary>
    SpawnField Field => new(PlayerPos, View * Math.Max(1, 2 * LateSize / View.Y) + new Vector2(2 * Unseen), Battle.Get<PathFindingGrid>());

    T? Pick<T>(IReadOnlyList<T> candidates, Func<T, int> weight) => Weighted.Pick(candidates, weight, dice);

    /// <summary>Done one after the other: a level-up waits for its choice, and what comes later waits for it.</summary>
    public void EnqueueFunc(Func<CancellationToken, Task> work) => queue.Enqueue((_, left) => work(left));

    public void EnqueModifyExp(float expCount) => queue.Enqueue(static (count, left) => Gains.ModifyExp(count, left), expCount);
    public void EnqueModifyCoin(int expCount) => queue.Enqueue(static (count, _) => Gains.ModifyCoin((int)count), expCount);

    /// <summary>The director's part of a tick.</summary>
    public void Tick()
    {
        if (!Start)
            return;
        if (haveEnemiesChanged)
            RenewEnemies();
        UpdateBlocking();
        if (!Battle.Clock.IsPaused)
            Time += Battle.Clock.FrameDelta;
        PassMoment();
        EndReinforcement();
        queue.RunNext(Left);
        ShowWounds();
    }

    void UpdateBlocking()
    {
        const float Recovery = 0.005f, Most = 0.5f;
        float least = Math.Clamp((EnemyCount - 100) / 10 * 0.01f, 0, Most);
        float recovered = EnemyRefreshBlockingTimeRatio - Recovery * Battle.Clock.Delta;
        EnemyRefreshBlockingTimeRatio = Math.Max(least, Math.Min(Most, recovered));
        BlockingTime += Battle.Clock.Delta * EnemyRefreshBlockingTimeRatio;
    }

    /// <summary>The window was left: the battle waits, unless something else already lies over it.</summary>
    public void OnApplicationPause()
    {
        if (Start && Battle.Services.CenterControlComponent.GetOpeningFormCount() <= 1)
            screens.OpenPause();
    }
}
