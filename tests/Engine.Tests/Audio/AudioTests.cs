using Engine.Audio;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Audio;

public sealed class AudioTests : IDisposable
{
    const string Sounds = """
        {
          "Patches": {
            "tone": { "Layers": [ { "Gain": 0.5, "Sustain": 1 } ], "Seconds": 0.2 },
            "drone": { "Layers": [ { "Gain": 0.01, "Sustain": 1 } ], "Seconds": 1 },
            "gong": { "Layers": [ { "Gain": 0.02, "Decay": 0.1 } ], "Seconds": 3 },
            "motor": { "Layers": [ { "Gain": 0.5, "Sustain": 1 } ], "Seconds": 0.43, "Loops": true }
          },
          "Events": {
            "beep": { "Patch": "tone", "Bus": "SFX/UI", "Gap": 0, "Voices": 2 },
            "tune": { "Song": "scale", "Bus": "BGM" },
            "saw": { "Patch": "motor", "Notes": ["a2"] },
            "long": { "Patch": "drone", "Bus": "SFX/Loud", "Hush": 1 },
            "struck": { "Patch": "gong", "Bus": "SFX/Loud", "Hush": 1 },
            "parade": { "Song": "march", "Bus": "BGM" },
            "list": { "Song": "scale", "PlayList": ["storm"], "Turns": 4, "Bus": "BGM" },
            "journey": { "Song": "scale", "Rises": { "4": "storm" }, "Bus": "BGM" },
            "note": { "Patch": "tone", "Bus": "BGM/Bar" },
            "hum": { "Patch": "motor", "Notes": ["a2"], "Bus": "BGM/Bar" },
            "hit": { "Patch": "tone", "Bus": "SFX/Crowd", "Voices": 99 },
            "slap": { "Patch": "tone", "Bus": "SFX/Crowd", "Voices": 99 },
            "shot": { "Patch": "tone", "Bus": "SFX/Crowd", "Voices": 99 },
            "gem": { "Patch": "tone", "InKey": true, "Gap": 0 },
            "jewel": { "Patch": "tone", "Notes": ["g#5", "a4", "g#6"], "InKey": true, "Gap": 0 },
            "crash": { "Patch": "tone", "Width": 0.6 },
            "water": { "Snapshot": "water" },
            "pause": { "Snapshot": "pause" }
          },
          "Songs": { "scale": { "BeatsPerMinute": 120, "BeatsPerBar": 1, "Chords": { "A": "Am | C" }, "Tracks": [
            { "Patch": "tone", "Parts": { "A": "a4 . | ." } }, { "Patch": "tone", "FromStage": 2, "Parts": { "A": ". 8 | ." } } ] },
            "march": { "BeatsPerMinute": 120, "Tune": 12, "Tracks": [ { "Patch": "tone", "FromStage": 2, "Parts": { "A": "a4 a4 a4 a4" } } ] },
            "storm": { "BeatsPerMinute": 120, "BeatsPerBar": 1, "Tracks": [ { "Patch": "tone", "Parts": { "A": "a4 a4 a4 a4" } } ] } },
          "Buses": { "SFX/Crowd": { "Crowd": 1 } },
          "Snapshots": { "pause": { "Gains": { "BGM": 0 } }, "water": { "LowPass": { "BGM": 40 } } }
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

    float[] LeftEar(double seconds)
    {
        float[] samples = new float[(int)(seconds * Synth.Rate) * 2];
        audio.Mixer.Render(samples);
        return [.. samples.Where(static (_, i) => i % 2 == 0)];
    }

    static float LargestStep(float[] samples) => samples.Zip(samples.Skip(1), static (a, b) => Math.Abs(a - b)).Max();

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
    public void Whoever_has_muted_them_hears_nothing_even_of_the_first_one()
    {
        audio.Mixer.Bus("SFX").Mute = true;
        Listen(0.1);
        audio.Start("beep");
        Assert.Equal(0, Listen(0.3));
    }

    [Fact]
    public void Some_sounds_go_on_without_a_seam_until_they_are_stopped()
    {
        SoundInstance saw = audio.Start("saw");
        Listen(0.5);
        float[] left = LeftEar(3);
        Assert.All(left.Chunk(Synth.Rate / 20), static moment => Assert.InRange(moment.Max(), 0.1f, 0.75f));
        Assert.True(LargestStep(left) < 0.02f); // a jump would click
        saw.Stop();
        Assert.True(LargestStep(LeftEar(0.2)) < 0.02f);
        Assert.Equal(0, Listen(1));
    }

    [Fact]
    public void A_crowd_of_the_same_event_is_limited()
    {
        SoundInstance[] crowd = [.. Enumerable.Range(0, 50).Select(_ => audio.Start("beep"))];
        Assert.Equal(2, crowd.Count(beep => beep.IsPlaying));
        Assert.InRange(Listen(0.2), 0.5f, 1f);
    }

    [Fact]
    public void What_happens_far_to_the_left_is_heard_softly_from_there_and_the_heros_own_in_the_middle()
    {
        (float Left, float Right) Hear(string sound, float x, float y)
        {
            audio.Start(sound).ComeFrom(x, y);
            float[] samples = new float[Synth.Rate / 5 * 2];
            audio.Mixer.Render(samples);
            Listen(0.5);
            return (samples.Where(static (_, i) => i % 2 == 0).Max(), samples.Where(static (_, i) => i % 2 == 1).Max());
        }
        (float near, float own) = (Hear("crash", 0, 0).Left, Hear("beep", 0, 0).Left);
        (float left, float right) = Hear("crash", -3, 0);
        Assert.InRange(left / near, 0.6f, 0.75f);
        Assert.InRange(right / left, 0.35f, 0.5f);
        (left, right) = Hear("beep", 1, 1);
        Assert.Equal((own, own), (left, right));
    }

    /// <summary>How often a sound swings in a tenth of a second.</summary>
    int Waves(string sound)
    {
        audio.Start(sound);
        float[] left = LeftEar(0.1);
        Listen(0.5);
        return left.Zip(left.Skip(1)).Count(static pair => pair.First < 0 && pair.Second >= 0);
    }

    [Fact]
    public void Gems_follow_the_key_of_the_music()
    {
        Assert.InRange(Waves("gem"), 38, 46);
        SoundInstance march = audio.Start("parade"); // nobody plays it yet
        Listen(0.1);
        Assert.InRange(Waves("gem"), 78, 90);
        march.Stop();
        audio.Start("tune");
        audio.Mixer.Bus("BGM").Mute = true;
        Listen(0.5);
        Assert.InRange(Waves("gem"), 38, 46);
    }

    [Fact]
    public void Gems_leave_out_notes_that_rub_with_the_chord()
    {
        Assert.Contains(Enumerable.Range(0, 8), _ => Waves("jewel") > 50);
        audio.Start("tune"); // a minor and C: both have a neighbour of g sharp
        audio.Mixer.Bus("BGM").Mute = true;
        Listen(0.5);
        Assert.All(Enumerable.Range(0, 8), _ => Assert.InRange(Waves("jewel"), 38, 46));
    }

    [Fact]
    public void Of_dozens_of_hits_some_are_heard_and_whoever_is_seldom_heard_always()
    {
        int hits = 0;
        for (int i = 0; i < 300; i++)
        {
            hits += audio.Start(i % 2 == 0 ? "hit" : "slap").IsPlaying ? 1 : 0;
            Listen(0.01);
        }
        Assert.InRange(hits, 20, 50); // of a hundred that would keep their distance
        SoundInstance shot = audio.Start("shot");
        Assert.True(shot.IsPlaying);
        Listen(2);
        Assert.InRange(shot.Volume, 0.2f, 0.9f * audio.Start("shot").Volume);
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
        audio.Mixer.Stage = -1;
        Listen(2.5);
        Assert.Equal(0, Listen(1)); // a lull, in which it counts on
        audio.Mixer.Stage = 2;
        Listen(2);
        Assert.Equal([true, true, false, false, true, true], Beats(6));
        SoundInstance pause = audio.Start("pause");
        Listen(0.2);
        Assert.Equal(0, Listen(1));
        pause.Stop();
        Assert.True(Listen(1) > 0.3f);
        tune.Stop(0.1f);
        Listen(0.2);
        Assert.Equal(0, Listen(1));
    }

    [Fact]
    public void Whoever_joins_a_song_does_so_on_the_first_beat_and_plays_to_the_end_of_a_bar()
    {
        SoundInstance parade = audio.Start("parade");
        Listen(0.7);
        audio.Mixer.Stage = 2;
        Assert.Equal(0, Listen(1.25)); // a bar takes two seconds
        Assert.InRange(Listen(0.2), 0.35f, 0.7f);
        audio.Mixer.Stage = 0;
        Listen(1.3);
        Assert.InRange(Listen(0.2), 0.35f, 0.7f); // the last beat
        Listen(0.45);
        Assert.Equal(0, Listen(1)); // and not the first one of the next bar
        parade.Stop(4);
        audio.Mixer.Stage = 2; // as the next music wants it
        Assert.Equal(0, Listen(3));
    }

    [Fact]
    public void Music_waits_comes_up_gently_and_takes_turns()
    {
        audio.Start("list", fadeInSeconds: 1, delaySeconds: 0.5f);
        Assert.Equal(0, Listen(0.4));
        Listen(0.1);
        Assert.InRange(Listen(0.2), 0.001f, 0.25f);
        Listen(1.8);
        bool Pauses() => Enumerable.Range(0, 8).Select(_ => Listen(0.125)).Min() < 0.1f;
        Assert.True(Pauses()); // four rounds of a slow song take four seconds
        Listen(1.2);
        Assert.False(Pauses());
        Listen(1.2);
        Assert.True(Pauses());
    }

    [Fact]
    public void Music_begins_with_any_song_of_its_list_and_where_it_is_played()
    {
        audio.Start("pause");
        Listen(0.2);
        audio.StartMusic("list", before: null, "Hall", first: 1);
        Assert.All(Enumerable.Range(0, 8), _ => Assert.True(Listen(0.125) > 0.3f)); // a storm, and no pause of the other bus
    }

    [Theory, InlineData("Dm", 1, "d3"), InlineData("Dm", 3, "f3"), InlineData("D", 3, "f#3"), InlineData("Bb", 5, "f4"), InlineData("C", 8, "c4")]
    public void Notes_of_a_chord_are_counted_from_its_root(string chord, int number, string note) =>
        Assert.Equal(Notes.Pitch(note), Notes.InChord(chord, number, Notes.Pitch("c3")));

    [Fact]
    public void What_matters_hushes_the_rest_and_lets_it_come_back()
    {
        audio.Mixer.Bus("SFX/UI");
        audio.Start("long");
        Listen(0.1);
        audio.Start("beep");
        Assert.InRange(Listen(0.2), 0, 0.05f);
        Listen(2);
        audio.Start("beep");
        Assert.True(Listen(0.2) > 0.3f);
        audio.Start("struck");
        Listen(1); // it rings on for two more seconds, but nobody hears it
        audio.Start("beep");
        Assert.True(Listen(0.2) > 0.3f);
    }

    [Fact]
    public void A_late_stage_brings_another_song_from_its_beginning()
    {
        SoundInstance journey = audio.Start("journey");
        Listen(0.6);
        audio.Mixer.Stage = 4;
        Listen(2); // the first one fades away
        Assert.All(Enumerable.Range(0, 8), _ => Assert.True(Listen(0.125) > 0.3f));
        audio.Mixer.Stage = 1;
        Listen(2);
        Assert.Contains(Enumerable.Range(0, 8), _ => Listen(0.125) < 0.01f);
        audio.Mixer.Stage = 4;
        Listen(2);
        journey.Stop(2); // both songs fade, but not twice as fast
        Listen(1.1);
        Assert.True(Listen(0.5) > 0.1f);
        audio.Mixer.Stage = 1; // as the next music may want it
        Listen(0.5);
        Assert.Equal(0, Listen(1));
    }

    [Fact]
    public void Whoever_comes_up_from_under_water_hears_no_click()
    {
        audio.Start("hum");
        SoundInstance water = audio.Start("water");
        Listen(1);
        water.Stop();
        Assert.True(LargestStep(LeftEar(0.3)) < 0.02f);
    }

    [Fact]
    public void Under_water_all_buses_below_a_muffled_one_are_muffled()
    {
        audio.Start("note");
        float before = Listen(0.3);
        audio.Start("water");
        audio.Start("note");
        Assert.InRange(Listen(0.3), 0.001f, before / 4);
        audio.Start("pause").Stop();
        audio.Start("note");
        Assert.InRange(Listen(0.3), 0.001f, before / 4); // the pause is over, the water isn't gone
        audio.Start("pause").Stop();
        audio.Start("pause"); // at once again
        Listen(0.3);
        audio.Start("note");
        Assert.Equal(0, Listen(0.3), 0.0001f);
    }
}
