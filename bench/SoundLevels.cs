using Engine;
using Engine.Audio;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>
/// How loud each event is, and each minute of a battle that is mixed as the game mixes it. With a folder it draws what every
/// event sounds like: time to the right, pitch upwards.
/// </summary>
static class SoundLevels
{
    const float LongestSound = 2.5f, LongestMusic = 160, LongestBattle = 600;

    /// <param name="folder">Receives the drawings.</param>
    /// <param name="name">Only events that have this in their name, and no battle.</param>
    public static void Print(string? folder, string name = "")
    {
        using (AudioSystem audio = Silent())
        {
            Console.WriteLine($"{"event",-52} {"LUFS",6} {"peak",5}  seconds");
            foreach ((string path, SoundEvent sound) in audio.Events.Where(entry => entry.Value.Snapshot == "" && entry.Key.Contains(name))
                .OrderBy(static entry => entry.Key))
                Print(path, sound, folder);
        }
        if (name == "")
            Battle();
    }

    static AudioSystem Silent() => new("content", NullLogger.Instance, withDevice: false);

    static void Print(string path, SoundEvent sound, string? folder)
    {
        bool isMusic = sound.Song != "";
        foreach (int stage in sound.Rises.Count > 0 ? [-1, 1, 2, 3] : new[] { 3 })
        {
            using AudioSystem audio = Silent();
            audio.Mixer.Stage = stage;
            audio.Start(path);
            float[] samples = new float[(int)(Synth.Rate * (isMusic ? LongestMusic : LongestSound)) * 2];
            audio.Mixer.Render(samples);
            var loudness = new Loudness();
            loudness.Add(samples);
            int end = Array.FindLastIndex(samples, static sample => Math.Abs(sample) > 0.001f);
            Console.WriteLine($"{path + (sound.Rises.Count > 0 ? $" {stage}" : ""),-52} {(isMusic ? loudness.Overall : loudness.Loudest),6:0.0} "
                + $"{loudness.Peak,5:0.00}  {end / 2.0 / Synth.Rate:0.00}");
            if (folder != null)
                Spectrogram.Save(samples.AsSpan(0, Math.Min(samples.Length, Synth.Rate * (isMusic ? 40 : 2))),
                    Path.Combine(folder, $"{path["event:/".Length..].Replace('/', '-')}{stage}.png"));
        }
    }

    /// <summary>Plays a battle in which the hero lives to hear the last minute.</summary>
    static void Battle()
    {
        GameContent.Load("content");
        using var app = new App(new AppOptions("content", Path.Combine(Path.GetTempPath(), "vornhald-sound"), NullLogger.Instance), new PictureDisplay(9, 16));
        using AudioSystem audio = Silent();
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>().Values[0], seed: 3) { Steer = ScriptedPlayer.Fight, Audio = audio };
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        var (all, minute, second) = (new Loudness(), new Loudness(), new Loudness());
        var seconds = new List<double>();
        float[] tick = new float[(int)(Synth.Rate * BattleClock.Tick) * 2];
        for (int ticks = 1; battle.Result == null && battle.Director.Time < LongestBattle; ticks++)
        {
            battle.Play(BattleClock.Tick * 1.01f);
            audio.Mixer.Render(tick);
            all.Add(tick);
            minute.Add(tick);
            second.Add(tick);
            if (ticks * BattleClock.Tick % 1 < BattleClock.Tick)
            {
                seconds.Add(second.Overall);
                second = new Loudness();
            }
            if (ticks * BattleClock.Tick % 60 < BattleClock.Tick)
            {
                Console.WriteLine($"battle, minute {ticks * BattleClock.Tick / 60:0}: {minute.Overall,6:0.0} LUFS, peak {minute.Peak:0.00}, stage "
                    + $"{audio.Mixer.Stage}, seconds from {Share(0.05)} to {Share(0.95)}");
                minute = new Loudness();
                seconds.Clear();
            }
        }
        Console.WriteLine($"battle, overall:  {all.Overall,6:0.0} LUFS, peak {all.Peak:0.00}");
        battle.Leave();

        // The loudest and the quietest seconds are left out: they are a chest or its silence.
        string Share(double share) => $"{seconds.Order().ElementAt((int)(share * (seconds.Count - 1))):0.0}";
    }
}
