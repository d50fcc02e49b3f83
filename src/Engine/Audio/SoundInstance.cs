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
    internal float Hush;
    internal Action? Stopped;

    public bool IsPlaying { get; internal set; } = true;
    /// <summary>-1 is left, 1 is right: where its emitter stands on the picture.</summary>
    public float Pan { get; set; }
    public float Volume { get; set; } = 1;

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
