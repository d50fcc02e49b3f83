namespace Vornhald.Battle.Render;

/// <summary>Asks for a hit-point bar of its own look.</summary>
public struct NeedHpBar
{
    public Vector3 HeadPos;
    public float Scale;
    /// <summary>Also shown while the unit is unhurt.</summary>
    public bool AlwaysExist;
    public SpriteUvScaleData HpBarSpriteUvScaleData;
    public SpriteUvScaleData HpBarFillSpriteUvScaleData;
}

/// <summary>On a unit: its bar.</summary>
public struct LinkHpBar
{
    public Entity Entity;
    public bool AlwaysExist;
}

/// <summary>On a unit with borrowed hit points: the part of the bar that shows them.</summary>
public struct LinkTempHpBar
{
    public Entity Entity;
}

public struct HpBarData
{
    public Entity UnitEntity;
    public Vector3 HeadPos;
}

public struct HpBarFillData
{
    public Entity UnitEntity;
}

/// <summary>On a unit whose hit points are locked: the sign on its bar.</summary>
public struct LockHpInitState
{
    public Entity EffectEntity;
}
