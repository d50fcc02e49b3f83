namespace Engine.Audio;

/// <summary>A burst of noise that runs round and round, as long as a wave, and loses its edges on the way: a plucked string.</summary>
sealed class PluckedString
{
    const float Loss = 0.998f, Softness = 0.5f;

    readonly float[] line;
    readonly float tuning;
    int at;
    float last, passedIn, passedOut;

    public PluckedString(float frequency, ref uint seed)
    {
        float wave = Synth.Rate / frequency - Softness;
        line = new float[Math.Max(2, (int)wave)];
        float rest = Math.Max(0.1f, wave - line.Length);
        tuning = (1 - rest) / (1 + rest);
        float soft = 0;
        for (int i = 0; i < line.Length; i++)
            line[i] = soft += (Synth.Noise(ref seed) - soft) * 0.6f;
        float middle = line.Average();
        for (int i = 0; i < line.Length; i++)
            line[i] -= middle;
    }

    public float Next()
    {
        float value = line[at];
        float soft = (value * (1 - Softness) + last * Softness) * Loss;
        last = value;
        // Waves are no whole number of samples long; this delays by the rest.
        passedOut = tuning * (soft - passedOut) + passedIn;
        passedIn = soft;
        line[at] = passedOut;
        at = (at + 1) % line.Length;
        return value * 1.6f;
    }
}
