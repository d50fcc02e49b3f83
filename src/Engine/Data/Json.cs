using System.Text;
using System.Text.Json;

namespace Engine.Data;

/// <summary>
/// JSON from outside. Whoever writes null means that there is nothing, so it is left out: nobody has to expect a hole in a
/// list, and what has a default keeps it.
/// </summary>
public static class Json
{
    /// <exception cref="JsonException">It is none, or of another kind.</exception>
    public static T? Read<T>(string json, JsonSerializerOptions? options = null) where T : class =>
        Read<T>(new MemoryStream(Encoding.UTF8.GetBytes(json)), options);

    /// <exception cref="JsonException">It is none, or of another kind.</exception>
    public static T? Read<T>(Stream json, JsonSerializerOptions? options = null) where T : class
    {
        using JsonDocument read = JsonDocument.Parse(json, new JsonDocumentOptions
        {
            AllowTrailingCommas = options?.AllowTrailingCommas ?? false, CommentHandling = options?.ReadCommentHandling ?? JsonCommentHandling.Disallow,
        });
        if (read.RootElement.ValueKind == JsonValueKind.Null)
            return null;
        using var whole = new MemoryStream();
        try
        {
            using var writer = new Utf8JsonWriter(whole);
            Copy(read.RootElement, writer);
        }
        catch (InvalidOperationException error) // half a letter
        {
            throw new JsonException(error.Message, error);
        }
        return JsonSerializer.Deserialize<T>(whole.GetBuffer().AsSpan(0, (int)whole.Length), options);
    }

    static void Copy(JsonElement from, Utf8JsonWriter to)
    {
        if (from.ValueKind == JsonValueKind.Array)
        {
            to.WriteStartArray();
            foreach (JsonElement entry in from.EnumerateArray())
            {
                if (entry.ValueKind != JsonValueKind.Null)
                    Copy(entry, to);
            }
            to.WriteEndArray();
        }
        else if (from.ValueKind == JsonValueKind.Object)
        {
            to.WriteStartObject();
            foreach (JsonProperty entry in from.EnumerateObject())
            {
                if (entry.Value.ValueKind == JsonValueKind.Null)
                    continue;
                to.WritePropertyName(entry.Name);
                Copy(entry.Value, to);
            }
            to.WriteEndObject();
        }
        else
            from.WriteTo(to);
    }
}
