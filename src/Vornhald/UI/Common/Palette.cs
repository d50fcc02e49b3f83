using SkiaSharp;

namespace Vornhald.UI;

/// <summary>Colours that code puts on and takes off. Layouts and texts use the same ones.</summary>
static class Palette
{
    public static readonly SKColor Ink = new(0x0B, 0x21, 0x29), Bone = new(0xF5, 0xEA, 0xD3), Mustard = new(0xFF, 0xC2, 0x3D), TooDear = new(0xFF, 0x9F, 0x8C);
}
