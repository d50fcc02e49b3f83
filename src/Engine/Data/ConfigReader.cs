using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;

namespace Engine.Data;

/// <summary>
/// Reads hand-written configuration: public fields by their exact names, enumerations by name, comments allowed. Where a
/// field may hold several kinds, "$type" says which: the short name of the class. A mistake names file and line.
/// </summary>
public sealed partial class ConfigReader
{
    readonly Dictionary<string, Type> types = [];
    readonly JsonSerializerOptions options;

    /// <summary>The kinds are the classes and structs of this assembly.</summary>
    public ConfigReader(Assembly assembly, params JsonConverter[] converters)
    {
        Type[] known = [.. assembly.GetTypes().Where(static type => !type.IsAbstract && !type.ContainsGenericParameters)];
        foreach (Type type in known)
            types[type.Name] = type;
        options = new JsonSerializerOptions
        {
            IncludeFields = true,
            IgnoreReadOnlyProperties = true,
            AllowOutOfOrderMetadataProperties = true,
            AllowTrailingCommas = true,
            ReadCommentHandling = JsonCommentHandling.Skip,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { info => AddKinds(info, known) } },
        };
        options.Converters.Add(new JsonStringEnumConverter());
        foreach (JsonConverter converter in converters)
            options.Converters.Add(converter);
    }

    static void AddKinds(JsonTypeInfo info, Type[] known)
    {
        if (info.Kind != JsonTypeInfoKind.Object || info.Type.IsSealed || info.Type.Assembly == typeof(object).Assembly)
            return;
        var kinds = new JsonPolymorphismOptions { TypeDiscriminatorPropertyName = "$type" };
        foreach (Type kind in known.Where(info.Type.IsAssignableFrom))
            kinds.DerivedTypes.Add(new JsonDerivedType(kind, kind.Name));
        if (kinds.DerivedTypes.Count > 0)
            info.PolymorphismOptions = kinds;
    }

    /// <exception cref="ConfigException">With the file, the line and the way out.</exception>
    public object Read(string file)
    {
        string text = File.ReadAllText(file);
        Match kind = Kind().Match(text);
        if (!kind.Success)
            throw new ConfigException(file, 1, "Say first what this is, as in \"$type\": \"HeroConfig\".");
        if (!types.TryGetValue(kind.Groups[1].Value, out Type? type))
            throw new ConfigException(file, Line(text, kind.Index), $"There is no \"{kind.Groups[1].Value}\".{Similar(kind.Groups[1].Value)}");
        try
        {
            // The kind of the whole file is known now; spaces in its place keep all lines where they are.
            text = text[..kind.Index] + new string(' ', kind.Length) + text[(kind.Index + kind.Length)..];
            return JsonSerializer.Deserialize(text, type, options)!;
        }
        catch (JsonException error)
        {
            throw new ConfigException(file, (error.LineNumber ?? 0) + 1, Explain(error));
        }
        catch (NotSupportedException error)
        {
            throw new ConfigException(file, 1, error.Message);
        }
    }

    /// <summary>A piece of configuration that came from elsewhere. Null when it isn't one.</summary>
    public T? Parse<T>(string json) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json, options);
        }
        catch (Exception error) when (error is JsonException or NotSupportedException)
        {
            return null;
        }
    }

    string Explain(JsonException error)
    {
        string cause = error.InnerException?.Message ?? error.Message.Split(" Path:")[0];
        return $"{cause} (at {error.Path})";
    }

    string Similar(string name)
    {
        string[] near = [.. types.Keys.Where(known => known.Contains(name, StringComparison.OrdinalIgnoreCase)
            || name.Contains(known, StringComparison.OrdinalIgnoreCase)).Where(static known => known.Length > 5).Take(3)];
        return near.Length == 0 ? "" : $" Is it {string.Join(" or ", near)}?";
    }

    static int Line(string text, int place) => text.AsSpan(0, place).Count('\n') + 1;

    [GeneratedRegex("""
        "\$type"\s*:\s*"(\w+)"\s*,?
        """)]
    private static partial Regex Kind();
}

/// <summary>A mistake in a file that people write.</summary>
public sealed class ConfigException(string file, long line, string cause) : Exception($"{file}({line}): {cause}");
