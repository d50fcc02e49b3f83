using System.Globalization;

namespace Engine.Audio;

/// <summary>Reads notes as musicians write them: "a4" is 440 Hz, "c#5", "bb3".</summary>
public static class Notes
{
    const string Names = "c d ef g a b";

    public static float Frequency(string note)
    {
        int step = note.Length > 1 ? Names.IndexOf(char.ToLowerInvariant(note[0])) : -1;
        int octaveAt = note.Length > 2 && note[1] is '#' or 'b' ? 2 : 1;
        if (step < 0 || note[0] == ' ' || !int.TryParse(note[octaveAt..], NumberStyles.None, CultureInfo.InvariantCulture, out int octave))
            throw new FormatException($"\"{note}\" is no note. Write a letter, # or b if needed, and an octave: f#4.");
        if (octaveAt == 2)
            step += note[1] == '#' ? 1 : -1;
        return 440 * MathF.Pow(2, (step - 9) / 12f + octave - 4);
    }
}
