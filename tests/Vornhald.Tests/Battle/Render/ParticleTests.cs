namespace Tests.Battle;

public sealed class ParticleTests
{
    const int Blast = (int)SpriteSheetParticleValue.Explode0, Ring = (int)SpriteSheetParticleValue.Explode1;

    /// <summary>Two particles of four steps, each a tenth of a second: the blast ends, the ring sounds and goes on.</summary>
    static SpriteData Pictures()
    {
        var particles = new ParticleSettings();
        particles.Ways["once"] = new ParticleWay { Sizes = [1, 2, 3, 4], Interval = 0.1f };
        particles.Ways["on"] = new ParticleWay { Sizes = [1, 2, 3, 4], Interval = 0.1f, Loop = true };
        particles.Particles["Explode0"] = new SpriteSheetParticle { Sprite = "battle/a/b", Way = "once" };
        particles.Particles["Explode1"] = new SpriteSheetParticle { Sprite = "battle/a/b", Way = "on", Sound = "event:/Ring" };
        var atlas = new SpriteAtlas(SkiaSharp.SKImage.Create(new SkiaSharp.SKImageInfo(8, 8)));
        var sprite = new Sprite("battle/a/b", atlas, SkiaSharp.SKRect.Create(8, 8), new Vector2(64), Vector2.Zero, default);
        return new SpriteData(new Dictionary<string, Sprite> { [sprite.Address] = sprite }, new SpriteSettings(), particles);
    }

    static TestWorld World() => TestWorld.With(Pictures(), typeof(SpriteSheetParticleSystem), typeof(TransformSystem));

    [Fact]
    public void It_plays_and_ends_or_begins_anew()
    {
        using TestWorld w = World();
        Entity blast = w.Battle.Particles.Create(new ParticleParam(Blast), new Vector2(3, 4));
        Entity ring = w.Battle.Particles.Create(new ParticleParam(Ring), Vector2.Zero);
        w.Tick(0.15f);
        Assert.Equal(2, w.Get<SpriteUv>(blast).SpriteQuadScale.X);
        w.Tick(0.2f);
        Assert.Equal(4, w.Get<SpriteUv>(blast).SpriteQuadScale.X);
        Assert.False(w.Has<Destroy>(blast));
        w.Tick(0.2f);
        Assert.True(w.Has<Destroy>(blast));
        Assert.False(w.Has<Destroy>(ring));
        Assert.Equal(2, w.Get<SpriteUv>(ring).SpriteQuadScale.X); // 5.5 steps, of four
    }

    [Fact]
    public void What_is_configured_cant_be_changed_by_code()
    {
        var pinned = new ParticleParam(Blast) { Scale = new(true, 2), LifeTime = new(true, 3), AsAChild = new(true, false), Offset = new(true, Vector3.UnitY) };
        var request = new CreateParticleEvent(pinned) { Position = new(5, 5, 0), Scale = new(9), LifeTime = 1, Parent = new Entity(1, 1) };
        Assert.Equal((new Vector3(5, 6, 0), new Vector3(2), 3f, false), (request.Position, request.Scale, request.LifeTime, request.AsAChild));
        var open = new CreateParticleEvent(new ParticleParam(Blast)) { Scale = new(9), LifeTime = 1, Parent = new Entity(1, 1) };
        Assert.Equal((new Vector3(9), 1f, true), (open.Scale, open.LifeTime, open.AsAChild));
    }

    [Fact]
    public void One_after_the_other_and_their_sounds_with_them()
    {
        using TestWorld w = World();
        Entity particle = w.Battle.Particles.Create(new ParticleParam(Blast), Vector2.Zero);
        w.World.Add<Buf<ParticleSequence>>(particle);
        w.Get<Buf<ParticleSequence>>(particle).Add(new ParticleSequence(new ParticleParam(Ring), 0.5f));
        w.Get<Buf<ParticleSequence>>(particle).Add(new ParticleSequence(new ParticleParam(Blast), -1));
        w.Tick(0.3f, times: 2);
        Assert.Equal(Ring, w.Get<SpriteSheetParticleData>(particle).Id);
        w.Tick(0.1f);
        Assert.Equal(["event:/Ring"], w.Services.Sounds);
        w.Tick(0.3f, times: 2);
        Assert.Equal(Blast, w.Get<SpriteSheetParticleData>(particle).Id);
        w.Tick(0.3f, times: 20);
        Assert.False(w.Has<Destroy>(particle));
        Assert.False(w.Has<ParticleAudioEventInstance>(particle));
    }

    [Fact]
    public void Each_is_heard_from_its_side_from_its_first_moment_on()
    {
        using TestWorld w = World();
        w.Battle.Particles.Create(new ParticleParam(Ring), new(-3, 0));
        w.Tick();
        Assert.InRange(w.Services.Sound.Pan, -1, -0.5f);
        Entity unit = w.Create(new Translation(3, 0), new Rotation(), new NonUniformScale(1), new LocalToWorld());
        w.Tick();
        w.Battle.Particles.Create(new ParticleParam(Ring), new(-0.5f, 0), unit);
        w.Tick();
        Assert.InRange(w.Services.Sound.Pan, 0.5f, 1);
    }

    [Fact]
    public void Children_go_with_their_parent_and_followers_with_whom_they_follow()
    {
        using TestWorld w = World();
        Entity unit = w.Create(new Translation(2, 3), new Rotation(1), new NonUniformScale(2), new LocalToWorld());
        Entity child = w.Battle.Particles.Create(new ParticleParam(Ring), Vector2.UnitX, unit);
        Entity follower = w.Battle.Particles.Create(new CreateParticleEvent(new ParticleParam(Ring))
        {
            Parent = unit, FollowWithNoRotate = true, FollowOffset = new Vector3(0, 1, 0),
        });
        w.Tick(times: 2);
        Assert.Equal(2, (w.Get<LocalToWorld>(child).Position - new Vector2(2, 3)).Length(), 3);
        Assert.Equal(new Vector2(2, 4), w.Get<Translation>(follower).XY);
        w.World.Destroy(unit);
        w.Tick();
        Assert.True(w.Has<Destroy>(child) && w.Has<Destroy>(follower));
    }
}
