namespace Vornhald.Battle.Progression;

/// <summary>The blessings that the hero has, whichever weapon they lie on.</summary>
sealed class Blessings(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    readonly List<AttributeEntryConfig> entries = [];
    /// <summary>Blessings that a curse keeps from working, in the order in which he took them.</summary>
    readonly List<AttributeEntryConfig> asleep = [];

    public int Asleep => asleep.Count;

    public void Add(AttributeEntryConfig entry) => entries.Add(entry);

    /// <summary>Lets a blessing work, unless a curse lies on its colour.</summary>
    public void Enable(WeaponDetail weapon, BlessPart bless)
    {
        if (Battle.Get<EndlessFate>().DepriveBlessList.Contains(bless.Type))
            asleep.Add(bless.AttributeEntryConfig);
        else
            bless.Enable(Battle, weapon, Hero);
    }

    /// <summary>Lets sleeping blessings work again, but for so many of the youngest.</summary>
    public void Wake(int butFor)
    {
        int count = Math.Max(0, asleep.Count - butFor);
        asleep[..count].ForEach(entry => entry.EnableAttributeEntry(Battle, Hero));
        asleep.RemoveRange(0, count);
    }

    public bool HasAll(List<ConfigRef<AttributeEntryConfig>> needed) => needed.TrueForAll(entry => entries.Contains(entry.Value!));

    /// <summary>Whether the hero may have the entry once more.</summary>
    public bool HasRoomFor(AttributeEntryConfig entry) => entry.MaxLimit == -1 || entries.Count(held => held == entry) < entry.MaxLimit;
}
