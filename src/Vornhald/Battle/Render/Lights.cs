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

/// <summary>The light that the hero carries through the dark world.</summary>
public struct InnerWorldLight
{
    public float LightIntensity;
    public float FalloffIntensity;
    public float PointLightOuterRadius;
    public float PointLightInnerRadius;
    public float PointLightIntensity;
}
