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
    /// <summary>None for the yellow of a street lamp.</summary>
    public Vector4 Color;
    /// <summary>From where whoever carries it stands.</summary>
    public Vector2 Offset;
    /// <summary>Seconds until it burns as brightly as it can.</summary>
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

/// <summary>On the hero of a dark world: how much is seen of its ground. His own <see cref="Light"/> shows the rest.</summary>
public struct InnerWorldLight
{
    public float LightIntensity;
}
