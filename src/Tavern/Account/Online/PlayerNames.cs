using System.Buffers;
using System.Globalization;

namespace Vornhald.PlayerData;

/// <summary>What players may call themselves.</summary>
public static class PlayerNames
{
    const int LongestName = 7;

    /// <summary>Blanks and punctuation, of keyboards here and in China.</summary>
    static readonly SearchValues<char> special =
        SearchValues.Create(""" !"#$%&'()*+,-./:;<=>?@[]^_`{}~×―＠＃…￥—《》！？：•·、。，；（）‘’“”""");

    public static bool CheckNameLengthValid(string name) => name.Length <= LongestName;
    public static bool IsSpecialChar(string name) => name.AsSpan().ContainsAny(special) || name.Any(IsUnseen);

    /// <summary>Blanks of any width, and signs without a picture, which come along with pasted texts.</summary>
    static bool IsUnseen(char sign) =>
        char.IsWhiteSpace(sign) || char.GetUnicodeCategory(sign) is UnicodeCategory.Control or UnicodeCategory.Format;
}
