using System.IO.Enumeration;

namespace Vornhald.Battle.Render;

/// <summary>
/// The particles by name, from content/render/particles.json. Keys may hold stars and then stand for a whole family;
/// the longest fitting key counts.
/// </summary>
public sealed class ParticleSettings
{
    /// <summary>How particles come, stay or go.</summary>
    public Dictionary<string, ParticleWay> Ways { get; set; } = [];
    /// <summary>The tint of each family, such as "#FFC23D". Only white drawings take it on.</summary>
    public Dictionary<string, string> Colors { get; set; } = [];
    public Dictionary<string, SpriteSheetParticle> Particles { get; set; } = [];

    public static T? Find<T>(Dictionary<string, T> families, string name) => families.TryGetValue(name, out T? own) ? own : families
        .Where(family => FileSystemName.MatchesSimpleExpression(family.Key, name, ignoreCase: false))
        .OrderByDescending(family => family.Key.Length).FirstOrDefault().Value;
}

/// <summary>The steps of a short life: how large and how clear the picture is in each.</summary>
public sealed class ParticleWay
{
    public float[] Sizes { get; set; } = [1];
    public float[] Alphas { get; set; } = [1];
    /// <summary>Seconds for each step.</summary>
    public float Interval { get; set; } = 0.06f;
    /// <summary>Whether it begins again until somebody removes it.</summary>
    public bool Loop { get; set; }
}

public sealed class SpriteSheetParticle
{
    /// <summary>A drawing, or all frames of one of its motions: "battle/pets/cat/walk*".</summary>
    public string Sprite { get; set; } = "";
    public string Way { get; set; } = "";
    public string? Color { get; set; }
    /// <summary>World units for each that the drawing has by itself.</summary>
    public float Size { get; set; } = 1;
    public Vector2 Pivot { get; set; } = new(0.5f);
    /// <summary>Its layer: 1 lies on the ground, below everybody; -1 lies above.</summary>
    public int LayerOrder { get; set; }
    /// <summary>Whether it is always clear, whatever the player has chosen for effects, as it must be picked up or dodged.</summary>
    public bool DisableTransparency { get; set; }
    public string Sound { get; set; } = "";
}
