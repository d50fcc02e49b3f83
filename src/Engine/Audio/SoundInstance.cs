namespace Engine.Audio;

/// <summary>An event that sounds. Stopping it fades it out; a finished one stays silent.</summary>
public sealed class SoundInstance
{
    /// <summary>Given for events that are unknown or may not sound now.</summary>
    public static readonly SoundInstance Silent = new() { IsPlaying = false };

    internal int Voices;
    internal float Gain = 1;
    internal float FadePerSample;
    internal bool IsMusic;
    internal float Hush;
    internal Action? Stopped;

    public bool IsPlaying { get; internal set; } = true;
    /// <summary>-1 is left, 1 is right: where its emitter stands on the picture.</summary>
    public float Pan { get; set; }
    public float Volume { get; set; } = 1;

    public void Stop(float fadeSeconds = 0.1f)
    {
        FadePerSample = 1 / (Math.Max(0.005f, fadeSeconds) * Synth.Rate);
        Stopped?.Invoke();
        Stopped = null;
    }
}
