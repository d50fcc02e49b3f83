namespace Vornhald.Battle.Render;

/// <summary>The wish for one particle. What its configuration has pinned can't be changed any more.</summary>
public struct CreateParticleEvent
{
    Float3ToggleValue position, offset, scale;
    FloatToggleValue lifeTime;
    BoolToggleValue ignoreZ, asAChild;
    Entity parent;

    public int Id;
    public bool UseCustomInterval;
    public float CustomInterval;
    public bool UseCustomPivot;
    public Vector2 Pivot;
    public bool SyncFlip;
    /// <summary>Stays beside its parent without turning or growing with it.</summary>
    public bool FollowWithNoRotate;
    public Vector3 FollowOffset;
    public int StartFrame;

    public CreateParticleEvent(in ParticleParam param)
    {
        Id = param.Id;
        position = param.Pos.Enable ? param.Pos : default;
        scale = param.Scale.Enable ? param.Scale : new Float3ToggleValue(false, Vector3.One);
        offset = param.Offset.Enable ? param.Offset : default;
        ignoreZ = param.IgnoreZ.Enable ? param.IgnoreZ : default;
        asAChild = param.AsAChild.Enable ? param.AsAChild : default;
        lifeTime = param.LifeTime.Enable ? param.LifeTime : default;
        UseCustomLifeTime = param.LifeTime.Enable;
        SyncFlip = param.SyncFlip;
    }

    /// <summary>The place in the world, or relative to the parent for a child.</summary>
    public Vector3 Position
    {
        readonly get => position.Value + offset.Value;
        set
        {
            if (!position.Enable)
                position.Value = value;
        }
    }

    public Vector3 Scale
    {
        readonly get => scale.Value;
        set
        {
            if (!scale.Enable)
                scale.Value = value;
        }
    }

    public readonly bool ScaleEnable => scale.Enable;

    /// <summary>The particle becomes its child unless the configuration pins that, or follows it.</summary>
    public Entity Parent
    {
        readonly get => parent;
        set
        {
            parent = value;
            AsAChild = true;
        }
    }

    public bool AsAChild
    {
        readonly get => asAChild.Value;
        set
        {
            if (!asAChild.Enable)
                asAChild.Value = value;
        }
    }

    /// <summary>Keeps the given depth instead of the one that follows from y.</summary>
    public bool IgnoreZ
    {
        readonly get => ignoreZ.Value;
        set
        {
            if (!ignoreZ.Enable)
                ignoreZ.Value = value;
        }
    }

    public bool UseCustomLifeTime { get; set; }

    public float LifeTime
    {
        readonly get => lifeTime.Value;
        set
        {
            if (lifeTime.Enable)
                return;
            lifeTime.Value = value;
            UseCustomLifeTime = true;
        }
    }
}
