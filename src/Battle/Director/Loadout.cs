namespace Vornhald.Battle.Director;

/// <summary>
/// What somebody takes into a night, as he had it when he set out: the battle asks for nothing else. It is plain data that
/// stands in the night's snapshot, so whoever is interrupted goes on with what he began with.
/// </summary>
[SavedAs("Vornhald.Loadout")]
public sealed class Loadout
{
    /// <summary>The name of the player's account, which tells whose night it is. Older nights don't have it.</summary>
    public string Player = "";

    // The snapshot tells who goes out, and in which coat; here stands what has become of him.
    /// <summary>The ornament that the hero wears; empty for none.</summary>
    public Guid Ornament;
    public int Breakthroughs;
    public int HeroLevel = 1;
    /// <summary>Talents that he has learned.</summary>
    public int Skills;
    /// <summary>How famous he is, from 0 to 3.</summary>
    public int Rank;
    /// <summary>Lives that he has won for good.</summary>
    public int ExtraLives;
    /// <summary>Levels of the lasting improvements.</summary>
    public Dictionary<Guid, int> Improvements = [];
    public List<LoadoutWeapon> Weapons = [];
    /// <summary>All pets that he has, carried or not.</summary>
    public List<LoadoutPet> Pets = [];
    /// <summary>Props that the crates may bring tonight.</summary>
    public List<Guid> Props = [];
    /// <summary>The prop for which each imitation stands.</summary>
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

    // These tell how much of a beginner he is.
    /// <summary>Nights behind him.</summary>
    public int Nights;
    /// <summary>Whether he has been through the guided night, through one of his own, and has won at the first place.</summary>
    public bool IsTaught, HasFoughtAlone, HasWon;

    public int LevelOf(GlobalEnhancementConfig improvement) => Improvements.GetValueOrDefault(improvement.Guid);
    /// <summary>Finds one of his weapons; none if it isn't his.</summary>
    public LoadoutWeapon? Weapon(Guid weapon) => Weapons.Find(own => own.Guid == weapon);
    /// <summary>Finds one of his pets; none if it isn't his.</summary>
    public LoadoutPet? Pet(Guid pet) => Pets.Find(own => own.Guid == pet);
}

[SavedAs("Vornhald.LoadoutWeapon")]
public sealed class LoadoutWeapon
{
    public Guid Guid;
    /// <summary>Whether it may come out of a chest.</summary>
    public bool IsOn;
    /// <summary>All parts that he has for it, and those that may be offered.</summary>
    public List<Guid> Parts = [], PartsOn = [];
    /// <summary>The colours of its blessings that he has.</summary>
    public List<PartType> Colors = [];
}

[SavedAs("Vornhald.LoadoutPet")]
public sealed class LoadoutPet
{
    public Guid Guid;
    public int Level = 1;
    public List<Guid> Traits = [];
    /// <summary>Whether it comes along.</summary>
    public bool IsCarried;
}
