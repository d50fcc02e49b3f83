namespace Vornhald.Battle.Core;

/// <summary>Fixed values of the whole battle. Whatever a designer may want to change is configuration.</summary>
public static class Constant
{
    /// <summary>Depth for each unit of height: who stands lower is drawn in front.</summary>
    public const float YRatio = 0.001f;
    /// <summary>A degree in radians: people who configure things think in degrees.</summary>
    public const float Degree = MathF.PI / 180;

    // Depths beside an owner.
    public const float FrontLayer = -0.01f, WeaponBackLayer = 1, EnemyBackLayer = 1.01f;
}
