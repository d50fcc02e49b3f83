using SkiaSharp;

namespace Tests.Battle;

public sealed class SkeletonSkinTests
{
    static readonly Type[] drawing = [.. typeof(SpriteData).Assembly.GetTypes().Where(static type =>
        type.IsSubclassOf(typeof(BattleSystem)) && type.Namespace == typeof(SpriteData).Namespace || type.Name == "TransformSystem")];

    static Entity Stand(TestWorld w, string picture, bool flip, float speed)
    {
        Entity pet = w.Create(new Translation(0, -1), new Rotation { Angle = 0.2f }, new NonUniformScale(2), new LocalToWorld(),
            new SpriteUv { FlipX = flip }, SpriteColor.White, new SpritePivot(0.5f, 0.09f), new SpriteMatrix());
        w.Battle.AddAnimator(pet, picture, speed);
        return pet;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sheet_by_sheet_a_pet_looks_like_its_drawing(bool flip)
    {
        using var app = new TestApp(270, 480);
        SpriteData pictures = app.Finish(SpriteData.Load(app.App));
        using var w = TestWorld.With(pictures, drawing);
        Entity pet = Stand(w, "battle/pets/cat", flip, speed: 0);
        var view = new SpriteView(Vector2.Zero, 4);
        SKBitmap Show()
        {
            w.Tick();
            app.App.Display.BeginFrame();
            app.App.Display.DrawSprites(pictures.Atlas!, w.Battle.Get<RenderList>().Sprites, view);
            app.App.Display.EndFrame();
            return SKBitmap.FromImage(app.App.Display.Capture());
        }
        using SKBitmap inSheets = Show();
        Assert.Equal(6, w.Battle.Get<RenderList>().Sprites.Length);
        w.World.Remove<SkeletonEntitySkin>(pet);
        using SKBitmap inOne = Show();
        Assert.Equal(1, w.Battle.Get<RenderList>().Sprites.Length);
        SKColor[] one = inOne.Pixels, other = inSheets.Pixels;
        Assert.True(one.Count(color => color.Red > 60) > 500);
        Assert.True(one.Zip(other).Count(static pair => Math.Abs(pair.First.Red - pair.Second.Red) > 40) < 60);
    }

    [Fact]
    public void It_moves_without_a_jerk_and_stands_still_in_a_pause()
    {
        using var app = new TestApp();
        using var w = TestWorld.With(app.Finish(SpriteData.Load(app.App)), drawing);
        Entity pet = Stand(w, "battle/pets/hound", flip: false, speed: 1);
        w.Tick(times: 5);
        w.World.Put(pet, new PlayAnim(Animations.Walk));
        Vector2[] before = Places();
        float farthest = 0, way = 0;
        for (int i = 0; i < 60; i++)
        {
            w.Tick();
            Vector2[] now = Places();
            float step = now.Zip(before, Vector2.Distance).Max();
            (farthest, way, before) = (Math.Max(farthest, step), way + step, now);
        }
        Assert.InRange(farthest, 0.005f, 0.08f); // two of its pictures lie 0.2 apart
        Assert.True(way > 0.8f);

        w.Battle.Clock.TimeScale = 0;
        w.Tick(times: 3);
        Assert.Equal(before, Places());
        w.Get<SpriteSheetAnimationData>(pet).UpdateMode = UpdateMode.EngineDeltaTime; // like a boss that enters
        w.Tick(times: 10);
        Assert.NotEqual(before, Places());

        Vector2[] Places() => [.. w.Battle.Get<RenderList>().Sprites.ToArray().Select(static sheet => sheet.Position)];
    }
}
