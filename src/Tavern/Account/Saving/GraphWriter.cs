using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Vornhald.PlayerData;

/// <summary>
/// Writes objects in the record format of save files: a header, then each object once, with references between them.
/// Classes are described at their first object.
/// </summary>
sealed class GraphWriter(BinaryWriter writer)
{
    enum Record : byte
    {
        Header, ClassWithId, SystemClass = 4, Class = 5, String, BinaryArray, Primitive, Reference, Null, End, Library, PrimitiveArray = 15, ObjectArray,
    }

    enum Kind : byte { Primitive, String, Object, SystemClass, Class, ObjectArray, StringArray, PrimitiveArray }

    static readonly Dictionary<Type, byte> primitives = new()
    {
        [typeof(bool)] = 1, [typeof(byte)] = 2, [typeof(decimal)] = 5, [typeof(double)] = 6, [typeof(short)] = 7, [typeof(int)] = 8, [typeof(long)] = 9,
        [typeof(float)] = 11, [typeof(DateTime)] = 13, [typeof(ushort)] = 14, [typeof(uint)] = 15, [typeof(ulong)] = 16,
    };

    readonly Dictionary<object, int> ids = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<string, int> texts = [];
    readonly Dictionary<Type, int> classes = [];
    readonly Dictionary<string, int> libraries = [];
    readonly Queue<object> waiting = [];
    int lastId;

    public static void Write(Stream stream, object root)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        new GraphWriter(writer).Write(root);
    }

    void Write(object root)
    {
        writer.Write((byte)Record.Header);
        writer.Write(Id(root));
        writer.Write(-1);
        writer.Write(1);
        writer.Write(0);
        while (waiting.TryDequeue(out object? next))
            WriteObject(next, ids[next]);
        writer.Write((byte)Record.End);
    }

    int Id(object value)
    {
        if (ids.TryGetValue(value, out int id))
            return id;
        ids[value] = id = ++lastId;
        waiting.Enqueue(value);
        return id;
    }

    void WriteObject(object value, int id)
    {
        Type type = value is Type ? typeof(Type) : value.GetType();
        if (type.IsArray)
            WriteArray((Array)value, id);
        else
            WriteClass(type, id, Members(type, value));
    }

    /// <summary>The platform's own classes have the fields that its old format gave them.</summary>
    static (string Name, Type Type, object? Value)[] Members(Type type, object value) => value switch
    {
        Enum => [("value__", typeof(int), Convert.ToInt32(value))],
        Guid guid => MembersOf(guid.ToByteArray()),
        Version version =>
        [
            ("_Major", typeof(int), version.Major), ("_Minor", typeof(int), version.Minor), ("_Build", typeof(int), version.Build),
            ("_Revision", typeof(int), version.Revision),
        ],
        Type named => [("Data", typeof(string), SavedType.Of(named).Name), ("AssemblyName", typeof(string), SavedType.Of(named).Library)],
        Vector2 place => [("x", typeof(float), place.X), ("y", typeof(float), place.Y)],
        Vector3 point => [("x", typeof(float), point.X), ("y", typeof(float), point.Y), ("z", typeof(float), point.Z)],
        _ when type.IsGenericType => MembersOfGeneric(type.GetGenericTypeDefinition(), type.GetGenericArguments(), value),
        _ => [.. SavedType.Of(type).Fields.Select(field => (SavedType.NameOf(field), field.FieldType, field.GetValue(value)))],
    };

    static (string, Type, object?)[] MembersOf(byte[] guid) =>
    [
        ("_a", typeof(int), BitConverter.ToInt32(guid, 0)), ("_b", typeof(short), BitConverter.ToInt16(guid, 4)),
        ("_c", typeof(short), BitConverter.ToInt16(guid, 6)),
        .. Enumerable.Range(0, 8).Select(i => ($"_{(char)('d' + i)}", typeof(byte), (object?)guid[8 + i])),
    ];

    static (string, Type, object?)[] MembersOfGeneric(Type shape, Type[] of, object value)
    {
        object? Property(string name) => value.GetType().GetProperty(name)!.GetValue(value);
        if (shape == typeof(KeyValuePair<,>))
            return [("key", of[0], Property("Key")), ("value", of[1], Property("Value"))];
        if (value is ITuple tuple)
            return [.. of.Select((part, i) => ($"Item{i + 1}", part, tuple[i]))];

        Array items = Items(value, shape == typeof(Dictionary<,>) ? typeof(KeyValuePair<,>).MakeGenericType(of) : of[0]);
        (string, Type, object?) All(string name) => (name, items.GetType(), items);
        (string, Type, object?) Count(string name) => (name, typeof(int), items.Length);
        (string, Type, object?) Zero(string name) => (name, typeof(int), 0);
        (string, Type, object?) comparer = ("Comparer", typeof(object), null);
        return shape == typeof(List<>) ? [All("_items"), Count("_size"), Zero("_version")]
            : shape == typeof(Queue<>) ? [All("_array"), Zero("_head"), Zero("_tail"), Count("_size"), Zero("_version")]
            : shape == typeof(HashSet<>) ? [Zero("Version"), comparer, Count("Capacity"), All("Elements")]
            : [Zero("Version"), comparer, Count("HashSize"), All("KeyValuePairs")];
    }

    static Array Items(object collection, Type element)
    {
        if (collection is not ICollection known) // only sets aren't
            return (Array)typeof(Enumerable).GetMethod(nameof(Enumerable.ToArray))!.MakeGenericMethod(element).Invoke(null, [collection])!;
        var items = Array.CreateInstance(element, known.Count);
        known.CopyTo(items, 0);
        return items;
    }

    void WriteClass(Type type, int id, (string Name, Type Type, object? Value)[] members)
    {
        SavedType saved = SavedType.Of(type);
        if (classes.TryGetValue(type, out int described))
        {
            writer.Write((byte)Record.ClassWithId);
            writer.Write(id);
            writer.Write(described);
        }
        else
        {
            classes[type] = id;
            foreach (string? library in members.Select(static member => Library(member.Type)).Prepend(saved.Library))
                WriteLibrary(library);
            writer.Write((byte)(saved.Library == null ? Record.SystemClass : Record.Class));
            writer.Write(id);
            writer.Write(saved.Name);
            writer.Write(members.Length);
            foreach ((string name, _, _) in members)
                writer.Write(name);
            foreach ((_, Type member, _) in members)
                writer.Write((byte)KindOf(member));
            foreach ((_, Type member, _) in members)
                WriteKind(member);
            if (saved.Library != null)
                writer.Write(libraries[saved.Library]);
        }
        foreach ((_, Type member, object? value) in members)
            WriteValue(member, value);
    }

    static string? Library(Type type) =>
        KindOf(type) == Kind.Class ? SavedType.Of(type).Library : null;

    void WriteLibrary(string? name)
    {
        if (name == null || libraries.ContainsKey(name))
            return;
        libraries[name] = ++lastId;
        writer.Write((byte)Record.Library);
        writer.Write(lastId);
        writer.Write(name);
    }

    static Kind KindOf(Type type) => primitives.ContainsKey(type) ? Kind.Primitive
        : type == typeof(string) ? Kind.String
        : type == typeof(object) ? Kind.Object
        : type == typeof(string[]) ? Kind.StringArray
        : type == typeof(object[]) ? Kind.ObjectArray
        : type.IsArray && primitives.ContainsKey(type.GetElementType()!) ? Kind.PrimitiveArray
        : SavedType.Of(type).Library == null ? Kind.SystemClass : Kind.Class;

    void WriteKind(Type type)
    {
        switch (KindOf(type))
        {
            case Kind.Primitive:
                writer.Write(primitives[type]);
                break;
            case Kind.PrimitiveArray:
                writer.Write(primitives[type.GetElementType()!]);
                break;
            case Kind.SystemClass:
                writer.Write(SavedType.Of(type).Name);
                break;
            case Kind.Class:
                writer.Write(SavedType.Of(type).Name);
                writer.Write(libraries[SavedType.Of(type).Library!]);
                break;
        }
    }

    void WriteValue(Type declared, object? value)
    {
        if (primitives.ContainsKey(declared))
        {
            WritePrimitive(value!);
        }
        else if (value == null)
        {
            writer.Write((byte)Record.Null);
        }
        else if (value is string text)
        {
            bool isKnown = texts.TryGetValue(text, out int id);
            writer.Write((byte)(isKnown ? Record.Reference : Record.String));
            writer.Write(isKnown ? id : texts[text] = ++lastId);
            if (!isKnown)
                writer.Write(text);
        }
        else if (primitives.TryGetValue(value.GetType(), out byte primitive))
        {
            writer.Write((byte)Record.Primitive);
            writer.Write(primitive);
            WritePrimitive(value);
        }
        else if (value.GetType().IsValueType)
        {
            WriteClass(value.GetType(), ++lastId, Members(value.GetType(), value));
        }
        else
        {
            writer.Write((byte)Record.Reference);
            writer.Write(Id(value));
        }
    }

    void WritePrimitive(object value)
    {
        switch (value)
        {
            case bool truth: writer.Write(truth); break;
            case byte number: writer.Write(number); break;
            case short number: writer.Write(number); break;
            case ushort number: writer.Write(number); break;
            case int number: writer.Write(number); break;
            case uint number: writer.Write(number); break;
            case long number: writer.Write(number); break;
            case ulong number: writer.Write(number); break;
            case float number: writer.Write(number); break;
            case double number: writer.Write(number); break;
            case decimal number: writer.Write(number.ToString(CultureInfo.InvariantCulture)); break;
            case DateTime time: writer.Write(time.Ticks | (long)time.Kind << 62); break;
        }
    }

    void WriteArray(Array array, int id)
    {
        Type element = array.GetType().GetElementType()!;
        if (primitives.TryGetValue(element, out byte primitive))
        {
            writer.Write((byte)Record.PrimitiveArray);
            writer.Write(id);
            writer.Write(array.Length);
            writer.Write(primitive);
        }
        else if (element == typeof(object))
        {
            writer.Write((byte)Record.ObjectArray);
            writer.Write(id);
            writer.Write(array.Length);
        }
        else
        {
            WriteLibrary(Library(element));
            writer.Write((byte)Record.BinaryArray);
            writer.Write(id);
            writer.Write((byte)0); // one row
            writer.Write(1);
            writer.Write(array.Length);
            writer.Write((byte)KindOf(element));
            WriteKind(element);
        }
        foreach (object? item in array)
            WriteValue(element, item);
    }
}
