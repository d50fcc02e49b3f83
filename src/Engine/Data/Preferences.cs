using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Engine.Data;

/// <summary>The player's settings by key. A missing one has its default; changes are kept at once.</summary>
public sealed class Preferences
{
    readonly string file;
    readonly ILogger log;
    readonly Dictionary<string, JsonElement> values;
    /// <summary>False after a full disk: then the next value is written even if it is the same.</summary>
    bool isKept = true;

    public Preferences(string file, ILogger log)
    {
        this.file = file;
        this.log = log;
        values = SafeFile.Read<Dictionary<string, JsonElement>>(file, log, "all settings are back at their defaults") ?? [];
    }

    public int Get(string key, int missing) => Find(key, JsonValueKind.Number) is { } value && value.TryGetInt32(out int found) ? found : missing;
    public string Get(string key, string missing) => Find(key, JsonValueKind.String)?.GetString() ?? missing;

    JsonElement? Find(string key, JsonValueKind kind) =>
        values.TryGetValue(key, out JsonElement value) && value.ValueKind == kind ? value : null;

    public void Set<T>(string key, T value)
    {
        JsonElement written = JsonSerializer.SerializeToElement(value);
        if (isKept && values.TryGetValue(key, out JsonElement before) && JsonElement.DeepEquals(before, written))
            return;
        values[key] = written;
        isKept = SafeFile.Keep(file, values, log);
    }

    public bool Has(string key) => values.ContainsKey(key);
}
