using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>All weapons at work, a row each: as they are found, and as they may become.</summary>
static class WeaponPictures
{
    const int Cell = 270;
    const float Seconds = 22;

    public static void Save(string file, string[] names)
    {
        WeaponConfig[] weapons = names.Length > 0 ? [.. names.Select(Night.Weapon)] : [.. Database.Get<WeaponDatabase>().Values];
        WeaponEvoType[] types = Enum.GetValues<WeaponEvoType>();
        using SKSurface sheet = SKSurface.Create(new SKImageInfo(types.Length * Cell, weapons.Length * Cell));
        using var font = new SKFont(SKTypeface.Default, 14);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        // Not more are drawn at once than there are cores: pictures are loaded beside them, on the same threads.
        Parallel.For(0, weapons.Length * types.Length, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, place =>
        {
            (WeaponConfig weapon, WeaponEvoType type) = (weapons[place / types.Length], types[place % types.Length]);
            if (type != WeaponEvoType.Basic && weapon.WeaponLogicVariable?.GetSuperEquipmentConfig(type) == null)
                return;
            using SKImage shown = Fight(weapon, type);
            SKRect cell = SKRect.Create(place % types.Length * Cell, place / types.Length * Cell, Cell - 2, Cell - 2);
            lock (sheet)
            {
                sheet.Canvas.DrawImage(shown, SKRect.Create((shown.Width - Cell * 2) / 2, (shown.Height - Cell * 2) / 2, Cell * 2, Cell * 2),
                    cell, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), null);
                sheet.Canvas.DrawText($"{weapon.IconReference} {type}", cell.Left + 6, cell.Top + 18, SKTextAlign.Left, font, ink);
            }
        });
        using SKImage image = sheet.Snapshot();
        using SKData png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    static SKImage Fight(WeaponConfig config, WeaponEvoType type)
    {
        using var app = new App(new AppOptions("content", Path.Combine(Path.GetTempPath(), "vornhald-pictures"), NullLogger.Instance),
            new PictureDisplay(540, 960));
        app.Assets.Register(new SpriteLoader(app.Options.PrivateFolder));
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>().Values[0], seed: 3);
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        battle.World.Add<Disabled>(battle.Gains.WeaponDictionary[0].WeaponEntity);
        WeaponDetail weapon = battle.Gains.WeaponDictionary[0].WeaponConfig == config ? battle.Gains.WeaponDictionary[0] : battle.Gains.GetWeapon(config);
        if (battle.World.Has<Disabled>(weapon.WeaponEntity))
            battle.World.Remove<Disabled>(weapon.WeaponEntity);
        if (config.WeaponLogicVariable?.GetSuperEquipmentConfig(type) is { } evolved)
            battle.Gains.EvoWeapon(weapon, type, evolved);
        var camera = new BattleCamera(battle.Center);
        battle.Play(Seconds);
        camera.Size = battle.Size * 0.6f;
        camera.Rig.Target = battle.Center.Position;
        using var view = new BattleView(app, battle.Battle, camera, BattleMap.Read("content", battle.MapConfig.Scene).Ground.Address);
        while (app.Assets.IsLoading)
            app.Frame(BattleClock.Tick);
        // Shots are seen best a moment after they set out.
        for (int i = 0; i < 30 && Shots() > 0; i++)
            battle.Play(0.05f);
        for (int i = 0; i < 100 && Shots() == 0; i++)
            battle.Play(0.05f);
        battle.Play(0.2f);
        SKImage shown = app.Display.Capture();
        battle.Leave();
        return shown;

        int Shots() => battle.World.Get<Buf<BulletData>>(weapon.WeaponEntity).Count;
    }
}
