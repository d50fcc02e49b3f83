namespace Engine;

/// <summary>Scaled and unscaled time of the frames. Scale 0 stops scaled waits, fades and delays.</summary>
public sealed class Clock
{
    const double LongestFrame = 1 / 3.0;
    float scale = 1;

    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }
    public double Now { get; private set; }
    public double UnscaledNow { get; private set; }
    public long Frame { get; private set; }

    public float Scale
    {
        get => scale;
        set => scale = Math.Clamp(value, 0, 8);
    }

    /// <summary>The most frames a second.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>All clocks alike pass this much faster, and frames may be longer: for tests that have no time.</summary>
    public float Haste { get; set; } = 1;

    public void Advance(double seconds)
    {
        double unscaled = Math.Min(seconds, LongestFrame) * Haste;
        UnscaledDelta = (float)unscaled;
        Delta = (float)(unscaled * scale);
        UnscaledNow += unscaled;
        Now += unscaled * scale;
        Frame++;
    }
}
