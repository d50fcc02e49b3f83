namespace Vornhald.Battle.Buffs;

/// <summary>Marks a status whose bearer stands still.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class HoldsAttribute : Attribute
{
    public static Type[] All { get; } =
        [.. typeof(HoldsAttribute).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(HoldsAttribute), inherit: false))];
}
