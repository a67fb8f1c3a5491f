using System.Collections.Frozen;

namespace ZyrMobile.IO;

/// <summary>Tells whether a word is one well-formed Vietnamese syllable.</summary>
public static class VietnameseSyllable
{
    const int MaxLength = 7;
    const int Tones = 6;

    // Each vowel without a tone, then with grave, hook above, tilde, acute and dot below.
    const string Vowels = "aàảãáạăằẳẵắặâầẩẫấậeèẻẽéẹêềểễếệiìỉĩíịoòỏõóọôồổỗốộơờởỡớợuùủũúụưừửữứựyỳỷỹýỵ";
    const string PlainVowels = "aăâeêioôơuưy";

    // The longer before the shorter that they begin with.
    static readonly string[] Initials =
    [
        "ngh", "ng", "nh", "ch", "gh", "gi", "kh", "ph", "qu", "th", "tr",
        "b", "c", "d", "đ", "g", "h", "k", "l", "m", "n", "p", "r", "s", "t", "v", "x",
    ];
    static readonly FrozenSet<string>.AlternateLookup<ReadOnlySpan<char>> Nuclei = Set(
        "a ă â e ê i o ô ơ u ư y ai ao au ay âu ây eo êu ia iê iu oa oă oe oi ôi ơi oo ua uâ uê ui uô uơ uy " +
        "ưa ưi ươ ưu yê iêu oai oay oeo uây uôi ươi ươu uya uyê yêu uyu");
    static readonly FrozenSet<string>.AlternateLookup<ReadOnlySpan<char>> Finals = Set("ch c m n ng nh p t");

    public static bool IsSyllable(ReadOnlySpan<char> word)
    {
        if (word.IsEmpty || word.Length > MaxLength)
            return false;

        Span<char> plain = stackalloc char[word.Length];
        var toned = 0;
        for (var i = 0; i < word.Length; i++)
        {
            var letter = char.ToLowerInvariant(word[i]);
            var vowel = Vowels.IndexOf(letter);
            if (vowel < 0 && letter is not ('đ' or >= 'a' and <= 'z' and not ('f' or 'j' or 'w' or 'z')))
                return false;
            plain[i] = vowel < 0 ? letter : Vowels[vowel - vowel % Tones];
            if (vowel >= 0 && vowel % Tones != 0 && ++toned > 1)
                return false;
        }

        foreach (var initial in Initials)
            if (plain.StartsWith(initial))
                return IsRhyme(plain[initial.Length..]) || initial == "gi" && IsRhyme(plain[1..]); // "gì": the i is the vowel
        return IsRhyme(plain);
    }

    static bool IsRhyme(ReadOnlySpan<char> rest)
    {
        var end = rest.IndexOfAnyExcept(PlainVowels);
        if (end < 0)
            end = rest.Length;
        return Nuclei.Contains(rest[..end]) && (end == rest.Length || Finals.Contains(rest[end..]));
    }

    static FrozenSet<string>.AlternateLookup<ReadOnlySpan<char>> Set(string words) =>
        words.Split(' ').ToFrozenSet().GetAlternateLookup<ReadOnlySpan<char>>();
}
