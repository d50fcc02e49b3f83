using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SDL;
using SkiaSharp;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>What drawing ten thousand sprites costs the processor. How fast the card is doesn't show here.</summary>
static class SpriteFigures
{
    const int Sprites = 10_000;

    public static IEnumerable<Figure> All()
    {
        using var battle = new BattleContext(new BattleServices(null!, null!, null!, null!, new SettingData(), null!, null!), NullLogger.Instance);
        battle.Frame.Create([typeof(SpriteSheetMatrixSystem), typeof(SpriteSheetRenderSystem)]);
        var random = new Rng(3);
        for (int i = 0; i < Sprites; i++)
        {
            Vector2 place = new(random.NextFloat(-13, 13), random.NextFloat(-23, 23));
            battle.World.Create(new LocalToWorld { Value = Matrix3x2.CreateTranslation(place), Z = place.Y * Constant.YRatio },
                new SpriteUv(new SpriteUvScaleData(new Vector4(0, 0, 1, 1), Vector2.One)), SpriteColor.White, SpritePivot.Feet, new SpriteMatrix());
        }
        RenderList list = battle.Get<RenderList>();
        yield return new Figure("sprites.gather", $"puts {Sprites} sprites into the list to be drawn", "ms", 0.7,
            () => Figure.Milliseconds(200, () => battle.Tick()));
        yield return new Figure("sprites.gather.garbage", Figure.Left, "bytes", 0, () => Figure.Garbage(200, () => battle.Tick()));

        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(64, 64, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var atlas = new SpriteAtlas(surface.Snapshot());
        using var window = new WindowDisplay("Vornhald");
        var elsewhere = new SpriteView(new Vector2(1000), 24); // nothing to fill in; without a card its corners still count here
        yield return new Figure("sprites.submit", "hands that list to the graphics card", "ms", 1, () =>
        {
            window.BeginFrame();
            double spent = Figure.Milliseconds(1, () => window.DrawSprites(atlas, list.Sprites, elsewhere));
            window.EndFrame();
            return spent;
        }, Runs: 31);
    }
}
