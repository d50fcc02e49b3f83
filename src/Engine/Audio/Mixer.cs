namespace Engine.Audio;

/// <summary>Adds up everything that sounds. Knows no sound card: whoever wants samples asks for them.</summary>
public sealed class Mixer
{
    internal const int Block = 256;
    const int MaxVoices = 160;
    /// <summary>Seconds in which sounds that were hushed become loud again.</summary>
    const float HushSeconds = 0.5f;

    readonly Lock access = new();
    readonly Dictionary<string, Bus> buses = [];
    readonly List<Bus> order = [];
    readonly Voice[] voices = new Voice[MaxVoices];
    readonly List<(SoundInstance Instance, Bus Bus, SongPlayer Song)> songs = [];
    (SoundInstance? Song, double Began) latest;
    readonly Room room = new();
    readonly float[] rest = new float[Block * 2], sent = new float[Block * 2];
    int restLeft;
    float limit = 1, hush;
    Bus? loudest;

    /// <summary>How far the music has risen.</summary>
    public float Stage { get; set; }

    /// <summary>The key of the music, in half tones from D minor.</summary>
    internal int Tune { get; set; }
    /// <summary>The notes of its chord, as <see cref="Notes.Bits"/>. 0 is none.</summary>
    internal int Chord { get; set; }

    /// <summary>How much has been heard, in seconds.</summary>
    public double Time { get; private set; }

    public Bus Bus(string path)
    {
        lock (access)
        {
            if (buses.TryGetValue(path, out Bus? bus))
                return bus;
            int cut = path.LastIndexOf('/');
            bus = buses[path] = new Bus(cut < 0 ? null : Bus(path[..cut]));
            order.Add(bus);
            return bus;
        }
    }

    internal void Play(SoundInstance instance, Bus bus, float[] samples, float speed)
    {
        lock (access)
            Start(instance, bus, samples, 1, speed, 0, null, 0);
    }

    internal void Play(SoundInstance instance, Bus bus, SongPlayer song)
    {
        instance.IsMusic = true;
        lock (access)
        {
            if (latest.Song != instance)
            {
                // Without a sound card nobody hears them fade out, so they would stay.
                if (latest.Began == Time)
                    songs.RemoveAll(static song => song.Instance.FadePerSample > 0 || !song.Instance.IsPlaying);
                latest = (instance, Time);
            }
            songs.Add((instance, bus, song));
        }
    }

    /// <summary>
    /// When all voices are busy, the one that has sounded longest gives way, unless it loops: nobody would start it again.
    /// A song's notes are as loud as their track.
    /// </summary>
    internal void Start(
        SoundInstance owner, Bus bus, float[] samples, float gain, float speed, int delay, SongPlayer? song, int track)
    {
        int place = 0;
        for (int i = 0; i < voices.Length; i++)
        {
            if (voices[i].Samples == null)
            {
                place = i;
                break;
            }
            if (!voices[i].Owner.Loops && (voices[i].Position > voices[place].Position || voices[place].Owner.Loops))
                place = i;
        }
        if (voices[place].Samples != null)
            End(ref voices[place]);
        owner.Voices++;
        voices[place] = new Voice
        {
            Owner = owner, Bus = bus, Samples = samples, Gain = gain, Speed = speed, Delay = delay,
            Song = song, Track = track, FadesAt = owner.Hush > 0 ? LoudPart(samples) : 0,
        };
    }

    /// <summary>Whatever is hushed comes back while the echo dies away; else there would be a hole.</summary>
    static int LoudPart(float[] samples)
    {
        const float Share = 0.25f;
        float loud = Share * samples.Max(Math.Abs);
        return Array.FindLastIndex(samples, sample => Math.Abs(sample) > loud);
    }

    static void End(ref Voice voice)
    {
        if (--voice.Owner.Voices == 0 && !voice.Owner.IsMusic)
            voice.Owner.IsPlaying = false;
        voice = default;
    }

    /// <summary>Fills left and right samples in turn.</summary>
    public void Render(Span<float> stereo)
    {
        lock (access)
        {
            while (stereo.Length > 0)
            {
                if (restLeft == 0)
                {
                    RenderBlock(rest);
                    restLeft = rest.Length;
                }
                int count = Math.Min(restLeft, stereo.Length);
                rest.AsSpan(rest.Length - restLeft, count).CopyTo(stereo);
                stereo = stereo[count..];
                restLeft -= count;
            }
        }
    }

    void RenderBlock(Span<float> mix)
    {
        for (int i = songs.Count - 1; i >= 0; i--)
        {
            (SoundInstance instance, Bus bus, SongPlayer song) = songs[i];
            bool isFirst = i == 0 || songs[i - 1].Instance != instance; // a song that rises is several, and fades as one
            if (isFirst && !instance.Advance(Block) || instance.IsPlaying && instance.Waits > 0)
                continue;
            if (!instance.IsPlaying)
                songs.RemoveAt(i);
            else if (song.Advance(Block, this, instance, bus))
                songs[i] = (instance, bus, song.Next ?? song);
        }
        hush = Math.Max(0, hush - Block / (HushSeconds * Synth.Rate));
        foreach (ref Voice voice in voices.AsSpan())
        {
            if (voice.Samples == null)
                continue;
            if (!voice.Owner.IsMusic && !voice.Owner.Advance(Block))
                continue;
            if (voice.Owner.Hush > hush && voice.Position < voice.FadesAt)
                (hush, loudest) = (voice.Owner.Hush, voice.Bus);
            bool isOver = !voice.Owner.IsPlaying; // and fades away in this block, if it has begun at all
            if (isOver && voice.Position == 0 || !voice.Add() || isOver)
                End(ref voice);
        }
        mix.Clear();
        Array.Clear(sent);
        foreach (Bus bus in order)
        {
            bus.Hush = bus == loudest ? 0 : hush;
            bus.MixInto(mix, sent);
        }
        room.Add(sent, mix);
        Limit(mix);
        Time += Block / (double)Synth.Rate;
    }

    /// <summary>Turns loud moments down as a whole, and rounds off what still stands out, so nothing is clipped hard.</summary>
    void Limit(Span<float> mix)
    {
        const float Ceiling = 0.85f;
        float peak = 0;
        foreach (float sample in mix)
            peak = Math.Max(peak, Math.Abs(sample));
        float wanted = peak > Ceiling ? Ceiling / peak : 1;
        float before = limit;
        limit = wanted < limit ? wanted : Math.Min(wanted, limit + 0.004f);
        for (int i = 0; i < mix.Length; i++)
        {
            float gain = before + (limit - before) * Math.Min(1, i / 64f);
            float sample = mix[i] * gain;
            mix[i] = Math.Abs(sample) <= Ceiling ? sample
                : Math.Sign(sample) * (Ceiling + (1 - Ceiling) * MathF.Tanh((Math.Abs(sample) - Ceiling) / (1 - Ceiling)));
        }
    }

    struct Voice
    {
        public SoundInstance Owner;
        public Bus Bus;
        public float[]? Samples;
        public double Position;
        public float Gain, Speed, Left, Right;
        public SongPlayer? Song;
        public int Delay, Track;
        /// <summary>The sample after which it hushes nobody any more.</summary>
        public int FadesAt;

        /// <summary>False when it has ended. Whatever changes its volume or its side is eased, so it doesn't click.</summary>
        public bool Add()
        {
            float pan = Song?.TrackAt(Track).Pan ?? Owner.Pan;
            float gain = Gain * Owner.Gain * Owner.Volume * (Song?.Level(Track) ?? 1);
            float left = gain * Math.Min(1, 1 - pan), right = gain * Math.Min(1, 1 + pan);
            if (Position == 0)
                (Left, Right) = (left, right);
            float toLeft = (left - Left) / Block, toRight = (right - Right) / Block;
            float[] samples = Samples!;
            int i = Delay;
            Delay = 0;
            for (; i < Block; i++)
            {
                int at = (int)Position;
                if (at >= samples.Length - 1)
                {
                    if (!Owner.Loops)
                        return false;
                    Position -= samples.Length - 1;
                    at = (int)Position;
                }
                float sample = samples[at] + (samples[at + 1] - samples[at]) * (float)(Position - at);
                Left += toLeft;
                Right += toRight;
                Bus.Samples[i * 2] += sample * Left;
                Bus.Samples[i * 2 + 1] += sample * Right;
                Position += Speed;
            }
            return true;
        }
    }
}
