using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;
using Tests.Battle.Director;

namespace Bench;

/// <summary>Lets a sensible player fight and keeps pictures of some seconds.</summary>
static class BattlePictures
{
    public static void Save(string folder, Night night)
    {
        Directory.CreateDirectory(folder);
        using var app = new App(new AppOptions("content", Path.Combine(Path.GetTempPath(), "vornhald-pictures"), NullLogger.Instance),
            new PictureDisplay(night.Window.Width, night.Window.Height));
        app.Assets.Register(new SpriteLoader(app.Options.PrivateFolder));
        HeadlessBattle battle = night.Begin(app, (uint)night.Seed, ScriptedPlayer.Fight, isSeen: true);
        battle.GetsUp = static _ => true; // he must live to see the last one
        var camera = new BattleCamera(battle.Center);
        string ground = BattleMap.Read("content", battle.MapConfig.Scene).Ground.Address;
        foreach (int second in night.Numbers.Order())
        {
            while (battle.Director.Time < second && battle.Result == null)
                battle.Play(1);
            if (battle.Result != null)
            {
                Console.Error.WriteLine($"The night was over at second {battle.Director.Time:0}: there is no picture of {second}.");
                continue;
            }
            camera.Size = battle.Size;
            camera.Rig.Target = battle.Center.Position;
            using var view = new BattleView(app, battle.Battle, camera, ground); // drawing every frame would take all day
            battle.Play(0.2f);
            using SKImage shown = app.Display.Capture();
            using SKData png = shown.Encode(SKEncodedImageFormat.Png, 90);
            File.WriteAllBytes(Path.Combine(folder, $"{second:000}.png"), png.ToArray());
        }
        battle.Leave();
    }
}
