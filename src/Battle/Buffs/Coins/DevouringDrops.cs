namespace Vornhald.Battle.Buffs;

/// <summary>The weapon swallows what lies about, and grows.</summary>
public struct DevouringDrops : IBuffData
{
    [Sum] public bool OnExp;
    public float ExpSizeRatio;
    [Sum] public bool OnCoin;
    public float CoinSizeRatio;
    /// <summary>The size beyond which it doesn't grow.</summary>
    public float SizeLimit;

    // These change while it lasts.
    [Sum] public float SizeAllAddition;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DevouringDropsBuffSystem : BuffSystem<DevouringDrops>
{
    const float GrowthOfTick = 0.18f;

    SpatialHash drops = null!;

    protected override void OnCreate() => drops = Battle.Get<Quadrants>().Props;

    [None<Destroy>]
    void Eat(Job j, ref DevouringDrops buff, ref EquipmentData data, ref NonUniformScale scale, in LocalToWorld place)
    {
        Vector2 mouth = place.Position + data.ColliderShape2D.Center;
        foreach (ref readonly QuadrantData drop in drops.Near(mouth, DropPickupBuffSystem.ReachOf(data)))
        {
            if (buff.SizeAllAddition >= buff.SizeLimit)
                break;
            if (j.TryGet(drop.Entity, out Props props) && props.Pick)
                continue;
            float growth;
            if (buff.OnCoin && j.TryGet(drop.Entity, out Coin coin))
                growth = buff.CoinSizeRatio * coin.Count;
            else if (buff.OnExp && j.TryGet(drop.Entity, out Exp gem))
                growth = buff.ExpSizeRatio * gem.Count;
            else
                continue;
            j.Add<Destroy>(drop.Entity);
            growth = Math.Clamp(growth, 0, buff.SizeLimit - buff.SizeAllAddition);
            data.BulletSize.NoMore(buff.SizeAllAddition);
            buff.SizeAllAddition += growth;
            data.BulletSize.More(buff.SizeAllAddition);
        }
        scale.XY += (new Vector2(data.BulletSize.Value) - scale.XY) * GrowthOfTick;
    }
}
