using System.Reflection;
using System.Reflection.Emit;

namespace Ecs;

delegate void Remap<T>(ref T value, EntityMap map);

/// <summary>Leads from the entities of a template to those of its copy. References to others stay as they are.</summary>
sealed class EntityMap
{
    readonly List<(Entity Original, Entity Copy)> pairs = [];

    public void Clear() => pairs.Clear();
    public void Add(Entity original, Entity copy) => pairs.Add((original, copy));

    public Entity Of(Entity entity)
    {
        foreach ((Entity original, Entity copy) in pairs)
        {
            if (original == entity)
                return copy;
        }
        return entity;
    }

    /// <summary>
    /// What renews the references in a component; null for types that refer to no entity. Entity fields are found once, also in nested
    /// structs and lists.
    /// </summary>
    public static Remap<T>? RemapperOf<T>() where T : struct => Remapper<T>.Value;

    static class Remapper<T> where T : struct
    {
        public static readonly Remap<T>? Value = CreateRemapper<T>();
    }

    static Remap<T>? CreateRemapper<T>() where T : struct
    {
        if (!HoldsEntities(typeof(T)))
            return null;
        if (typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(Buf<>))
        {
            return typeof(EntityMap).GetMethod(nameof(RemapList), BindingFlags.Static | BindingFlags.NonPublic)!
                .MakeGenericMethod(typeof(T).GetGenericArguments()).CreateDelegate<Remap<T>>();
        }
        if (typeof(T) == typeof(Entity))
            return (Remap<T>)(object)(Remap<Entity>)(static (ref entity, map) => entity = map.Of(entity));

        // A dynamic method is used because read-only fields can be written by it, too, which expressions refuse.
        var method = new DynamicMethod("Remap", null, [typeof(T).MakeByRefType(), typeof(EntityMap)], typeof(T), true);
        ILGenerator code = method.GetILGenerator();
        Emit(code, typeof(T), []);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Remap<T>>();
    }

    static void RemapList<T>(ref Buf<T> list, EntityMap map) where T : struct
    {
        Remap<T> remap = RemapperOf<T>()!;
        foreach (ref T element in list.Span)
            remap(ref element, map);
    }

    static void Emit(ILGenerator code, Type type, FieldInfo[] path)
    {
        foreach (FieldInfo field in Fields(type))
        {
            if (field.FieldType == typeof(Entity))
            {
                LoadAddress(code, path);
                code.Emit(OpCodes.Ldarg_1);
                LoadAddress(code, path);
                code.Emit(OpCodes.Ldfld, field);
                code.Emit(OpCodes.Call, typeof(EntityMap).GetMethod(nameof(Of))!);
                code.Emit(OpCodes.Stfld, field);
            }
            else if (HoldsEntities(field.FieldType))
            {
                Emit(code, field.FieldType, [.. path, field]);
            }
        }
    }

    static void LoadAddress(ILGenerator code, FieldInfo[] path)
    {
        code.Emit(OpCodes.Ldarg_0);
        foreach (FieldInfo field in path)
            code.Emit(OpCodes.Ldflda, field);
    }

    static bool HoldsEntities(Type type) => type == typeof(Entity)
        || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Buf<>) && HoldsEntities(type.GetGenericArguments()[0])
        || type is { IsValueType: true, IsPrimitive: false, IsEnum: false } && Fields(type).Any(field => HoldsEntities(field.FieldType));

    static FieldInfo[] Fields(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
}
