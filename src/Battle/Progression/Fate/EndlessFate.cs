namespace Vornhald.Battle.Progression;

/// <summary>What lies on the hero of an endless run: the curses of this loop, and the cards that he has taken.</summary>
public sealed class EndlessFate
{
    /// <summary>Seconds for which a hand of cards lasts.</summary>
    public const float HandLasts = 300;
    const int MostCurses = 3;

    List<CurseEntryConfig> wardedCurses = [];
    HashSet<PartType> wardedColors = [];
    int wards;
    float chance;

    public List<CurseEntryConfig> Curses { get; } = [];
    public List<FateCardEntryConfig> Cards { get; private set; } = [];
    public float CardTime { get; private set; }
    /// <summary>The talisman that he bought last, and whether anything is left of it.</summary>
    public Guid CarryProtective { get; internal set; }
    public bool HasProtective => wards > 0 || wardedCurses.Count > 0 || wardedColors.Count > 0;
    /// <summary>Blessings of these colours aren't offered, or don't help.</summary>
    public List<PartType> IgnoreBlessList { get; } = [];
    public List<PartType> DepriveBlessList { get; } = [];
    internal Dictionary<ChangeWeaponEntry, WeaponDetail> ChangedWeapons { get; } = [];
    /// <summary>The slots that cards have changed, by the card.</summary>
    internal Dictionary<Guid, int> ChangedSlots => Cards.Where(card => ChangedBy(card) != null)
        .ToDictionary(static card => card.Guid, card => ChangedBy(card)!.Index);
    WeaponDetail? ChangedBy(FateCardEntryConfig card) =>
        card.FateCardEntries.OfType<ChangeWeaponEntry>().Select(entry => ChangedWeapons.GetValueOrDefault(entry)).FirstOrDefault();

    public void TakeCards(BattleContext battle, List<FateCardEntryConfig> hand, float seconds = HandLasts)
    {
        DropCards(battle);
        (Cards, CardTime) = (hand, seconds);
        Invoke(battle, hand.SelectMany(static card => card.FateCardEntries));
    }

    public void DropCards(BattleContext battle)
    {
        Remove(battle, Cards.SelectMany(static card => card.FateCardEntries));
        Cards = [];
    }

    internal void Pass(BattleContext battle, float seconds)
    {
        if (Cards.Count > 0 && (CardTime -= seconds) <= 0)
            DropCards(battle);
    }

    /// <summary>A new loop may bring new curses. Tells which have come, and which were warded off.</summary>
    public (List<CurseEntryConfig> Fallen, List<CurseEntryConfig> WardedOff) LayCurses(BattleContext battle)
    {
        var (fallen, wardedOff) = (new List<CurseEntryConfig>(), new List<CurseEntryConfig>());
        CurseDataBase curses = Database.Get<CurseDataBase>();
        if (!IsCursed(ref battle.World.Random, curses))
            return (fallen, wardedOff);
        List<CurseEntryConfig> all = [.. curses.Values];
        for (int left = battle.World.Random.NextInt(1, MostCurses + 1); left > 0 && all.Count > 0; left--)
        {
            CurseEntryConfig curse = all[battle.World.Random.NextInt(all.Count)];
            all.Remove(curse);
            (WardsOff(curse) ? wardedOff : fallen).Add(curse);
        }
        Lay(battle, fallen);
        return (fallen, wardedOff);
    }

    public void Lay(BattleContext battle, List<CurseEntryConfig> curses)
    {
        Curses.AddRange(curses);
        Invoke(battle, curses.SelectMany(static curse => curse.CurseEntries));
    }

    /// <summary>Tells new templates what lies on them: those who come from now on are made anew.</summary>
    internal void CurseCreatures(BattleContext battle) =>
        Invoke(battle, Curses.SelectMany(static curse => curse.CurseEntries).Where(static entry => entry is EnemyAdjust or AllEnemyIgnoreImmuneBuff));

    public void LiftCurses(BattleContext battle)
    {
        Remove(battle, Curses.SelectMany(static curse => curse.CurseEntries));
        Curses.Clear();
        battle.Gains.WakeBlessings();
    }

    bool IsCursed(ref Rng random, CurseDataBase curses)
    {
        if (chance == 0)
            chance = curses.FirstTriggerProbability;
        bool isCursed = random.Chance(chance);
        chance = isCursed ? chance * curses.TriggerReduceProbability : chance + curses.IncreaseProbability;
        return isCursed;
    }

    /// <summary>
    /// Whether a ward keeps the curse off. Each helps once: first that against this very curse, then that against any, last that of its
    /// colour.
    /// </summary>
    bool WardsOff(CurseEntryConfig curse)
    {
        if (wardedCurses.Remove(curse))
            return true;
        if (wards > 0)
        {
            wards--;
            return true;
        }
        return curse.CurseEntries.OfType<BlessCurseEntry>().Any(entry => wardedColors.Remove(entry.TargetType));
    }

    /// <summary>Puts a talisman on. What is left of the last one is lost.</summary>
    internal void Carry(EndLessProtectiveTalisman talisman)
    {
        wardedCurses.Clear();
        wardedCurses.AddRange(talisman.Curses.Select(static curse => curse.Value!));
        wardedColors.Clear();
        wardedColors.UnionWith(talisman.Parts);
        (wards, CarryProtective) = (talisman.Count, talisman.Guid);
    }

    static void Invoke(BattleContext battle, IEnumerable<FateCardEntry> entries)
    {
        foreach (FateCardEntry entry in entries)
            entry.Invoke(battle, battle.Hero);
    }

    static void Remove(BattleContext battle, IEnumerable<FateCardEntry> entries)
    {
        foreach (FateCardEntry entry in entries)
            entry.Remove(battle, battle.Hero);
    }

    /// <summary>The hero has got up again, with all his hit points.</summary>
    public static void OnRevival(BattleContext battle, Entity hero)
    {
        int loop = battle.Services.EnemySpawn.EndlessLoopRound;
        if (battle.World.TryGet(hero, out EasterTimeDamage blow))
            battle.Frame.Find<EnemyControlSystem>()!.TakeDamageToAllEnemy(
                blow.Damage * (1 + Enumerable.Range(1, Math.Max(0, loop)).Sum(static i => 0.5f * i * i + 10)));
        if (battle.World.TryGet(hero, out EasterTimeLoseHp price))
            battle.World.Get<HPData>(hero).Hp.CurrentValue *= price.HpRadio;
    }

    /// <summary>His protection against curses, as the snapshot of the battle has it.</summary>
    internal (float Chance, HashSet<PartType> Colors, int Wards, List<Guid> Curses) Protection
    {
        get => (chance, wardedColors, wards, wardedCurses.ConvertAll(static curse => curse.Guid));
        set => (chance, wardedColors, wards, wardedCurses) = (value.Chance, value.Colors, value.Wards, [.. Find(value.Curses)]);
    }

    internal void ReturnCurses(BattleContext battle, List<Guid> curses) => Lay(battle, [.. Find(curses)]);

    internal void ReturnCards(BattleContext battle, List<Guid> hand, float seconds, Dictionary<Guid, int> slots)
    {
        IEnumerable<FateCardEntryConfig> cards = Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All);
        TakeCards(battle, [.. hand.Select(guid => cards.FirstOrDefault(card => card.Guid == guid)).OfType<FateCardEntryConfig>()], seconds);
        if (battle.World.TryGet(battle.Hero, out LockHp hold) && hold.Time > 0) // of a card that protects him only at first
            battle.World.Get<LockHp>(battle.Hero).Time = Math.Max(0, hold.Time - (HandLasts - seconds));
        foreach (FateCardEntryConfig card in Cards)
        {
            if (slots.TryGetValue(card.Guid, out int slot) && battle.Gains.WeaponDictionary.Find(held => held.Index == slot) is { } weapon)
                card.FateCardEntries.OfType<ChangeWeaponEntry>().ToList().ForEach(entry => entry.Move(battle, weapon));
        }
    }

    /// <summary>Finds curses by their Guids. What doesn't exist any more is forgotten.</summary>
    static IEnumerable<CurseEntryConfig> Find(List<Guid> curses) =>
        curses.Select(static guid => Database.Get<CurseDataBase>().Find(guid)).OfType<CurseEntryConfig>();
}

/// <summary>Cards of fate last only a while.</summary>
sealed class FateCardSystem : BattleSystem
{
    protected override void Update() => Battle.Get<EndlessFate>().Pass(Battle, Clock.Delta);
}
