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
    /// <summary>So many may sound at once, and so many seconds lie between two: crowds stay bearable.</summary>
    public int Voices { get; init; } = 4;
    public float Gap { get; init; } = 0.03f;
    /// <summary>Seconds that a note is held; 0 leaves it to the patch.</summary>
    public float Held { get; init; }
    public bool Loop { get; init; }
    /// <summary>Plays a piece of music instead of a patch.</summary>
    public string Song { get; init; } = "";
    /// <summary>Puts the buses into this state until the event is stopped.</summary>
    public string Snapshot { get; init; } = "";
}

/// <summary>
/// A piece of music that repeats. Each track names its patch and writes a bar after the other, separated by "|": as many
/// notes as fit evenly, "-" holds the note before, "." is silence, "c4+e4" sound together.
/// </summary>
public sealed record Song
{
    public float BeatsPerMinute { get; init; } = 100;
    public int BeatsPerBar { get; init; } = 4;
    public Track[] Tracks { get; init; } = [];
}

public sealed record Track
{
    public string Patch { get; init; } = "";
    public float Gain { get; init; } = 1;
    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; init; }
    /// <summary>Heard while the parameter "Stage" lies in this range.</summary>
    public float FromStage { get; init; }
    public float ToStage { get; init; } = 100;
    public string Bars { get; init; } = "";
}

/// <summary>How the buses sound while a state lasts, such as a pause.</summary>
public sealed record Snapshot
{
    public Dictionary<string, float> Gains { get; init; } = [];
    /// <summary>Hertz above which the named buses are muffled.</summary>
    public Dictionary<string, float> LowPass { get; init; } = [];
}

/// <summary>One file of content/sound: patches, events, songs and snapshots by name. Names are shared by all files.</summary>
public sealed record SoundFile
{
    public Dictionary<string, Patch> Patches { get; init; } = [];
    public Dictionary<string, SoundEvent> Events { get; init; } = [];
    public Dictionary<string, Song> Songs { get; init; } = [];
    public Dictionary<string, Snapshot> Snapshots { get; init; } = [];
}
