using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>What the ground of a place does to whoever stands or walks on it.</summary>
static class PlacePromises
{
    static readonly Func<HeadlessBattle, Vector2> toAndFro = static battle => (int)(battle.Director.Time * 4) % 2 == 0 ? Vector2.UnitX : -Vector2.UnitX;

    public static IEnumerable<Promise> Grounds() =>
    [
        On<SwampTerrain>("mud", "Mud slows you.", "marsh", toAndFro, static mud => mud.IsDeep != Bool.True),
        On<SwampTerrain>("hats", "Where the hats float it swallows whoever stands still.", "marsh", ScriptedPlayer.StandStill,
            static mud => mud.IsDeep == Bool.True),
        On<FireTerrain>("floor", "The floor glows where it burns.", "glassworks", ScriptedPlayer.StandStill, static _ => true),
        On<OxygenTerrain>("bubble", "Breathe in the bubbles.", "baths", ScriptedPlayer.StandStill, static _ => true),
        On<HarmfulNeutral>("plants", "The pot plants bite everybody.", "garden", ScriptedPlayer.StandStill, static _ => true),
    ];

    /// <summary>The hero walks to and fro in it all the time.</summary>
    public static readonly Evening InMud = new()
    {
        Map = "marsh", Steer = toAndFro,
        Prepare = static battle => Step<SwampTerrain>(battle, static mud => mud.IsDeep != Bool.True)
    };

    static Promise On<T>(string name, string text, string map, Func<HeadlessBattle, Vector2> steer, Func<T, bool> which) where T : struct =>
        new Evening { Map = map, Steer = steer }.With(new(name, text, battle => Step(battle, which)));

    static void Step<T>(HeadlessBattle battle, Func<T, bool> which) where T : struct
    {
        battle.Play(0.2f); // the ground comes round with him
        ref Translation hero = ref battle.World.Get<Translation>(battle.Hero);
        Vector2 from = hero.XY;
        hero.XY = battle.World.Query<T, Translation>().ToList().FindAll(ground => which(battle.World.Get<T>(ground)))
            .Select(ground => battle.World.Get<Translation>(ground).XY).MinBy(place => Vector2.Distance(place, from));
    }
}
