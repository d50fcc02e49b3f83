using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine.Data;

/// <summary>
/// Reads hand-written configuration: public fields by their exact names, enumerations by name, comments allowed. Where a
/// field may hold several kinds, "$type" says which: the short name of the class. What converts itself from a text or a
/// float may be written as one. A mistake names file and line.
/// </summary>
/// <remarks>
/// The serializer of the platform would compile some ten thousand methods for the kinds of a game first: a second that
/// every start had to wait.
/// </remarks>
public sealed class ConfigReader
{
    const string Kind = "$type";
    internal static readonly JsonReaderOptions Format = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    readonly Lazy<Dictionary<string, Type>> kinds;
    readonly ConcurrentDictionary<Type, Dictionary<string, Member>> members = [];
    readonly ConcurrentDictionary<(Type Written, Type Type), MethodInfo?> conversions = [];
    readonly Action<object>? made;

    sealed class Member(string name, Type type, bool isRequired, Action<object, object?> set)
    {
        public string Name => name;
        public Type Type => type;
        public bool IsRequired => isRequired;
        public Action<object, object?> Set => set;
    }

    /// <param name="assembly">Its classes and structs are the kinds.</param>
    public ConfigReader(Assembly assembly) : this([assembly]) { }

    /// <param name="assemblies">Their classes and structs are the kinds.</param>
    /// <param name="made">Is told of everything that was made of a single text or number.</param>
    public ConfigReader(Assembly[] assemblies, Action<object>? made = null)
    {
        kinds = new(() => KindsOf([.. assemblies.SelectMany(static assembly => assembly.GetTypes())]));
        this.made = made;
    }

    /// <summary>All that "$type" can say, each once.</summary>
    public IEnumerable<Type> Kinds => kinds.Value.Values.Distinct();

    /// <summary>What "$type" calls it.</summary>
    public static string NameOf(Type kind) => kind.IsConstructedGenericType && kind.GetCustomAttribute<KindOfEachAttribute>() is { } family
        ? kind.GetGenericArguments()[0].Name + family.Ending : kind.Name;

    static Dictionary<string, Type> KindsOf(Type[] types)
    {
        var found = new Dictionary<string, Type>();
        foreach (Type type in types)
        {
            if (!type.IsAbstract && !type.ContainsGenericParameters)
                found[type.Name] = type;
        }
        HashSet<Type?> derived = [.. types.Select(static type => type.BaseType)];
        foreach (Type family in types.Where(static type => type.IsGenericTypeDefinition && type.IsDefined(typeof(KindOfEachAttribute), inherit: false)))
        {
            KindOfEachAttribute names = family.GetCustomAttribute<KindOfEachAttribute>()!;
            Type[] asked = family.GetGenericArguments()[0].GetGenericParameterConstraints();
            foreach (Type thing in types.Where(type => type is { IsAbstract: false, ContainsGenericParameters: false }
                && Array.TrueForAll(asked, one => one.IsAssignableFrom(type))))
            {
                Type kind = family.MakeGenericType(thing);
                if (derived.Contains(kind)) // a class of its own, which has a name
                    continue;
                found.TryAdd(thing.Name + names.Ending, kind);
                foreach (string former in names.Former.Select(ending => thing.Name + ending)
                    .Concat(thing.GetCustomAttributes<FormerKindAttribute>().Select(static old => old.Name)))
                    found.TryAdd(former, kind);
            }
        }
        return found;
    }

    /// <summary>A file that says itself what it is.</summary>
    /// <exception cref="ConfigException">With the file, the line and the way out.</exception>
    public object Read(string file) => Read<object>(file);

    /// <exception cref="ConfigException">With the file, the line and the way out.</exception>
    public T Read<T>(string file) where T : class
    {
        byte[] text = File.ReadAllBytes(file);
        if (text.AsSpan().StartsWith(Encoding.UTF8.Preamble))
            text = text[Encoding.UTF8.Preamble.Length..];
        var reader = new Utf8JsonReader(text, Format);
        try
        {
            return Whole<T>(ref reader) ?? throw new FormatException("There is nothing in it.");
        }
        catch (JsonException error)
        {
            throw new ConfigException(file, (error.LineNumber ?? 0) + 1, error.Message.Split(" LineNumber:")[0]);
        }
        catch (Exception error) when (IsMistake(error))
        {
            int line = text.AsSpan(0, (int)Math.Min(reader.TokenStartIndex, text.Length)).Count((byte)'\n') + 1;
            throw new ConfigException(file, line, error.Message);
        }
    }

    /// <summary>A piece of configuration that came from elsewhere. Null when it isn't one.</summary>
    public T? Parse<T>(string json) where T : class
    {
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(json), Format);
        try
        {
            return Whole<T>(ref reader);
        }
        catch (Exception error) when (IsMistake(error))
        {
            return null;
        }
    }

    static bool IsMistake(Exception error) => error is JsonException or FormatException or InvalidOperationException or OverflowException;

    T? Whole<T>(ref Utf8JsonReader reader) where T : class
    {
        reader.Read();
        var whole = (T?)Value(ref reader, typeof(T));
        reader.Read(); // complains if anything follows: a brace too many would hide the rest of the file
        return whole;
    }

    object? Value(ref Utf8JsonReader reader, Type type)
    {
        if (reader.TokenType == JsonTokenType.Null && (!type.IsValueType || Nullable.GetUnderlyingType(type) != null))
            return null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        return reader.TokenType switch
        {
            JsonTokenType.True or JsonTokenType.False when type == typeof(bool) => reader.GetBoolean(),
            JsonTokenType.Number when type.IsPrimitive || type == typeof(decimal) => Number(ref reader, type),
            JsonTokenType.Number => Convert(reader.GetSingle(), type),
            JsonTokenType.String => Text(reader.GetString()!, type),
            JsonTokenType.StartArray when Arguments(type, typeof(ICollection<>)) is [var element] => List(ref reader, type, element),
            JsonTokenType.StartObject when Arguments(type, typeof(IDictionary<,>)) is [var key, var value] => Map(ref reader, type, key, value),
            JsonTokenType.StartObject when !type.IsAssignableTo(typeof(IEnumerable)) => Thing(ref reader, type),
            _ => throw new FormatException($"Here belongs {Expected(type)}."),
        };
    }

    static string Expected(Type type) => Arguments(type, typeof(IDictionary<,>)) != null ? "a group of names with their values: { }"
        : Arguments(type, typeof(ICollection<>)) is [var element] ? $"a list: [ ] of {element.Name}"
        : type == typeof(bool) ? "true or false"
        : type == typeof(float) || type == typeof(double) ? "a number"
        : type.IsPrimitive ? "a whole number"
        : type.IsEnum ? $"one of {string.Join(", ", Enum.GetNames(type).Take(20))}"
        : type == typeof(string) || type == typeof(Guid) ? "a text in quotes"
        : $"what describes a {type.Name}";

    static object Number(ref Utf8JsonReader reader, Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => reader.TryGetInt32(out int whole) ? whole : throw new FormatException($"Here belongs {Expected(type)}."),
        TypeCode.Single => reader.GetSingle(),
        TypeCode.Double => reader.GetDouble(),
        TypeCode.Int64 => reader.GetInt64(),
        _ => System.Convert.ChangeType(reader.GetDecimal(), type, CultureInfo.InvariantCulture),
    };

    object Text(string text, Type type)
    {
        if (type == typeof(string))
            return text;
        if (type.IsEnum)
        {
            return Enum.TryParse(type, text, out object? named) ? named
                : throw new FormatException($"\"{text}\" is no {type.Name}.{Spelling.Hint(text, Enum.GetNames(type))}");
        }
        if (type == typeof(Guid))
            return Guid.TryParse(text, out Guid guid) ? guid : throw new FormatException($"\"{text}\" is no Guid. A new one is {Guid.NewGuid()}.");
        return type == typeof(TimeSpan) ? TimeSpan.Parse(text, CultureInfo.InvariantCulture)
            : type == typeof(DateTime) ? DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind)
            : Convert(text, type);
    }

    object Convert<T>(T written, Type type)
    {
        MethodInfo? way = conversions.GetOrAdd((typeof(T), type), static pair => Array.Find(pair.Type.GetMethods(BindingFlags.Static | BindingFlags.Public),
            method => method.Name == "op_Implicit" && method.ReturnType == pair.Type && method.GetParameters()[0].ParameterType == pair.Written));
        object thing = way?.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [written], null)
            ?? throw new FormatException($"Here belongs {Expected(type)}, not {(written is string ? $"\"{written}\"" : written)}.");
        made?.Invoke(thing);
        return thing;
    }

    object List(ref Utf8JsonReader reader, Type type, Type element)
    {
        var list = new ArrayList();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            list.Add(Value(ref reader, element));
        Array array = list.ToArray(element);
        return type.IsArray ? array : Activator.CreateInstance(type, array)!;
    }

    IDictionary Map(ref Utf8JsonReader reader, Type type, Type keys, Type values)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            string text = reader.GetString()!;
            object key = keys == typeof(int) ? int.Parse(text, CultureInfo.InvariantCulture) : Text(text, keys);
            if (map.Contains(key))
                throw new FormatException($"\"{text}\" stands here twice.");
            reader.Read();
            map[key] = Value(ref reader, values);
        }
        return map;
    }

    static Type[]? Arguments(Type type, Type collection) => type.GetInterfaces()
        .FirstOrDefault(known => known.IsGenericType && known.GetGenericTypeDefinition() == collection)?.GetGenericArguments();

    object Thing(ref Utf8JsonReader reader, Type declared)
    {
        Type type = KindOf(reader, declared);
        Dictionary<string, Member> fields = members.GetOrAdd(type, FieldsOf);
        object thing = RuntimeHelpers.GetUninitializedObject(type);
        if (type.GetConstructor(Type.EmptyTypes) is { } constructor)
            constructor.Invoke(thing, null);
        var given = new HashSet<Member>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            string name = reader.GetString()!;
            if (name == Kind)
            {
                reader.Skip();
                continue;
            }
            if (!fields.TryGetValue(name, out Member? member))
                throw new FormatException($"{NameOf(type)} has no \"{name}\".{Spelling.Hint(name, fields.Keys)}");
            if (!given.Add(member))
                throw new FormatException($"\"{name}\" stands here twice.");
            reader.Read();
            member.Set(thing, Value(ref reader, member.Type));
        }
        foreach (Member member in fields.Values)
        {
            if (member.IsRequired && !given.Contains(member))
                throw new FormatException($"{NameOf(type)} needs \"{member.Name}\".");
        }
        (thing as IJsonOnDeserialized)?.OnDeserialized();
        return thing;
    }

    static Dictionary<string, Member> FieldsOf(Type type)
    {
        var found = new Dictionary<string, Member>();
        foreach (MemberInfo member in type.GetMembers(BindingFlags.Instance | BindingFlags.Public))
        {
            if (member is FieldInfo field)
                Add(field.FieldType, field.SetValue);
            else if (member is PropertyInfo { CanWrite: true } property)
                Add(property.PropertyType, property.SetValue);

            void Add(Type declared, Action<object, object?> set) => found.TryAdd(member.Name, new Member(
                member.Name, member.GetCustomAttribute<WrittenAsAttribute>()?.Type ?? declared, member.IsDefined(typeof(RequiredMemberAttribute)), set));
        }
        return found;
    }

    /// <summary>The reader is a copy that may run ahead: the kind needn't come first.</summary>
    Type KindOf(Utf8JsonReader reader, Type declared)
    {
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            bool isKind = reader.ValueTextEquals(Kind);
            reader.Read();
            if (!isKind)
            {
                reader.Skip();
                continue;
            }
            string name = reader.GetString() ?? "";
            if (!kinds.Value.TryGetValue(name, out Type? kind))
            {
                throw new FormatException($"There is no {(declared == typeof(object) ? "" : declared.Name + " ")}\"{name}\"."
                    + Spelling.Hint(name, Kinds.Where(declared.IsAssignableFrom).Select(NameOf)));
            }
            return declared.IsAssignableFrom(kind) ? kind : throw new FormatException($"\"{name}\" doesn't belong here, but a {declared.Name}.");
        }
        return !declared.IsAbstract && declared != typeof(object) ? declared
            : throw new FormatException($"Say first what this is, as in \"{Kind}\": "
            + $"\"{Kinds.Where(declared.IsAssignableFrom).Select(NameOf).FirstOrDefault()}\".");
    }
}

/// <summary>Configuration says the name of an enumeration's value where the field holds its number.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WrittenAsAttribute(Type type) : Attribute
{
    public Type Type { get; } = type;
}

/// <summary>
/// A generic class that content may hold for each type that fits it: the name of that type with this ending is its kind, and
/// nobody has to write a class for it. Who needs one derives it, and its own name is the kind.
/// </summary>
/// <param name="former">Endings that older content has.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class KindOfEachAttribute(string ending, params string[] former) : Attribute
{
    public string Ending => ending;
    public string[] Former => former;
}

/// <summary>What older content calls the kind that is made of this.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class)]
public sealed class FormerKindAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>A mistake in a file that people write.</summary>
public sealed class ConfigException(string file, long line, string cause) : Exception($"{file}({line}): {cause}");
