using System.Buffers;

namespace Vornhald.Game;

// What players may call themselves.
public static partial class GameUtility
{
    const int LongestName = 7;

    /// <summary>Blanks and punctuation, of keyboards here and in China.</summary>
    static readonly SearchValues<char> special =
        SearchValues.Create(""" !"#$%&'()*+,-./:;<=>?@[]^_`{}~×―＠＃…￥—《》！？：•·、。，；（）‘’“”""");

    public static bool CheckNameLengthValid(string name) => name.Length <= LongestName;
    public static bool IsSpecialChar(string name) => name.AsSpan().ContainsAny(special);
}
