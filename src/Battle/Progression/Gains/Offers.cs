namespace Vornhald.Battle.Progression;

/// <summary>What the player may choose from for his weapons.</summary>
sealed class Offers(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    /// <summary>How often a weapon may carry the same part.</summary>
    public const int MostCopies = 6;
    const int MostRepeats = 50;
    static readonly PartType[] commonColors = [PartType.Red, PartType.Blue, PartType.Green];

    /// <summary>Parts that fit the weapon, in any order; -1 is all of them.</summary>
    public List<PartConfig> GetWeaponParts(WeaponDetail weapon, int count)
    {
        if (IsEndless)
            return DrawEndless(weapon, count);
        List<PartConfig> parts = Draw(weapon.WeaponConfig.GetPartConfigList().Where(part => Fits(weapon, part)), int.MaxValue);
        if (LessonFor(weapon) is { } lesson && parts.Find(lesson.IsFirst) is { } first)
            parts = [first, .. parts.Where(part => part != first)];
        return count < 0 ? parts : [.. parts.Take(count)];
    }

    Lesson? LessonFor(WeaponDetail weapon) => Lesson.Of(weapon, Battle.Loadout, FirstNight.IsOn);

    /// <summary>Draws parts for an endless run, where common ones come more often.</summary>
    List<PartConfig> DrawEndless(WeaponDetail weapon, int count)
    {
        List<EndlessPartConfig> left = weapon.WeaponConfig.EndlessPartConfigs.FindAll(part => Fits(weapon, part));
        var drawn = new List<PartConfig>();
        while (drawn.Count != count && Weighted.Pick(left, static part => part.Weight, Dice) is { } part)
        {
            left.Remove(part);
            drawn.Add(part);
        }
        return drawn;
    }

    /// <summary>Whether the part may be offered. For a weapon of his own the player has chosen the parts in the workshop.</summary>
    bool IsEnabled(WeaponDetail weapon, PartConfig part) => !part.IgnoreSelect
        && (Battle.Loadout.Weapon(weapon.WeaponGuid) is { } own ? own.PartsOn.Contains(part.Guid) : part.LockStateConfig is NoNeedUnlockConfig);

    /// <summary>An endless run makes use of all that the player has.</summary>
    bool IsOwned(WeaponDetail weapon, EndlessPartConfig part) => part.LockStateConfig is NoNeedUnlockConfig
        || Battle.Loadout.Weapon(weapon.WeaponGuid)?.Parts.Contains(part.NormalPart) == true;

    static int Copies(WeaponDetail weapon, PartConfig part) => weapon.WeaponParts.Count(held => held.PartConfig == part);

    /// <summary>Whether all that the part does is to shorten a pause that is as short as it gets.</summary>
    bool IsSpent(WeaponDetail weapon, PartConfig part) =>
        part is { StatModifiers: [{ StatType: StatType.ColdDown }], EquipmentBuff: [], BulletBuff: [], AttackBuff: [] }
        && World.TryGet(weapon.WeaponEntity, out EquipmentData now) && !MathUtility.IsInfinity(now.Pause) && Preview(weapon, part) == null;

    /// <summary>
    /// The first number that a part would change and players know from the weapon, before and after; null when there is none. One that
    /// completes a pair works three times at once: itself, and then both of them again.
    /// </summary>
    public (StatType Stat, float Before, float After)? Preview(WeaponDetail weapon, PartConfig part)
    {
        EquipmentData before = World.Get<EquipmentData>(weapon.WeaponEntity), after = before;
        for (int times = Gains.Resonance.CompletesPair(weapon, part) ? 3 : 1; times > 0; times--)
        {
            foreach (StatModifer change in part.StatModifiers)
                after.Modify(change);
        }
        if (World.TryGet(weapon.WeaponEntity, out WeaponShape shape))
            after.Atk.ModifyRatio(shape.DamageRate);
        if (World.TryGet(weapon.WeaponEntity, out CoinDamageAdd wealth) && World.TryGet(weapon.WeaponEntity, out CoinDamageAddState worth))
            wealth.Count(ref after, worth, Services.CenterControlComponent.Coin);
        if (World.Has<BulletsGather>(weapon.WeaponEntity)) // it stays a single shot, and grows
            after.BulletCount = before.BulletCount;
        foreach (StatType stat in part.StatModifiers.Select(static change => change.StatType))
        {
            if (stat is StatType.Atk or StatType.BulletCount or StatType.ColdDown && before.GetValue(stat) != after.GetValue(stat))
                return (stat, before.GetValue(stat), after.GetValue(stat));
        }
        return null;
    }

    bool Fits(WeaponDetail weapon, PartConfig part) => part.Suits(weapon.WeaponEvoType) && !IsSpent(weapon, part)
        && Gains.Resonance.CanResonate(weapon, part) && !weapon.WeaponParts.Exists(held => part.MutexPartConfigs.Contains(held.PartConfig.Kind))
        && (part is EndlessPartConfig endless
            ? IsOwned(weapon, endless) && (endless.MaxLimit == -1 || Copies(weapon, part) < endless.MaxLimit)
                && (!part.IsUnique || weapon.WeaponParts.Find(static held => held.PartConfig.IsUnique) is not { } unique || unique.PartConfig == part)
            : IsEnabled(weapon, part) && Copies(weapon, part) < MostCopies
                && LessonFor(weapon)?.Offers(part, Copies(weapon, part)) != false);

    /// <summary>Draws up to so many parts, and blessings for the rest. Where one kind finds no room the other takes its place.</summary>
    public List<PartBase> GetWeaponPartSelectList(WeaponDetail weapon, int maxPartCount)
    {
        int parts = Gains.FreeBlessSlots(weapon) < 1 ? Math.Max(0, maxPartCount) : Gains.FreePartSlots(weapon) < 1 ? 0 : 2;
        List<PartBase> offers = [.. GetWeaponParts(weapon, parts).Select(static part => new WeaponPart(part))];
        if (Gains.FreeBlessSlots(weapon) < 1)
            return offers;
        int blessings = parts == 0 ? maxPartCount : Math.Max(2, maxPartCount - offers.Count);
        PartType[] colors = LessonFor(weapon) is { } lesson ? [lesson.Blessing] : [.. Colors(weapon).Except(Battle.Get<EndlessFate>().IgnoreBlessList)];
        offers.AddRange(DrawBlessings(colors, blessings));
        return offers;
    }

    IEnumerable<PartType> Colors(WeaponDetail weapon) => Battle.Loadout.Weapon(weapon.WeaponGuid)?.Colors ?? commonColors.AsEnumerable();

    /// <summary>Draws blessings that differ from each other, so there may be fewer than wanted.</summary>
    List<BlessPart> DrawBlessings(PartType[] colors, int count)
    {
        var drawn = new List<BlessPart>();
        for (int repeats = 0; drawn.Count < count && repeats < MostRepeats && colors.Length > 0; repeats++)
        {
            PartType color = colors[Dice.Next(colors.Length)];
            if (DrawBlessing(color) is { } bless && !drawn.Exists(one => one.AttributeEntryConfig == bless.AttributeEntryConfig))
                drawn.Add(bless);
        }
        return drawn;
    }

    /// <summary>Draws one blessing of the colour; null when nothing of it is left for the hero.</summary>
    public BlessPart? DrawBlessing(PartType color)
    {
        List<AttributeEntryConfig> entries = color.Entries()?.Values
            .FindAll(entry => Gains.Blessings.HasAll(entry.PrependAttributeEntryConfigs) && Gains.Blessings.HasRoomFor(entry)) ?? [];
        return entries.Count == 0 ? null : new BlessPart(color, entries[Dice.Next(entries.Count)]);
    }

    public bool CanAddPart(WeaponDetail weapon) => Gains.FreeBlessSlots(weapon) > 0 || CanAddWeaponPart(weapon);
    public bool CanAddWeaponPart(WeaponDetail weapon) =>
        Gains.FreePartSlots(weapon) > 0 && PartsOf(weapon.WeaponConfig).Any(part => Fits(weapon, part));

    /// <summary>All parts that can be put on a weapon in this battle.</summary>
    public IEnumerable<PartConfig> PartsOf(WeaponConfig weapon) => IsEndless ? weapon.EndlessPartConfigs : weapon.GetPartConfigList();

    /// <summary>Weapons of the player that the hero doesn't carry yet.</summary>
    public IEnumerable<WeaponConfig> NewWeapons => Battle.Loadout.Weapons
        .Where(static own => own.IsOn).Select(static own => Content.Weapons.Find(own.Guid)).OfType<WeaponConfig>()
        .Where(weapon => !Weapons.Exists(held => held.WeaponConfig == weapon));

    /// <summary>Some of them, in any order.</summary>
    public List<WeaponConfig> GetNewWeaponList(int count) => Draw(NewWeapons, count);

    List<T> Draw<T>(IEnumerable<T> candidates, int count)
    {
        T[] shuffled = [.. candidates];
        Dice.Shuffle(shuffled);
        return [.. shuffled.Take(count)];
    }
}
