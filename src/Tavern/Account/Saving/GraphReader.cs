using System.Collections;
using System.Formats.Nrbf;
using System.Globalization;
using System.Reflection;

namespace Vornhald.PlayerData;

/// <summary>
/// Makes objects from a save file. The file is first read as plain records; only classes that <see cref="SavedType"/>
/// knows, and the collections of their fields, are made from them. Unknown fields are passed over, missing ones keep what
/// a new object has.
/// </summary>
sealed class GraphReader
{
    const int DeepestNesting = 200, LongestArray = 1 << 20;

    readonly Dictionary<SerializationRecordId, object> made = [];
    int depth;

    /// <summary>Null when the root is of another class.</summary>
    public static T? Read<T>(Stream stream) where T : class
    {
        SerializationRecord root = NrbfDecoder.Decode(stream, leaveOpen: true);
        return root is ClassRecord record && SavedType.Find(record.TypeName.FullName) == typeof(T)
            ? (T?)new GraphReader().Make(typeof(T), record) : null;
    }

    object? Make(Type type, object? raw)
    {
        if (raw == null)
            return null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (raw is PrimitiveTypeRecord primitive)
            raw = primitive.Value;
        if (raw is not SerializationRecord record)
            return type.IsInstanceOfType(raw) ? raw : Convert.ChangeType(raw, type.IsEnum ? typeof(int) : type, CultureInfo.InvariantCulture);
        if (!type.IsValueType && made.TryGetValue(record.Id, out object? known))
            return known;
        if (++depth > DeepestNesting)
            throw new InvalidDataException("The save is nested too deeply.");
        object? value = record switch
        {
            ArrayRecord array => MakeArray(type, array),
            ClassRecord of => MakeClass(type, of),
            _ => null,
        };
        depth--;
        return value;
    }

    static object? Field(ClassRecord record, string name) => record.HasMember(name) ? record.GetRawValue(name) : null;
    int Number(ClassRecord record, string name) => (int)(Make(typeof(int), Field(record, name)) ?? 0);
    float Decimals(ClassRecord record, string name) => (float)(Make(typeof(float), Field(record, name)) ?? 0f);

    Array MakeArray(Type type, ArrayRecord record)
    {
        Type element = type.GetElementType()!;
        if (record.Rank != 1 || record.Lengths[0] > LongestArray) // a few bytes can stand for any number of nulls
            throw new InvalidDataException("The save has an array that is far too long.");
        if (record is SZArrayRecord<SerializationRecord> objects)
        {
            SerializationRecord?[] items = objects.GetArray();
            var array = Array.CreateInstance(element, items.Length);
            for (int i = 0; i < items.Length; i++)
            {
                if (Make(element, items[i]) is { } item)
                    array.SetValue(item, i);
            }
            return array;
        }
        return element.IsPrimitive || element == typeof(string) || element == typeof(DateTime)
            ? record.GetArray(element.MakeArrayType()) : Array.CreateInstance(element, 0);
    }

    object? MakeClass(Type type, ClassRecord record)
    {
        if (type.IsEnum)
            return Enum.ToObject(type, Number(record, "value__"));
        if (type == typeof(Guid))
        {
            return new Guid(Number(record, "_a"), (short)Number(record, "_b"), (short)Number(record, "_c"),
                [.. Enumerable.Range(0, 8).Select(i => (byte)Number(record, $"_{(char)('d' + i)}"))]);
        }
        if (type == typeof(Vector2))
            return new Vector2(Decimals(record, "x"), Decimals(record, "y"));
        if (type == typeof(Vector3))
            return new Vector3(Decimals(record, "x"), Decimals(record, "y"), Decimals(record, "z"));
        if (type == typeof(Type))
            return Make(typeof(string), Field(record, "Data")) is string name ? SavedType.Find(name) : null;
        if (type == typeof(object))
            return SavedType.FindLoose(record.TypeName) is { } loose ? MakeClass(loose, record) : null;
        if (type == typeof(Version))
        {
            int[] parts = [Number(record, "_Major"), Number(record, "_Minor"), Number(record, "_Build"), Number(record, "_Revision")];
            return parts[2] < 0 ? new Version(parts[0], parts[1]) : parts[3] < 0 ? new Version(parts[0], parts[1], parts[2])
                : new Version(parts[0], parts[1], parts[2], parts[3]);
        }
        return type.IsGenericType && SavedType.Of(type).Library == null ? MakeCollection(type, record) : MakeSaved(type, record);
    }

    object? MakeCollection(Type type, ClassRecord record)
    {
        Type[] of = type.GetGenericArguments();
        Type shape = type.GetGenericTypeDefinition();
        object collection = Activator.CreateInstance(type)!;
        if (shape == typeof(List<>) || shape == typeof(HashSet<>) || shape == typeof(Dictionary<,>))
        {
            made[record.Id] = collection;
            Type element = shape == typeof(Dictionary<,>) ? typeof(KeyValuePair<,>).MakeGenericType(of) : of[0];
            string field = shape == typeof(List<>) ? "_items" : shape == typeof(HashSet<>) ? "Elements" : "KeyValuePairs";
            var items = (Array?)Make(element.MakeArrayType(), Field(record, field)) ?? Array.CreateInstance(element, 0);
            int count = shape == typeof(List<>) ? Math.Clamp(Number(record, "_size"), 0, items.Length) : items.Length;
            MethodInfo add = shape == typeof(List<>) ? type.GetMethod("Add")!
                : typeof(ICollection<>).MakeGenericType(element).GetMethod("Add")!;
            PropertyInfo? key = shape == typeof(Dictionary<,>) && !of[0].IsValueType ? element.GetProperty("Key") : null;
            foreach (object? item in items.Cast<object?>().Take(count))
            {
                if (item != null && (key == null || key.GetValue(item) != null)) // what the game doesn't know leaves no gap
                    add.Invoke(collection, [item]);
            }
            return collection;
        }
        if (shape == typeof(Queue<>))
        {
            made[record.Id] = collection;
            var items = (Array?)Make(of[0].MakeArrayType(), Field(record, "_array")) ?? Array.CreateInstance(of[0], 0);
            int first = Math.Max(0, Number(record, "_head")), count = Math.Clamp(Number(record, "_size"), 0, items.Length);
            for (int i = 0; i < count; i++)
                type.GetMethod("Enqueue")!.Invoke(collection, [items.GetValue((int)(((long)first + i) % items.Length))]);
            return collection;
        }
        if (shape == typeof(KeyValuePair<,>))
        {
            // Older saves have some pairs as tuples.
            object? key = Make(of[0], Field(record, "key") ?? Field(record, "Item1"));
            return key == null ? null : Activator.CreateInstance(type, key, Make(of[1], Field(record, "value") ?? Field(record, "Item2")));
        }
        for (int i = 0; i < of.Length; i++)
            type.GetField($"Item{i + 1}")!.SetValue(collection, Make(of[i], Field(record, $"Item{i + 1}")));
        return collection;
    }

    object? MakeSaved(Type declared, ClassRecord record)
    {
        Type? type = declared.IsValueType ? declared : SavedType.Find(record.TypeName.FullName);
        if (type == null || !declared.IsAssignableFrom(type))
            return null; // nothing that the game knows, so nothing that it makes
        object value = Activator.CreateInstance(type, nonPublic: true)!;
        if (!type.IsValueType)
            made[record.Id] = value;
        foreach (FieldInfo field in SavedType.Of(type).Fields)
        {
            string saved = SavedType.NameOf(field);
            string? name = record.MemberNames.FirstOrDefault(member => member == saved || member.EndsWith('+' + saved, StringComparison.Ordinal));
            if (name != null && Make(field.FieldType, Field(record, name)) is { } member)
                field.SetValue(value, member);
        }
        return value;
    }
}
