namespace Tests.Battle;

public sealed class SpriteSystemTests
{
    [Theory]
    [InlineData(0.5f, 0.5f, false, 4, 5, 2)]
    [InlineData(0.5f, 0, false, 4, 6.5f, 2)] // stands on its feet
    [InlineData(0, 0.5f, true, 3, 5, -2)] // mirrored about its left edge
    public void The_quad_turns_about_its_pivot(float pivotX, float pivotY, bool flip, float x, float y, float width)
    {
        using var w = TestWorld.With(typeof(TransformSystem), typeof(SpriteSheetUvSystem), typeof(SpriteSheetMatrixSystem));
        Entity sprite = w.Create(new Translation(4, 5, 1), new LocalToWorld(), new SpritePivot(pivotX, pivotY), new SpriteMatrix(), SpriteColor.White,
            new SpriteUv(new SpriteUvScaleData(Vector4.One, new Vector2(2, 3))) { FlipX = flip, LayerOrder = 3 });
        w.Tick();
        SpriteMatrix quad = w.Get<SpriteMatrix>(sprite);
        Assert.Equal(new Vector3(x, y, 4), quad.Position);
        Assert.Equal(new Vector4(width, 0, 0, 3), quad.Axes);
    }

    [Fact]
    public void A_shift_lasts_one_tick()
    {
        using var w = TestWorld.With(typeof(SpriteSheetMatrixSystem));
        Entity sprite = w.Create(new LocalToWorld { Value = Matrix3x2.Identity }, SpritePivot.Center, new SpriteMatrix(), new SpriteUv(), SpriteColor.White,
            new SpriteTransform { PosOffset = new Vector3(0, 2, 0), Scale = 1 });
        w.Tick();
        Assert.Equal(2, w.Get<SpriteMatrix>(sprite).Position.Y);
        w.Tick();
        Assert.Equal(0, w.Get<SpriteMatrix>(sprite).Position.Y);
    }

    [Fact]
    public void Sprites_are_drawn_from_back_to_front_and_only_where_they_can_be_seen()
    {
        using var w = TestWorld.With(typeof(SpriteSheetRenderSystem));
        void Put(float x, float y, float z, float alpha = 1) => w.Create(
            new SpriteMatrix { Axes = new(2, 0, 0, 2), Position = new(x, y, z) }, new SpriteUv { Value = Vector4.One },
            new SpriteColor(new Vector4(1, 1, 1, alpha)));
        var list = w.Battle.Get<RenderList>();
        list.View = new SpriteView(Vector2.Zero, 16); // 18 units wide
        Put(1, 0, -3);
        Put(2, 0, 0.5f);
        Put(3, 0, 0.5f); // as far back, made later
        Put(4, 0, 1000);
        Put(5, 0, -0.001f);
        Put(6, 0, 0, alpha: 0.04f);
        Put(9.9f, 0, 2);
        Put(10.1f, 0, 2);
        Put(7, -16.9f, 3); // its feet are out of view, its head isn't
        w.Tick();
        Assert.Equal([4, 7, 9.9f, 2, 3, 5, 1], list.Sprites.ToArray().Select(sprite => sprite.Position.X));
    }

    [Theory]
    [InlineData(10, 1, 0.6f)] // small ones flash more
    [InlineData(30, 1, 0.3f)]
    [InlineData(10, 0.3f, 0.3f)]
    [InlineData(10, 0, 0)]
    public void Who_was_hit_flashes_and_fades(float area, float most, float flash)
    {
        using var w = TestWorld.With<SpriteSheetColorSystem>();
        Entity unit = w.Create(new SpriteUv { UnitAreaSize = area }, new SpriteColor(Vector4.One) { MaxWhiteProgress = most, WhiteProgressTimer = 0.5f });
        w.Tick(0.1f);
        Assert.Equal(flash, w.Get<SpriteColor>(unit).WhiteProgress);
        w.Tick(0.1f);
        Assert.Equal(flash / 2, w.Get<SpriteColor>(unit).WhiteProgress);
    }

    [Theory]
    [InlineData(10, 0.2f)] // out of reach
    [InlineData(3, 0.2f + 4 / 9f)]
    [InlineData(1, 1)]
    public void At_night_only_lamps_show_creatures(float distance, float brightness)
    {
        using var w = TestWorld.With(new TestServices { DefaultNight = true, NightLightIntensity = 0.2f }, typeof(ColorChangeSystem));
        w.Create(new LocalToWorld { Value = Matrix3x2.Identity }, new Light { Radius = 4, FalloffIntensity = 0.5f, Intensity = 1 });
        Entity unit = w.Create(new Enemy(), new LocalToWorld { Value = Matrix3x2.CreateTranslation(distance, 0) }, SpriteColor.White,
            new SpriteLightColor { LastFrameColor = Vector3.One });
        w.Tick();
        Assert.Equal(0.1f + 0.9f * brightness, w.Get<SpriteColor>(unit).Value.X, 3);
    }

    [Fact]
    public void A_creature_with_a_lamp_lights_it_slowly()
    {
        using var w = TestWorld.With(new TestServices { DefaultNight = true }, typeof(PointLightLogicSystem), typeof(EcsEventSystem), typeof(ColorChangeSystem),
            typeof(SpriteSheetRenderSystem));
        Entity unit = w.Create(new Enemy(), new LocalToWorld { Value = Matrix3x2.Identity }, SpriteColor.White, new SpriteLightColor(),
            new PointLight { LightRadius = 4, Intensity = 1, Duration = -1 });
        w.Tick(0.1f, times: 4);
        float first = w.Get<SpriteLightColor>(unit).LightColor.X;
        w.Tick(0.1f, times: 10);
        Assert.InRange(first, 0.01f, 0.6f);
        Assert.Equal(1, w.Get<SpriteLightColor>(unit).LightColor.X);
    }

    [Fact]
    public void Around_the_light_that_the_hero_carries_the_world_is_dark_by_day_too()
    {
        using var w = TestWorld.With<ColorChangeSystem>();
        Entity hero = w.Services.GetPlayerEntity = w.Create(new LocalToWorld { Value = Matrix3x2.Identity });
        new InnerWorldLightStatEntry { GlobalLightIntensity = 0.1f, PointLightOuterRadius = 4, PointLightIntensity = 1 }.Invoke(w.Battle, hero);
        w.Battle.Frame.Find<ColorChangeSystem>()!.GlobalLightIntensity += 0.1f;
        Entity near = Unit(2), far = Unit(5);
        w.Tick();
        Assert.Equal((1, 0.28f), (w.Get<SpriteColor>(near).Value.X, w.Get<SpriteColor>(far).Value.X));

        Entity Unit(float distance) => w.Create(new Enemy(), SpriteColor.White, new SpriteLightColor { LastFrameColor = Vector3.One },
            new LocalToWorld { Value = Matrix3x2.CreateTranslation(distance, 0) });
    }

    [Theory]
    [InlineData(3, false, AmbushStage.Chasing, 0)]
    [InlineData(12, false, AmbushStage.Chasing, 1)]
    [InlineData(12, false, AmbushStage.Waiting, 0.2f)]
    [InlineData(12, true, AmbushStage.Chasing, 0)]
    public void Beyond_the_lantern_the_crowd_is_shapes_and_neither_elites_nor_who_lies_in_wait_are(float distance, bool isElite, AmbushStage stage,
        float shade)
    {
        using var w = TestWorld.With<ColorChangeSystem>();
        Entity unit = w.Create(new Enemy { Elite = isElite }, SpriteColor.White, new LocalToWorld { Value = Matrix3x2.CreateTranslation(distance, 0) },
            new ProximityEffect { Stage = stage });
        w.Tick();
        Assert.Equal(shade, w.Get<SpriteColor>(unit).Shade);
    }
}
