using System.Globalization;

namespace Engine.Audio;

/// <summary>
/// Reads notes and chords as musicians write them. "a4" is 440 Hz, "c#5", "bb3"; "Dm", "F#" and "Bb" are chords, whose notes
/// are counted from the root: 1 3 5 8.
/// </summary>
public static class Notes
{
    const string Names = "c d ef g a b";
    const int A4 = 57;

    static readonly int[] major = [0, 2, 4, 5, 7, 9, 10];

    /// <summary>The number of half tones above c0.</summary>
    public static int Pitch(string note)
    {
        int octaveAt = note.Length > 2 && note[1] is '#' or 'b' ? 2 : 1;
        if (Root(note.AsSpan(0, Math.Min(note.Length, octaveAt))) is not { } step
            || !int.TryParse(note.AsSpan(Math.Min(note.Length, octaveAt)), NumberStyles.None, CultureInfo.InvariantCulture, out int octave))
            throw new FormatException($"\"{note}\" is no note. Write a letter, # or b if needed, and an octave: f#4.");
        return step + octave * 12;
    }

    static int? Root(ReadOnlySpan<char> name)
    {
        int step = name.Length > 0 && name[0] != ' ' ? Names.IndexOf(char.ToLowerInvariant(name[0])) : -1;
        return step < 0 ? null : name.Length == 1 ? step : step + (name[1] == '#' ? 1 : -1);
    }

    public static float Frequency(int pitch) => 440 * MathF.Pow(2, (pitch - A4) / 12f);
    public static float Frequency(string note) => Frequency(Pitch(note));

    /// <summary>A note of a chord by its number; the root is the first one at or above the lowest pitch.</summary>
    public static int InChord(string chord, int number, int lowest)
    {
        bool isMinor = chord.EndsWith('m');
        string root = isMinor ? chord[..^1] : chord;
        if (root.Length is not (1 or 2) || root.Length == 2 && root[1] is not ('#' or 'b') || Root(root) is not { } step || number < 1)
            throw new FormatException($"\"{chord}\" is no chord with a note {number}. Write its root, and m if it is minor: F#m.");
        int above = ((step - lowest) % 12 + 12) % 12;
        int inOctave = (number - 1) % 7;
        return lowest + above + (number - 1) / 7 * 12 + major[inOctave] - (isMinor && inOctave == 2 ? 1 : 0);
    }

    /// <summary>The notes of a chord in any octave, a bit for each half tone.</summary>
    public static int Bits(string chord) => 1 << InChord(chord, 1, 0) % 12 | 1 << InChord(chord, 3, 0) % 12 | 1 << InChord(chord, 5, 0) % 12;

    /// <summary>Whether a note lies a half tone beside one of a chord and belongs to none of them.</summary>
    public static bool Rubs(int pitch, int bits)
    {
        bool Has(int note) => (bits >> note % 12 & 1) != 0;
        return !Has(pitch) && (Has(pitch + 1) || Has(pitch + 11));
    }
}
