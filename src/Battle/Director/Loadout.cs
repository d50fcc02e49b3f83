namespace Vornhald.Battle.Director;

/// <summary>
/// What somebody takes into a night, as he had it when he set out: the battle asks for nothing else. It is plain data that
/// stands in the night's snapshot, so whoever is interrupted goes on with what he began with.
/// </summary>
[SavedAs("Vornhald.Loadout")]
public sealed class Loadout
{
    /// <summary>Whose night it is, as his account calls him. Older nights don't tell.</summary>
    public string Player = "";

    // The snapshot tells who goes out, and in which coat; here stands what has become of him.
    /// <summary>Worn by the hero; empty for nothing.</summary>
    public Guid Ornament;
    public int Breakthroughs;
    public int HeroLevel = 1;
    /// <summary>Talents that he has learned.</summary>
    public int Skills;
    /// <summary>From 0 to 3.</summary>
    public int Rank;
    /// <summary>Lives won for good.</summary>
    public int ExtraLives;
    /// <summary>Levels of the lasting improvements.</summary>
    public Dictionary<Guid, int> Improvements = [];
    public List<LoadoutWeapon> Weapons = [];
    /// <summary>All pets that he has, carried or not.</summary>
    public List<LoadoutPet> Pets = [];
    /// <summary>Props that the crates may bring tonight.</summary>
    public List<Guid> Props = [];
    /// <summary>Which prop each imitation stands for.</summary>
    public Dictionary<Guid, Guid> Imitations = [];
    /// <summary>How soon crates come, and how near.</summary>
    public int CrateColdLevel = 1, CrateDistanceLevel = 1;
    /// <summary>Mixed for a usual night; others leave them on the counter.</summary>
    public List<BartendPossessEffectData> Drinks = [];
    /// <summary>Festivals that are on tonight.</summary>
    public List<Guid> Festivals = [];
    /// <summary>A festival is on whose coins can be found at night.</summary>
    public bool TakesFestivalCoins;
    /// <summary>Stories that go on, and the stage of each.</summary>
    public Dictionary<Guid, int> Stories = [];
    /// <summary>The record that lies at this place is still missing in the hall.</summary>
    public bool MissesRecord;

    // How much of a beginner he is.
    /// <summary>Nights behind him.</summary>
    public int Nights;
    /// <summary>He has been through the guided night, through one of his own, and has won at the first place.</summary>
    public bool IsTaught, HasFoughtAlone, HasWon;

    public int LevelOf(GlobalEnhancementConfig improvement) => Improvements.GetValueOrDefault(improvement.Guid);
    /// <summary>None for a weapon that isn't his.</summary>
    public LoadoutWeapon? Weapon(Guid weapon) => Weapons.Find(own => own.Guid == weapon);
    /// <summary>None for somebody else's.</summary>
    public LoadoutPet? Pet(Guid pet) => Pets.Find(own => own.Guid == pet);
}

[SavedAs("Vornhald.LoadoutWeapon")]
public sealed class LoadoutWeapon
{
    public Guid Guid;
    /// <summary>It may come out of a chest.</summary>
    public bool IsOn;
    /// <summary>All that he has for it, and those that may be offered.</summary>
    public List<Guid> Parts = [], PartsOn = [];
    /// <summary>Of its blessings.</summary>
    public List<PartType> Colors = [];
}

[SavedAs("Vornhald.LoadoutPet")]
public sealed class LoadoutPet
{
    public Guid Guid;
    public int Level = 1;
    public List<Guid> Traits = [];
    /// <summary>It comes along.</summary>
    public bool IsCarried;
}
