namespace Vornhald.Battle.Buffs;

/// <summary>The dead body flies off.</summary>
[FormerKind("FlyBodyBuffVariable")]
public struct FlyingBody : IBuffData
{
    public Vector2 FlyingDir;
    public float FlyingSpeedValue;
    /// <summary>How much the body grows.</summary>
    public float FlyingScaleValue;

    // These change while it lasts.
    public float ScaleBackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class FlyingBodyBuffSystem : BuffSystem<FlyingBody>
{
    const float Spin = 10;

    [All<Enemy>, None<Boss>]
    void Fly(Job j, ref FlyingBody body, ref Translation place, ref Rotation rotation, ref SpriteTransform picture, in Dead death)
    {
        if (!j.Has<RoarPartyTag>(death.KillerBullet))
        {
            j.Remove<FlyingBody>(j.Self);
            return;
        }
        if (body.ScaleBackUp == 0)
            body.ScaleBackUp = picture.Scale;
        float most = Math.Max(body.FlyingScaleValue, 1) * body.ScaleBackUp;
        picture.Scale = Math.Min(picture.Scale * (1 + body.FlyingScaleValue * Dt), most);
        float turn = Spin * Dt;
        Vector2 middle = j.TryGet(j.Self, out BoneData bones) ? new Vector2(0, bones.HeadPos.Y / 2 * picture.Scale) : default;
        place.XY += body.FlyingDir * body.FlyingSpeedValue * Dt + middle.Rotate(rotation.Angle) - middle.Rotate(rotation.Angle + turn);
        rotation.Angle += turn;
    }
}
