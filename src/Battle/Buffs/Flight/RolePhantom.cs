namespace Vornhald.Battle.Buffs;

/// <summary>Leaves dark images of the hero.</summary>
public struct RolePhantom : IBuffData
{
    /// <summary>Seconds from one image to the next.</summary>
    [Keep] public float Value;
    [Keep] public Vector2 PosOffset;
    /// <summary>Seconds for which an image lasts.</summary>
    [Sum] public float LiftTime;

    // These change while it lasts.
    public float Timer;
    public bool Init;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class RolePhantomBuffSystem : BuffSystem<RolePhantom>
{
    static readonly Vector4 shadow = new(0.13f, 0.09f, 0.19f, 1);

    AfterImages images = null!;

    protected override void OnCreate() => images = Battle.Get<AfterImages>();

    [All<EquipmentData>, None<Destroy>]
    void Leave(Job j, ref RolePhantom phantom, in DirectionData direction, in LocalToWorld place)
    {
        phantom.Timer += Dt;
        bool isFirst = !phantom.Init;
        phantom.Init = true;
        if (!isFirst && phantom.Timer < phantom.Value || !j.TryGet(Hero, out SpriteUv sprite) || !j.TryGet(Hero, out SpriteMatrix quad))
            return;
        phantom.Timer = 0;
        bool looksLeft = direction.Value.X < 0 || direction.Value.Y > 0;
        Vector4 axes = quad.Axes;
        axes.X = looksLeft ? -Math.Abs(axes.X) : Math.Abs(axes.X);
        images.Add(new SpriteInstance
        {
            Matrix = axes, Source = sprite.Value,
            Position = place.Position + phantom.PosOffset + quad.Position.AsVector2() - HeroPos,
        }, shadow, place.Z, phantom.LiftTime);
    }
}
