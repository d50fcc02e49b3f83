namespace Ecs;

/// <summary>Narrows which entities a pass visits, besides its parameters. On a class it holds for all its passes.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class, AllowMultiple = true)]
public abstract class FilterAttribute(Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}

/// <summary>Only entities with all of these.</summary>
public class AllAttribute(params Type[] types) : FilterAttribute(types);
public sealed class AllAttribute<T1>() : AllAttribute(typeof(T1));
public sealed class AllAttribute<T1, T2>() : AllAttribute(typeof(T1), typeof(T2));
public sealed class AllAttribute<T1, T2, T3>() : AllAttribute(typeof(T1), typeof(T2), typeof(T3));
public sealed class AllAttribute<T1, T2, T3, T4>() : AllAttribute(typeof(T1), typeof(T2), typeof(T3), typeof(T4));

/// <summary>Only entities with none of these.</summary>
public class NoneAttribute(params Type[] types) : FilterAttribute(types);
public sealed class NoneAttribute<T1>() : NoneAttribute(typeof(T1));
public sealed class NoneAttribute<T1, T2>() : NoneAttribute(typeof(T1), typeof(T2));
public sealed class NoneAttribute<T1, T2, T3>() : NoneAttribute(typeof(T1), typeof(T2), typeof(T3));
public sealed class NoneAttribute<T1, T2, T3, T4>() : NoneAttribute(typeof(T1), typeof(T2), typeof(T3), typeof(T4));
public sealed class NoneAttribute<T1, T2, T3, T4, T5>()
    : NoneAttribute(typeof(T1), typeof(T2), typeof(T3), typeof(T4), typeof(T5));
public sealed class NoneAttribute<T1, T2, T3, T4, T5, T6>()
    : NoneAttribute(typeof(T1), typeof(T2), typeof(T3), typeof(T4), typeof(T5), typeof(T6));

/// <summary>Takes back for one pass what its class says by <see cref="NoneAttribute"/>: also entities with these.</summary>
public class EvenAttribute(params Type[] types) : FilterAttribute(types);

/// <summary>Only entities with at least one of these.</summary>
public class AnyAttribute(params Type[] types) : FilterAttribute(types);
public sealed class AnyAttribute<T1, T2>() : AnyAttribute(typeof(T1), typeof(T2));
public sealed class AnyAttribute<T1, T2, T3>() : AnyAttribute(typeof(T1), typeof(T2), typeof(T3));
public sealed class AnyAttribute<T1, T2, T3, T4>() : AnyAttribute(typeof(T1), typeof(T2), typeof(T3), typeof(T4));

/// <summary>
/// Only where one of these may have been written since the system last ran. Some unchanged neighbours are visited, too.
/// </summary>
public class ChangedAttribute(params Type[] types) : FilterAttribute(types);
public sealed class ChangedAttribute<T1>() : ChangedAttribute(typeof(T1));
public sealed class ChangedAttribute<T1, T2>() : ChangedAttribute(typeof(T1), typeof(T2));

/// <summary>Keeps a pass that writes what all entities share on one thread.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SingleThreadAttribute : Attribute;

/// <summary>Puts a pass of a base class behind those of the derived class.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class AfterAttribute : Attribute;
