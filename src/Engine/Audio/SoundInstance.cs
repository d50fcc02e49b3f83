namespace Engine.Audio;

/// <summary>An event that sounds. Stopping it fades it out; a finished one stays silent.</summary>
public sealed class SoundInstance
{
    /// <summary>Given for events that are unknown or may not sound now.</summary>
    public static readonly SoundInstance Silent = new() { IsPlaying = false };

    internal int Voices;
    internal float Gain = 1;
    internal float FadePerSample, RisePerSample;
    /// <summary>Samples until it begins.</summary>
    internal int Waits;
    internal bool IsMusic, Loops;
    internal float Hush, Width;
    internal Action? Stopped;

    public bool IsPlaying { get; internal set; } = true;
    /// <summary>-1 is left, 1 is right: where its emitter stands on the picture.</summary>
    public float Pan { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>
    /// Lets it be heard from where it happens, and softer from afar: the middle of the picture is 0, 0, and 1 is as far as its right edge.
    /// Most of it happens near the middle, so a few steps aside are heard. What stays in the middle is as loud wherever it happens.
    /// </summary>
    public void ComeFrom(float x, float y)
    {
        const float Aside = 8, Softer = 0.5f; // with what the other ear loses it is half as loud at the edge
        if (Width == 0)
            return;
        Pan = Width * MathF.Tanh(Aside * x);
        Volume /= 1 + Softer * Math.Min(1, MathF.Sqrt(x * x + y * y));
    }

    internal void Begin(float fadeInSeconds, float delaySeconds)
    {
        Waits = (int)(delaySeconds * Synth.Rate);
        if (fadeInSeconds <= 0)
            return;
        Gain = 0;
        RisePerSample = 1 / (fadeInSeconds * Synth.Rate);
    }

    /// <summary>One step on: it rises until it is as loud as it should be, or falls until it is gone. False while it waits.</summary>
    internal bool Advance(int samples)
    {
        if (FadePerSample > 0)
        {
            Gain = Math.Max(0, Gain - FadePerSample * samples);
            IsPlaying &= Gain > 0 && Waits <= 0;
        }
        else if (Waits > 0)
        {
            Waits -= samples;
            return false;
        }
        else if (Gain < 1)
        {
            Gain = Math.Min(1, Gain + RisePerSample * samples);
        }
        return true;
    }

    public void Stop(float fadeSeconds = 0.1f)
    {
        FadePerSample = 1 / (Math.Max(0.005f, fadeSeconds) * Synth.Rate);
        Stopped?.Invoke();
        Stopped = null;
    }
}
