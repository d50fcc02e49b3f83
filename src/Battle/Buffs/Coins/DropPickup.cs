namespace Vornhald.Battle.Buffs;

/// <summary>The weapon picks up what it touches.</summary>
public struct DropPickup : IBuffData
{
    [Sum] public bool IsOnExp;
    [Sum] public bool IsOnCoin;
    [Sum] public bool Enable;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DropPickupBuffSystem : BuffSystem<DropPickup>
{
    SpatialHash drops = null!;

    protected override void OnCreate() => drops = Battle.Get<Quadrants>().Props;

    [None<Destroy>]
    void PickUp(Job j, in DropPickup buff, in EquipmentData data, in LocalToWorld place)
    {
        if (!buff.Enable)
            return;
        foreach (ref readonly QuadrantData drop in drops.Near(place.Position + data.ColliderShape2D.Center, ReachOf(data)))
        {
            if ((buff.IsOnCoin && j.Has<Coin>(drop.Entity) || buff.IsOnExp && j.Has<Exp>(drop.Entity))
                && j.TryGet(drop.Entity, out Props props) && !props.Pick)
                j.Set(drop.Entity, props with { Pick = true });
        }
    }

    /// <summary>How far the weapon reaches: half of the longer side, or the radius.</summary>
    public static float ReachOf(in EquipmentData data)
    {
        ColliderShape2D shape = data.ColliderShape2D;
        float reach = shape.ShapeType == ShapeType.Circle ? shape.Radius : Math.Max(shape.Size.X, shape.Size.Y) / 2;
        return reach * data.BulletSize.Value;
    }
}
