using System.Runtime.InteropServices;

namespace Vornhald.Battle.Director;

/// <summary>Turns configured groups into creatures, as fast as the field takes them.</summary>
sealed class Groups(NightCourse night) : NightPart(night)
{
    const float PollingSeconds = 1;

    /// <summary>Those who fall when their round is over.</summary>
    public HashSet<Entity> PassingBy { get; } = [];

    /// <summary>Places for those who come at once.</summary>
    readonly List<Vector2> places = [];

    /// <summary>Stretches the groups that come over time, or hastens them when negative.</summary>
    public float RefreshTimeRatio { get; set; }
    /// <summary>Slows the groups of ranked battles while the field is crowded.</summary>
    public float BlockingRatio { get; private set; }
    /// <summary>Seconds by which a crowded field has held creatures back so far.</summary>
    public float BlockingTime { get; private set; }

    public void Tick()
    {
        const float Recovery = 0.005f, Most = 0.5f;
        float least = Math.Clamp((Night.Creatures.Fighting.Count - 100) / 10 * 0.01f, 0, Most);
        float recovered = BlockingRatio - Recovery * Battle.Clock.Delta;
        BlockingRatio = Math.Max(least, Math.Min(Most, recovered));
        BlockingTime += Battle.Clock.Delta * BlockingRatio;
    }

    /// <param name="past">Seconds of the group that had passed before the game was closed.</param>
    /// <param name="creatures">Who has come, for whoever wants to know it: a list for each sub-group.</param>
    public Task StartSpawnGroups(BaseEnemyGroupConfig group, CancellationToken left, float past = 0, List<Entity>[]? creatures = null)
    {
        creatures ??= Muster(group, past);
        return Task.WhenAll(group.EnemySubGroupConfigs.Select((subGroup, number) => StartSpawnGroup(group, subGroup, left, past, creatures[number])));
    }

    /// <summary>Ends once the creatures have come and, where the sub-group asks for it, are gone again.</summary>
    public async Task StartSpawnGroup(
        BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, CancellationToken left, float past = 0, List<Entity>? creatures = null)
    {
        await CustomTask.Delay((int)(Math.Max(0, subGroup.Delay - past) * 1000), left);
        if (subGroup.TotalCount < 1)
            return;
        int count = CountOf(subGroup), round = Night.Rounds.Round;
        creatures ??= [];
        if (subGroup.RefreshType == EnemySpawnRefreshType.Instant)
            Spawn(group, subGroup, creatures, Math.Max(0, count - creatures.Count));
        else
            await SpawnOverTime(group, subGroup, creatures, count, past, left);
        while (subGroup.WaitAllDead && !Night.IsEndless && creatures.Exists(Night.Creatures.Fights)) // an endless night doesn't stand still for anybody
            await Wait.Seconds(PollingSeconds, left);
        if (subGroup.DeadInNextGroup)
            DieWithRound(creatures, round, left).Forget();
    }

    /// <summary>Drinks bring more creatures, but no more elites.</summary>
    int CountOf(EnemySubGroupConfig subGroup)
    {
        bool hasElite = subGroup.EnemyParams.Exists(param =>
            Night.Creatures.Templates.TryGetValue(param.DataGuid, out var template) && template.EnemyDataConfig.IsElite);
        return hasElite ? subGroup.TotalCount : (int)MathF.Ceiling((Night.Drinks.Rules.EnemySpawnAddRatio + 1) * subGroup.TotalCount);
    }

    /// <summary>
    /// Who has come of each sub-group when it begins: nobody, or, when it goes on in its middle, whoever is back, and nothing for those
    /// who fell before.
    /// </summary>
    /// <param name="come">How many had come before the game was closed. Older nights only know how long ago they began.</param>
    public List<Entity>[] Muster(BaseEnemyGroupConfig group, float past, List<int>? come = null) =>
        [.. group.EnemySubGroupConfigs.Select((subGroup, number) =>
        {
            int count = past == 0 ? 0 : come?.Count == group.EnemySubGroupConfigs.Count ? come[number] : CountAfter(past - subGroup.Delay, subGroup);
            List<Entity> creatures = [.. Night.GreatOnes.TakeReturned(subGroup).Take(count)];
            creatures.AddRange(Enumerable.Repeat(Entity.Null, count - creatures.Count));
            return creatures;
        })];

    int CountAfter(float seconds, EnemySubGroupConfig subGroup) => seconds < 0 ? 0
        : subGroup.RefreshType == EnemySpawnRefreshType.Instant || seconds >= subGroup.RefreshTime ? CountOf(subGroup)
        : (int)(CountOf(subGroup) * seconds / subGroup.RefreshTime);

    async Task SpawnOverTime(
        BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, List<Entity> creatures, int count, float past, CancellationToken left)
    {
        const float LeastRatio = -0.95f;
        float interval = subGroup.RefreshTime / count;
        float waited = Math.Clamp(past - subGroup.Delay - creatures.Count * interval, 0, interval); // for the next one, before the game was closed
        while (creatures.Count < count)
        {
            await Wait.Frame(left);
            float haste = World.Has<FanaticismStatus>(Hero) ? Battle.Get<StagePets>().FanaticismEnemySpawnAddRatio : 0;
            waited += Battle.PassedInFrame * SpawnSpeed / (Math.Max(RefreshTimeRatio - haste, LeastRatio) + 1);
            int due = (int)Math.Min(waited / interval, count - creatures.Count);
            if (due == 0 || !Services.CenterControlComponent.FollowPlayer) // the view may rest on where they would appear
                continue;
            Spawn(group, subGroup, creatures, due);
            waited -= due * interval;
        }
    }

    /// <summary>A crowded field takes new creatures more slowly.</summary>
    float SpawnSpeed => Night.Mode is MapMode.Standard or MapMode.Wild
        ? 1 - BlockingRatio
        : 1 - Math.Clamp((Night.Creatures.Fighting.Count - 500) / 100 * 0.1f, 0, 0.5f);

    /// <summary>Sends so many more of a crowd, who leave nothing.</summary>
    public void SendMore(BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, int count)
    {
        List<Entity> more = [];
        Spawn(group, subGroup, more, count);
        more.ForEach(World.Add<DropComplete>);
    }

    /// <summary>Groups that come at once don't care what lies in their middle.</summary>
    void Spawn(BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, List<Entity> creatures, int count)
    {
        SpawnField field = Night.Places.Field;
        Vector2 center = subGroup.RefreshType == EnemySpawnRefreshType.Instant
            ? subGroup.EnemySpawnCenter.Draw(ref World.Random, field) : subGroup.EnemySpawnCenter.GetCenter(ref World.Random, field);
        CollectionsMarshal.SetCount(places, count);
        subGroup.EnemySpawnShape.Scatter(ref World.Random, field, center, CollectionsMarshal.AsSpan(places));
        if (subGroup is { RefreshType: EnemySpawnRefreshType.Instant, EnemySpawnShape: OutOfScreenRectangularRingShape })
            BreakRanks(field);
        foreach (Vector2 place in places)
        {
            EnemyParam param = Pick(subGroup.EnemyParams, static param => param.Weight)!;
            Entity creature = Night.Creatures.GenerateEnemy(
                param.DataGuid, place, subGroup.EnemySpawnDir, place - center, group.MulProbability, group.Ratio);
            creatures.Add(creature);
            if (subGroup.DeadInNextGroup)
                PassingBy.Add(creature);
        }
    }

    /// <summary>Moves some of them farther off: a crowd that comes at once from all sides would step into view in one straight line.</summary>
    void BreakRanks(in SpawnField field)
    {
        const float Farthest = 0.3f;
        foreach (ref Vector2 place in CollectionsMarshal.AsSpan(places))
        {
            Vector2 back = place + World.Random.NextFloat(Farthest) * (place - field.PlayerPos);
            place = field.IsFree(back) ? back : place;
        }
    }

    /// <summary>Lets those fall who are left when their round is over, or when a new loop ends it.</summary>
    async Task DieWithRound(List<Entity> creatures, int round, CancellationToken left)
    {
        while (Night.Rounds.Round == round && !left.IsCancellationRequested)
            await Wait.Seconds(PollingSeconds, Night.Left);
        foreach (Entity creature in creatures.Where(static creature => !creature.IsNull))
            World.Add<Dead>(creature);
        PassingBy.ExceptWith(creatures);
    }
}
