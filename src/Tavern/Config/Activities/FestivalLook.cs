using SkiaSharp;

namespace Vornhald.Config;

/// <summary>A colour, written as "#241B4D".</summary>
public readonly record struct Paint(SKColor Color)
{
    public static implicit operator Paint(string written) => SKColor.TryParse(written, out SKColor color) ? new(color)
        : throw new FormatException($"\"{written}\" is no colour; one looks like \"#241B4D\".");
}

/// <summary>How the shop of a festival looks and sounds.</summary>
public sealed class FestivalLook
{
    public Paint Night = "#241B4D", Stage = "#2A1B4A", Floor = "#6B4A1E";
    /// <summary>Hangs over the stage.</summary>
    public AssetRef Decoration;
    public string OpenSound = "event:/UI/Effect/UI-PanelOpen";
}
