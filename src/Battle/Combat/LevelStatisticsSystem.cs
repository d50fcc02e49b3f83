namespace Vornhald.Battle.Combat;

/// <summary>Counts the killed, all and by kind.</summary>
public sealed class LevelStatisticsSystem : BattleSystem
{
    /// <summary>Stand among the kinds: for all elites, for feats, and for all bosses.</summary>
    public const int EliteKey = -1, HomeRun = -2, Revenge = -3, Parasitic = -4, Matador = -5, ShellBreaking = -6, BossKey = -7;

    Query killed = null!, dead = null!;
    readonly List<Entity> found = [];
    /// <summary>Bosses whose death has been counted. Their bodies stay for a while.</summary>
    readonly HashSet<Entity> countedBosses = [];

    public int KillEnemyCnt { get; set; }
    public Dictionary<int, int> KillEnemyTypeDic { get; set; } = [];

    protected override void OnCreate()
    {
        killed = World.Query([typeof(Enemy), typeof(Dead), typeof(Destroy)], [typeof(NoStatistics)]);
        dead = World.Query([typeof(Enemy), typeof(Dead)], [typeof(NoStatistics)]);
    }

    /// <summary>A killed creature is marked for one tick before it goes.</summary>
    protected override void Update()
    {
        RememberFeats();
        if (killed.IsEmpty)
            return;
        found.Clear();
        killed.Collect(found);
        KillEnemyCnt += found.Count;
        if (!Services.EnemySpawn.Start)
            return;
        foreach (var entity in found)
        {
            var enemy = World.Get<Enemy>(entity);
            Count(enemy.Index);
            if (enemy.Elite)
                Count(EliteKey);
        }
    }

    /// <summary>Counts feats at the moment of death: the last boss of a night only goes when the battle is over.</summary>
    void RememberFeats()
    {
        if (dead.IsEmpty)
            return;
        found.Clear();
        dead.Collect(found);
        foreach (Entity entity in found)
        {
            if (Feat(entity) is { } feat)
                KillEnemyTypeDic[feat] = 1;
            if ((World.Has<Boss>(entity) || World.Has<SmallBoss>(entity)) && Services.EnemySpawn.Start && countedBosses.Add(entity))
                Count(BossKey);
        }
    }

    /// <summary>The feat that a kill is worth, as some creatures fall in a special moment.</summary>
    int? Feat(Entity killed)
    {
        if (World.Has<Dashing>(killed) && World.Has<Fuse>(killed))
            return HomeRun;
        if (World.TryGet(killed, out OnionPrince prince) && prince.HasBreakShell)
            return ShellBreaking;
        if (!World.Has<Boss>(killed))
            return null;
        if (World.Has<HarmfulNeutral>(World.Get<Dead>(killed).Killer))
            return Revenge;
        if (World.Has<DespairShadow>(killed) && World.Has<GrabIn>(Services.CenterControlComponent.GetPlayerEntity))
            return Parasitic;
        return World.TryGet(killed, out Leviathan leviathan) && leviathan is { PincerAttackCount: > 2, PincerAttackSuccess: false } ? Matador : null;
    }

    void Count(int key) => KillEnemyTypeDic[key] = KillEnemyTypeDic.GetValueOrDefault(key) + 1;
}
