namespace Vornhald.Battle.Render;

/// <summary>A lamp that brightens what stands around it at night.</summary>
public struct Light
{
    public float Radius;
    public float Inner;
    /// <summary>The share of the radius in which the light grows weaker.</summary>
    public float FalloffIntensity;
    public float Intensity;
}

/// <summary>On the hero of a dark world: how much is seen of its ground. His own <see cref="Light"/> shows the rest.</summary>
public struct InnerWorldLight
{
    public float LightIntensity;
}
