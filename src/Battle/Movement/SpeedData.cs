namespace Vornhald.Battle.Movement;

/// <summary>How fast an entity moves, and how fast its legs go with it.</summary>
public struct SpeedData
{
    /// <summary>The speed by itself, in units a second.</summary>
    public float BasicValue;
    /// <summary>The speed that it really reached in the last tick.</summary>
    public float DeltaValue;
    public FixValue FixValue;
    /// <summary>Across the way, to its left.</summary>
    public float NormalValue;
    public FixValue NormalFixValue;
    /// <summary>The walk is drawn for the basic speed, else for <see cref="SetupAnimationStandardSpeed"/>.</summary>
    public bool UseBasicSpeed;
    public float SetupAnimationStandardSpeed;
    /// <summary>How much locked hit points add to the ratio, until they are unlocked.</summary>
    public float LockHpSpeedRatio;

    public SpeedData(float value)
    {
        BasicValue = SetupAnimationStandardSpeed = value;
        UseBasicSpeed = true;
    }

    public SpeedData(float value, float animationStandardSpeed)
    {
        BasicValue = value;
        SetupAnimationStandardSpeed = animationStandardSpeed;
    }

    public readonly float Value => FixValue.Constant + BasicValue * (1 + FixValue.Ratio);
    /// <summary>The share of the basic speed that is left. Who has none, as he is held, moves his arms as always.</summary>
    public readonly float Share => BasicValue == 0 ? 1 : Value / BasicValue;
    public readonly float Normal => NormalFixValue.Constant + NormalValue * (1 + NormalFixValue.Ratio);

    /// <summary>The speed at which the walk plays at its own pace.</summary>
    public readonly float AnimationStandardSpeed
    {
        get
        {
            float speed = UseBasicSpeed ? BasicValue : SetupAnimationStandardSpeed;
            return speed == 0 ? 1 : Math.Abs(speed);
        }
    }

    public readonly float AnimationSpeed =>
        BasicValue == 0 ? 0 : new Vector2(Value, Normal).Length() / AnimationStandardSpeed;
}
