namespace Engine.Audio;

/// <summary>What is heard when something happens. One of the notes sounds, a little different each time.</summary>
public sealed record SoundEvent
{
    public string Patch { get; init; } = "";
    public string[] Notes { get; init; } = ["a4"];
    public string Bus { get; init; } = "SFX";
    public float Gain { get; init; } = 1;
    /// <summary>Semitones up or down by chance.</summary>
    public float Spread { get; init; }
    /// <summary>Moves with the key of the music, and leaves out the notes that rub with its chord, unless all do.</summary>
    public bool InKey { get; init; }
    /// <summary>How far to a side it is heard when it happens at the edge of the picture: 0 to 1. The hero's own stay in the middle.</summary>
    public float Width { get; init; }
    /// <summary>How many may sound at once, and how many seconds lie between two: crowds stay bearable.</summary>
    public int Voices { get; init; } = 4;
    public float Gap { get; init; } = 0.03f;
    /// <summary>How much all other buses step back while it sounds: 0 to 1.</summary>
    public float Hush { get; init; }
    /// <summary>Plays a piece of music instead of a patch.</summary>
    public string Song { get; init; } = "";
    /// <summary>Songs that follow, each after so many rounds of the one before; then it begins again.</summary>
    public string[] PlayList { get; init; } = [];
    public int Turns { get; init; } = 2;
    /// <summary>Songs that take its place from a stage on.</summary>
    public Dictionary<int, string> Rises { get; init; } = [];
    /// <summary>Puts the buses into this state until the event is stopped.</summary>
    public string Snapshot { get; init; } = "";
}

/// <summary>How a bus always sounds, whatever the player has set.</summary>
public sealed record BusSound
{
    public float Gain { get; init; } = 1;
    /// <summary>How much of it the room gives back.</summary>
    public float Room { get; init; }
    /// <summary>
    /// How far its sounds make way for each other when dozens begin in a second: each is softer, and waits longer for its next turn,
    /// so that the seldom ones are heard. 0 for what nobody may miss.
    /// </summary>
    public float Crowd { get; init; }
}

/// <summary>How the buses sound while a state lasts, such as a pause.</summary>
public sealed record Snapshot
{
    public Dictionary<string, float> Gains { get; init; } = [];
    /// <summary>Hertz above which the named buses are muffled.</summary>
    public Dictionary<string, float> LowPass { get; init; } = [];
}

/// <summary>One file of content/sound: patches, events, songs, buses and snapshots by name. Names are shared by all files.</summary>
public sealed record SoundFile
{
    public Dictionary<string, Patch> Patches { get; init; } = [];
    public Dictionary<string, SoundEvent> Events { get; init; } = [];
    public Dictionary<string, Song> Songs { get; init; } = [];
    public Dictionary<string, BusSound> Buses { get; init; } = [];
    public Dictionary<string, Snapshot> Snapshots { get; init; } = [];
}
