using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>How the hero fights while somebody looks, as many things do something only then.</summary>
/// <param name="Name">Behind the name of the promise.</param>
sealed record Scene(string Name)
{
    /// <summary>To and fro, tough creatures all around.</summary>
    public static readonly Scene Usual = new("");
    public static readonly Scene Still = new("stands still") { Steer = ScriptedPlayer.StandStill };
    public static readonly Scene Walks = new("walks") { Steer = static _ => Vector2.UnitY, Distance = 5 };
    public static readonly Scene Circles = new("walks in circles") { Steer = static battle => EcsMath.ToVector(battle.Director.Time * 3), Distance = 5 };
    public static readonly Scene Sparse = new("few around") { Distance = 5 };
    public static readonly Scene Fall = new("many fall") { Health = 60 };
    public static readonly Scene Frenzy = new("in a frenzy") { Health = 60, IsFrenzied = true };
    public static readonly Scene Wounded = new("wounded") { HeroHealth = 0.2f };
    public static readonly Scene Elites = new("against elites") { IsElite = true };

    public Func<HeadlessBattle, Vector2> Steer { get; private init; } = WeaponBalance.Pace;
    /// <summary>From one creature to the next.</summary>
    public float Distance { get; private init; } = 2.3f;
    public float Health { get; private init; } = 1e6f;
    /// <summary>A share of what he may have.</summary>
    public float HeroHealth { get; private init; } = 0.9f;
    public bool IsFrenzied { get; private init; }
    public bool IsElite { get; private init; }
}
