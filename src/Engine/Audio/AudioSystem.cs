using System.Collections.Concurrent;
using Engine.Data;
using Microsoft.Extensions.Logging;

namespace Engine.Audio;

/// <summary>
/// Plays events by their path. All sounds are made from the patches and notes in content/sound while the game starts; one
/// that is asked for before its turn is made at once.
/// </summary>
public sealed class AudioSystem : IDisposable
{
    static readonly ConfigReader reader = new(typeof(SoundFile).Assembly);

    /// <summary>How many songs stay ready: those of the tavern and of the night come again soon.</summary>
    const int SongsAtHand = 2;
    /// <summary>What goes on for long doesn't begin at once.</summary>
    const float LoopFadeIn = 0.2f;
    const float MusicFades = 1;
    /// <summary>How long a sound counts as one of a crowd, and how many at once need no room yet.</summary>
    const float CrowdSeconds = 0.4f, FewEnough = 2.5f;
    const float Thins = 0.6f, Softens = 0.25f;

    static readonly ParallelOptions atLeisure = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };

    /// <summary>What was read of each text of a file, so that several games in one process have the same patches.</summary>
    static readonly ConcurrentDictionary<string, SoundFile> files = new();
    /// <summary>The notes of the songs of all games. They take much room, so they go with the last song that needs them.</summary>
    static readonly ConcurrentDictionary<(Patch Patch, int Pitch, float Held), WeakReference<float[]>> notes = new();

    readonly ILogger log;
    readonly Dictionary<string, Patch> patches = [];
    readonly Dictionary<string, SoundEvent> events = [];
    readonly Dictionary<string, Song> songs = [];
    readonly Dictionary<string, Snapshot> snapshots = [];
    /// <summary>The states that last. The latest is heard; when it ends, the one before.</summary>
    readonly List<string> states = [];
    readonly ConcurrentDictionary<(string Patch, int Pitch), Lazy<float[]>> sounds = new();
    readonly Queue<SongPlayer[]> lately = new();
    readonly ConcurrentDictionary<string, bool> unknown = new();
    readonly Dictionary<string, Recent> recent = [];
    readonly Random random = new(7);
    (float Count, double At) crowd;
    readonly AudioDevice? device;

    /// <summary>Reads the sounds. Without a device nothing is heard, and tests ask the mixer for samples.</summary>
    public AudioSystem(string contentFolder, ILogger log, bool withDevice = true)
    {
        this.log = log;
        string folder = Path.Combine(contentFolder, "sound");
        if (Directory.Exists(folder))
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
                Read(file);
        }
        // Music waits until it is played: nobody hears all of it in one evening. Where nobody listens, all sounds do.
        Prepared = withDevice ? PrepareAll() : Task.CompletedTask;
        if (withDevice)
            device = AudioDevice.Open(Mixer, log);
    }

    public Mixer Mixer { get; } = new();
    public IReadOnlyDictionary<string, SoundEvent> Events => events;
    public Task Prepared { get; }
    /// <summary>How many have begun lately that make way for each other.</summary>
    float Crowd => crowd.Count * MathF.Exp((float)(crowd.At - Mixer.Time) / CrowdSeconds);

    /// <summary>Nobody is there to listen.</summary>
    public bool Rests
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            device?.Rest(value);
        }
    }

    /// <summary>Is called once a frame.</summary>
    public void Update() => device?.FindServer();

    void Read(string file)
    {
        try
        {
            SoundFile read = files.GetOrAdd(File.ReadAllText(file), static (_, path) => reader.Read<SoundFile>(path), file);
            Merge(read.Patches, patches);
            Merge(read.Events, events);
            Merge(read.Songs, songs);
            Merge(read.Snapshots, snapshots);
            foreach ((string path, BusSound sound) in read.Buses)
                Mixer.Bus(path).Sound = sound;
        }
        catch (Exception error) when (error is ConfigException or ArgumentException)
        {
            log.LogError("Broken sound file {File}: {Cause}", file, error.Message);
        }
    }

    static void Merge<T>(Dictionary<string, T> from, Dictionary<string, T> into)
    {
        foreach ((string name, T value) in from)
        {
            if (!into.TryAdd(name, value))
                throw new ArgumentException($"\"{name}\" stands in two files.");
        }
    }

    /// <summary>Whoever starts the game wants to see it first. What sounds meanwhile is made when it is asked for.</summary>
    async Task PrepareAll()
    {
        await Task.Delay(1500).ConfigureAwait(false);
        Parallel.ForEach(events.Values.Where(static sound => sound.Song == ""), atLeisure, Prepare);
    }

    void Prepare(SoundEvent sound)
    {
        try
        {
            foreach (string note in sound.Patch != "" ? sound.Notes : [])
                Sound(sound.Patch, Notes.Pitch(note));
        }
        catch (Exception error) when (error is FormatException or KeyNotFoundException)
        {
            // Whoever plays it is told.
        }
    }

    SongPlayer[] Songs(SoundEvent sound, int first)
    {
        SongPlayer[] parts = Arrange(sound, first);
        lock (lately)
        {
            lately.Enqueue(parts);
            if (lately.Count > SongsAtHand)
                lately.Dequeue();
        }
        return parts;
    }

    SongPlayer[] Arrange(SoundEvent sound, int first)
    {
        if (sound.PlayList.Length > 0)
        {
            SongPlayer[] list = [.. sound.PlayList.Prepend(sound.Song).Select(name => new SongPlayer(Find(songs, name, "song"), Note) { Turns = sound.Turns })];
            for (int i = 0; i < list.Length; i++)
                list[i].Next = list[(i + 1) % list.Length];
            return [list[first % list.Length]];
        }
        (int From, string Name)[] parts = sound.Song == ""
            ? [] : [(int.MinValue, sound.Song), .. sound.Rises.OrderBy(static rise => rise.Key).Select(static rise => (rise.Key, rise.Value))];
        return [.. parts.Select((part, i) => new SongPlayer(Find(songs, part.Name, "song"), Note)
        {
            FromStage = part.From, ToStage = i + 1 < parts.Length ? parts[i + 1].From : float.MaxValue,
        })];
    }

    float[] Sound(string patch, int pitch) => sounds.GetOrAdd((patch, pitch), key => new Lazy<float[]>(() => Render(key.Patch, key.Pitch, held: 0))).Value;

    float[] Note(string patch, int pitch, float held)
    {
        var note = (Find(patches, patch, "patch"), pitch, held);
        if (notes.TryGetValue(note, out WeakReference<float[]>? known) && known.TryGetTarget(out float[]? samples))
            return samples;
        samples = Render(patch, pitch, held);
        notes[note] = new(samples);
        return samples;
    }

    float[] Render(string patch, int pitch, float held) => Synth.Render(Find(patches, patch, "patch"), Notes.Frequency(pitch), held);

    static T Find<T>(Dictionary<string, T> known, string name, string kind) => known.TryGetValue(name, out T? found) ? found
        : throw new KeyNotFoundException($"there is no {kind} \"{name}\".{Spelling.Hint(name, known.Keys)}");

    /// <summary>Starts an event. An unknown one is logged once and stays silent.</summary>
    public SoundInstance Start(string path, float fadeInSeconds = 0, float delaySeconds = 0) => Start(path, fadeInSeconds, delaySeconds, default);

    /// <summary>Starts music. What was played before goes on until the notes are written, which takes a busy machine seconds.</summary>
    /// <param name="bus">Where it is played; by default where it was written for.</param>
    /// <param name="first">Of its list, the song that comes first; after the last one they begin again.</param>
    /// <param name="pauseSeconds">It lets the one before fade away first, and comes up as slowly.</param>
    public SoundInstance StartMusic(string path, SoundInstance? before, string? bus = null, int first = 0, float pauseSeconds = 0)
    {
        float pause = before is { IsPlaying: true } ? pauseSeconds : 0;
        return Start(path, pause, pause, new Programme(bus, first, before));
    }

    /// <summary>How a song is played. Other sounds have none.</summary>
    readonly record struct Programme(string? Bus, int First, SoundInstance? Before);

    SoundInstance Start(string path, float fadeInSeconds, float delaySeconds, Programme programme)
    {
        if (!events.TryGetValue(path, out SoundEvent? sound))
        {
            if (unknown.TryAdd(path, true))
                log.LogWarning("No sound \"{Path}\"", path);
            programme.Before?.Stop(MusicFades);
            return SoundInstance.Silent;
        }
        lock (recent)
        {
            if (!recent.TryGetValue(path, out Recent? last))
                recent[path] = last = new Recent();
            last.Playing.RemoveAll(static instance => !instance.IsPlaying || instance.FadePerSample > 0); // what fades out makes room
            bool loops = patches.TryGetValue(sound.Patch, out Patch? patch) && patch.Loops;
            float makesWay = loops ? 0 : Mixer.Bus(sound.Bus).Sound.Crowd, tooMany = makesWay * Math.Max(0, Crowd - FewEnough);
            bool isOneOfMany = sound.Snapshot == "" && sound.Song == ""; // whoever plays a song stops the one before
            if (isOneOfMany && (last.Playing.Count >= sound.Voices || Mixer.Time - last.At < sound.Gap * (1 + Thins * tooMany * tooMany)))
                return SoundInstance.Silent;
            last.At = Mixer.Time;
            if (makesWay > 0)
                crowd = (Crowd + 1, Mixer.Time);
            var instance = new SoundInstance
            {
                Width = sound.Width, Hush = sound.Hush, Loops = loops, Volume = 1 / (1 + Softens * tooMany),
            };
            instance.Begin(loops ? Math.Max(fadeInSeconds, LoopFadeIn) : fadeInSeconds, delaySeconds);
            last.Playing.Add(instance);
            Play(path, sound, instance, MathF.Pow(2, (sound.Spread * (random.NextSingle() * 2 - 1) + (sound.InKey ? Mixer.Tune : 0)) / 12), programme);
            return instance;
        }
    }

    /// <summary>One of its notes. Who follows the music leaves out those that rub with its chord, unless all do.</summary>
    string Choose(SoundEvent sound)
    {
        string[] fitting = sound.InKey ? [.. sound.Notes.Where(note => !Notes.Rubs(Notes.Pitch(note) + Mixer.Tune, Mixer.Chord))] : [];
        string[] notes = fitting.Length > 0 ? fitting : sound.Notes;
        return notes[random.Next(notes.Length)];
    }

    async void Play(string path, SoundEvent sound, SoundInstance instance, float speed, Programme programme)
    {
        try
        {
            string note = Choose(sound);
            if (sound.Snapshot != "")
            {
                states.Add(sound.Snapshot);
                ShowState();
                instance.Stopped = () =>
                {
                    instance.IsPlaying = false;
                    states.Remove(sound.Snapshot);
                    ShowState();
                };
                return;
            }
            Bus bus = Mixer.Bus(programme.Bus ?? sound.Bus);
            instance.Volume *= sound.Gain;
            // What isn't ready yet is made at once, but not while the picture waits.
            Task<T> Make<T>(Func<T> make) => device == null || Prepared.IsCompleted && sound.Song == "" ? Task.FromResult(make()) : Task.Run(make);
            SongPlayer[] written = sound.Song != "" ? await Make(() => Songs(sound, programme.First)) : [];
            programme.Before?.Stop(MusicFades);
            foreach (SongPlayer song in written)
                Mixer.Play(instance, bus, song);
            if (sound.Patch != "")
                Mixer.Play(instance, bus, await Make(() => Sound(sound.Patch, Notes.Pitch(note))), speed);
        }
        catch (Exception error) when (error is FormatException or KeyNotFoundException)
        {
            instance.IsPlaying = false;
            programme.Before?.Stop(MusicFades);
            log.LogError("The sound \"{Path}\" can't be made: {Cause}", path, error.Message);
        }
    }

    void ShowState()
    {
        Snapshot snapshot = states.Count > 0 && snapshots.TryGetValue(states[^1], out Snapshot? known) ? known : new Snapshot();
        foreach (string path in snapshots.Values.SelectMany(static s => s.Gains.Keys.Concat(s.LowPass.Keys)).Distinct())
        {
            Bus bus = Mixer.Bus(path);
            bus.SnapshotGain = snapshot.Gains.GetValueOrDefault(path, 1);
            bus.LowPass = snapshot.LowPass.GetValueOrDefault(path);
        }
    }

    public void Dispose() => device?.Dispose();

    sealed class Recent
    {
        public readonly List<SoundInstance> Playing = [];
        public double At = double.MinValue;
    }
}
