namespace Engine.Audio;

/// <summary>What walls give back: echoes of different length, so dense that none is heard alone.</summary>
sealed class Room
{
    const float Returned = 0.8f, Damping = 0.35f, Diffusion = 0.5f, Gain = 0.12f;
    /// <summary>The right ear's walls are a little further away.</summary>
    const int Width = 23;

    readonly Side left = new(0), right = new(Width);

    /// <summary>Adds the echoes of what was sent in, left and right in turn, to the mix.</summary>
    public void Add(Span<float> sent, Span<float> mix)
    {
        for (int i = 0; i < mix.Length; i += 2)
        {
            float heard = (sent[i] + sent[i + 1]) * Gain;
            mix[i] += left.Next(heard);
            mix[i + 1] += right.Next(heard);
        }
    }

    sealed class Side(int further)
    {
        readonly float[][] walls = [.. new[] { 1116, 1277, 1422, 1557 }.Select(length => new float[length + further])];
        readonly float[][] corners = [.. new[] { 225, 556 }.Select(length => new float[length + further])];
        readonly float[] soft = new float[4];
        readonly int[] at = new int[6];

        public float Next(float heard)
        {
            float sum = 0;
            for (int i = 0; i < walls.Length; i++)
            {
                ref float place = ref walls[i][at[i]];
                sum += place;
                soft[i] += (place - soft[i]) * (1 - Damping);
                place = heard + soft[i] * Returned;
                at[i] = (at[i] + 1) % walls[i].Length;
            }
            for (int i = 0; i < corners.Length; i++)
            {
                ref int turn = ref at[walls.Length + i];
                ref float place = ref corners[i][turn];
                float passed = place - sum;
                place = sum + place * Diffusion;
                sum = passed;
                turn = (turn + 1) % corners[i].Length;
            }
            return sum;
        }
    }
}
