using System.Xml.Linq;
using Engine;
using SkiaSharp;

namespace Tests;

public sealed class SvgPainterTests
{
    const string Sheet = """
        <defs><rect id="sheet" x="10" y="10" width="20" height="20"/><symbol id="half" viewBox="0 0 80 80"><path d="M0 0H80V80H0z"/></symbol></defs>
        """;

    [Theory]
    [InlineData("""<use href="#sheet" fill="#FFF" stroke="#FFF" stroke-width="8" opacity=".5"/>""")]
    [InlineData("""<g opacity=".5"><use href="#sheet" fill="#FFF" stroke="#FFF" stroke-width="8"/></g>""")]
    [InlineData("""<rect x="10" y="10" width="20" height="20" fill="#FFF" stroke="#FFF" stroke-width="8" opacity=".5"/>""")]
    [InlineData("""<use href="#half" x="6" y="6" width="28" height="28" fill="#FFF" opacity=".5"/>""")]
    [InlineData("""<g transform="translate(6 6) scale(2)"><path d="M0 0H14V14H0z" fill="#FFF" opacity=".5"/></g>""")]
    [InlineData("""
        <clipPath id="cut"><circle cx="20" cy="20" r="14"/></clipPath>
        <g clip-path="url(#cut)"><path d="M0 0H40V40H0z" fill="#FFF" fill-opacity=".5"/></g>
        """)]
    public void What_fades_fades_as_one_sheet(string drawing)
    {
        using SKBitmap painted = Paint(drawing);
        Assert.All(new[] { (20, 20), (11, 20), (20, 8) }, place => Assert.Equal(128, painted.GetPixel(place.Item1, place.Item2).Alpha));
        Assert.Equal(0, painted.GetPixel(3, 20).Alpha);
    }

    [Theory]
    [InlineData("""<text x="1">Gloop</text>""", "<text>")]
    [InlineData("""<use href="#lost"/>""", "#lost")]
    [InlineData("""<path d="M0 0Q1"/>""", "path")]
    [InlineData("""<path d="M0 0H9" fill="url(#gold)"/>""", "url(#gold)")]
    [InlineData("""<g transform="skewX(3)"/>""", "skewX(3)")]
    public void What_our_drawings_never_use_is_a_mistake(string drawing, string told) =>
        Assert.Contains(told, Assert.Throws<FormatException>(() => Paint(drawing)).Message);

    static SKBitmap Paint(string drawing)
    {
        var painted = new SKBitmap(new SKImageInfo(40, 40, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(painted);
        new SvgPainter(canvas, XElement.Parse($"""<svg viewBox="0 0 40 40">{Sheet}{drawing}</svg>""")).Paint();
        return painted;
    }
}
