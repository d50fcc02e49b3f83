namespace Vornhald.Battle.Core;

/// <summary>In configuration and components -1 stands for endless: for times as well as for counts.</summary>
public static class MathUtility
{
    public const float Infinity = -1;

    public static bool IsInfinity(float value) => MathF.Abs(value - Infinity) < 0.001f;

    public static float CalcWithInfinity(float a, float b) => IsInfinity(a) || IsInfinity(b) ? Infinity : a + b;
}
