using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vornhald.Config;

/// <summary>Rewards as servers send them: a JSON list, written like content.</summary>
public static class RewardText
{
    static readonly ConfigReader reader = GameContent.Reader;

    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        Converters = { new JsonStringEnumConverter(), new AsText<AssetRef>(), new AsText<LocalizedString>() },
    };

    /// <summary>What can't be read is no reward, and nor is what takes something.</summary>
    public static List<RewardBaseConfig> Read(string? json) =>
        string.IsNullOrEmpty(json) ? []
        : [.. (reader.Parse<List<RewardBaseConfig?>>(json) ?? []).OfType<RewardBaseConfig>().Where(static reward => reward.GetCount() >= 0)];

    public static string Write(IEnumerable<RewardBaseConfig> rewards) => new JsonArray([.. rewards.Select(static reward =>
    {
        var written = new JsonObject { ["$type"] = reward.GetType().Name };
        foreach ((string name, JsonNode? value) in JsonSerializer.SerializeToNode(reward, reward.GetType(), options)!.AsObject())
            written[name] = value?.DeepClone();
        return written;
    })]).ToJsonString();

    /// <summary>Reads and writes as one text what content writes so.</summary>
    sealed class AsText<T> : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader json, Type type, JsonSerializerOptions settings) => throw new NotSupportedException();
        public override void Write(Utf8JsonWriter json, T value, JsonSerializerOptions settings) => json.WriteStringValue(value?.ToString());
    }
}
