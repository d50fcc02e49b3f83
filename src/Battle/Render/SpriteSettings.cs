namespace Vornhald.Battle.Render;

/// <summary>The pictures that battle code itself asks for, and the animations that drawings have by their folder. From
/// content/render.</summary>
public sealed class SpriteSettings
{
    public string HpBar { get; set; } = "";
    public string HpBarFill { get; set; } = "";
    public string EnemyHpBar { get; set; } = "";
    public string EnemyHpBarFill { get; set; } = "";
    public string TempHpFill { get; set; } = "";
    public string CriticalTip { get; set; } = "";
    public string HealTip { get; set; } = "";
    public string MissTip { get; set; } = "";
    /// <summary>The light of a lamp on the ground.</summary>
    public string Glow { get; set; } = "";
    /// <summary>The light around the hero, in which creatures have their colours.</summary>
    public string Lantern { get; set; } = "";
    /// <summary>What flies off struck creatures, white, and the colours it has in turn.</summary>
    public string Scrap { get; set; } = "";
    public string[] ScrapColors { get; set; } = [];
    /// <summary>
    /// The digits of each style without the digit itself: below 50, below 100, larger, critical, healing.
    /// </summary>
    public string[] Numbers { get; set; } = [];
    /// <summary>How large each style is.</summary>
    public float[] NumberSizes { get; set; } = [];
    /// <summary>Animators by folder or drawing. The longest fitting address counts.</summary>
    public Dictionary<string, SpriteSheetAnimator> Animators { get; set; } = [];

    public static T Read<T>(string contentFolder, string name) where T : class =>
        Catalogue.Reader([]).Read<T>(Path.Combine(contentFolder, "render", name + ".json"));
}
