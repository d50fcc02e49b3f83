namespace Vornhald.Battle.Progression;

/// <summary>Experience and levels.</summary>
sealed class Experience(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    const int SteepLevels = 50, FirstNeed = 50;
    const float LevelUpLock = 2;

    /// <summary>A factor for all experience.</summary>
    public float ExpRatio { get; set; } = 1;
    /// <summary>Experience since the last level.</summary>
    public float Exp { get; set; }
    public float TotalExp { get; set; }
    public int Level { get; set; } = 1;

    /// <summary>Needs of the first levels that replace the usual ones, from level 1, which nobody has to reach; the last is never used, either.</summary>
    public List<int>? ExpNeedArray { get; set; }

    /// <summary>Lets the player choose something for a new level, and ends when he has. Without a screen he gets nothing.</summary>
    public Func<LevelUpType, CancellationToken, Task>? ChooseLevelUp { get; set; }

    /// <summary>Experience from the level before to this one.</summary>
    public int LevelUpNeed(int level)
    {
        if (IsEndless)
            return level < 2 ? 0 : level == 2 ? 50 : level * 150 + (level - 2) / 10 * 300 - 250;
        int given = ExpNeedArray?.Count ?? 0;
        if (level < given)
            return ExpNeedArray![level - 1];
        int step = level + given;
        // The growth falls from 1.4 at the second level to 1.2 at the fiftieth; the order of the sums decides the last digit.
        float growth = step > SteepLevels ? 1.2f : step * -0.004166665f + 1.4f + 0.00833333f;
        return (int)MathF.Floor(FirstNeed * MathF.Pow(growth, Math.Min(step, SteepLevels) - 2));
    }

    /// <summary>Gives experience, and everything that follows from it: it ends when the player has chosen for each new level.</summary>
    public Task ModifyExp(float count, CancellationToken cancellation = default)
    {
        Gain(count);
        return Rise(cancellation);
    }

    /// <summary>
    /// Gives him experience at once, also in a pause: whoever closes the game then has it. The level that it brings may have to wait.
    /// </summary>
    public void Gain(float count)
    {
        if (!Services.EnemySpawn.Start)
            return;
        float worth = count * ExpRatio * (1 + (World.TryGet(Hero, out Player player) ? player.ExpAddition.Value : 0));
        (Exp, TotalExp) = (Exp + worth, TotalExp + worth);
        Gains.OnExpChanged?.Invoke();
    }

    bool isRising;

    /// <summary>Brings the levels that are due. It is called in every tick, as some had to wait.</summary>
    public async Task Rise(CancellationToken cancellation)
    {
        if (isRising || !CanRise)
            return;
        isRising = true;
        try
        {
            await TimeSystem.WaitResume(cancellation);
            while (CanRise)
                await LevelUp(cancellation);
        }
        finally
        {
            isRising = false;
        }
    }

    /// <summary>
    /// Whether a new level may come. What an interrupted night had offered comes first. A dead hero's levels wait until he is back, and
    /// whoever has felled the last boss, or was caught on a run, needs no more.
    /// </summary>
    bool CanRise => Exp >= LevelUpNeed(Level + 1) && toCome.Count == 0 && Services.EnemySpawn.Start && World.Has<Player>(Hero) && !World.Has<Dead>(Hero)
        && !(World.TryGet(Hero, out ParkourState run) && run.GameOver) && !Battle.IsWon();

    /// <summary>Bought, or reached just before the battle was interrupted: nothing has been offered for them yet.</summary>
    readonly Queue<LevelUpType> toCome = [];

    /// <summary>What is offered to him, and how many choices he had made when it was, as long as he has taken nothing of it yet.</summary>
    (LevelUpType Offer, int? Since) choosing;

    public bool IsChoosing(BattleSnapshot snapshot) => choosing.Since == snapshot.m_BattleSnapshotEvents.Count;

    /// <summary>He has taken something that no list of gains knows.</summary>
    public void EndChoice() => choosing = default;

    /// <summary>Choices that still have to be made when an interrupted battle goes on.</summary>
    public List<LevelUpType> OpenChoices(BattleSnapshot snapshot) =>
        IsChoosing(snapshot) ? [choosing.Offer, .. toCome] : [.. toCome];

    /// <summary>Offers these choices one after the other, as soon as the battle goes on.</summary>
    public void ChooseLater(IEnumerable<LevelUpType> offers)
    {
        bool isAsked = toCome.Count > 0;
        foreach (LevelUpType offer in offers)
            toCome.Enqueue(offer);
        if (toCome.Count > 0 && !isAsked)
            Battle.Start(ChooseAll);
    }

    async Task ChooseAll(CancellationToken left)
    {
        while (toCome.Count > 0)
        {
            await Wait.Until(() => Services.EnemySpawn.Start && !Battle.Clock.IsPaused, left);
            await Choose(toCome.Dequeue(), left); // from now on it is a choice like any other, and comes back like one
        }
    }

    /// <summary>Lets him choose, or the game, once he has had enough of choosing and no weapon has room left.</summary>
    async Task Choose(LevelUpType offer, CancellationToken cancellation)
    {
        bool isFull = !Weapons.Exists(Gains.CanAddPart);
        choosing = (offer, Recording?.m_BattleSnapshotEvents.Count);
        if (ChooseLevelUp != null && !(isFull && Gains.FullLevel.IsChosenByGame))
            await TimeSystem.PauseFor(() => ChooseLevelUp(offer, cancellation));
        choosing = default;
        Recording?.m_Choices += 1;
        if (isFull && Gains.FullLevel.IsChosenByGame) // he may have said so on this very screen
            Gains.FullLevel.SmartChoiceLogic();
    }

    async Task LevelUp(CancellationToken cancellation)
    {
        Level++;
        Exp -= LevelUpNeed(Level);
        Gains.OnExpChanged?.Invoke();
        await Choose(FirstNight.IsOn ? LevelUpType.Beginner : LevelUpType.Default, cancellation);
        if (World.TryGet(Hero, out MechanicsData mechanics) && mechanics.IsLevelUpInvincible)
            LockHp.Protect(World, Hero, (mechanics.LockHpRatio + 1) * LevelUpLock);
    }
}
