using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vornhald.Config;

/// <summary>Refers to other content by its Guid, or to an asset by the name of its file. Found when it is asked for.</summary>
public readonly record struct ConfigRef<T>(string Key) where T : class
{
    public bool IsEmpty => string.IsNullOrEmpty(Key);
    public T? Value => IsEmpty ? null : Database.Find<T>(Key);
    public static implicit operator T?(ConfigRef<T> reference) => reference.Value;
    public override string ToString() => Key ?? "";
}

/// <summary>Writes down who refers to what, so that all references can be checked once everything is loaded.</summary>
sealed class ConfigRefConverter(List<(Type Type, string Key)> found) : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(ConfigRef<>);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type.GetGenericArguments()), found)!;

    sealed class Converter<T>(List<(Type Type, string Key)> found) : JsonConverter<ConfigRef<T>> where T : class
    {
        public override ConfigRef<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            string key = reader.GetString() ?? "";
            if (key != "")
                found.Add((typeof(T), key));
            return new ConfigRef<T>(key);
        }

        public override void Write(Utf8JsonWriter writer, ConfigRef<T> value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.Key);
    }
}
