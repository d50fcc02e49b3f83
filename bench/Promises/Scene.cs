using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>How the hero fights while somebody looks, as many things do something only then.</summary>
/// <param name="Name">Behind the name of the promise.</param>
sealed record Scene(string Name)
{
    /// <summary>The hero goes to and fro, with tough creatures all around.</summary>
    public static readonly Scene Usual = new("");
    public static readonly Scene Still = new("stands still") { Steer = ScriptedPlayer.StandStill };
    public static readonly Scene Walks = new("walks") { Steer = static _ => Vector2.UnitY, Distance = 5 };
    public static readonly Scene Circles = new("walks in circles") { Steer = static battle => EcsMath.ToVector(battle.Director.Time * 3), Distance = 5 };
    public static readonly Scene Sparse = new("few around") { Distance = 5 };
    public static readonly Scene Lonely = new("hardly anybody there") { Distance = 9 };
    public static readonly Scene Swings = new("swings it") { Steer = Circles.Steer };
    public static readonly Scene Fall = new("many fall") { Health = 60 };
    public static readonly Scene Frenzy = new("in a frenzy") { Health = 60, IsFrenzied = true };
    public static readonly Scene Wounded = new("wounded") { HeroHealth = 0.2f };
    public static readonly Scene Elites = new("against elites") { IsElite = true };
    public static readonly Scene FallenElites = new("elites fall") { IsElite = true, Health = 60 };
    public static readonly Scene Later = new("after 60 kills") { Kills = 60 };
    /// <summary>What flies meets nobody.</summary>
    public static readonly Scene Alone = new("nobody there") { Nearest = 100 };
    /// <summary>Nobody touches him, but now and then blows rain on him.</summary>
    public static readonly Scene Struck = new("blows now and then")
    {
        Steer = ScriptedPlayer.StandStill, Nearest = 4, SecondsBetweenBlows = 30,
        LeastSeconds = 125
    };
    public static readonly Scene Felled = new("he falls") { Steer = ScriptedPlayer.StandStill, HeroHealth = 0.05f, SecondsBetweenBlows = 5 };
    /// <summary>He presses twice, again and again, as that is how one dashes.</summary>
    public static readonly Scene Dashes = new("dashes")
    {
        Steer = static battle => (int)(battle.Director.Time / 0.05f) % 2 == 0 ? (int)(battle.Director.Time / 3) % 2 == 0 ? Vector2.UnitX : -Vector2.UnitX
            : Vector2.Zero,
        LeastSeconds = 60,
    };
    /// <summary>Whenever he may have one.</summary>
    public static readonly Scene Frenzies = new("again and again") { FillsFrenzy = true, LeastSeconds = 150 };
    /// <summary>The scene lasts as long as machines and coins need.</summary>
    public static readonly Scene Patient = new("waits") { LeastSeconds = 100 };

    public Func<HeadlessBattle, Vector2> Steer { get; private init; } = WeaponBalance.Pace;
    /// <summary>The distance from one creature to the next.</summary>
    public float Distance { get; private init; } = 2.3f;
    /// <summary>The distance from the hero to the first of them.</summary>
    public float Nearest { get; private init; } = 0.4f;
    public float SecondsBetweenBlows { get; private init; } = float.MaxValue;
    public float LeastSeconds { get; private init; }
    /// <summary>How many were felled in this night before it is watched.</summary>
    public int Kills { get; private init; }
    public float Health { get; private init; } = 1e6f;
    /// <summary>A share of what he may have.</summary>
    public float HeroHealth { get; private init; } = 0.9f;
    public bool IsFrenzied { get; private init; }
    public bool FillsFrenzy { get; private init; }
    public bool IsElite { get; private init; }
}
