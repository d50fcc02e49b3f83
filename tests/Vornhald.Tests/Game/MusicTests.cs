using Engine.Audio;
using Vornhald.PlayerData;

namespace Tests.Game;

/// <summary>What the tavern plays, by ear: nobody else would notice that it is silent.</summary>
public sealed class MusicTests : IDisposable
{
    readonly GameDriver game = new(270, 480);
    readonly MapConfig quay;

    public MusicTests()
    {
        game.OldPlayer();
        quay = Database.Get<MapDatabase>().Values[0];
        game.Finish(game.Game.LoadHall());
    }

    public void Dispose() => game.Dispose();

    /// <summary>How loud the next seconds are, and how much of that are high notes, which walls and water take away.</summary>
    (double Level, double High) Listen(double seconds)
    {
        float[] samples = new float[(int)(seconds * Synth.Rate) * 2];
        game.Game.Audio.Mixer.Render(samples);
        double level = 0, high = 0;
        for (int i = 2; i < samples.Length; i++)
        {
            level += samples[i] * samples[i];
            high += (samples[i] - samples[i - 2]) * (samples[i] - samples[i - 2]);
        }
        return (Math.Sqrt(level / samples.Length), high / Math.Max(level, 1e-9));
    }

    static CdBaseConfig RecordOf(string song) => Database.Get<CDDatabase>().Values.First(record => record.BgmEventReference == song);

    [Fact]
    public void Whoever_changes_his_mind_at_once_hears_the_record_he_ends_with()
    {
        (CdBaseConfig first, CdBaseConfig second) = (RecordOf("event:/BGM/Garden"), RecordOf("event:/BGM/Arcade"));
        foreach (CdBaseConfig record in (CdBaseConfig[])[first, second, first, second, first])
            game.Game.PutOn(record);
        Listen(3);
        Assert.InRange(Listen(3).Level, 0.03, 0.5);
    }

    /// <summary>The song of the place may lie on the record player, and the night is still paused behind the result.</summary>
    [Fact]
    public void The_tavern_is_heard_clearly_on_the_result_of_a_lost_night()
    {
        game.Game.PutOn(RecordOf(quay.BgmEventReference));
        Listen(3);
        (double level, double high) = Listen(8);
        game.Haste = 8;
        Task going = game.Game.EnterBattle(quay, MapMode.Easy);
        game.WaitFor<LoadingMapUIForm>();
        game.Frames(5);
        Assert.InRange(Listen(2).Level, level / 2, level * 2); // it takes him along
        game.Finish(going);
        game.WaitFor("start", () => game.Game.Stage.Director.Start);
        ResultUIForm.Show(BattleResult.Defeat);
        game.WaitFor<ResultUIForm>();
        Listen(4); // the night fades away
        (double after, double clear) = Listen(8);
        Assert.InRange(after, level / 2, level * 2);
        Assert.InRange(clear, high / 2, high * 2);
    }
}
