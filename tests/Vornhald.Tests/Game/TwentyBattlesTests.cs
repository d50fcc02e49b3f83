using Vornhald.PlayerData;

namespace Tests.Game;

/// <summary>Runs alone, as all tests share one memory.</summary>
[CollectionDefinition(nameof(TwentyBattlesTests), DisableParallelization = true)]
[Collection(nameof(TwentyBattlesTests))]
public sealed class TwentyBattlesTests : IDisposable
{
    const int WarmUp = 4, FadingSeconds = 12;

    readonly GameDriver game = new(270, 480);

    public void Dispose() => game.Dispose();

    record struct Left(int Objects, string Assets, int Tasks);

    [Fact]
    public void Twenty_battles_with_their_screens_pictures_and_sounds_leave_nothing_behind()
    {
        game.NewPlayer();
        game.Finish(game.Forms.Layouts.Create(nameof(ItemIndicator), game.Ui.Object)).Destroy(); // not every night has something to point at
        game.Haste = 8;
        var kilobytes = new List<long>();
        Left first = default;
        for (int battle = 1; battle <= 20; battle++)
        {
            Left left = PlayShortly(battle);
            if (battle == WarmUp)
                first = left;
            if (battle >= WarmUp)
                Assert.Equal(first, left);
            BufPools.Tidy();
            BufPools.Tidy(); // what nobody needed since the first time, so all
            kilobytes.Add(GC.GetTotalMemory(forceFullCollection: true) / 1000);
        }
        // A battle may be the first to need some sound, which stays, and the platform lets go of buffers when it likes. After many
        // other tests every second battle holds 90 KB that the next one has not. So a leak is what nearly every two battles add.
        long[] added = [.. kilobytes.Zip(kilobytes.Skip(2), static (before, after) => after - before).Skip(WarmUp).Order()];
        Assert.InRange(added[added.Length / 2], long.MinValue, 4);
        Assert.InRange(LoudestAfterFading(), 0, 1e-4f);
        game.ExpectNoErrors();
    }

    Left PlayShortly(int battle)
    {
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        // Only some nights have a chest or a level so early, and the pictures of their forms stay.
        EnemySpawnComponent director = game.Game.Stage.Director;
        if (battle == 1)
            director.Night.Pickups.GenerateTreasureChest(BattleContext.Running.Services.CenterControlComponent.PlayerPosProp, Rarity.Normal);
        if (battle == 2)
            BattleContext.Running.Gains.GainExp(BattleContext.Running.Gains.LevelUpNeed(2));
        game.Steer(Vector2.UnitX, 6);
        ICenterControlComponent view = BattleContext.Running.Services.CenterControlComponent;
        Assert.Equal(view.PlayerPosProp, view.Position);
        view.FollowPlayer = false; // he leaves while it looks at somebody else
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Finish(game.Game.Stage.Leave());
        game.Pass(2);
        return new Left(game.App.Scenes.Roots.Sum(static root => 1 + root.Descendants().Count()),
            string.Join('\n', game.App.Assets.Addresses), game.App.Tasks.Waiting);
    }

    float LoudestAfterFading()
    {
        float[] second = new float[2 * Engine.Audio.Synth.Rate];
        for (int i = 0; i < FadingSeconds; i++)
            game.Game.Audio.Mixer.Render(second);
        return second.Max(Math.Abs);
    }
}
