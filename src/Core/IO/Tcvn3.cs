using System.Buffers;
using System.Collections.Frozen;

namespace ZyrMobile.IO;

/// <summary>
/// Vietnamese letters as single codes (TCVN 5712:1993), which look like accented Western letters when read as
/// Latin-1. Desktop players type them and the Vietnamese font draws them; every other font wants Unicode.
/// All conversions keep the number of characters and return the same object when nothing changes.
/// </summary>
public static class Tcvn3
{
    const string Codes =
        "\u00A1\u00A2\u00A3\u00A4\u00A5\u00A6\u00A7\u00A8\u00A9\u00AA\u00AB\u00AC\u00AD\u00AE" +
        "\u00B5\u00B6\u00B7\u00B8\u00B9\u00BB\u00BC\u00BD\u00BE\u00C6\u00C7\u00C8\u00C9\u00CA\u00CB" +
        "\u00CC\u00CE\u00CF\u00D0\u00D1\u00D2\u00D3\u00D4\u00D5\u00D6\u00D7\u00D8\u00DC\u00DD\u00DE" +
        "\u00DF\u00E1\u00E2\u00E3\u00E4\u00E5\u00E6\u00E7\u00E8\u00E9\u00EA\u00EB\u00EC\u00ED\u00EE" +
        "\u00EF\u00F1\u00F2\u00F3\u00F4\u00F5\u00F6\u00F7\u00F8\u00F9\u00FA\u00FB\u00FC\u00FD\u00FE";
    const string Letters =
        "ĂÂÊÔƠƯĐăâêôơưđ" +
        "àảãáạằẳẵắặầẩẫấậ" +
        "èẻẽéẹềểễếệìỉĩíị" +
        "òỏõóọồổỗốộờởỡớợ" +
        "ùủũúụừửữứựỳỷỹýỵ";
    const string WesternLetters = "àáâãèéêìíòóôõùúýÀÁÂÃÈÉÊÌÍÒÓÔÕÙÚÝ";
    const string FontKeeps = "ÀÁÂÃÍÙÚ"; // capitals that the Vietnamese font draws under their own numbers

    static readonly char[] LetterOfCode = MakeLetterTable();
    static readonly FrozenDictionary<char, char> CodeOfLetter = Letters.Zip(Codes).ToFrozenDictionary(pair => pair.First, pair => pair.Second);

    // Western letters are codes too and prove nothing; these prove which of the two forms a text has.
    static readonly SearchValues<char> Western = SearchValues.Create(WesternLetters);
    static readonly SearchValues<char> OnlyCodes = SearchValues.Create([.. Codes.Except(WesternLetters)]);
    static readonly SearchValues<char> OnlyUnicode = SearchValues.Create(
        ['Ă', 'ă', 'Đ', 'đ', 'Ĩ', 'ĩ', 'Ũ', 'ũ', 'Ơ', 'ơ', 'Ư', 'ư', .. Enumerable.Range(0x1EA0, 0x1EF9 - 0x1EA0 + 1).Select(c => (char)c)]);

    /// <summary>What a player typed, as codes that travel as single bytes; toned capitals become small letters.</summary>
    public static string FromUnicode(string? text) => Convert(text, static c => CodeOf(c, singleBytes: true));

    /// <summary>The same for the screen, where letters without a code may stay.</summary>
    public static string FromUnicodeForScreen(string? text) => Convert(text, static c => CodeOf(c, singleBytes: false));

    public static string ToUnicode(string? text) => Convert(text, LetterOf);

    /// <summary>Received text for the Vietnamese font: Unicode letters become codes.</summary>
    public static string ForScreen(string? text)
    {
        if (text is null || !text.AsSpan().ContainsAny(OnlyUnicode))
            return text ?? "";
        var codes = FromUnicodeForScreen(text);
        if (!text.AsSpan().ContainsAny(OnlyCodes))
            return codes;

        // A line of both forms: only pieces that are surely Unicode change.
        var shown = text.ToCharArray();
        for (int start = 0, end; start < text.Length; start = end + 1)
        {
            for (end = start; end < text.Length && !char.IsWhiteSpace(text[end]);)
                end++;
            var piece = text.AsSpan(start, end - start);
            if (piece.ContainsAny(OnlyUnicode) && !piece.ContainsAny(OnlyCodes))
                codes.AsSpan(start, piece.Length).CopyTo(shown.AsSpan(start));
        }
        return new(shown);
    }

    /// <summary>Received text for every other font: words that are surely Vietnamese in codes become Unicode.</summary>
    public static string ForPlainScreen(string? text)
    {
        if (text is null || !text.AsSpan().ContainsAny(OnlyCodes))
            return text ?? "";

        // One short word may be a Western one by chance; a longer one, or two, show that the text is Vietnamese.
        var letters = ToUnicode(text);
        var (found, longest) = (0, 0);
        for (var start = 0; NextWord(text, ref start, out var end); start = end)
            if (end - start >= 2 && text.AsSpan(start..end).ContainsAny(OnlyCodes) && VietnameseSyllable.IsSyllable(letters.AsSpan(start..end)))
                (found, longest) = (found + 1, Math.Max(longest, end - start));
        if (found < 2 && longest <= 2)
            return text;

        var mixed = text.AsSpan().ContainsAny(OnlyUnicode);
        var shown = text.ToCharArray();
        for (var start = 0; NextWord(text, ref start, out var end); start = end)
        {
            var word = text.AsSpan(start..end);
            var hasOnlyCode = word.ContainsAny(OnlyCodes);
            var converts = mixed ? hasOnlyCode && word.Length >= 2 : hasOnlyCode || word.ContainsAny(Western);
            if (converts && VietnameseSyllable.IsSyllable(letters.AsSpan(start..end)))
                letters.AsSpan(start..end).CopyTo(shown.AsSpan(start));
        }
        return new(shown);
    }

    /// <summary>The Unicode letter of a code; any other character stays.</summary>
    public static char LetterOf(char c) => c < LetterOfCode.Length && LetterOfCode[c] is var letter and not '\0' ? letter : c;

    static char CodeOf(char c, bool singleBytes)
    {
        if (c <= '\u00BF')
            return c;
        if (CodeOfLetter.TryGetValue(c, out var code))
            return code;
        var hasSmallForm = c < '\u00DE' ? Western.Contains(c) && !FontKeeps.Contains(c) : singleBytes && c is 'Ĩ' or 'Ũ' or >= '\u1EA0' and <= '\u1EF9';
        return hasSmallForm && CodeOfLetter.TryGetValue(char.ToLowerInvariant(c), out code) ? code : c;
    }

    static string Convert(string? text, Func<char, char> map)
    {
        if (text is null)
            return "";
        for (var i = 0; i < text.Length; i++)
            if (map(text[i]) != text[i])
                return string.Create(text.Length, (text, map), static (result, from) =>
                {
                    for (var j = 0; j < result.Length; j++)
                        result[j] = from.map(from.text[j]);
                });
        return text;
    }

    static bool NextWord(string text, ref int start, out int end)
    {
        while (start < text.Length && !IsWordChar(text[start]))
            start++;
        for (end = start; end < text.Length && IsWordChar(text[end]);)
            end++;
        return end > start;
    }

    static bool IsWordChar(char c) => char.IsLetter(c) || LetterOf(c) != c;

    static char[] MakeLetterTable()
    {
        var table = new char[256];
        foreach (var (code, letter) in Codes.Zip(Letters))
            table[code] = letter;
        return table;
    }
}
