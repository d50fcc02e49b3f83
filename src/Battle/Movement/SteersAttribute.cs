namespace Vornhald.Battle.Movement;

/// <summary>Marks a behaviour, a status or a state that turns its creature: whoever has it no longer looks where his group was sent.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class SteersAttribute : Attribute
{
    public static Type[] All { get; } =
        [.. typeof(SteersAttribute).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(SteersAttribute), inherit: false))];
}

/// <summary>Leaves out creatures that something else turns.</summary>
sealed class UnsteeredAttribute() : NoneAttribute(SteersAttribute.All);
