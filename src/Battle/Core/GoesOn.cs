using System.Reflection;

namespace Vornhald.Battle.Core;

/// <summary>
/// A value of a component that an interrupted night goes on with: of the hero, of a pet, of a boss. On the component itself it says that
/// whoever had it has it again; else only those are told who have it anyway. Nights keep it by both names, so renaming one forgets it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Struct)]
public sealed class GoesOnAttribute : Attribute;

/// <summary>Writes down what <see cref="GoesOnAttribute"/> marks on a unit, and gives it back to the one that stands in its place.</summary>
static class UnitMemory
{
    static readonly Marked[] marked = [.. typeof(UnitMemory).Assembly.GetTypes()
        .Where(static type => type.IsValueType && !type.IsGenericType && Fields(type).Length > 0)
        .Select(static type => (Marked)Activator.CreateInstance(typeof(Marked<>).MakeGenericType(type))!)];

    static FieldInfo[] Fields(Type type) => Array.FindAll(type.GetFields(), static field => field.IsDefined(typeof(GoesOnAttribute)));

    /// <summary>Null when there is nothing.</summary>
    public static Dictionary<string, object>? Of(World world, Entity unit)
    {
        var values = new Dictionary<string, object>();
        foreach (Marked component in marked)
            component.Record(world, unit, values);
        return values.Count > 0 ? values : null;
    }

    public static void Return(World world, Entity unit, Dictionary<string, object>? values)
    {
        if (values == null)
            return;
        foreach (Marked component in marked)
            component.Return(world, unit, values);
    }

    abstract class Marked
    {
        public abstract void Record(World world, Entity unit, Dictionary<string, object> values);
        public abstract void Return(World world, Entity unit, Dictionary<string, object> values);
    }

    sealed class Marked<T> : Marked where T : struct
    {
        static readonly bool comesBack = typeof(T).IsDefined(typeof(GoesOnAttribute));
        static readonly (string Name, FieldInfo Field)[] fields =
            [.. Fields(typeof(T)).Select(static field => ($"{typeof(T).Name}.{field.Name}", field))];

        public override void Record(World world, Entity unit, Dictionary<string, object> values)
        {
            if (!world.TryGet(unit, out T component))
                return;
            object all = component;
            foreach ((string name, FieldInfo field) in fields)
                values[name] = field.GetValue(all)!;
        }

        public override void Return(World world, Entity unit, Dictionary<string, object> values)
        {
            if (!world.TryGet(unit, out T component) && !comesBack)
                return;
            object all = component;
            bool isKnown = false;
            foreach ((string name, FieldInfo field) in fields)
            {
                if (values.GetValueOrDefault(name) is not { } value || value.GetType() != field.FieldType)
                    continue;
                field.SetValue(all, value);
                isKnown = true;
            }
            if (isKnown)
                world.Put(unit, (T)all);
        }
    }
}
