using System.Collections;
using System.Reflection;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Engine;
using Engine.Data;

namespace Bench;

/// <summary>
/// What may stand in a field of content, told from the classes that read it: a field or a family of kinds lists its kinds, a
/// kind shows all its fields and where it is in use.
/// </summary>
static partial class ContentKinds
{
    static readonly Type[] types = [.. GameContent.Types.Where(static type => !type.ContainsGenericParameters).Union(GameContent.Reader.Kinds)
        .Where(static type => type.Namespace != null && type.Name[0] != '<')];
    static readonly Dictionary<string, string> comments = GameContent.Assemblies
        .SelectMany(static assembly => XDocument.Load(Path.ChangeExtension(assembly.Location, ".xml")).Descendants("member"))
        .ToDictionary(static member => member.Attribute("name")!.Value, static member => Plain(member.Element("summary")));
    static readonly string root = Tests.Config.UsedContent.FindRoot();

    public static void Print(string word)
    {
        Type[] meant = [.. types.Where(type => ConfigReader.NameOf(type).Equals(word, StringComparison.OrdinalIgnoreCase))];
        if (meant.Length == 0)
        {
            // A word that fits many fields means all that may stand in any of them.
            MemberInfo[] fields = [.. types.SelectMany(Fields).Where(field => field.Name.Equals(word, StringComparison.OrdinalIgnoreCase))];
            meant = [.. fields.Select(static field => Content(Written(field))).Distinct()];
            foreach (MemberInfo field in fields.Where(static field => Comment(field) != "").DistinctBy(static field => field.DeclaringType))
                Console.WriteLine($"{field.DeclaringType!.Name}: {Comment(field)}");
        }
        if (meant.Length == 0)
            Console.WriteLine("Nothing is called "
                + $"\"{word}\".{Spelling.Hint(word, types.SelectMany(Fields).Select(static field => field.Name)
                    .Concat(types.Select(ConfigReader.NameOf)).Distinct())}");
        foreach (Type type in meant)
            Print(type);
    }

    static void Print(Type type)
    {
        Type[] kinds = [.. types.Where(kind => !kind.IsAbstract && kind != type && kind.IsAssignableTo(type)).OrderBy(ConfigReader.NameOf)];
        Console.WriteLine(type == typeof(bool) ? "true or false" : type == typeof(float) ? "a number" : type.IsPrimitive ? "a whole number"
            : type == typeof(string) ? "a text in quotes" : $"{ConfigReader.NameOf(type)}{Because(Comment(type))}");
        if (type.IsEnum || type.IsPrimitive || type == typeof(string) || IsOneValue(type) || !GameContent.Assemblies.Contains(type.Assembly))
        {
            if (type.IsEnum)
                Console.WriteLine(string.Join(", ", Enum.GetNames(type)));
        }
        else if (!type.IsAbstract)
        {
            Show(type, type.IsValueType ? "" : $"\"$type\": \"{ConfigReader.NameOf(type)}\"", "");
            if (FirstUse(ConfigReader.NameOf(type)) is { } use)
                Console.WriteLine($"In use: {use}");
        }
        if (kinds.Length > 0)
        {
            int width = kinds.Max(static kind => ConfigReader.NameOf(kind).Length);
            foreach (Type kind in kinds)
                Console.WriteLine($"    {ConfigReader.NameOf(kind).PadRight(width)}  {Comment(kind)}");
            Console.WriteLine("Name one of them to see its fields.");
        }
        Console.WriteLine();
    }

    static void Show(Type type, string first, string indent)
    {
        object? sample = type.IsValueType || type.GetConstructor(Type.EmptyTypes) != null ? Activator.CreateInstance(type) : null;
        if (first != "")
            Console.WriteLine($"{indent}    {first},");
        foreach (MemberInfo field in Fields(type))
        {
            Type written = Written(field);
            string comment = Comment(field);
            if (written.IsEnum)
                comment += $" ({string.Join(", ", Enum.GetNames(written).Take(12))}{(Enum.GetNames(written).Length > 12 ? " ..." : "")})";
            if (IsGroup(written))
            {
                Console.WriteLine($"{indent}    \"{field.Name}\": {{{Aside(comment)}");
                Show(written, "", indent + "    ");
                Console.WriteLine($"{indent}    }},");
            }
            else
            {
                object? value = sample == null ? null : field is FieldInfo plain ? plain.GetValue(sample) : ((PropertyInfo)field).GetValue(sample);
                Console.WriteLine($"{indent}    \"{field.Name}\": {Value(written, value)},{Aside(comment)}");
            }
        }
    }

    static string Value(Type type, object? value) => type switch
    {
        _ when type == typeof(bool) => value is true ? "true" : "false",
        { IsEnum: true } => $"\"{Enum.ToObject(type, value ?? 0)}\"",
        { IsPrimitive: true } => FormattableString.Invariant($"{value ?? 0}"),
        _ when type == typeof(Vector2) || type == typeof(Int2) => "{ \"X\": 0, \"Y\": 0 }",
        _ when type == typeof(Vector3) => "{ \"X\": 0, \"Y\": 0, \"Z\": 0 }",
        _ when type == typeof(LocalizedString) => "\"English|简体|繁體\"",
        _ when type == typeof(string) || type == typeof(AssetRef) || type == typeof(Guid) => $"\"{(type == typeof(string) ? value : "")}\"",
        _ when value is INumeric => $"{value}".Trim(),
        _ when type.IsAssignableTo(typeof(IDictionary)) => "{}",
        _ when type.IsAssignableTo(typeof(IEnumerable)) => $"[] /* {ConfigReader.NameOf(Content(type))} */",
        _ => $"{(type.IsValueType ? "{}" : "null")} /* {ConfigReader.NameOf(type)} */",
    };

    /// <summary>Small groups of values are shown as a whole.</summary>
    static bool IsGroup(Type type) =>
        type != typeof(Int2) && type.IsValueType && !type.IsPrimitive && !type.IsEnum && GameContent.Assemblies.Contains(type.Assembly)
        && !IsOneValue(type) && Fields(type).Any();

    /// <summary>Whether the type is written as a text or a number.</summary>
    static bool IsOneValue(Type type) => type.GetMethods().Any(static method => method.Name == "op_Implicit");

    /// <summary>Everything that can be written; entities only exist in battles.</summary>
    static IEnumerable<MemberInfo> Fields(Type type) => type.GetMembers(BindingFlags.Instance | BindingFlags.Public).Where(static member =>
        member is FieldInfo or PropertyInfo { CanRead: true, SetMethod.IsPublic: true } && !member.IsDefined(typeof(JsonIgnoreAttribute))
        && Written(member) != typeof(Entity));

    static Type Written(MemberInfo member) =>
        member.GetCustomAttribute<WrittenAsAttribute>()?.Type ?? (member as FieldInfo)?.FieldType ?? ((PropertyInfo)member).PropertyType;

    /// <summary>What is in it, if it's a list of lists, too.</summary>
    static Type Content(Type type) => type.IsArray ? Content(type.GetElementType()!)
        : type.IsGenericType && type.IsAssignableTo(typeof(IEnumerable)) ? Content(type.GetGenericArguments()[^1]) : type;

    /// <summary>What alone wraps something is that.</summary>
    static string Comment(Type type) =>
        type.IsConstructedGenericType ? Comment(type.GetGenericArguments()[0]) : comments.GetValueOrDefault($"T:{type.FullName!.Replace('+', '.')}")
        ?? (type.BaseType is { IsGenericType: true } wrapper && types.Count(other => other.BaseType == wrapper) == 1 ? Comment(wrapper.GetGenericArguments()[0])
        : "");

    /// <summary>The comment of a member, its own or what an interface says of it.</summary>
    static string Comment(MemberInfo member)
    {
        Type owner = member.DeclaringType!;
        return owner.GetInterfaces().Prepend(owner.IsGenericType ? owner.GetGenericTypeDefinition() : owner)
            .Select(type => comments.GetValueOrDefault($"{(member is FieldInfo ? 'F' : 'P')}:{type.FullName?.Replace('+', '.')}.{member.Name}"))
            .FirstOrDefault(static comment => comment != null, "")!;
    }

    static string Because(string comment) => comment == "" ? "" : ": " + comment;
    static string Aside(string comment) => comment == "" ? "" : " // " + comment.Trim();

    static string Plain(XElement? summary)
    {
        foreach (XElement reference in summary?.Descendants("see").ToArray() ?? [])
            reference.ReplaceWith(reference.Attribute("cref")?.Value.Split('.')[^1] ?? reference.Attribute("langword")?.Value ?? "");
        return Blanks().Replace(summary?.Value ?? "", " ").Trim();
    }

    static string? FirstUse(string kind)
    {
        foreach (string file in Directory.EnumerateFiles(Path.Combine(root, "content", "config"), "*.json", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal))
        {
            if (File.ReadAllText(file).Contains($"\"{kind}\""))
                return $"{Path.GetRelativePath(root, file)}({ConfigPlace.LineOfText(file, kind)})";
        }
        return null;
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks();
}
