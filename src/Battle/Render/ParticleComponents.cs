namespace Vornhald.Battle.Render;

/// <summary>Every particle has it.</summary>
public struct ParticleData;

/// <summary>The state of a particle, which begins as a copy of its entry in the list of particles.</summary>
public struct SpriteSheetParticleData
{
    public float Interval;
    public int CurrentFrame;
    public int MaxFrame;
    public Vector2 Pivot;
    public int Id;
    public float CurrentTime;
    public float PlaySpeed;
    public bool Loop;
    /// <summary>In seconds; -1 lasts until somebody removes it.</summary>
    public float LifeTime;
    public bool DisableTransparency;
    public int LayerOrder;
}

/// <summary>The sound that began with the particle and ends with it.</summary>
public struct ParticleAudioEventInstance
{
    public SoundInstance? Value;
}

/// <summary>Keeps a particle beside an entity without turning or growing with it.</summary>
public struct FollowWithNoRotate
{
    public Entity Parent;
    public Vector3 Offset;
    public float TagScale;
}

/// <summary>Turns left and right with its parent.</summary>
public struct SyncFlip;

/// <summary>Keeps its depth, which else follows from y.</summary>
public struct IgnoreZ;
