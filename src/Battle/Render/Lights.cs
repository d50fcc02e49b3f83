using System.Text.Json.Serialization;

namespace Vornhald.Battle.Render;

/// <summary>A lamp that brightens what stands around it at night.</summary>
public struct Light
{
    public float Radius;
    public float Inner;
    /// <summary>The share of the radius in which the light grows weaker.</summary>
    public float FalloffIntensity;
    public float Intensity;
    /// <summary>The colour of the light; nothing is the yellow of a street lamp.</summary>
    public Vector4 Color;
    /// <summary>The place of the light, seen from where its bearer stands.</summary>
    public Vector2 Offset;
    /// <summary>Seconds until a new light burns as brightly as it can.</summary>
    [JsonIgnore] public float Kindling;

    public const float KindlingTime = 0.68f;
    /// <summary>The share of its brightness that it has by now.</summary>
    public readonly float Share => 1 - Kindling / KindlingTime;
}

/// <summary>How a place looks where no light falls.</summary>
sealed class NightLook
{
    public Vector3 Shade { get; set; } = new(0.07f, 0.16f, 0.21f);
}

/// <summary>How much the hero of a dark world sees of its ground. His own <see cref="Light"/> shows the rest.</summary>
public struct InnerWorldLight
{
    public float LightIntensity;
}
