namespace Engine.Audio;

/// <summary>Plays the notes of a song in time, over and over, and fades tracks in and out with the stage.</summary>
sealed class SongPlayer
{
    const float FadeSeconds = 1.2f;

    readonly record struct Note(int At, int Track, float[] Samples);

    readonly Track[] tracks;
    readonly float[] levels;
    readonly Note[] notes;
    readonly int length;
    long position, turnStart;
    int next;

    public SongPlayer(Song song, Func<string, string, float, float[]> render)
    {
        tracks = song.Tracks;
        levels = new float[tracks.Length];
        double bar = 60.0 / song.BeatsPerMinute * song.BeatsPerBar * Synth.Rate;
        int bars = 1;
        var found = new List<Note>();
        for (int track = 0; track < tracks.Length; track++)
        {
            string[] written = tracks[track].Bars.Split('|', StringSplitOptions.TrimEntries);
            bars = Math.Max(bars, written.Length);
            for (int i = 0; i < written.Length; i++)
                Read(track, written[i], i * bar, bar, found, render);
        }
        length = (int)(bars * bar);
        notes = [.. found.OrderBy(static note => note.At)];
    }

    void Read(int track, string text, double start, double bar, List<Note> found, Func<string, string, float, float[]> render)
    {
        string[] steps = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        double step = bar / Math.Max(1, steps.Length);
        for (int i = 0; i < steps.Length; i++)
        {
            if (steps[i] is "-" or ".")
                continue;
            int held = 1;
            while (i + held < steps.Length && steps[i + held] == "-")
                held++;
            foreach (string note in steps[i].Split('+'))
            {
                float seconds = (float)(held * step / Synth.Rate);
                found.Add(new Note((int)(start + i * step), track, render(tracks[track].Patch, note, seconds)));
            }
        }
    }

    public float Level(int track) => levels[track];
    public Track TrackAt(int track) => tracks[track];

    /// <summary>Starts the notes that fall into the next samples.</summary>
    public void Advance(int samples, Mixer mixer, SoundInstance owner, Bus bus)
    {
        float ease = position == 0 ? 1 : samples / (FadeSeconds * Synth.Rate);
        for (int i = 0; i < tracks.Length; i++)
        {
            float target = mixer.Stage >= tracks[i].FromStage && mixer.Stage <= tracks[i].ToStage ? 1 : 0;
            levels[i] += Math.Clamp(target - levels[i], -ease, ease);
        }
        long end = position + samples;
        while (notes.Length > 0 && turnStart + notes[next].At < end)
        {
            Note note = notes[next];
            if (levels[note.Track] > 0)
            {
                int delay = (int)(turnStart + note.At - position);
                mixer.Start(owner, bus, note.Samples, tracks[note.Track].Gain, 1, false, delay, note.Track);
            }
            if (++next == notes.Length)
                (next, turnStart) = (0, turnStart + length);
        }
        position = end;
    }
}
