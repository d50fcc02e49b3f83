using System.Numerics;

namespace Engine;

/// <summary>A drawing taken apart: its sheets from the lowest to the highest, and the motions that it knows.</summary>
public sealed record Puppet(IReadOnlyList<Puppet.Part> Parts, IReadOnlyDictionary<string, Motion[]> Motions)
{
    /// <summary>What motions call all of a drawing but its shadow, and the shadow.</summary>
    public const string Whole = "all", Shadow = "shadow";

    /// <summary>The joint is in units of the drawing, from its upper left corner.</summary>
    public sealed record Part(string Name, Sprite Sprite, Vector2 Joint);

    public Vector2 Size => Parts.Count == 0 ? Vector2.One : Parts[0].Sprite.Size;

    internal static Puppet Of(IEnumerable<Sprite> sheets, string drawing, Motions motions) => new(
        [.. sheets.Select(static sheet => new Part(sheet.Address[(sheet.Address.LastIndexOf(' ') + 1)..], sheet,
            new Vector2(sheet.Pivot.X, 1 - sheet.Pivot.Y) * sheet.Size))],
        motions.Of(drawing).ToDictionary());

    /// <summary>Finds those drawings of an atlas, by their address, that lie in it sheet by sheet, too.</summary>
    public static Dictionary<string, Puppet> In(IReadOnlyDictionary<string, Sprite> atlas, AssetStore store)
    {
        Motions motions = Engine.Motions.Read(store);
        return atlas.Values.Where(static sprite => sprite.Address.Contains(Drawing.Sheets)).OrderBy(static sheet => sheet.Address, StringComparer.Ordinal)
            .GroupBy(static sheet => sheet.Address[..sheet.Address.IndexOf(Drawing.Sheets, StringComparison.Ordinal)])
            .ToDictionary(static sheets => sheets.Key, sheets => Of(sheets, sheets.Key, motions));
    }
}

/// <summary>Reads puppets by the address of their drawing and its resolution, such as "battle/heroes/captain@2".</summary>
sealed class PuppetLoader(SpriteLoader sprites) : IAssetLoader<Puppet>
{
    public Puppet? StandIn => null;

    public async Task<Puppet?> Load(string address, AssetStore store)
    {
        IReadOnlyList<Sprite> parts = await sprites.Parts(address, store);
        return parts.Count == 0 ? null : Puppet.Of(parts, address.Split('@')[0], Motions.Read(store));
    }

    public void Unload(Puppet asset) => asset.Parts[0].Sprite.Atlas.Dispose();
}
