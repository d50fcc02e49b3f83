namespace Tests.Battle;

public sealed class AnimationTests
{
    static readonly SpriteData pictures = Pictures(SpriteSheetWrapMode.Once, SpriteSheetWrapMode.Loop, SpriteSheetWrapMode.PingPong,
        SpriteSheetWrapMode.ClampForever);

    /// <summary>One drawing with an animation for each way to end, four pictures long.</summary>
    static SpriteData Pictures(params SpriteSheetWrapMode[] modes)
    {
        var settings = new SpriteSettings();
        settings.Animators["battle/crowd"] = new SpriteSheetAnimator
        {
            Animations = [.. modes.Select(mode => new SpriteSheetAnimation { Samples = 10, WrapMode = mode, Sprites = ["/a", "/b", "/c", "/d"] })],
        };
        var atlas = new SpriteAtlas(SkiaSharp.SKImage.Create(new SkiaSharp.SKImageInfo(8, 8)));
        string[] addresses = ["battle/crowd/gloop", "battle/crowd/gloop/a", "battle/crowd/gloop/b", "battle/crowd/gloop/c", "battle/crowd/gloop/d"];
        return new SpriteData(addresses.ToDictionary(address => address, address => new Sprite(
            address, atlas, SkiaSharp.SKRect.Create(Array.IndexOf(addresses, address), 0, 1, 1), new Vector2(64), Vector2.Zero, default)),
            settings, new ParticleSettings());
    }

    [Theory]
    [InlineData(0, "1 3 3 3 3", false)] // ends on its last picture
    [InlineData(1, "1 3 3 1 3", true)] // the last one is shown before it begins anew
    [InlineData(2, "1 3 2 0 1", true)]
    [InlineData(3, "1 3 3 3 3", true)]
    public void Each_way_to_end_shows_its_pictures(int animation, string shown, bool stillPlays)
    {
        using var w = TestWorld.With(pictures, typeof(PlayAnimationSystem), typeof(SpriteSheetAnimationSystem));
        Entity unit = w.Create(new SpriteUv());
        w.Battle.AddAnimator(unit, "battle/crowd/gloop");
        w.World.Put(unit, new PlayAnim(animation));

        var seen = new List<int>();
        for (int i = 0; i < 5; i++)
        {
            w.Tick(0.15f);
            seen.Add(w.Get<SpriteIndex>(unit).Value);
        }
        Assert.Equal(shown, string.Join(' ', seen));
        Assert.Equal(stillPlays, w.Get<SpriteIndex>(unit).Play);
    }

    [Fact]
    public void A_drawing_without_the_animation_goes_on_as_it_did()
    {
        using var w = TestWorld.With(pictures, typeof(PlayAnimationSystem), typeof(SpriteSheetAnimationSystem));
        Entity unit = w.Create(new SpriteUv());
        w.Battle.AddAnimator(unit, "battle/crowd/gloop", speed: 0);
        w.World.Put(unit, new PlayAnim(7));
        w.Tick();
        Assert.Equal(0, w.Get<SpriteSheetAnimatorData>(unit).AnimationIndex);
        Assert.Empty(w.Logged);
    }

    [Fact]
    public void Who_conjures_raises_his_arms_holds_them_up_and_lets_them_sink()
    {
        const SpriteSheetWrapMode Once = SpriteSheetWrapMode.Once, Loop = SpriteSheetWrapMode.Loop;
        using var w = TestWorld.With(Pictures(Loop, Loop, Once, Once, Once, Loop, Once),
            typeof(PlayerControllerSystem), typeof(PlayAnimationSystem), typeof(SpriteSheetAnimationSystem));
        Entity hero = w.Services.GetPlayerEntity = w.Create(new Player(), new SpriteUv(), new SpeedData(5), new DirectionData(),
            new IgnorePlayerMoveAnimation { Time = 2 });
        w.Battle.AddAnimator(hero, "battle/crowd/gloop");
        w.Services.JoyStickValue = Vector2.UnitX; // walking doesn't disturb him

        var shown = new List<int>();
        for (int i = 0; i < 200; i++)
        {
            w.Tick();
            if (shown.LastOrDefault() != w.Get<SpriteSheetAnimatorData>(hero).AnimationIndex)
                shown.Add(w.Get<SpriteSheetAnimatorData>(hero).AnimationIndex);
        }
        Assert.Equal([Animations.Raise, Animations.Conjure, Animations.Settle, Animations.Walk], shown);
    }
}
