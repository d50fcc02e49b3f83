namespace Vornhald.Battle.Director;

// What open festivals add to a battle. Ranked and endless ones go without.
public sealed partial class EnemySpawnComponent
{
    /// <summary>Groups still to come.</summary>
    public List<SpecialEnemySpawnConfig> ActivityEnemySpawnList { get; private set; } = [];

    List<T> FestivalContents<T>() where T : BaseActivityContentConfig => MapModeIsStandardOrWildOrEndless ? []
        : [.. Battle.Loadout.Festivals.SelectMany(static festival => Database.Find<FestivalConfig>($"{festival}")?.ContentConfigs ?? []).OfType<T>()];

    /// <summary>The round's own creatures wait for them.</summary>
    async Task SpawnFestivalGroups(int round, CancellationToken left)
    {
        foreach (SpecialEnemySpawnConfig guests in ActivityEnemySpawnList.ToArray())
        {
            if (!guests.SpawnRange.Contains(round) || dice.NextSingle() >= guests.SpawnProbability)
                continue;
            ActivityEnemySpawnList.Remove(guests);
            screens.ShowTip(guests.Tip);
            if (guests.EventReference != "")
                Services.AudioEvent.StartEvent(guests.EventReference);
            await StartSpawnGroups(guests.EnemyGroupConfig, left);
        }
    }

    /// <summary>Before the player's eyes: he gets an arrow to it.</summary>
    public Entity GenerateProps(Guid propGuid, AirDropFrom from = AirDropFrom.Activity)
    {
        if (Database.Get<PropsDatabase>()?.Find(propGuid) is not { } prop)
            return Entity.Null;
        Entity pickup = prop.Create(Battle, new AirDropData(propGuid, from), PlaceIn(InView, PlayerPos, View));
        Battle.News.ThingCame?.Invoke(pickup);
        return pickup;
    }
}
