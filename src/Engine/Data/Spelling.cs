namespace Engine.Data;

/// <summary>What somebody may have meant who wrote a name that doesn't exist.</summary>
public static class Spelling
{
    const int Few = 24;

    /// <summary>A sentence to add to a mistake: the nearest names, or all of them when there are few.</summary>
    public static string Hint(string name, IEnumerable<string> known)
    {
        string[] names = [.. known];
        int most = Math.Clamp(name.Length / 5, Math.Min(2, name.Length / 3), 4);
        string[] near = [.. names.Select(other => (Name: other, Distance: Math.Abs(other.Length - name.Length) > most ? int.MaxValue : Distance(name, other)))
            .Where(other => other.Distance <= most || Holds(other.Name, name) || Holds(name, other.Name))
            .OrderBy(static other => other.Distance).Take(3).Select(static other => other.Name)];
        return near.Length > 0 ? $" Is it {string.Join(" or ", near)}?"
            : names.Length is > 0 and <= Few ? $" There are {string.Join(", ", names)}." : "";
    }

    static bool Holds(string whole, string part) => part.Length > 5 && whole.Contains(part, StringComparison.OrdinalIgnoreCase);

    /// <summary>How many letters have to be added, left out, changed or swapped. Capitals don't count.</summary>
    static int Distance(string from, string to)
    {
        var steps = new int[from.Length + 1, to.Length + 1];
        for (int i = 0; i <= from.Length; i++)
        {
            for (int j = 0; j <= to.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    steps[i, j] = i + j;
                    continue;
                }
                int change = steps[i - 1, j - 1] + (IsSame(i, j) ? 0 : 1);
                steps[i, j] = Math.Min(change, Math.Min(steps[i - 1, j], steps[i, j - 1]) + 1);
                if (i > 1 && j > 1 && IsSame(i, j - 1) && IsSame(i - 1, j))
                    steps[i, j] = Math.Min(steps[i, j], steps[i - 2, j - 2] + 1);
            }
        }
        return steps[from.Length, to.Length];

        bool IsSame(int i, int j) => char.ToLowerInvariant(from[i - 1]) == char.ToLowerInvariant(to[j - 1]);
    }
}
