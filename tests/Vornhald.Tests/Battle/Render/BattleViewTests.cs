using SkiaSharp;
using Vornhald.PlayerData;

namespace Tests.Battle;

/// <summary>Draws a crowd as the player sees it. The picture is kept beside the tests for whoever wants to look.</summary>
public sealed class BattleViewTests
{
    static readonly string[] crowd =
    [
        "gloop", "lurefish", "grinstar", "clerk", "cottager", "brolly", "booter", "ticker", "stowaway", "hornblower", "pianist", "bowler",
        "bellhop", "organist", "chandelier",
    ];

    [Fact]
    public void A_battle_is_shown_from_back_to_front_around_the_hero()
    {
        using var app = new TestApp(1080, 1920);
        SpriteData pictures = app.Finish(SpriteData.Load(app.App));
        using var w = TestWorld.With(pictures, [.. typeof(SpriteData).Assembly.GetTypes().Where(type =>
            type.IsSubclassOf(typeof(BattleSystem)) && type.Namespace == typeof(SpriteData).Namespace || type.Name == "TransformSystem")]);
        var center = new CenterControlComponent();
        var camera = new BattleCamera(center);
        using var view = new BattleView(app.App, w.Battle, camera, "ground/quay");

        Entity hero = Stand(w, "battle/heroes/barkeep", 0, 0, 1);
        w.World.Add<Player>(hero);
        Stand(w, "battle/bosses/tram", 6, 13, 1.1f);
        var random = new Rng(5);
        for (int i = 0; i < 160; i++)
        {
            var place = new Vector2(random.NextFloat(-14, 14), random.NextFloat(-25, 24));
            if (place.Length() > 7 && Vector2.Distance(place, new Vector2(6, 16)) > 6)
                Stand(w, "battle/enemies/" + crowd[i % crowd.Length], place.X, place.Y, 1);
            w.Battle.Particles.Create(new ParticleParam(i % 6 == 0 ? 29 : i % 5 == 0 ? 24 : 1),
                new Vector2(random.NextFloat(-14, 14), random.NextFloat(-25, 24)));
        }
        for (int i = 0; i < 12; i++)
        {
            var place = new Vector2(random.NextFloat(-10, 10), random.NextFloat(-18, 18));
            w.Battle.Particles.Create(SpriteSheetParticleValue.DoubleBarreledShotgunHit, place);
            w.Battle.Get<BloodHandler>().Spawn(place, 5);
            w.Battle.Get<DamageNumbers>().Show(random.NextInt(8, 400), place + Vector2.UnitY,
                i % 4 == 0 ? TextAppearType.Critical : TextAppearType.Normal);
        }
        app.Finish(app.App.Assets.Load<Sprite>("ground/quay@1.5").Loaded);
        w.Tick(times: 9);
        using SKBitmap bitmap = SKBitmap.Decode(app.Photograph("battle-view"));
        Assert.Equal(new SKColor(0xFF, 0x6F, 0x59), bitmap.GetPixel(512, 870)); // the hero's hair
        Assert.Empty(w.Logged);
        Assert.Empty(app.Logged);
    }

    /// <summary>
    /// One sees shapes of those beyond the lantern: the ground below them is so much brighter, as the quay's is, and so is mud or ice
    /// that lies on it. A drink may turn day and night round.
    /// </summary>
    [Theory]
    [InlineData(false, false, 1.3)]
    [InlineData(false, true, 1.3)]
    [InlineData(true, false, 1.18)]
    [InlineData(true, true, 1.18)]
    public void The_crowd_stands_out_from_the_ground_of_every_place(bool isTurned, bool isCovered, double least)
    {
        using var app = new TestApp(540, 960);
        SpriteData pictures = app.Finish(SpriteData.Load(app.App));
        var found = new Dictionary<string, double>();
        foreach (MapConfig map in Content.Load<MapDatabase>().Values.DistinctBy(static map => map.Scene))
        {
            using var w = TestWorld.With(pictures, [.. typeof(SpriteData).Assembly.GetTypes().Where(static type =>
                type.IsSubclassOf(typeof(BattleSystem)) && type.Namespace == typeof(SpriteData).Namespace || type.Name == "TransformSystem")]);
            (w.Services.DefaultNight, w.Services.NightLightIntensity) = (map.DefaultNight != isTurned, map.NightLightIntensity);
            BattleMap ground = BattleMap.Read(Path.Combine(AppContext.BaseDirectory, "content"), map.Scene);
            ground.Build(w.Battle, MapMode.Easy);
            MapTile[] flat = [.. ground.Tiles.Values.Where(static tile => tile.LayerOrder > 0)];
            Vector2[] places = [.. Enumerable.Range(0, 60).Select(static i => new Vector2(i % 10 * 2.4f - 11, (i / 10 < 3 ? 11 : -25) + i / 10 * 3))];
            for (int i = 0; isCovered && i < places.Length && flat.Length > 0; i++)
                flat[i % flat.Length].Place(w.Battle, places[i], Vector2.One);
            using var view = new BattleView(app.App, w.Battle, new BattleCamera(new CenterControlComponent()), ground.Ground.Address);
            app.Finish(app.App.Assets.Load<Sprite>($"{ground.Ground.Address}@1.5").Loaded);
            SKColor[] Shown()
            {
                w.Tick(times: 3);
                app.Frames();
                using SKImage picture = app.Display.Capture();
                using SKBitmap bitmap = SKBitmap.FromImage(picture);
                return bitmap.Pixels;
            }
            SKColor[] empty = Shown();
            for (int i = 0; i < places.Length; i++)
            {
                Entity creature = Stand(w, "battle/enemies/" + crowd[i % crowd.Length], places[i].X, places[i].Y, 1);
                w.World.Add<Enemy>(creature);
                w.World.Add<SpriteLightColor>(creature);
            }
            double[] brighter = [.. Shown().Zip(empty).Where(static pixel => pixel.First != pixel.Second)
                .Select(static pixel => (Luminance(pixel.Second) + 0.05) / (Luminance(pixel.First) + 0.05)).Order()];
            found[map.Scene] = brighter[brighter.Length / 2];
        }
        Assert.True(found.Values.Min() >= least, string.Join(", ", found.Select(static place => $"{place.Key} {place.Value:0.00}")));
    }

    static double Luminance(SKColor color)
    {
        static double Linear(byte part) => part <= 10 ? part / 255.0 / 12.92 : Math.Pow((part / 255.0 + 0.055) / 1.055, 2.4);
        return 0.2126 * Linear(color.Red) + 0.7152 * Linear(color.Green) + 0.0722 * Linear(color.Blue);
    }

    /// <summary>However many frames are drawn between two ticks.</summary>
    [Fact]
    public void The_view_moves_in_step_with_the_battle()
    {
        using var app = new TestApp();
        using var w = TestWorld.With();
        var center = new CenterControlComponent();
        var camera = new BattleCamera(center);
        using var view = new BattleView(app.App, w.Battle, camera, "ground/quay");
        center.Position = new Vector2(10, 0);
        app.App.Frame(1 / 240.0);
        Assert.Equal(0, camera.Rig.View.Center.X);
        w.Tick();
        app.App.Frame(1 / 240.0);
        float moved = camera.Rig.View.Center.X;
        app.App.Frame(1 / 240.0);
        Assert.InRange(moved, 0.1f, 9);
        Assert.Equal(moved, camera.Rig.View.Center.X);
    }

    static Entity Stand(TestWorld w, string drawing, float x, float y, float scale)
    {
        Entity unit = w.Create(new Translation(x, y, y * Constant.YRatio), new Rotation(), new NonUniformScale(scale),
            new LocalToWorld(), new SpriteUv(), SpriteColor.White, SpritePivot.Feet, new SpriteMatrix(),
            new SpriteTransform { Scale = scale });
        w.Battle.AddAnimator(unit, drawing, 1, scale);
        w.Get<SpriteIndex>(unit).ElapsedFrames = (unit.Index % 4);
        return unit;
    }
}
