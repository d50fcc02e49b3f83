namespace Tests.Battle.Combat;

public class ContactGridTests
{
    static readonly TriggerBody All = new(1, 1);

    static ContactBody At(float x, float y, ColliderShape2D shape, float angle = 0, int id = 1, float scaleX = 1) =>
        new(new(id, 1), All, shape,
            Matrix3x2.CreateScale(scaleX, 1) * Matrix3x2.CreateRotation(angle) * Matrix3x2.CreateTranslation(x, y));

    [Fact]
    public void ShapesTouchByTheirOutlines()
    {
        var disc = At(0, 0, ColliderShape2D.Circle(1));
        Assert.True(disc.Touches(At(1.9f, 0, ColliderShape2D.Circle(1))));
        Assert.False(disc.Touches(At(1.5f, 1.5f, ColliderShape2D.Circle(1))));

        // A beam of 4 x 0.4, turned by 45 degrees: its corner boxes overlap, the beam passes by.
        var beam = ColliderShape2D.Box(new(4, 0.4f));
        Assert.True(disc.Touches(At(1.4f, 1.4f, beam, MathF.PI / 4)));
        Assert.False(disc.Touches(At(1.4f, 1.4f, beam, -MathF.PI / 4)));
        Assert.False(At(1.4f, 1.4f, beam, -MathF.PI / 4).Touches(disc));
        Assert.True(At(0, 0, beam).Touches(At(0, 1, beam, MathF.PI / 2)));
        Assert.False(At(0, 0, beam, MathF.PI / 4).Touches(At(1, -1, beam, MathF.PI / 4)));
    }

    [Fact]
    public void AMirroredEntityMirrorsTheCentreOfItsShape()
    {
        var claw = ColliderShape2D.Circle(0.5f, new(2, 0));
        var left = At(-2, 0, ColliderShape2D.Circle(0.1f));
        Assert.False(At(0, 0, claw).Touches(left));
        Assert.True(At(0, 0, claw, scaleX: -1).Touches(left));
        Assert.False(At(0, 0, claw, scaleX: 0).Exists);
    }

    [Fact]
    public void BothSidesMustLookForEachOther()
    {
        var shape = ColliderShape2D.Circle(1);
        ContactBody Body(TriggerBody layers) => new(default, layers, shape, Matrix3x2.Identity);
        Assert.True(Body(TriggerBody.Weapon).Touches(Body(TriggerBody.Enemy)));
        Assert.False(Body(TriggerBody.Weapon).Touches(Body(TriggerBody.Weapon)));
        Assert.False(Body(TriggerBody.Enemy).Touches(Body(TriggerBody.Enemy)));
        Assert.False(Body(TriggerBody.Enemy).Touches(Body(TriggerBody.Player)));
        Assert.True(Body(TriggerBody.Explosion).Touches(Body(TriggerBody.Player)));
        Assert.True(Body(TriggerBody.Explosion).Touches(Body(TriggerBody.Enemy)));
    }

    [Fact]
    public void TheGridFindsEveryPairOnce()
    {
        var random = new Random(3);
        float Next(float max) => random.NextSingle() * max;
        var bodies = Enumerable.Range(0, 400).Select(i => At(
            Next(60) - 30, Next(60) - 30,
            i % 3 == 0 ? ColliderShape2D.Box(new(Next(9), Next(3)), new(Next(1), 0)) : ColliderShape2D.Circle(Next(2)),
            Next(7), i + 1)).ToArray();
        var grid = new ContactGrid();
        grid.Clear(bodies.Length);
        for (int i = 0; i < bodies.Length; i++)
            grid.Put(i, bodies[i]);
        grid.Build(1);

        int pairs = 0;
        foreach (var body in bodies)
        {
            var found = new Buf<CollisionEvent>();
            grid.Find(body, ref found);
            var expected = bodies.Where(b => b.Entity != body.Entity && body.Touches(b)).Select(b => b.Entity.Index);
            Assert.Equal(expected, found.Span.ToArray().Select(c => c.Other.Index).Order());
            pairs += found.Count;
        }
        Assert.True(pairs > 500);
    }
}
