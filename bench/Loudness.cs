namespace Bench;

/// <summary>How loud people find a sound, in LUFS: weighted like an ear, and without its pauses.</summary>
sealed class Loudness
{
    const int Step = Engine.Audio.Synth.Rate / 10, StepsInBlock = 4;
    const double Silence = -70, Quiet = -10;

    readonly Filter[] head = [Filter.HighShelf(), Filter.HighShelf()], floor = [Filter.HighPass(), Filter.HighPass()];
    readonly List<double> steps = [];
    double power;
    int inStep;

    public double Peak { get; private set; }

    /// <summary>Left and right in turn.</summary>
    public void Add(ReadOnlySpan<float> stereo)
    {
        for (int i = 0; i < stereo.Length; i++)
        {
            Peak = Math.Max(Peak, Math.Abs(stereo[i]));
            double heard = floor[i % 2].Next(head[i % 2].Next(stereo[i]));
            power += heard * heard;
            if (i % 2 == 1 && ++inStep == Step)
            {
                steps.Add(power / Step);
                (power, inStep) = (0, 0);
            }
        }
    }

    /// <summary>The loudness of blocks of 0.4 seconds, one from each tenth of a second on.</summary>
    double[] Blocks => [.. Enumerable.Range(0, Math.Max(0, steps.Count - StepsInBlock + 1)).Select(i => steps.Skip(i).Take(StepsInBlock).Average())];

    static double Level(double power) => power > 0 ? -0.691 + 10 * Math.Log10(power) : double.NegativeInfinity;

    public double Loudest => Level(Blocks.DefaultIfEmpty(0).Max());

    public double Overall
    {
        get
        {
            double[] heard = [.. Blocks.Where(static block => Level(block) > Silence)];
            double threshold = Level(heard.DefaultIfEmpty(0).Average()) + Quiet;
            return Level(heard.Where(block => Level(block) > threshold).DefaultIfEmpty(0).Average());
        }
    }

    sealed class Filter(double b0, double b1, double b2, double a1, double a2)
    {
        double x1, x2, y1, y2;

        static double Bend(double hertz) => Math.Tan(Math.PI * hertz / Engine.Audio.Synth.Rate);

        /// <summary>The head lifts high tones by 4 dB.</summary>
        public static Filter HighShelf()
        {
            double k = Bend(1681.97), q = 0.7072, high = Math.Pow(10, 4 / 20.0), band = Math.Pow(high, 0.4997), a0 = 1 + k / q + k * k;
            return new((high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
                2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
        }

        /// <summary>The deepest ones are hardly heard.</summary>
        public static Filter HighPass()
        {
            double k = Bend(38.1355), q = 0.5003, a0 = 1 + k / q + k * k;
            return new(1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
        }

        public double Next(double x)
        {
            double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
