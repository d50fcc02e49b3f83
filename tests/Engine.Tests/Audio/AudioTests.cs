using Engine.Audio;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Audio;

public sealed class AudioTests : IDisposable
{
    const string Sounds = """
        {
          "Patches": { "tone": { "Layers": [ { "Gain": 0.5, "Sustain": 1 } ], "Seconds": 0.2 } },
          "Events": {
            "beep": { "Patch": "tone", "Bus": "SFX/UI", "Gap": 0, "Voices": 2 },
            "tune": { "Song": "scale", "Bus": "BGM" },
            "pause": { "Snapshot": "pause" }
          },
          "Songs": { "scale": { "BeatsPerMinute": 120, "BeatsPerBar": 1, "Tracks": [
            { "Patch": "tone", "Bars": "a4 . | ." }, { "Patch": "tone", "FromStage": 2, "Bars": ". a5 | ." } ] } },
          "Snapshots": { "pause": { "Gains": { "BGM": 0 } } }
        }
        """;

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly AudioSystem audio;

    public AudioTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "sound"));
        File.WriteAllText(Path.Combine(folder, "sound", "test.json"), Sounds);
        audio = new AudioSystem(folder, NullLogger.Instance, withDevice: false);
        audio.Prepared.Wait();
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>The loudest sample of the next moment.</summary>
    float Listen(double seconds)
    {
        float[] samples = new float[(int)(seconds * Synth.Rate) * 2];
        audio.Mixer.Render(samples);
        return samples.Max(Math.Abs);
    }

    [Theory, InlineData("a4", 440), InlineData("c4", 261.63), InlineData("bb3", 233.08), InlineData("f#5", 739.99)]
    public void Notes_have_their_pitch(string note, double hertz) => Assert.Equal(hertz, Notes.Frequency(note), 0.01);

    [Fact]
    public void Events_sound_through_their_buses_and_end()
    {
        SoundInstance beep = audio.Start("beep");
        Assert.InRange(Listen(0.1), 0.4f, 0.6f);
        audio.Mixer.Bus("SFX").Mute = true;
        Listen(0.1);
        Assert.Equal(0, Listen(0.02));
        Listen(0.3);
        Assert.False(beep.IsPlaying);
    }

    [Fact]
    public void A_crowd_of_the_same_event_is_limited()
    {
        SoundInstance[] crowd = [.. Enumerable.Range(0, 50).Select(_ => audio.Start("beep"))];
        Assert.Equal(2, crowd.Count(beep => beep.IsPlaying));
        Assert.InRange(Listen(0.2), 0.5f, 1f);
    }

    [Fact]
    public void Songs_repeat_in_time_and_rise_with_the_stage()
    {
        SoundInstance tune = audio.Start("tune");
        bool[] Beats(int count) => [.. Enumerable.Range(0, count).Select(_ =>
        {
            Listen(0.06); // what rings on from the note before
            return Listen(0.19) > 0.3f;
        })];
        Assert.Equal([true, false, false, false, true, false], Beats(6));
        audio.Mixer.Stage = 2;
        Listen(1.5);
        Assert.Equal([true, true, false, false, true, true], Beats(6)); // the second track has joined
        SoundInstance pause = audio.Start("pause");
        Listen(0.2);
        Assert.Equal(0, Listen(1));
        pause.Stop();
        Assert.True(Listen(1) > 0.3f);
        tune.Stop(0.1f);
        Listen(0.2);
        Assert.Equal(0, Listen(1));
    }
}
