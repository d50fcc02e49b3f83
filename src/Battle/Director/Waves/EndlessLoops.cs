namespace Vornhald.Battle.Director;

/// <summary>A run without end: each boss closes a loop and opens the next, harder one.</summary>
sealed class EndlessLoops(NightCourse night) : NightPart(night)
{
    public int Loop { get; private set; }
    /// <summary>Rounds of all loops together.</summary>
    public int TotalRounds { get; private set; }
    public float Growth => Night.Loader.MapConfig?.OverseasEndlessEnemyGroupConfigAsset.Value?.GrowthIn(Loop) ?? 1;

    /// <summary>The lifetime of the waves that come now. A new loop ends those of the old one, but not the battle.</summary>
    Lifetime waves = new();

    public CancellationToken Begin()
    {
        waves.End();
        waves = new Lifetime(Night.Left);
        return waves.Token;
    }

    public void BeginRound(bool isNew)
    {
        TotalRounds += isNew ? 1 : 0;
        Battle.News.EndlessRoundBegan?.Invoke();
    }

    /// <summary>Bosses whose stores he hasn't left yet.</summary>
    List<FelledBoss> felledBosses = [];
    /// <summary>Whether he is in a store. What he buys isn't written down before he has left: then he begins to choose anew.</summary>
    public bool IsInStore { get; private set; }

    public void Record(BattleSnapshot snapshot) =>
        (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, snapshot.m_FelledBosses) = (Loop, TotalRounds, [.. felledBosses]);

    public void Restore(BattleSnapshot snapshot) =>
        (Loop, TotalRounds, felledBosses) = (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, [.. snapshot.m_FelledBosses]);

    /// <summary>Opens the stores that were still open, or to come, when the game was closed.</summary>
    public void OpenStores() => felledBosses.ForEach(boss =>
    {
        PayBet(boss); // older games did so in the store
        Battle.Start(_ => OpenStore(boss));
    });

    void PayBet(FelledBoss boss)
    {
        if (!boss.m_IsSmall)
            Battle.Get<EndlessDeals>().Settle(Gains);
    }

    /// <summary>A small boss is worth a rest, the great one a new loop.</summary>
    public async Task OnKillEndlessBoss(Entity boss)
    {
        const int SmallShower = 50, GreatShower = 500;
        var felled = new FelledBoss
        {
            m_IsSmall = World.Has<SmallBoss>(boss),
            m_Kind = World.TryGet(boss, out Enemy enemy) ? Content.Enemies.Values[enemy.Index].Guid : Guid.Empty,
        };
        felledBosses.Add(felled);
        PayBet(felled); // he may go home without seeing the store
        Night.Diary.SaveMoment();
        await Night.Scenes.PlayBossDeadAnim(felled.m_IsSmall ? SmallShower : GreatShower, boss);
        await OpenStore(felled);
    }

    Task stores = Task.CompletedTask;

    /// <summary>Opens the store of a boss. Two may fall in one moment: the second opens when the first has been left.</summary>
    Task OpenStore(FelledBoss felled) => stores = OpenStore(felled, after: stores);

    async Task OpenStore(FelledBoss felled, Task after)
    {
        await after.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        CancellationToken left = Night.Left;
        left.ThrowIfCancellationRequested();
        EnemyConfig? kind = Content.Enemies.Find(felled.m_Kind);
        (bool isSmall, LocalizedString name) = (felled.m_IsSmall, kind?.Name ?? default);
        await TimeSystem.WaitResume(left);
        if (!Night.IsRunning)
            return;
        Night.Diary.SaveMoment(); // what the boss has left is gathered by now
        IsInStore = true;
        EndlessFate fate = Battle.Get<EndlessFate>();
        if (isSmall)
        {
            fate.DropCards(Battle);
        }
        else
        {
            if (fate.Curses.Count > 0)
                await Night.Screens.ShowCursesLifted(name, [.. fate.Curses]);
            fate.LiftCurses(Battle);
            Night.Drinks.SoberUp();
        }
        await Night.Screens.OpenEndlessStore(isSmall, kind?.Drawing ?? default);
        if (left.IsCancellationRequested)
            return;
        IsInStore = false;
        Night.Diary.Snapshot!.m_Choices++;
        felledBosses.Remove(felled);
        if (isSmall)
            Night.Diary.SaveMoment();
        else
            await BeginNext(name, fate);
    }

    async Task BeginNext(LocalizedString boss, EndlessFate fate)
    {
        Loop++;
        Gains.OnCoinChanged?.Invoke(); // the purse has grown
        Night.Rounds.StartOver();
        CancellationToken left = Begin();
        Night.Creatures.LoadEnemy();
        var (fallen, wardedOff) = fate.LayCurses(Battle);
        Night.Diary.SaveBattleSnapshot(first: true);
        Night.Rounds.SendWaves(left);
        if (fallen.Count + wardedOff.Count == 0)
            return;
        await CustomTask.Delay(1000, left); // what he has bought may have opened something, too
        await Night.Screens.ShowCurses(boss, fallen, wardedOff);
    }
}
