namespace Engine.Audio;

/// <summary>A group of sounds with a common volume, below another one: "SFX/Weapon" lies in "SFX".</summary>
public sealed class Bus(Bus? parent)
{
    const float EaseSeconds = 0.06f;

    /// <summary>None yet: it begins as loud as it should be, or who has muted it would hear its first moment.</summary>
    float? gain;
    float open = 1, left, right;
    internal readonly float[] Samples = new float[Mixer.Block * 2];

    /// <summary>The volume that the player likes.</summary>
    public float Volume { get; set; } = 1;
    public bool Mute { get; set; }
    internal BusSound Sound { get; set; } = new();
    internal float SnapshotGain { get; set; } = 1;
    internal float LowPass { get; set; }
    /// <summary>How far it steps back for something more important.</summary>
    internal float Hush { get; set; }

    float Target => (Mute ? 0 : Volume * Sound.Gain * SnapshotGain) * (parent?.Target ?? 1);
    float Cut => LowPass > 0 ? LowPass : parent?.Cut ?? 0;
    float Room => Sound.Room > 0 ? Sound.Room : parent?.Room ?? 0;

    /// <summary>
    /// Adds what this bus collected to the mix and its share to the room, and empties it. Changes of volume and of what is let through
    /// are eased, so they don't click.
    /// </summary>
    internal void MixInto(Span<float> mix, Span<float> sent)
    {
        float target = Target * (1 - Hush), room = Room, now = gain ?? target, step = Ease(now, target);
        float passes = Cut > 0 ? 1 - MathF.Exp(-MathF.Tau * Cut / Synth.Rate) : 1;
        open = Math.Min(open, passes); // only what opens would jump
        float opening = Ease(open, passes);
        for (int i = 0; i < mix.Length; i += 2)
        {
            now += step;
            open += opening;
            left += (Samples[i] - left) * open;
            right += (Samples[i + 1] - right) * open;
            mix[i] += left * now;
            mix[i + 1] += right * now;
            sent[i] += left * now * room;
            sent[i + 1] += right * now * room;
        }
        gain = MathF.Abs(target - now) < 0.0001f ? target : now;
        Array.Clear(Samples);
    }

    /// <summary>What a sample of the next block adds on the way there.</summary>
    static float Ease(float from, float to)
    {
        const float Reach = Mixer.Block / (EaseSeconds * Synth.Rate);
        return Math.Clamp(to - from, -Reach, Reach) / Mixer.Block;
    }
}
