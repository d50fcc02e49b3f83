using System.Runtime.InteropServices;

namespace Vornhald.Battle.Director;

// Turns configured sub-groups into creatures.
public sealed partial class EnemySpawnComponent
{
    const float PollingSeconds = 1;

    /// <summary>Where those who come at once shall stand.</summary>
    readonly List<Vector2> places = [];

    /// <summary>Hit points that the round sends in a second, on average.</summary>
    public int EnemyPerHpThisRound => Waves.EnemyGroupConfigs.ElementAtOrDefault(Round) is { MaxTime: > 0 } group
        ? (int)(group.EnemySubGroupConfigs.Sum(HpOf) / group.MaxTime) : 0;

    float HpOf(EnemySubGroupConfig subGroup) => subGroup.TotalCount / (float)Math.Max(1, subGroup.EnemyParams.Sum(static param => param.Weight))
        * subGroup.EnemyParams.Sum(param => param.Weight * (EnemyDataDic.GetValueOrDefault(param.DataGuid)?.EnemyDataConfig.Hp ?? 0));

    /// <summary>Ends once the creatures have come and, where the sub-group asks for it, are gone again.</summary>
    public async Task StartSpawnGroup(BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, CancellationToken left, float past = 0)
    {
        await CustomTask.Delay((int)(Math.Max(0, subGroup.Delay - past) * 1000), left);
        if (subGroup.TotalCount < 1)
            return;
        int count = CountOf(subGroup), round = Round;
        var creatures = new List<Entity>(count);
        AddThosePast(subGroup, creatures, count, past);
        if (subGroup.RefreshType == EnemySpawnRefreshType.Instant)
            Spawn(group, subGroup, creatures, Math.Max(0, count - creatures.Count), Field with { Ground = null });
        else
            await SpawnOverTime(group, subGroup, creatures, count, left);
        if (subGroup.WaitAllDead)
        {
            while (creatures.Exists(Fights))
                await Wait.Seconds(PollingSeconds, left);
        }
        if (subGroup.DeadInNextGroup)
            DieWithRound(creatures, round, left).Forget();
    }

    /// <summary>Drinks bring more creatures, but no more elites.</summary>
    int CountOf(EnemySubGroupConfig subGroup)
    {
        bool hasElite = subGroup.EnemyParams.Exists(param =>
            EnemyDataDic.TryGetValue(param.DataGuid, out var template) && template.EnemyDataConfig.IsElite);
        return hasElite ? subGroup.TotalCount
            : (int)MathF.Ceiling((LiquorData.EnemySpawnAddRatio + 1) * subGroup.TotalCount);
    }

    async Task SpawnOverTime(
        BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, List<Entity> creatures, int count, CancellationToken left)
    {
        const float LeastRatio = -0.95f;
        float clock = subGroup.RefreshTime * creatures.Count / count, last = clock;
        while (creatures.Count < count)
        {
            float haste = World.Has<FanaticismStatus>(Hero) ? Battle.Get<StagePets>().FanaticismEnemySpawnAddRatio : 0;
            float interval = subGroup.RefreshTime * (Math.Max(RefreshTimeRatio - haste, LeastRatio) + 1) / count;
            await Wait.Frame(left);
            clock += Battle.PassedInFrame * SpawnSpeed;
            int due = (int)Math.Min((clock - last) / interval, count - creatures.Count);
            if (due == 0)
                continue;
            Spawn(group, subGroup, creatures, due, Field);
            last = interval * creatures.Count;
            clock = Math.Max(clock, last);
        }
    }

    /// <summary>A crowded field takes new creatures more slowly.</summary>
    float SpawnSpeed => MapMode is MapMode.Standard or MapMode.Wild
        ? 1 - EnemyRefreshBlockingTimeRatio
        : 1 - Math.Clamp((EnemyCount - 500) / 100 * 0.1f, 0, 0.5f);

    /// <summary>The centre is sought in a field of its own: groups that come at once don't care what lies there.</summary>
    void Spawn(
        BaseEnemyGroupConfig group, EnemySubGroupConfig subGroup, List<Entity> creatures, int count, in SpawnField centerField)
    {
        Vector2 center = subGroup.EnemySpawnCenter.GetCenter(ref World.Random, centerField);
        CollectionsMarshal.SetCount(places, count);
        subGroup.EnemySpawnShape.Scatter(ref World.Random, Field, center, CollectionsMarshal.AsSpan(places));
        foreach (Vector2 place in places)
        {
            EnemyParam param = Pick(subGroup.EnemyParams, static param => param.Weight)!;
            creatures.Add(GenerateEnemy(
                param.DataGuid, place, subGroup.EnemySpawnDir, place - center, group.MulProbability, group.Ratio));
        }
    }

    static bool Fights(Entity creature) =>
        World.Exists(creature) && !World.Has<Dead>(creature) && !World.Has<Destroy>(creature);

    /// <summary>Who is left when the round is over falls, and so when a new loop ends it.</summary>
    async Task DieWithRound(List<Entity> creatures, int round, CancellationToken left)
    {
        while (Round == round && !left.IsCancellationRequested)
            await Wait.Seconds(PollingSeconds, Left);
        foreach (Entity creature in creatures.Where(static creature => !creature.IsNull))
            World.Add<Dead>(creature);
    }
}
