namespace Vornhald.Battle.Buffs;

/// <summary>The hero's last hit points hold while he is under a shot of the bell.</summary>
public struct BulletLockHp : IHeroBuff
{
    [Max] public float LockValue;
    /// <summary>The point that must be under it, seen from the hero.</summary>
    [Keep] public Vector2 offset;
    /// <summary>Seconds for which it holds after the shot.</summary>
    [Keep] public float RemoveMaxTime;

    // These change while it lasts.
    public Entity NearBullet;
    [Keep] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    /// <summary>The hit points that the hero keeps, whatever costs them.</summary>
    public static float Keep(Job j, float before, float after) =>
        j.TryGet(j.Self, out BulletLockHp hold) && !hold.NearBullet.IsNull ? Math.Max(after, Math.Min(before, hold.LockValue)) : after;
}

/// <summary>Notes which shot of the bell the hero is under. Whatever costs hit points asks <see cref="BulletLockHp.Keep"/>.</summary>
sealed class BulletLockHpBuffSystem : BuffSystem<BulletLockHp>
{
    Query bells = null!;
    readonly List<Entity> found = [];

    protected override void OnCreate() => bells = World.Query<BellLogic, LocalToWorld>(typeof(Destroy));

    protected override bool Begin()
    {
        found.Clear();
        bells.Collect(found);
        return base.Begin();
    }

    [All<Player>]
    void Cover(Job j, ref BulletLockHp buff)
    {
        Vector2 place = HeroPos + buff.offset;
        if (Covers(j, buff.NearBullet, place))
        {
            buff.Timer = buff.RemoveMaxTime;
            return;
        }
        foreach (Entity bell in found)
        {
            if (!Covers(j, bell, place))
                continue;
            (buff.NearBullet, buff.Timer) = (bell, buff.RemoveMaxTime);
            return;
        }
        if ((buff.Timer -= Dt) < 0 || !j.Exists(buff.NearBullet))
            (buff.NearBullet, buff.Timer) = (default, 0);
    }

    static bool Covers(Job j, Entity bell, Vector2 place) => j.TryGet(bell, out LocalToWorld center)
        && j.TryGet(bell, out ColliderShape2D body) && j.TryGet(bell, out Rotation rotation) && j.TryGet(bell, out EquipmentData data)
        && (body.ShapeType == ShapeType.Circle
            ? Vector2.Distance(place, center.Position + body.Center) < body.Radius * data.BulletSize.Value
            : EcsMath.IsInRect(place, center.Position + body.Center, body.Size * data.BulletSize.Value, rotation.Angle));
}
