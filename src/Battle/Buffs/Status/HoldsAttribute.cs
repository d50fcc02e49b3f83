namespace Vornhald.Battle.Buffs;

/// <summary>On a status: whoever has it stands still.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class HoldsAttribute : Attribute
{
    public static Type[] All { get; } =
        [.. typeof(HoldsAttribute).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(HoldsAttribute), inherit: false))];
}
