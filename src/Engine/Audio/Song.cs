namespace Engine.Audio;

/// <summary>
/// A piece of music that repeats. It is made of parts, each with a letter, its chords and what the tracks play in it.
/// Bars are separated by "|" and hold as many steps as fit evenly: "c4" is a note, "5" the fifth of the bar's chord,
/// "1+3+5" sounds together, "-" holds the note before, "." is silence. The bar "%" is the one before. What is shorter than its
/// part begins again, so a drum needs a bar or two.
/// </summary>
public sealed record Song
{
    public float BeatsPerMinute { get; init; } = 100;
    public int BeatsPerBar { get; init; } = 4;
    /// <summary>Half tones by which sounds that follow its key are moved. Their notes are written for D minor.</summary>
    public int Tune { get; init; }
    /// <summary>The parts in their order, by letter; spaces are for the reader.</summary>
    public string Form { get; init; } = "A";
    /// <summary>The chords of each part: "Dm | C G".</summary>
    public Dictionary<string, string> Chords { get; init; } = [];
    /// <summary>Melodies by name, for tracks that take turns at them.</summary>
    public Dictionary<string, string> Lines { get; init; } = [];
    public Track[] Tracks { get; init; } = [];
}

public sealed record Track
{
    public string Patch { get; init; } = "";
    public float Gain { get; init; } = 1;
    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; init; }
    public int Octave { get; init; }
    /// <summary>Chords are played with their root at or above this note.</summary>
    public string Lowest { get; init; } = "c3";
    /// <summary>Heard while the parameter "Stage" lies in this range.</summary>
    public float FromStage { get; init; }
    public float ToStage { get; init; } = 100;
    /// <summary>What is played in the parts with these letters: bars, or the name of a line. It pauses in all others.</summary>
    public Dictionary<string, string> Parts { get; init; } = [];
}
