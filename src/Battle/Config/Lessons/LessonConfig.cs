namespace Vornhald.Config;

/// <summary>What a new player learns. The account keeps for each whether he has.</summary>
public enum LessonKind { FirstNight, Map, HouseRules, Workshop, Heroes, Tasks, Crates, Supplies, Storeroom, Pets }

/// <summary>A few words over a screen at its first opening, each of them one press long.</summary>
public sealed class LessonConfig : SerializedConfig
{
    public LessonKind Kind;
    /// <summary>The class of the form that it explains.</summary>
    [Needed] public string Screen = "";
    /// <summary>Words in the hall, on the evening when the place opens. Then the hero goes there by himself.</summary>
    public LessonStep? Invitation;
    public List<LessonStep> Steps = [];
}

public sealed class LessonStep
{
    [Needed] public LocalizedString Title, Words;
    /// <summary>
    /// The widget that stays in the light, by the end of its path. Without one, or if it isn't in view, nothing is dimmed; what
    /// stands for it then follows after a |.
    /// </summary>
    public string Target = "";
    /// <summary>Whether going on presses it.</summary>
    public bool Presses;
    /// <summary>Things that he needs for it, which come with the words.</summary>
    public List<RewardBaseConfig> Gifts = [];
}

/// <summary>All lessons, and what the guided first night asks for, round by round.</summary>
public sealed class LessonDatabase : SerializedDatabase<LessonConfig>
{
    public List<NightTask> Tasks = [];
    /// <summary>Coins for whoever has been through the first night, or has skipped it.</summary>
    [AtLeast(0)] public int FirstNightCoins;
    /// <summary>The pages of the help.</summary>
    public List<HelpTopicConfig> Help = [];
}
