using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine.Data;

/// <summary>
/// Hebrew and Arabic are read from right to left, but not the numbers and Latin words among them. No text of the game is
/// written so, but names are, and letters from elsewhere.
/// </summary>
static partial class TextOrder
{
    /// <summary>Around what has an order of its own within a text. Fonts draw nothing for them.</summary>
    const char Apart = '\u2068', Rejoined = '\u2069';
    /// <summary>No sensible text has so many parts within each other.</summary>
    const int Highest = 20;

    /// <summary>Sets apart what is put into a text of the game, so that neither turns the other round.</summary>
    public static string SetApart(string inserted) => HasTurned(inserted) ? Apart + inserted + Rejoined : inserted;

    /// <summary>
    /// One for each character: even levels are read from left to right, odd ones from right to left, and higher ones stand
    /// within lower ones. Null when all is read from left to right.
    /// </summary>
    public static int[]? Levels(string text)
    {
        if (!HasTurned(text))
            return null;
        int[] levels = new int[text.Length];
        for (int start = 0, end; start < text.Length; start = end + 1)
        {
            end = text.IndexOf('\n', start);
            end = end < 0 ? text.Length : end;
            Find(text.AsSpan(start, end - start), levels.AsSpan(start, end - start), -1);
        }
        return levels;
    }

    static bool HasTurned(ReadOnlySpan<char> text) =>
        text.ContainsAnyInRange('\u0590', '\u08FF') || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    static void Find(ReadOnlySpan<char> text, Span<int> levels, int around)
    {
        char[] kinds = new char[text.Length];
        var parts = new List<Range>();
        for (int i = 0, depth = 0, start = 0; i < text.Length; i++)
        {
            if (text[i] == Rejoined && depth > 0 && --depth == 0)
                parts.Add(start..i);
            kinds[i] = depth > 0 ? ' ' : i > 0 && char.GetUnicodeCategory(text[i]) == UnicodeCategory.NonSpacingMark ? kinds[i - 1] : Kind(text[i]);
            if (text[i] == Apart && depth++ == 0)
                start = i + 1;
        }
        // The first letter tells how the whole is read. It also stands for what comes before and after it.
        char first = Array.Find(kinds, static kind => kind is 'L' or 'R') is not '\0' and var letter ? letter : 'L';
        int level = first == 'L' ? (around + 2) & ~1 : (around + 1) | 1;
        string known = first + new string(kinds) + first;
        known = Number().Replace(known, static match => new string('0', match.Length));
        known = NumberInWords().Replace(known, static match => new string('L', match.Length));
        known = Between().Replace(known, static match => new string(match.Groups[1].Value == "L" ? 'L' : 'R', match.Length));
        for (int i = 0; i < levels.Length; i++)
        {
            levels[i] = known[i + 1] switch
            {
                'L' => (level + 1) & ~1,
                'R' => level | 1,
                '0' => (level + 2) & ~1,
                _ => level,
            };
        }
        foreach (Range part in level < Highest ? parts : [])
            Find(text[part], levels[part], level);
    }

    /// <summary>L and R are letters, 0 digits, and the others belong to a number if they stand between its digits or beside them.</summary>
    static char Kind(char sign) => sign switch
    {
        '.' or ',' or ':' or '/' => ',',
        '%' or '+' or '-' or '$' or '€' or '₪' => '%',
        _ when char.IsDigit(sign) => '0',
        _ when !char.IsLetter(sign) => ' ',
        _ => HasTurned([sign]) ? 'R' : 'L',
    };

    [GeneratedRegex("(?<=0),(?=0)|%+(?=0)|(?<=0)%+")]
    private static partial Regex Number();
    [GeneratedRegex("(?<=L[^R]*)0+")]
    private static partial Regex NumberInWords();
    [GeneratedRegex("(?<=(L))[ ,%]+(?=L)|(?<=[R0])[ ,%]+(?=[R0])")]
    private static partial Regex Between();
}
