namespace Vornhald.Battle.Buffs;

/// <summary>Blinks.</summary>
public struct Glint : IBuffData
{
    /// <summary>Seconds for which it is seen.</summary>
    [Keep] public float Interval;
    /// <summary>Seconds for which it is pale.</summary>
    [Keep] public float HideInterval;
    [Min] public float Alpha;

    // These change while it lasts.
    public float CurrentTime;
    public float CurrentHideTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class GlintBuffSystem : BuffSystem<Glint>
{
    [All<LocalToWorld>]
    void Blink(ref Glint glint, ref SpriteColor color)
    {
        if ((glint.CurrentTime += Dt) < glint.Interval)
            return;
        glint.CurrentTime = glint.Interval;
        color.BasicColor = new Vector4(1, 1, 1, glint.Alpha);
        if ((glint.CurrentHideTime += Dt) < glint.HideInterval)
            return;
        glint.CurrentTime = glint.CurrentHideTime = 0;
        color.BasicColor = Vector4.One;
    }
}
