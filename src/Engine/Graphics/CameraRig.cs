using System.Numerics;

namespace Engine;

/// <summary>A camera that follows a point softly, and can be zoomed and shaken.</summary>
public sealed class CameraRig
{
    const float ShakeUnits = 0.25f; // how far a shake of intensity 1 moves the view
    const float Damping = 0.18f; // after so many seconds about a third of the way is left

    float shakeLeft, shakeSeconds, shakeIntensity, zoomFrom, zoomTo, zoomPassed, zoomSeconds, shakeTime;

    /// <summary>What it looks at, before any shaking.</summary>
    public Vector2 Center { get; private set; }
    public Vector2 Target { get; set; }
    /// <summary>Half of the height of the view, in world units.</summary>
    public float Size { get; set; } = 24;
    /// <summary>Where a zoom will end.</summary>
    public float SizeToCome => zoomTo > 0 ? zoomTo : Size;
    public float ShakeAmplitude => shakeLeft <= 0 ? 0 : shakeIntensity * shakeLeft / shakeSeconds;
    public SpriteView View { get; private set; } = new(Vector2.Zero, 24);

    /// <summary>Looks there at once.</summary>
    public void Force(Vector2 place)
    {
        Target = Center = place;
        View = new SpriteView(place, Size);
    }

    /// <summary>A new shake replaces a running one.</summary>
    public void Shake(float intensity, float seconds)
    {
        shakeIntensity = intensity;
        shakeLeft = shakeSeconds = seconds;
    }

    public void Zoom(float size, float seconds)
    {
        (zoomFrom, zoomTo, zoomPassed, zoomSeconds) = (Size, size, 0, seconds);
        if (seconds <= 0)
            FinishZoom();
    }

    /// <summary>Ends a zoom at its goal.</summary>
    public void FinishZoom()
    {
        if (zoomSeconds > 0 || zoomTo > 0)
            Size = zoomTo;
        zoomSeconds = zoomTo = 0;
    }

    public void Advance(float seconds)
    {
        if (zoomSeconds > 0)
        {
            zoomPassed += seconds;
            float left = Math.Max(0, 1 - zoomPassed / zoomSeconds);
            Size = zoomTo + (zoomFrom - zoomTo) * left * left;
            if (left == 0)
                FinishZoom();
        }
        Center = Target + (Center - Target) * MathF.Exp(-seconds / Damping);
        Vector2 shake = Vector2.Zero;
        if (shakeLeft > 0)
        {
            shakeTime += seconds;
            shake = new Vector2(Noise(shakeTime, 0), Noise(shakeTime, 2)) * (ShakeAmplitude * ShakeUnits);
            shakeLeft -= seconds;
        }
        View = new SpriteView(Center + shake, Size);
    }

    static float Noise(float time, float phase) =>
        MathF.Sin(time * 61 + phase) * 0.6f + MathF.Sin(time * 97 + phase * 2.3f) * 0.4f;
}
