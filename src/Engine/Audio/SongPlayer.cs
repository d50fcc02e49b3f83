using System.Globalization;

namespace Engine.Audio;

/// <summary>Plays the notes of a song in time, over and over, and fades tracks in and out with the stage.</summary>
sealed class SongPlayer
{
    const float FadeSeconds = 1.2f;
    /// <summary>People play the first note of a bar a little louder, none exactly in time, and no two exactly alike: a drum would rattle.</summary>
    const float OnBeat = 0.9f, OffBeat = 0.78f, LooseSeconds = 0.004f, LooseGain = 0.12f;

    readonly record struct Note(int At, int Track, float Gain, float[] Samples);
    readonly record struct Step(string Text, string Chord, double At, double Length, float Gain);

    readonly Song song;
    readonly float[] levels;
    readonly Note[] notes;
    readonly int length;
    readonly double barLength;
    /// <summary>The notes of each bar's chords, as <see cref="Notes.Bits"/>.</summary>
    readonly int[][] chords;
    long position, turnStart;
    int next;
    /// <summary>The stage that is played. It changes with the bar: nobody leaves the band within one, and who joins it does so on the first beat.</summary>
    float stage;

    public SongPlayer(Song song, Func<string, int, float, float[]> render)
    {
        this.song = song;
        levels = new float[song.Tracks.Length];
        double bar = 60.0 / song.BeatsPerMinute * song.BeatsPerBar;
        var steps = song.Tracks.Select(static _ => new List<Step>()).ToArray();
        var harmony = new List<int[]>();
        foreach (char part in song.Form.Where(char.IsLetter))
        {
            string[][] written = [.. Bars(song.Chords, part).Select(Words)];
            string[] ChordsOf(int bar) => written.Length > 0 ? written[bar % written.Length] : [];
            string[][] lines = [.. song.Tracks.Select(track => Bars(track.Parts, part))];
            int count = Math.Max(written.Length, lines.Max(static line => line.Length));
            for (int track = 0; track < lines.Length; track++)
            {
                for (int i = 0; i < count && lines[track].Length > 0; i++)
                    Read(lines[track][i % lines[track].Length], ChordsOf(i), (harmony.Count + i) * bar, bar, steps[track]);
            }
            for (int i = 0; i < count; i++)
                harmony.Add([.. ChordsOf(i).Select(Notes.Bits)]);
        }
        chords = [.. harmony];
        (length, barLength) = ((int)(chords.Length * bar * Synth.Rate), bar * Synth.Rate);
        notes = [.. steps.SelectMany((line, track) => Play(line, track, render)).OrderBy(static note => note.At)];
    }

    /// <summary>The bars of the first entry for this part.</summary>
    string[] Bars(Dictionary<string, string> parts, char part)
    {
        string text = parts.FirstOrDefault(entry => entry.Key.Contains(part)).Value ?? "";
        string[] bars = text == "" ? [] : song.Lines.GetValueOrDefault(text, text).Split('|', StringSplitOptions.TrimEntries);
        for (int i = 1; i < bars.Length; i++)
        {
            if (bars[i] == "%")
                bars[i] = bars[i - 1];
        }
        return bars;
    }

    static string[] Words(string bar) => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    void Read(string text, string[] inBar, double start, double bar, List<Step> into)
    {
        string[] steps = Words(text);
        for (int i = 0; i < steps.Length; i++)
        {
            float gain = i == 0 ? 1 : i * song.BeatsPerBar % steps.Length == 0 ? OnBeat : OffBeat;
            string chord = inBar.Length > 0 ? inBar[i * inBar.Length / steps.Length] : "";
            into.Add(new Step(steps[i], chord, start + i * bar / steps.Length, bar / steps.Length, gain));
        }
    }

    IEnumerable<Note> Play(List<Step> steps, int track, Func<string, int, float, float[]> render)
    {
        var random = new Random(track);
        Track player = song.Tracks[track];
        for (int i = 0; i < steps.Count; i++)
        {
            Step step = steps[i];
            if (step.Text is "-" or ".")
                continue;
            double held = step.Length;
            for (int j = i + 1; j < steps.Count && steps[j].Text == "-"; j++)
                held += steps[j].Length;
            foreach (int pitch in Pitches(step, Notes.Pitch(player.Lowest)))
            {
                double at = step.At + random.NextDouble() * LooseSeconds;
                float gain = step.Gain * (1 + LooseGain * (2 * random.NextSingle() - 1));
                yield return new Note((int)(at * Synth.Rate), track, gain, render(player.Patch, pitch + player.Octave * 12, (float)held));
            }
        }
    }

    /// <summary>
    /// What sounds together. Three notes of a chord are turned over where others are nearer to those of other chords: from one to the
    /// next each voice moves a step or two, and they don't all jump with the root.
    /// </summary>
    static int[] Pitches(Step step, int lowest)
    {
        const int Octave = 12, Low = 4, High = 8;
        int[] pitches = [.. step.Text.Split('+').Select(note => int.TryParse(note, NumberStyles.None, CultureInfo.InvariantCulture, out int number)
            ? Notes.InChord(step.Chord, number, lowest) : Notes.Pitch(note))];
        if (pitches.Length == 3 && char.IsDigit(step.Text[0]))
        {
            Array.Sort(pitches);
            int root = Notes.InChord(step.Chord, 1, lowest) - lowest;
            if (root < Low)
                pitches[0] += Octave;
            else if (root > High)
                pitches[2] -= Octave;
        }
        return pitches;
    }

    /// <summary>The stages between which it is heard; it begins anew each time.</summary>
    public float FromStage { get; init; }
    public float ToStage { get; init; } = float.MaxValue;

    public float Level(int track) => levels[track];
    public Track TrackAt(int track) => song.Tracks[track];

    /// <summary>Takes its turn once this one has been played so many times.</summary>
    public SongPlayer? Next { get; set; }
    public int Turns { get; init; }

    /// <summary>The bar that is played at that moment, counted through all turns, and how much of it is over.</summary>
    double BarAt(long sample) => sample / barLength;

    /// <summary>The notes of the chord that is played now.</summary>
    int Chord()
    {
        if (chords.Length == 0)
            return 0;
        double bar = BarAt(position) % chords.Length;
        int[] inBar = chords[(int)bar];
        return inBar.Length > 0 ? inBar[(int)(bar % 1 * inBar.Length)] : 0;
    }

    /// <summary>Whether a track belongs to the stage. One that leaves begins no more notes; those that ring fade away.</summary>
    bool Plays(int track) => stage >= song.Tracks[track].FromStage && stage <= song.Tracks[track].ToStage;

    /// <summary>Starts the notes that fall into the next samples. True when the next song may begin.</summary>
    public bool Advance(int samples, Mixer mixer, SoundInstance owner, Bus bus)
    {
        bool fades = owner.FadePerSample > 0; // then nobody begins
        bool isHeard = mixer.Stage >= FromStage && mixer.Stage < ToStage && (position > 0 || !fades);
        if (isHeard && !fades)
            (mixer.Tune, mixer.Chord) = (song.Tune, Chord());
        long end = position + samples;
        bool beginsBar = position == 0 || (int)BarAt(position) != (int)BarAt(end);
        if (beginsBar && !fades)
            stage = mixer.Stage;
        float ease = samples / (FadeSeconds * Synth.Rate);
        bool isSilent = true;
        for (int i = 0; i < levels.Length; i++)
        {
            levels[i] = !isHeard || !Plays(i) ? Math.Max(0, levels[i] - ease) : levels[i] > 0 ? Math.Min(1, levels[i] + ease) : 1;
            isSilent &= levels[i] == 0;
        }
        if (isSilent && !isHeard)
        {
            (position, turnStart, next) = (0, 0, 0);
            return false;
        }
        while (notes.Length > 0 && turnStart + notes[next].At < end)
        {
            Note note = notes[next];
            if (levels[note.Track] > 0 && (Plays(note.Track) || !isHeard))
            {
                int delay = (int)(turnStart + note.At - position);
                mixer.Start(owner, bus, note.Samples, song.Tracks[note.Track].Gain * note.Gain, 1, delay, this, note.Track);
            }
            if (++next == notes.Length)
                (next, turnStart) = (0, turnStart + length);
        }
        position = end;
        if (Next == null || position < (long)length * Turns)
            return false;
        (position, turnStart, next) = (0, 0, 0);
        return true;
    }
}
