namespace Vornhald.Battle.Director;

/// <summary>What the hero did in a night, for whoever counts it when it is over.</summary>
[SavedAs("Vornhald.NightDeeds")]
public sealed class NightDeeds
{
    public int Kills;
    /// <summary>How many have fallen, by the creature's place in the database. Places below 0 stand for elites, bosses and feats.</summary>
    public Dictionary<int, int> KilledKinds = [];
    public int Deaths;
    /// <summary>How often he was hurt.</summary>
    public int Hits;
    /// <summary>All damage that he has dealt.</summary>
    public float Damage;
    public float TotalExp;
    /// <summary>How far he has walked.</summary>
    public float Way;
    public float LongestStop;
    /// <summary>Whether he never moved for the first two minutes.</summary>
    public bool HasRested;
    /// <summary>Whether he has found a record for the hall.</summary>
    public bool HasRecord;
    public List<AirDropData> UsedProps = [];
    /// <summary>A bet on a round of an endless run that isn't over.</summary>
    public int Stake;
    /// <summary>How much more his wages and his fame are worth, in shares.</summary>
    public float CoinAddition, PrestigeAddition;
    public float HpRecovery, Defence;
    /// <summary>The kind of creature that felled him; none while he stands.</summary>
    public Guid Foe;
    /// <summary>Whether he had no air left, so that nobody has felled him.</summary>
    public bool HasDrowned;
    /// <summary>Whether the water took him as he stood still, and nobody else.</summary>
    public bool HasLetGo;
    /// <summary>Stories of which he has found something, with the stage that had laid it there.</summary>
    public Dictionary<Guid, int> StoryFinds = [];
    /// <summary>Stages whose creature got away.</summary>
    public List<int> StoryEscapes = [];
}
