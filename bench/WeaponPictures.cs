using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;
using Tests.Battle.Director;
using Vornhald.Battle.Entities;
using Vornhald.Battle.Progression;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>All weapons at work, a row each: as they are found, and as they may become.</summary>
static class WeaponPictures
{
    const int Cell = 270;
    const float Seconds = 22;

    public static void Save(string file, string[] names)
    {
        Database.LoadDatabase("content");
        WeaponConfig[] weapons = [.. Database.Get<WeaponDatabase>()!.Values.Where(weapon => names.Length == 0 || names.Contains(weapon.IconReference.Address.Split('/')[1]))];
        WeaponEvoType[] types = Enum.GetValues<WeaponEvoType>();
        using SKSurface sheet = SKSurface.Create(new SKImageInfo(types.Length * Cell, weapons.Length * Cell));
        using var font = new SKFont(SKTypeface.Default, 14);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        for (int row = 0; row < weapons.Length; row++)
        {
            for (int column = 0; column < types.Length; column++)
            {
                if (types[column] != WeaponEvoType.Basic && weapons[row].WeaponLogicVariable?.GetSuperEquipmentConfig(types[column]) == null)
                    continue;
                using SKImage shown = Fight(weapons[row], types[column]);
                sheet.Canvas.DrawImage(shown, SKRect.Create((shown.Width - Cell * 2) / 2, (shown.Height - Cell * 2) / 2, Cell * 2, Cell * 2),
                    SKRect.Create(column * Cell, row * Cell, Cell - 2, Cell - 2), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), null);
                sheet.Canvas.DrawText($"{weapons[row].IconReference} {types[column]}", column * Cell + 6, row * Cell + 18, SKTextAlign.Left, font, ink);
            }
        }
        using SKImage image = sheet.Snapshot();
        using SKData png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    static SKImage Fight(WeaponConfig config, WeaponEvoType type)
    {
        using var app = new App(new AppOptions("content", Path.Combine(Path.GetTempPath(), "vornhald-pictures"), NullLogger.Instance),
            new PictureDisplay(540, 960));
        app.Assets.Register(new SpriteLoader(app.Options.PrivateFolder));
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>()!.Values[0], seed: 3);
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
        int before = Shots();
        for (int i = 0; i < 30 && (i == 0 || Shots() <= before); i++)
            battle.Play(0.1f);
        SKImage shown = app.Display.Capture();
        battle.Leave();
        return shown;

        int Shots() => battle.World.Get<Buf<BulletData>>(weapon.WeaponEntity).Count;
    }
}
