namespace Vornhald.Battle.Render;

/// <summary>One entry of the list of particles: a short row of pictures with its own time, sound and place in depth.</summary>
public sealed class SpriteSheetParticle
{
    /// <summary>A drawing, one frame of it, or all frames of one of its motions: "battle/effects/burst/play*".</summary>
    public string Sprite { get; set; } = "";
    /// <summary>Tints the pictures in turn, the last one all that are left: "#FFC23D", "#FFC23D80".</summary>
    public string[] Colors { get; set; } = ["#FFFFFF"];
    /// <summary>Seconds for each picture.</summary>
    public float Interval { get; set; } = 0.06f;
    public bool Loop { get; set; }
    /// <summary>In seconds; -1 lasts until somebody removes it, 0 as long as the pictures.</summary>
    public float LifeTime { get; set; }
    /// <summary>World units of the picture for each that it would have by itself.</summary>
    public float Size { get; set; } = 1;
    public Vector2 Pivot { get; set; } = new(0.5f);
    public int LayerOrder { get; set; }
    /// <summary>Keeps its colours whatever transparency the player has chosen for effects: pickups, shots to dodge.</summary>
    public bool DisableTransparency { get; set; }
    public string Sound { get; set; } = "";
}
