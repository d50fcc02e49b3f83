namespace Vornhald.Battle.Director;

// A run without end: each boss closes a loop and opens the next, harder one.
public sealed partial class EnemySpawnComponent
{
    /// <summary>Of the waves that come now. A new loop ends those of the old one, but not the battle.</summary>
    CancellationTokenSource loop = new();

    CancellationToken BeginLoop()
    {
        loop.Cancel();
        loop = CancellationTokenSource.CreateLinkedTokenSource(Left);
        return loop.Token;
    }

    /// <summary>Whose stores he hasn't left yet.</summary>
    List<FelledBoss> felledBosses = [];
    /// <summary>What he buys isn't written down before he has left: then he begins to choose anew.</summary>
    bool isInStore;

    /// <summary>A small boss is worth a rest, the great one a new loop.</summary>
    public async Task OnKillEndlessBoss(Entity boss)
    {
        const int SmallShower = 50, GreatShower = 500;
        CancellationToken left = Left;
        var felled = new FelledBoss
        {
            m_IsSmall = World.Has<SmallBoss>(boss),
            m_Kind = World.TryGet(boss, out Enemy enemy) ? Database.Get<EnemyDatabase>()!.Values[enemy.Index].Guid : Guid.Empty,
        };
        felledBosses.Add(felled);
        SaveMoment();
        await PlayBossDeadAnim(felled.m_IsSmall ? SmallShower : GreatShower);
        await OpenStore(felled, left);
    }

    async Task OpenStore(FelledBoss felled, CancellationToken left)
    {
        EnemyConfig? kind = Database.Get<EnemyDatabase>()!.Find(felled.m_Kind);
        (bool isSmall, LocalizedString name) = (felled.m_IsSmall, kind?.Name ?? default);
        await TimeSystem.WaitResume(left);
        if (!Start)
            return;
        isInStore = true;
        EndlessFate fate = Battle.Get<EndlessFate>();
        if (isSmall)
        {
            fate.DropCards(Battle);
        }
        else
        {
            if (fate.Curses.Count > 0)
                await screens.ShowCursesLifted(name, [.. fate.Curses]);
            fate.LiftCurses(Battle);
            SoberUp();
        }
        await screens.OpenEndlessStore(isSmall, kind?.Drawing ?? default);
        if (left.IsCancellationRequested)
            return;
        isInStore = false;
        felledBosses.Remove(felled);
        if (isSmall)
        {
            SaveMoment();
            return;
        }
        EndlessLoopRound++;
        Gains.OnCoinChanged?.Invoke(); // the purse has grown
        Round = 0;
        CancellationToken loopLeft = BeginLoop();
        LoadEnemy();
        var (fallen, wardedOff) = fate.LayCurses(Battle);
        SaveBattleSnapshot(first: true);
        SendWaves(0, 0, loopLeft);
        if (fallen.Count + wardedOff.Count == 0)
            return;
        await CustomTask.Delay(1000, loopLeft); // what he has bought may have opened something, too
        await screens.ShowCurses(name, fallen, wardedOff);
    }
}
