namespace Vornhald.Battle.Render;

/// <summary>Asks for a hit-point bar of its own look.</summary>
public struct NeedHpBar
{
    public Vector3 HeadPos;
    public float Scale;
    /// <summary>Whether the bar is shown while the unit is unhurt, too.</summary>
    public bool AlwaysExist;
    public SpriteUvScaleData HpBarSpriteUvScaleData;
    public SpriteUvScaleData HpBarFillSpriteUvScaleData;
}

/// <summary>The bar of a unit.</summary>
public struct LinkHpBar
{
    public Entity Entity;
    public bool AlwaysExist;
}

/// <summary>The part of a unit's bar that shows borrowed hit points.</summary>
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

/// <summary>The sign on the bar of a unit whose hit points are locked.</summary>
public struct LockHpInitState
{
    public Entity EffectEntity;
}
