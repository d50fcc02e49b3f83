using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Runtime.CompilerServices;

namespace Vornhald.PlayerData;

/// <summary>How a type appears in save files: its name there, its library, and its fields.</summary>
sealed class SavedType
{
    static readonly ConcurrentDictionary<Type, SavedType> known = new();
    static readonly Dictionary<Type, string> system = new()
    {
        [typeof(string)] = "System.String", [typeof(object)] = "System.Object", [typeof(Guid)] = "System.Guid",
        [typeof(Version)] = "System.Version", [typeof(DateTime)] = "System.DateTime", [typeof(List<>)] = "System.Collections.Generic.List`1",
        [typeof(Dictionary<,>)] = "System.Collections.Generic.Dictionary`2", [typeof(HashSet<>)] = "System.Collections.Generic.HashSet`1",
        [typeof(KeyValuePair<,>)] = "System.Collections.Generic.KeyValuePair`2", [typeof(ValueTuple<,>)] = "System.ValueTuple`2",
        [typeof(ValueTuple<,,>)] = "System.ValueTuple`3", [typeof(Nullable<>)] = "System.Nullable`1",
        [typeof(Queue<>)] = "System.Collections.Generic.Queue`1", [typeof(Type)] = "System.Type",
        [typeof(Vector2)] = "System.Numerics.Vector2", [typeof(Vector3)] = "System.Numerics.Vector3",
    };

    /// <summary>All that may stand where a field says no more than "object", beside numbers and texts.</summary>
    static readonly Lazy<Dictionary<string, Type>> loose = new(static () => new Type[]
    {
        typeof(Guid), typeof(List<Guid>), typeof(HashSet<Guid>), typeof(Dictionary<Guid, int>), typeof(Dictionary<int, int>),
        typeof(List<PartType>), typeof(HashSet<PartType>), typeof(List<AirDropData>), typeof(Vector2),
    }.ToDictionary(static type => Plain(TypeName.Parse(Of(type).Name))));

    static readonly Lazy<Dictionary<string, Type>> byName = new(static () => GameContent.Types
        .Where(static type => type.IsDefined(typeof(SavedAsAttribute), false))
        .ToDictionary(static type => type.GetCustomAttribute<SavedAsAttribute>()!.Name));

    SavedType(Type type)
    {
        if (type.IsPrimitive)
        {
            Name = type.FullName!;
        }
        else if (type.GetCustomAttribute<SavedAsAttribute>() is { } saved)
        {
            Name = saved.Name;
            Library = saved.Library;
            Fields = [.. AllFields(type)];
        }
        else if (type.IsEnum)
        {
            Name = "Vornhald." + type.Name;
            Library = new SavedAsAttribute(Name).Library;
        }
        else if (type.IsArray)
        {
            SavedType element = Of(type.GetElementType()!);
            Name = element.Name + "[]";
            Library = element.Library;
        }
        else if (system.TryGetValue(type.IsGenericType ? type.GetGenericTypeDefinition() : type, out string? name))
        {
            Name = type.IsGenericType ? $"{name}[{string.Join(',', type.GetGenericArguments().Select(static of => $"[{Of(of).FullName}]"))}]" : name;
        }
        else
        {
            throw new NotSupportedException($"{type} can't be saved. Give it a [SavedAs] name, or mark its field [NotSaved].");
        }
    }

    public string Name { get; }
    /// <summary>Null for types of the platform.</summary>
    public string? Library { get; }
    public FieldInfo[] Fields { get; } = [];

    string FullName => $"{Name}, {Library ?? "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089"}";

    public static SavedType Of(Type type) => known.GetOrAdd(type, static asked => new SavedType(asked));

    /// <summary>Finds a class by its name in saves. Only those that have one are ever made from a file.</summary>
    public static Type? Find(string savedName) => byName.Value.GetValueOrDefault(savedName);

    public static Type? FindLoose(TypeName savedName) => loose.Value.GetValueOrDefault(Plain(savedName));

    /// <summary>The name without libraries, which other editions of the game call otherwise.</summary>
    static string Plain(TypeName name) => !name.IsConstructedGenericType ? name.FullName
        : $"{name.GetGenericTypeDefinition().FullName}[{string.Join(',', name.GetGenericArguments().Select(Plain))}]";

    static IEnumerable<FieldInfo> AllFields(Type type)
    {
        for (Type? level = type; level != null && level != typeof(object) && level != typeof(ValueType); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (!field.IsDefined(typeof(NotSavedAttribute)) && (!field.IsDefined(typeof(CompilerGeneratedAttribute)) || IsOfProperty(field)))
                    yield return field;
            }
        }
    }

    /// <summary>The name of a field in files. That of a <see cref="SavedAttribute"/> property is &lt;Name&gt;k__BackingField.</summary>
    public static string NameOf(FieldInfo field) => field.Name[0] == '<' ? "m_" + PropertyOf(field) : field.Name;

    static string PropertyOf(FieldInfo field) => field.Name[1..field.Name.IndexOf('>')];

    static bool IsOfProperty(FieldInfo field) => field.Name[0] == '<' && field.DeclaringType!.GetProperty(PropertyOf(field),
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)?.IsDefined(typeof(SavedAttribute)) == true;
}
