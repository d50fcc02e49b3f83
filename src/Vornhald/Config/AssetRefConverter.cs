using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vornhald.Config;

/// <summary>Pictures and templates stand in files by their address.</summary>
sealed class AssetRefConverter : JsonConverter<AssetRef>
{
    public override AssetRef Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => new(reader.GetString() ?? "");
    public override void Write(Utf8JsonWriter writer, AssetRef value, JsonSerializerOptions options) => writer.WriteStringValue(value.Address);
}
