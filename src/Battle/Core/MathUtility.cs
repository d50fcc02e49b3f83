namespace Vornhald.Battle.Core;

/// <summary>In configuration and components -1 stands for endless: for times as well as for counts.</summary>
public static class MathUtility
{
    public const float Infinity = -1;

    public static bool IsInfinity(float value) => MathF.Abs(value - Infinity) < 0.001f;

    /// <summary>Whether nothing is left of a number of uses.</summary>
    public static bool IsUsedUp(int count) => count is 0 or < -1;

    public static void UseOnce(ref int count)
    {
        if (count != -1)
            count--;
    }

    public static float CalcWithInfinity(float a, float b) => IsInfinity(a) || IsInfinity(b) ? Infinity : a + b;
}
