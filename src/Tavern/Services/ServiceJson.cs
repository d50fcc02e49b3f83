using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vornhald.Services;

/// <summary>How the account services write JSON: camel case, defaults left out, read whatever the case.</summary>
public static class ServiceJson
{
    public static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        PropertyNameCaseInsensitive = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, Options);

    /// <summary>Null for anything that isn't JSON of this record: it counts as no reply.</summary>
    public static T? Read<T>(string text) where T : class
    {
        try
        {
            return Json.Read<T>(text, Options);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
