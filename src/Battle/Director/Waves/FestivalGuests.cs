namespace Vornhald.Battle.Director;

/// <summary>What open festivals add to a battle. Ranked and endless ones go without.</summary>
sealed class FestivalGuests(NightCourse night) : NightPart(night)
{
    /// <summary>Groups still to come.</summary>
    List<SpecialEnemySpawnConfig> awaited = [];

    public List<T> Contents<T>() where T : BaseActivityContentConfig => Night.IsForBoards ? []
        : [.. Battle.Loadout.Festivals.SelectMany(static festival => Database.Find<FestivalConfig>($"{festival}")?.ContentConfigs ?? []).OfType<T>()];

    /// <summary>The creatures that they will bring.</summary>
    public IEnumerable<EnemyParam> Invite()
    {
        awaited = Contents<SpecialEnemySpawnConfig>();
        return awaited.SelectMany(static guests => guests.EnemyGroupConfig.EnemyParams);
    }

    /// <summary>The round's own creatures wait for them.</summary>
    public async Task Come(int round, CancellationToken left)
    {
        foreach (SpecialEnemySpawnConfig guests in awaited.ToArray())
        {
            if (!guests.SpawnRange.Contains(round) || Dice.NextSingle() >= guests.SpawnProbability)
                continue;
            awaited.Remove(guests);
            Night.Screens.ShowTip(guests.Tip);
            if (guests.EventReference != "")
                Services.AudioEvent.StartEvent(guests.EventReference);
            await Night.Groups.StartSpawnGroups(guests.EnemyGroupConfig, left);
        }
    }

    public void Record(BattleSnapshot snapshot) => snapshot.m_ActivityEnemySpawnList = awaited.ConvertAll(static guests => guests.Guid);
    public void Restore(BattleSnapshot snapshot) => awaited.RemoveAll(guests => !snapshot.m_ActivityEnemySpawnList.Contains(guests.Guid));
}
