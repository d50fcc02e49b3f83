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
        return samples;
    }

    static void Add(Layer layer, float[] samples, float frequency, float held, ref uint seed)
    {
        float phase = 0, shakePhase = 0, low = 0, high = 0;
        float end = layer.GlideTo > 0 ? layer.GlideTo : layer.Pitch;
        int first = (int)(layer.Delay * Rate);
        int length = Math.Min(samples.Length - first, (int)((held + layer.Release) * Rate));
        for (int i = 0; i < length; i++)
        {
            float time = i / (float)Rate;
            float glide = Math.Min(1, time / layer.Glide);
            float pitch = frequency * layer.Pitch * MathF.Pow(end / layer.Pitch, glide);
            if (layer.Vibrato > 0)
                pitch *= 1 + 0.0595f * layer.Vibrato * MathF.Sin(time * 34) * Math.Min(1, time * 4);
            phase += pitch / Rate;
            phase -= MathF.Floor(phase);
            shakePhase += pitch * layer.ShakePitch / Rate;
            shakePhase -= MathF.Floor(shakePhase);

            float falling = MathF.Exp(-time / layer.Decay);
            float level = Math.Min(1, time / layer.Attack) * (layer.Sustain + (1 - layer.Sustain) * falling);
            if (time > held)
                level *= Math.Max(0, 1 - (time - held) / layer.Release);

            float value = Shape(layer, phase, shakePhase, falling, ref seed) * level;
            if (layer.LowPass > 0)
            {
                float cut = layer.LowPassTo > 0 ? layer.LowPassTo + (layer.LowPass - layer.LowPassTo) * falling : layer.LowPass;
                low += (value - low) * (1 - MathF.Exp(-MathF.Tau * cut / Rate));
                value = low;
            }
            if (layer.HighPass > 0)
            {
                high += (value - high) * (1 - MathF.Exp(-MathF.Tau * layer.HighPass / Rate));
                value -= high;
            }
            samples[first + i] += value * layer.Gain;
        }
    }

    static float Shape(Layer layer, float phase, float shakePhase, float falling, ref uint seed)
    {
        switch (layer.Wave)
        {
            case Wave.Triangle:
                return 1 - 4 * MathF.Abs(phase - 0.5f);
            case Wave.Square:
                return phase < 0.5f ? 0.7f : -0.7f;
            case Wave.Saw:
                return 1.4f * (phase - 0.5f);
            case Wave.Noise:
                seed ^= seed << 13;
                seed ^= seed >> 17;
                seed ^= seed << 5;
                return (int)seed / (float)int.MaxValue;
            default:
                float shake = layer.Shake * falling * MathF.Sin(MathF.Tau * shakePhase);
                return MathF.Sin(MathF.Tau * phase + shake);
        }
    }

    static void AddEcho(float[] samples, int distance, float gain)
    {
        for (int i = distance; i < samples.Length; i++)
            samples[i] += samples[i - distance] * gain;
    }
}
