namespace Vornhald.Config;

/// <summary>A night that a festival has to itself: it stands below the places on the map for as long as the calendar has it.</summary>
public sealed class FestivalNightConfig : BaseActivityConfig
{
    /// <summary>An ignored one, so that it isn't among the places. Its CompletionReward is paid once each festival.</summary>
    [Needed] public ConfigRef<MapConfig> Map;

    public override BaseActivityItemData? CreateAccountData(string key, DateTime startTime, DateTime endTime) =>
        Map.Value is { } map ? new FestivalNightItemData(key, Guid, map.Guid, startTime, endTime) : null;
}
