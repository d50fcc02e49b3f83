namespace Vornhald.Battle.Buffs;

/// <summary>How the pieces of a shot fly on.</summary>
public enum BulletFlyType
{
    /// <summary>Side by side.</summary>
    Abreast,
    /// <summary>The pieces spread like a fan.</summary>
    Sector,
    /// <summary>Side by side, and turning away from each other.</summary>
    AbreastOverlaySector,
}

/// <summary>The shot splits late in its flight.</summary>
[Keep]
public struct Split : IBuffData
{
    /// <summary>Pieces.</summary>
    [Sum] public int Count;
    /// <summary>The pieces look where they fly.</summary>
    public bool IsChangeRotation;
    /// <summary>Whether the settings below count. Without it the pieces fan out over 60 degrees.</summary>
    public bool CustomSplitProperty;
    public BulletFlyType BulletFlyType;
    /// <summary>Degrees between two in a fan.</summary>
    public float BulletFlyValue;
    /// <summary>Distance of two side by side.</summary>
    public float BulletFlyValue_A;
    /// <summary>Degrees between two that turn away from each other.</summary>
    public float BulletFlyValue_B;
    public float MinScaleParam;
    public float MinAtkParam;
    /// <summary>The pieces live as long as a new shot, times the duration.</summary>
    public bool CustomDuration;
    /// <summary>The part of its life after which it splits.</summary>
    public float Cycle;
    public float Duration;
    /// <summary>Splits again and again.</summary>
    public bool ContinuousSplit;
    public float FixedAtkParam;
    public float FixedScaleParam;
    /// <summary>Seconds from one split to the next.</summary>
    public float FixedTime;
    public int ContinuousSplitCount;
    /// <summary>Seconds before the split for which the shot stands still.</summary>
    public float SplitBufferTime1;
    /// <summary>The pieces take these seconds to turn to their own way.</summary>
    public float SplitBufferTime2;
    /// <summary>The look of every other piece until it flies on.</summary>
    public ParticleParam BufferParticleParam1;
    /// <summary>The look of the pieces between them until they fly on.</summary>
    public ParticleParam BufferParticleParam2;

    // These change while it lasts.
    public int CurrentContinuousCount;
    public float LastContinuousTime;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

/// <summary>A piece stands still, turning to its own way before it flies on.</summary>
public struct ContinuousStartSplit
{
    public float Timer;
    public float SplitBufferTime;
    public Vector2 TargetDirection;
    /// <summary>The look of the piece when it flies.</summary>
    public int DefaultParticleId;
}

sealed class SplitBuffSystem : BuffSystem<Split>
{
    const float DefaultCycle = 0.6f;

    [None<Destroy>]
    void Divide(Job j, ref Split split, ref EquipmentData data, in EquipmentLogicData bullet, ref NonUniformScale scale,
        in Translation place)
    {
        if (split.ContinuousSplit ? !GoesOn(j, ref split, bullet.Timer)
            : bullet.Timer <= data.BulletDuration.Value * (split.CustomSplitProperty ? split.Cycle : DefaultCycle))
            return;
        var pieces = new ShotPieces
        {
            Count = split.Count, IsCustom = split.CustomSplitProperty, FlyType = split.BulletFlyType,
            TurnsPicture = split.IsChangeRotation,
            FanAngle = split.BulletFlyValue, Distance = split.BulletFlyValue_A, TurnAngle = split.BulletFlyValue_B,
            LeastScale = split.MinScaleParam, LeastAttack = split.MinAtkParam,
            Duration = split is { CustomSplitProperty: true, CustomDuration: true } ? split.Duration : null,
        };
        if (split.ContinuousSplit)
        {
            scale = new NonUniformScale(scale.X * split.FixedScaleParam, scale.Y * split.FixedScaleParam);
            data.Atk.BasicValue *= split.FixedAtkParam;
            split.CurrentContinuousCount++;
        }
        else
        {
            j.Remove<Split>(j.Self);
            pieces.Weaken(ref scale, ref data);
        }
        for (int i = 0; i < split.Count; i++)
        {
            Entity piece = pieces.Create(j, i, data, bullet, place);
            if (j.TryGet(j.Self, out HolyLightLogic light))
                BreakLoose(j, piece, light, data);
            if (split.ContinuousSplit)
                Hold(j, piece, split, i % 2 == 0 ? split.BufferParticleParam1 : split.BufferParticleParam2, pieces.Turn(i));
        }
        j.Add<Destroy>(j.Self);
    }

    /// <summary>A light stands still and has a show of its own. Its pieces fly, and only shine.</summary>
    void BreakLoose(Job j, Entity piece, HolyLightLogic light, EquipmentData data)
    {
        j.Set(piece, light with { Stage = LightStage.Ending });
        j.Set(piece, new SpeedData { BasicValue = data.BulletSpeed.Value });
        j.Set(piece, data.ColliderShape2D);
        if (data.SubstituteParticleParam.IsValid)
            Particles.Switch(j, piece, data.SubstituteParticleParam.Id);
        else if (j.TryGet(light.Beam, out SpriteSheetParticleData beam))
            Particles.Switch(j, piece, beam.Id);
        if (j.Has<Green>(j.Self))
            j.Add<HolyThunderTag>(piece); // no thunder of its own
    }

    /// <summary>Whether it is time for the next split of the line. Shortly before, the shot stands still.</summary>
    static bool GoesOn(Job j, ref Split split, float age)
    {
        if (split.CurrentContinuousCount >= split.ContinuousSplitCount)
        {
            j.Remove<Split>(j.Self);
            return false;
        }
        float next = split.LastContinuousTime + split.FixedTime;
        if (age <= next)
        {
            if (next - age <= split.SplitBufferTime1 && j.Has<SpeedData>(j.Self))
                j.Own<SpeedData>().BasicValue = 0;
            return false;
        }
        split.LastContinuousTime = next;
        return true;
    }

    void Hold(Job j, Entity piece, Split split, ParticleParam look, float turn)
    {
        if (!j.TryGet(j.Self, out DirectionData direction) || !j.TryGet(j.Self, out SpriteSheetParticleData particle))
            return;
        j.Set(piece, new SpeedData());
        j.Set(piece, direction);
        j.Put(piece, new ContinuousStartSplit
        {
            SplitBufferTime = split.SplitBufferTime2, TargetDirection = direction.Value.Rotate(turn), DefaultParticleId = particle.Id,
        });
        if (look.IsValid) // else it keeps its own, as no look lasts no time
            Particles.Switch(j, piece, look.Id);
    }

    [None<Destroy>]
    void Wait(Job j, ref ContinuousStartSplit start, ref DirectionData direction, ref SpeedData speed, in EquipmentData data)
    {
        start.Timer += Dt;
        if (start.Timer < start.SplitBufferTime)
        {
            direction.Value += (start.TargetDirection - direction.Value) * (start.Timer / start.SplitBufferTime);
            return;
        }
        direction.Value = start.TargetDirection;
        speed.BasicValue = data.BulletSpeed.Value;
        Particles.Switch(j, j.Self, start.DefaultParticleId);
        j.Remove<ContinuousStartSplit>(j.Self);
    }
}
