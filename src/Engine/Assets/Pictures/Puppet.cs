using System.Numerics;

namespace Engine;

/// <summary>A drawing taken apart: its sheets from the lowest to the highest, and the motions that it knows.</summary>
public sealed record Puppet(IReadOnlyList<Puppet.Part> Parts, IReadOnlyDictionary<string, Motion[]> Motions)
{
    /// <summary>The joint is in units of the drawing, from its upper left corner.</summary>
    public sealed record Part(string Name, Sprite Sprite, Vector2 Joint);

    public Vector2 Size => Parts.Count == 0 ? Vector2.One : Parts[0].Sprite.Size;
}

/// <summary>Reads puppets by the address of their drawing and its resolution, such as "battle/heroes/captain@2".</summary>
sealed class PuppetLoader(SpriteLoader sprites) : IAssetLoader<Puppet>
{
    public Puppet? StandIn => null;

    public async Task<Puppet?> Load(string address, AssetStore store)
    {
        IReadOnlyList<Sprite> parts = await sprites.Parts(address, store);
        return parts.Count == 0 ? null : new Puppet(
            [.. parts.Select(static part => new Puppet.Part(part.Address[3..], part, new Vector2(part.Pivot.X, 1 - part.Pivot.Y) * part.Size))],
            Motions.Read(store).Of(address.Split('@')[0]).ToDictionary());
    }

    public void Unload(Puppet asset) => asset.Parts[0].Sprite.Atlas.Dispose();
}
