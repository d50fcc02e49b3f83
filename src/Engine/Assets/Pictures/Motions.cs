using System.Text.Json;

namespace Engine;

/// <summary>
/// One frame: for each named group of a drawing its shift x, y, its turn in degrees, its scale x, y, and a hue to dye it with.
/// </summary>
public sealed class Motion : Dictionary<string, float[]>;

/// <summary>
/// How drawings move, from content/art/motions.json: for a folder or a single drawing the frames of each of its
/// motions. The longest fitting address counts.
/// </summary>
sealed class Motions(Dictionary<string, Dictionary<string, Motion[]>> byAddress)
{
    public const string FileName = "motions.json";

    public static Motions Read(AssetStore store)
    {
        string file = Path.Combine(store.ContentFolder, "art", FileName);
        return Parse(File.Exists(file) ? File.ReadAllText(file) : "{}");
    }

    public static Motions Parse(string json) => new(JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, Motion[]>>>(
        json, new JsonSerializerOptions { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true })!);

    public IEnumerable<KeyValuePair<string, Motion[]>> Of(string address) =>
        byAddress.Where(entry => address == entry.Key || address.StartsWith(entry.Key + "/", StringComparison.Ordinal))
            .OrderByDescending(entry => entry.Key.Length).FirstOrDefault().Value ?? [];
}
