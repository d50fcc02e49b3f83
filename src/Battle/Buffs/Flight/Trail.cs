namespace Vornhald.Battle.Buffs;

/// <summary>Leaves copies of its picture that fade.</summary>
[Replace]
public struct Trail : IBuffData
{
    /// <summary>Ticks from one to the next.</summary>
    public int Interval;
    public float Duration;
    public float FinallyAlpha;
    public float FinallyScale;
    /// <summary>How white they are, from 0 to 1.</summary>
    public float WhiteProgress;

    // These change while it lasts.
    [Reset] public int Tick;

    [Keep] public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

sealed class TrailBuffSystem : BuffSystem<Trail>
{
    const float Least = 0.1f, Behind = 1;

    AfterImages images = null!;

    protected override void OnCreate() => images = Battle.Get<AfterImages>();

    void Leave(ref Trail trail, in SpriteUv sprite, in SpriteColor color, in SpriteMatrix quad)
    {
        if (Dt == 0 || Services.Settings.PerformanceMode)
            return;
        if (trail.Tick == 0)
        {
            Vector4 tint = color.BasicColor;
            tint.W *= Particles.Transparency;
            images.Add(new SpriteInstance
            {
                Matrix = quad.Axes, Position = quad.Position.AsVector2(), Source = sprite.Value, White = trail.WhiteProgress,
            }, tint, quad.Position.Z + Behind, trail.Duration, Math.Max(trail.FinallyAlpha, Least), Math.Max(trail.FinallyScale, Least));
        }
        if (++trail.Tick >= trail.Interval)
            trail.Tick = 0;
    }
}
