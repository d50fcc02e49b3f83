namespace Vornhald.Battle.Buffs;

/// <summary>Measures how long the unit has been hit.</summary>
public struct DamageCalcTime : IBuffData
{
    /// <summary>Seconds that each hit adds.</summary>
    public float AddTime;
    /// <summary>The time from which on it counts as long.</summary>
    public float TargetTime;
    public float Value;

    // These change while it lasts.
    public float DelTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A purple saw is stuck in somebody.</summary>
public struct ChainSawPurpleStickTag
{
    public Entity StickEntity;
    /// <summary>The place where the hero held the saw.</summary>
    public Vector2 Place;
    /// <summary>Whether it has changed its look. It lives a full life from then on.</summary>
    public bool IsIn;
    /// <summary>Where it begins, from whom it is stuck in: its blade is what sticks, not its handle.</summary>
    public Vector2 Offset;
    /// <summary>Where the creature looked. The saw turns with it.</summary>
    public bool LooksLeft;
}

sealed class DamageCalcTimeBuffSystem : BuffSystem<DamageCalcTime>
{
    const float Memory = 0.5f;

    protected override bool ModifyStack(ref DamageCalcTime buff)
    {
        (buff.Value, buff.DelTimer) = (buff.Value + buff.AddTime, 0);
        return true;
    }

    [All<Enemy>, None<Dead, Destroy>]
    void Measure(Job j, ref DamageCalcTime buff, in Buf<DamageEvent> hits)
    {
        bool isLong = buff.Value > buff.TargetTime;
        if ((isLong || hits.Count == 0) && (buff.DelTimer += Dt) > Memory)
            j.Remove<DamageCalcTime>(j.Self);
        if (!isLong)
            return;
        foreach (ref readonly DamageEvent hit in hits.Span)
        {
            Entity saw = hit.AttackerBullet;
            if (!j.Has<ChainSawLogic>(saw) || !j.Has<Purple>(saw))
                continue;
            if (!j.Has<ChainSawPurpleStickTag>(saw) && j.TryGet(saw, out Translation place))
                j.Put(saw, new ChainSawPurpleStickTag { StickEntity = j.Self, Place = place.XY });
            return;
        }
    }

    [None<Destroy>]
    void Stick(Job j, ref ChainSawPurpleStickTag tag, ref Translation place, ref Rotation rotation, ref NonUniformScale scale,
        ref SpriteSheetParticleData look, ref EquipmentLogicData saw, in LocalToWorld at)
    {
        if (j.TryGet(tag.StickEntity, out LocalToWorld enemy) && !j.Has<Dead>(tag.StickEntity))
        {
            bool looksLeft = j.TryGet(tag.StickEntity, out SpriteUv picture) && picture.FlipX;
            if (!tag.IsIn)
            {
                (tag.IsIn, saw.Timer, tag.Offset, tag.LooksLeft) = (true, 0, at.Position - enemy.Position, looksLeft);
                look = Particles[(int)SpriteSheetParticleValue.ChainSawRotarySquidStickLoop] with { LifeTime = MathUtility.Infinity };
            }
            if (looksLeft != tag.LooksLeft)
                (tag.LooksLeft, tag.Offset.X, rotation.Angle, scale.X) = (looksLeft, -tag.Offset.X, -rotation.Angle, -scale.X);
            place.XY = j.Beside(j.Self, enemy.Position + tag.Offset);
            return;
        }
        place.XY = tag.Place;
        j.Remove<ChainSawPurpleStickTag>(j.Self);
    }
}
