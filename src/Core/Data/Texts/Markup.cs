using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>What the markups of the game's texts have in common: tags in angle brackets, and colours as four numbers.</summary>
static class Markup
{
    /// <summary>A tag that is longer is none.</summary>
    public const int MaxTag = 256;

    /// <summary>Where the tag at the start of a text ends; below 1 when there is none.</summary>
    public static int TagEnd(ReadOnlySpan<char> text) => text is ['<', ..] ? text[..Math.Min(text.Length, MaxTag + 1)].IndexOf('>') : -1;

    /// <summary>A tag's first word in lower case.</summary>
    public static string NameOf(ReadOnlySpan<char> tag)
    {
        var end = 0;
        while (end < tag.Length && !char.IsWhiteSpace(tag[end]))
            end++;
        return tag[..end].ToString().ToLowerInvariant();
    }

    /// <summary>Alpha, red, green and blue between commas as 0xAARRGGBB; null for anything else.</summary>
    public static uint? Argb(ReadOnlySpan<char> value)
    {
        var (argb, count) = (0u, 0);
        foreach (var part in value.Split(','))
        {
            if (++count > 4 || !byte.TryParse(value[part].Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var number))
                return null;
            argb = argb << 8 | number;
        }
        return count == 4 ? argb : null;
    }
}
