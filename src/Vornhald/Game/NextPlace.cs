namespace Vornhald.Game;

/// <summary>Where the map opens the next time: at the place where the hero went out last, or to which a victory has led him on.</summary>
public static class NextPlace
{
    const string Key = "LastMapIndex";

    public static int Index => GameHost.Current.Preferences.Get(Key, 0);

    /// <summary>
    /// A festival's night, which isn't on the map, and a run are trips that change nothing: else the tram line would keep whoever has only
    /// come to see it.
    /// </summary>
    public static void Remember(MapConfig? map)
    {
        if (map is not ParkourMapConfig && Array.IndexOf(Content.Maps.OnMap, map) is >= 0 and int index)
            GameHost.Current.Preferences.Set(Key, index);
    }

    /// <summary>
    /// Who has won for the first time at a place and tide is led on, once: to the first place that waits for him at the lowest tide. Else
    /// the last place would keep him up to spring tide, and he'd never see who comes to the others at high tide.
    /// </summary>
    public static void LeadOn(MapConfig won)
    {
        MapConfig[] places = [.. Content.Maps.OnMap.Where(static map => map is not ParkourMapConfig)];
        if (places.Contains(won) && MapNight.FindLowest(places) is { } next)
            Remember(next.Map);
    }
}
