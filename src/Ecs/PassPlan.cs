using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Ecs;

/// <summary>
/// Whom a method of a system is called for, as its parameters describe them: `ref` components are written, `in` components read;
/// <see cref="Job"/> and <see cref="Entity"/> may be asked for, too. It is read once for all worlds: that takes longer than many a
/// battle of a test.
/// </summary>
sealed class PassPlan
{
    public delegate void Calls(WorldSystem system, Archetype archetype, int from, int to, int index, Job job);

    /// <summary>Systems of one family share the methods of their base class.</summary>
    static readonly ConcurrentDictionary<MethodInfo, Calls> compiled = new();

    public PassPlan(Type system, MethodInfo method)
    {
        Name = method.Name;
        ParameterInfo[] components = [.. method.GetParameters().Where(static parameter => parameter.ParameterType.IsByRef)];
        Type[] Filter<T>() where T : FilterAttribute => [.. method.GetCustomAttributes<T>().Concat(
            system.GetCustomAttributes<T>(inherit: true)).SelectMany(static filter => filter.Types)];
        Type[] parameters = [.. components.Select(static parameter => parameter.ParameterType.GetElementType()!)];
        Type[] asked = [.. parameters, .. Filter<AllAttribute>(), .. Filter<ChangedAttribute>()];
        Wanted = new Wanted(asked, Filter<NoneAttribute>().Except([.. asked, .. Filter<EvenAttribute>()]), Filter<AnyAttribute>());
        Changed = [.. Filter<ChangedAttribute>().Select(static type => ComponentTypes.Of(type).Id)];
        Written = [.. components.Where(static parameter => !parameter.IsIn)
            .Select(static parameter => ComponentTypes.Of(parameter.ParameterType.GetElementType()!).Id)];
        Loop = compiled.GetOrAdd(method, Compile);
        MayFork = !method.IsDefined(typeof(SingleThreadAttribute));
    }

    public string Name { get; }
    public Wanted Wanted { get; }
    public int[] Written { get; }
    public int[] Changed { get; }
    public Calls Loop { get; }
    public bool MayFork { get; }

    public static bool Fits(MethodInfo method) =>
        method is { IsStatic: false, IsVirtual: false, IsGenericMethodDefinition: false }
        && method.ReturnType == typeof(void)
        && (method.GetParameters().Any(static parameter => parameter.ParameterType.IsByRef) || IsFiltered(method))
        && method.GetParameters().All(static parameter => parameter.ParameterType == typeof(Job)
            || parameter.ParameterType == typeof(Entity)
            || parameter is { IsOut: false, ParameterType.IsByRef: true }
                && parameter.ParameterType.GetElementType()!.IsValueType);

    public static bool IsFiltered(MethodInfo method) => method.IsDefined(typeof(FilterAttribute), inherit: false);

    /// <summary>Writes the loop over an archetype's rows as code, with the method's own types.</summary>
    static Calls Compile(MethodInfo method)
    {
        ParameterExpression system = Expression.Parameter(typeof(WorldSystem)), archetype = Expression.Parameter(typeof(Archetype)),
            from = Expression.Parameter(typeof(int)), to = Expression.Parameter(typeof(int)),
            index = Expression.Parameter(typeof(int)), job = Expression.Parameter(typeof(Job)),
            entities = Expression.Variable(typeof(Entity[]));
        var locals = new List<ParameterExpression> { entities };
        var setup = new List<Expression>
        {
            Expression.Assign(entities, Expression.Field(archetype, nameof(Archetype.Entities))),
        };
        var arguments = new List<Expression>();
        foreach (ParameterInfo parameter in method.GetParameters())
        {
            if (parameter.ParameterType == typeof(Job))
            {
                arguments.Add(job);
            }
            else if (parameter.ParameterType == typeof(Entity))
            {
                arguments.Add(Expression.ArrayIndex(entities, from));
            }
            else
            {
                Type type = parameter.ParameterType.GetElementType()!;
                ParameterExpression items = Expression.Variable(type.MakeArrayType());
                locals.Add(items);
                setup.Add(Expression.Assign(items, Expression.Field(
                    Expression.Call(archetype, nameof(Archetype.Column), [type]), nameof(Column<Entity>.Items))));
                arguments.Add(Expression.ArrayAccess(items, from));
            }
        }
        Expression call = Expression.Call(Expression.Convert(system, method.DeclaringType!), method, arguments);
        if (arguments.Contains(job))
        {
            call = Expression.Block(
                Expression.Assign(Expression.Property(job, nameof(Job.Self)), Expression.ArrayIndex(entities, from)),
                Expression.Assign(Expression.Property(job, nameof(Job.Index)), index), call);
        }
        LabelTarget end = Expression.Label();
        Expression body = Expression.Loop(Expression.IfThenElse(Expression.LessThan(from, to),
            Expression.Block(call, Expression.PreIncrementAssign(from), Expression.PreIncrementAssign(index)),
            Expression.Break(end)), end);
        return Expression.Lambda<Calls>(Expression.Block(locals, [.. setup, body]),
            system, archetype, from, to, index, job).Compile();
    }
}
