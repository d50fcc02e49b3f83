namespace Vornhald.Battle.Director;

/// <summary>
/// One night as the director leads it, made anew for each battle. Every part keeps what is its own, and asks the others
/// by the night.
/// </summary>
sealed class NightCourse
{
    public NightCourse(EnemySpawnComponent director, IBattleLoader loader, IBattleScreens screens, IBattleCamera camera)
    {
        (Director, Loader, Screens, Camera) = (director, loader, screens, camera);
        (Places, Scenes, Drinks, Help) = (new(this), new(this), new(this), new(this));
        (Creatures, GreatOnes, CommonOnes) = (new(this), new(this), new(this));
        (Groups, Rounds, Loops, Company) = (new(this), new(this), new(this), new(this));
        (Festivals, Stories, Lessons, Run) = (new(this), new(this), new(this), new(this));
        (Pickups, Coins, Choices, Undertow, Diary) = (new(this), new(this), new(this), new(this), new(this));
    }

    public EnemySpawnComponent Director { get; }
    public IBattleLoader Loader { get; }
    public IBattleScreens Screens { get; }
    public IBattleCamera Camera { get; }

    public Places Places { get; }
    public Scenes Scenes { get; }
    public DrinksOfNight Drinks { get; }
    public Reinforcement Help { get; }
    public Creatures Creatures { get; }
    public GreatOnes GreatOnes { get; }
    public CommonOnes CommonOnes { get; }
    public Groups Groups { get; }
    public Rounds Rounds { get; }
    public EndlessLoops Loops { get; }
    public Company Company { get; }
    public FestivalGuests Festivals { get; }
    public StoryGuests Stories { get; }
    public LessonRounds Lessons { get; }
    public LaneRun Run { get; }
    public Pickups Pickups { get; }
    public CoinTreasures Coins { get; }
    public ChoicePace Choices { get; }
    public Undertow Undertow { get; }
    public Diary Diary { get; }

    /// <summary>The battle that was loaded for this night, and never another.</summary>
    public BattleContext Battle => field ??= BattleContext.Running;

    /// <summary>The night's luck, seeded by the battle as soon as there is one, so that one seed gives one battle.</summary>
    public Random Dice { get; set; } = new();

    /// <summary>Leaving the night cancels everything that it still waits for.</summary>
    public CancellationTokenSource Leaving { get; } = new();
    public CancellationToken Left => Leaving.Token;

    /// <summary>Whether somebody fights: not before the start, and no longer once it is won or settled.</summary>
    public bool IsRunning { get; set; }
    public MapMode Mode { get; set; }
    public bool IsEndless => Mode == MapMode.Endless;
    /// <summary>Boards count it, so nobody has more in it than others.</summary>
    public bool IsForBoards => Mode is MapMode.Standard or MapMode.Wild or MapMode.Endless;
    /// <summary>Real seconds of battle, without pauses.</summary>
    public float Time { get; set; }

    /// <summary>The map of the battle that was loaded last.</summary>
    public MapConfig Map => Loader.MapConfig!;

    /// <summary>Materials found in it.</summary>
    public Dictionary<Guid, int> Materials { get; set; } = [];
}

/// <summary>Something that the director does in one night, with the state that it needs for it.</summary>
abstract class NightPart(NightCourse night)
{
    protected NightCourse Night => night;
    protected BattleContext Battle => night.Battle;
    protected World World => Battle.World;
    protected BattleServices Services => Battle.Services;
    protected HeroGains Gains => Battle.Gains;
    protected Entity Hero => Services.CenterControlComponent.GetPlayerEntity;
    protected Vector2 PlayerPos => Services.CenterControlComponent.PlayerPosProp;
    protected Vector2 View => Services.CameraControl.View;
    protected Random Dice => night.Dice;

    protected T? Pick<T>(IReadOnlyList<T> candidates, Func<T, int> weight) => Weighted.Pick(candidates, weight, night.Dice);
}
