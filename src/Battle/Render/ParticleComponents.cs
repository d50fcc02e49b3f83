namespace Vornhald.Battle.Render;

/// <summary>The mark of every particle.</summary>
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
    /// <summary>Seconds for which it lasts; -1 is until somebody removes it.</summary>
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

/// <summary>The particle turns left and right with its parent.</summary>
public struct SyncFlip;

/// <summary>The entity keeps its depth, which else follows from y.</summary>
public struct IgnoreZ;
