namespace Vornhald.Battle.Render;

/// <summary>A value that configuration may pin; code fills in only what is left open.</summary>
public struct FloatToggleValue(bool enable, float value)
{
    public bool Enable = enable;
    public float Value = value;
}

public struct Float3ToggleValue(bool enable, Vector3 value)
{
    public bool Enable = enable;
    public Vector3 Value = value;

    public static implicit operator Float3ToggleValue(FloatToggleValue value) => new(value.Enable, new Vector3(value.Value));
}

public struct BoolToggleValue(bool enable, bool value)
{
    public bool Enable = enable;
    public bool Value = value;
}

/// <summary>A particle as weapons, buffs, enemies, props and pets configure it.</summary>
public struct ParticleParam(int id)
{
    /// <summary>Its place in the list of particles; 0 is none. Configuration says its name.</summary>
    [WrittenAs(typeof(SpriteSheetParticleValue))]
    public int Id = id;
    /// <summary>Whether it turns left and right with its parent.</summary>
    public bool SyncFlip;
    public Float3ToggleValue Pos;
    public FloatToggleValue Scale;
    public Float3ToggleValue Offset;
    /// <summary>Seconds for which it lasts; -1 is until somebody removes it.</summary>
    public FloatToggleValue LifeTime;
    public BoolToggleValue IgnoreZ;
    public BoolToggleValue AsAChild;

    public readonly bool IsValid => Id > 0;

    public static implicit operator ParticleParam(SpriteSheetParticleValue particle) => new((int)particle);
}

/// <summary>What follows when a particle's life is over, one step after the other.</summary>
public struct ParticleSequence(ParticleParam particle, float lifeTime = 0)
{
    public ParticleParam ParticleParam = lifeTime == 0 ? particle
        : particle with { LifeTime = new FloatToggleValue(true, lifeTime) };
}

/// <summary>A particle that appears once where its entity stands.</summary>
public struct AppearanceParticle
{
    public ParticleParam ParticleParam;
    public bool FollowWithNoRotate;
}
