namespace Ecs;

/// <summary>A set of small numbers.</summary>
struct Bits()
{
    ulong[] words = [];

    public bool this[int number]
    {
        readonly get => number / 64 < words.Length && (words[number / 64] & 1UL << number) != 0;
        set
        {
            if (this[number] == value)
                return;
            if (number / 64 >= words.Length)
                Array.Resize(ref words, Math.Max(number / 64 + 1, words.Length * 2));
            words[number / 64] ^= 1UL << number;
        }
    }

    public readonly bool Overlaps(in Bits other)
    {
        for (int i = Math.Min(words.Length, other.words.Length) - 1; i >= 0; i--)
        {
            if ((words[i] & other.words[i]) != 0)
                return true;
        }
        return false;
    }
}
