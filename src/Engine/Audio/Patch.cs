namespace Engine.Audio;

public enum Wave { Sine, Triangle, Square, Saw, Noise, String }

/// <summary>One voice of an instrument or noise. Times are seconds, pitches are relative to the note played.</summary>
public sealed record Layer
{
    public Wave Wave { get; init; }
    public float Gain { get; init; } = 1;
    /// <summary>Frequency as a multiple of the note's; <see cref="GlideTo"/> is reached after <see cref="Glide"/> seconds.</summary>
    public float Pitch { get; init; } = 1;
    public float GlideTo { get; init; }
    public float Glide { get; init; } = 0.1f;
    public float Delay { get; init; }
    public float Attack { get; init; } = 0.003f;
    /// <summary>Time to fall to a third; the sound goes on falling to <see cref="Sustain"/>.</summary>
    public float Decay { get; init; } = 0.15f;
    public float Sustain { get; init; }
    public float Release { get; init; } = 0.05f;
    /// <summary>Another sine that shakes a sine's phase: little for wood, more for bells and brass.</summary>
    public float Shake { get; init; }
    public float ShakePitch { get; init; } = 2;
    public float Vibrato { get; init; }
    /// <summary>Hertz; 0 lets everything pass. The cut moves to <see cref="LowPassTo"/> with the decay.</summary>
    public float LowPass { get; init; }
    public float LowPassTo { get; init; }
    /// <summary>How much the cut itself rings: 0.7 doesn't, 4 sings.</summary>
    public float Resonance { get; init; } = 0.7f;
    public float HighPass { get; init; }
}

/// <summary>An instrument or a noise: layers that sound together. Drums ignore how long their note is held.</summary>
public sealed record Patch
{
    public Layer[] Layers { get; init; } = [];
    /// <summary>How long a note rings at least.</summary>
    public float Seconds { get; init; } = 0.3f;
    /// <summary>Goes on until it is stopped: its end runs into its beginning.</summary>
    public bool Loops { get; init; }
    public float Echo { get; init; }
    public float EchoSeconds { get; init; } = 0.18f;
}
