namespace Engine.Audio;

/// <summary>Turns a patch and a note into samples. The same input gives the same sound on every machine.</summary>
public static class Synth
{
    public const int Rate = 44100;
    const int Echoes = 3;

    public static float[] Render(Patch patch, float frequency, float held = 0)
    {
        float seconds = Math.Max(patch.Seconds, held);
        float tail = patch.Layers.Max(static layer => layer.Release + layer.Delay);
        float echo = patch.Echo > 0 ? patch.EchoSeconds * Echoes : 0;
        float[] samples = new float[(int)((seconds + tail + echo) * Rate)];
        uint seed = 2463534242;
        foreach (Layer layer in patch.Layers)
            Add(layer, samples, frequency, seconds, ref seed);
        if (patch.Echo > 0)
            AddEcho(samples, (int)(patch.EchoSeconds * Rate), patch.Echo);
        return patch.Loops ? Close(samples.AsSpan(0, (int)(seconds * Rate)), Rate / frequency) : samples;
    }

    /// <summary>Fades about the last quarter into the beginning. Whole periods stay between them, or tones would cancel out.</summary>
    static float[] Close(ReadOnlySpan<float> samples, float period)
    {
        int length = (int)MathF.Round(MathF.Round(samples.Length * 0.75f / period) * period), overlap = samples.Length - length;
        float[] loop = new float[length + 1];
        samples[..length].CopyTo(loop);
        for (int i = 0; i < overlap; i++)
        {
            float share = i / (float)overlap;
            loop[i] = samples[i] * share + samples[length + i] * (1 - share);
        }
        loop[length] = loop[0];
        return loop;
    }

    static void Add(Layer layer, float[] samples, float frequency, float held, ref uint seed)
    {
        int first = (int)(layer.Delay * Rate);
        int length = Math.Min(samples.Length - first, (int)((held + layer.Release) * Rate));
        float pitch = frequency * layer.Pitch;
        int gliding = layer.GlideTo > 0 ? (int)(layer.Glide * Rate) : 0;
        float glide = gliding > 0 ? MathF.Pow(layer.GlideTo / layer.Pitch, 1f / gliding) : 1;
        float falling = 1, fall = MathF.Exp(-1 / (layer.Decay * Rate));
        float phase = 0, shakePhase = 0, high = 0;
        float highPass = 1 - MathF.Exp(-MathF.Tau * layer.HighPass / Rate);
        var low = new LowPass { Resonance = layer.Resonance };
        PluckedString? line = layer.Wave == Wave.String ? new PluckedString(pitch, ref seed) : null;
        for (int i = 0; i < length; i++, falling *= fall)
        {
            float time = i / (float)Rate;
            if (i < gliding)
                pitch *= glide;
            float step = pitch / Rate;
            if (layer.Vibrato > 0)
                step *= 1 + 0.0595f * layer.Vibrato * MathF.Sin(time * 34) * Math.Min(1, time * 4);
            phase += step;
            phase -= MathF.Floor(phase);

            float value = line?.Next() ?? Shape(layer, phase, step, ref seed);
            if (layer.Shake > 0)
            {
                shakePhase += step * layer.ShakePitch;
                shakePhase -= MathF.Floor(shakePhase);
                value = MathF.Sin(MathF.Tau * phase + layer.Shake * falling * MathF.Sin(MathF.Tau * shakePhase));
            }
            if (layer.LowPass > 0)
            {
                if (i % 32 == 0)
                    low.Cut = layer.LowPassTo > 0 ? layer.LowPassTo + (layer.LowPass - layer.LowPassTo) * falling : layer.LowPass;
                value = low.Next(value);
            }
            if (layer.HighPass > 0)
            {
                high += (value - high) * highPass;
                value -= high;
            }
            float level = Math.Min(1, time / layer.Attack) * (layer.Sustain + (1 - layer.Sustain) * falling);
            if (time > held)
                level *= Math.Max(0, 1 - (time - held) / layer.Release);
            samples[first + i] += value * level * layer.Gain;
        }
    }

    static float Shape(Layer layer, float phase, float step, ref uint seed) => layer.Wave switch
    {
        Wave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
        Wave.Square => 0.7f * ((phase < 0.5f ? 1 : -1) + Edge(phase, step) - Edge((phase + 0.5f) % 1, step)),
        Wave.Saw => 0.7f * (2 * phase - 1 - Edge(phase, step)),
        Wave.Noise => Noise(ref seed),
        _ => MathF.Sin(MathF.Tau * phase),
    };

    /// <summary>Rounds a jump off, or high notes would ring with tones that nobody wrote.</summary>
    static float Edge(float phase, float step)
    {
        if (phase < step)
        {
            float after = phase / step;
            return after + after - after * after - 1;
        }
        if (phase > 1 - step)
        {
            float before = (phase - 1) / step;
            return before * before + before + before + 1;
        }
        return 0;
    }

    /// <summary>A random number from -1 to 1.</summary>
    internal static float Noise(ref uint seed)
    {
        seed ^= seed << 13;
        seed ^= seed >> 17;
        seed ^= seed << 5;
        return (int)seed / (float)int.MaxValue;
    }

    static void AddEcho(float[] samples, int distance, float gain)
    {
        for (int i = distance; i < samples.Length; i++)
            samples[i] += samples[i - distance] * gain;
    }

    /// <summary>Takes what lies above the cut; resonance lifts what lies at it, as a mouth or a box does.</summary>
    struct LowPass
    {
        float first, second, gain1, gain2, gain3;

        public float Resonance;
        public float Cut
        {
            set
            {
                float bend = MathF.Tan(MathF.PI * Math.Min(value, Rate * 0.45f) / Rate);
                gain1 = 1 / (1 + bend * (bend + 1 / Resonance));
                gain2 = bend * gain1;
                gain3 = bend * gain2;
            }
        }

        public float Next(float value)
        {
            float rest = value - second;
            float band = gain1 * first + gain2 * rest;
            float low = second + gain2 * first + gain3 * rest;
            first = 2 * band - first;
            second = 2 * low - second;
            return low;
        }
    }
}
