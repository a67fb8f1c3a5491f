/*
 * Turns a quest text into lines, each with one colour and one weight, in a single pass from left
 * to right. Lines makes a Reader for one text; its Read hands letters and signs to Append and tags
 * to Tag, and Flush ends a line and adds it to the caller's list. Font and bold tags change a
 * state that outlasts the line, until another tag changes it. Plain goes the same way and keeps
 * only the words.
 */
using System.Text;

namespace ZyrMobile.Data;

/// <summary>
/// Reads the markup of quest texts: colours, breaks, bold and the signs that stand for others. What makes no sense is
/// shown as it is written, and tags that only a richer view knows are left out.
/// </summary>
public static class QuestMarkup
{
    public const int MaxLines = 512;

    const int MaxLength = 16_384, MaxLineLength = 2048, MaxColors = 64, MaxSign = 6;
    const uint White = uint.MaxValue;

    /// <summary>Adds the lines of a text to a list.</summary>
    /// <param name="defaultColor">0xAARRGGBB.</param>
    public static void Lines(string? text, uint defaultColor, List<QuestTextLine> into, int maxLines)
    {
        ArgumentNullException.ThrowIfNull(into);
        // The list keeps what it holds, and maxLines counts only the new lines; 0 or less still
        // lets one through. Text beyond MaxLength isn't read.
        if (!string.IsNullOrEmpty(text))
            new Reader(defaultColor, into, Math.Clamp(maxLines, 1, MaxLines)).Read(text.AsSpan(0, Math.Min(text.Length, MaxLength)));
    }

    public static string Plain(string? text)
    {
        var lines = new List<QuestTextLine>();
        Lines(text, White, lines, MaxLines);
        return string.Join('\n', lines.Select(static line => line.Text));
    }

    sealed class Reader(uint defaultColor, List<QuestTextLine> into, int maxLines)
    {
        readonly int first = into.Count;
        readonly StringBuilder line = new(128);
        readonly Stack<uint> colors = new();
        uint color, lineColor;
        int bold;
        bool hasText, lineBold;

        bool IsFull => into.Count - first >= maxLines;

        public void Read(ReadOnlySpan<char> text)
        {
            color = defaultColor;
            for (var at = 0; at < text.Length && !IsFull; at++)
            {
                var rest = text[at..];
                switch (rest[0])
                {
                    case '\n':
                        Flush();
                        break;
                    case '\r':
                        break;
                    // For an ampersand, "lt" and a semicolon, end is 3: SignOf gets "lt", at moves
                    // to the semicolon and the loop steps past it. An unknown name, or one in
                    // capitals, falls to the default case, so the ampersand is shown as written.
                    case '&' when rest[..Math.Min(rest.Length, MaxSign + 1)].IndexOf(';') is > 0 and var end && SignOf(rest[1..end]) is { } sign:
                        Append(sign);
                        at += end;
                        break;
                    case '<' when Markup.TagEnd(rest) is > 0 and var end:
                        Tag(rest[1..end].Trim());
                        at += end;
                        break;
                    default:
                        Append(rest[0]);
                        break;
                }
            }
            if (line.Length > 0 || hasText)
                Flush();
            // Empty lines at the end are taken away again, but not those that the list held
            // before.
            while (into.Count > first && into[^1].Text == "")
                into.RemoveAt(into.Count - 1);
        }

        static char? SignOf(ReadOnlySpan<char> name) => name switch
        {
            "lt" => '<', "gt" => '>', "amp" => '&', "quot" => '"', "nbsp" => ' ', _ => null,
        };

        void Tag(ReadOnlySpan<char> tag)
        {
            switch (Markup.NameOf(tag))
            {
                case "font":
                    // A font tag without a colour puts the present one on the stack too, so that
                    // its closing tag doesn't take the colour of an outer tag.
                    if (colors.Count < MaxColors)
                        colors.Push(color);
                    color = ColorOf(tag) ?? color;
                    break;
                case "/font":
                    color = colors.TryPop(out var outer) ? outer : defaultColor;
                    break;
                case "br" or "br/" or "/sml2":
                    Flush();
                    break;
                case "b" or "strong":
                    // A count and not a switch: after two opening tags, one closing tag leaves the
                    // text bold.
                    bold++;
                    break;
                case "/b" or "/strong":
                    bold = Math.Max(0, bold - 1);
                    break;
            }
        }

        /// <summary>The four numbers of "color=255,255,0,0": alpha, red, green and blue.</summary>
        static uint? ColorOf(ReadOnlySpan<char> tag)
        {
            var word = tag.IndexOf("color", StringComparison.OrdinalIgnoreCase);
            var equals = word < 0 ? -1 : tag[word..].IndexOf('=');
            return equals < 0 ? null : Markup.Argb(tag[(word + equals + 1)..].ToString().Replace("\"", "").Replace("'", ""));
        }

        void Append(char c)
        {
            // The rest of an overlong line is dropped until the next break.
            if (line.Length == MaxLineLength)
                return;
            c = char.IsControl(c) ? ' ' : c;
            line.Append(c);
            // A line looks as its first letter does.
            if (!hasText && !char.IsWhiteSpace(c))
                (hasText, lineColor, lineBold) = (true, color, bold > 0);
        }

        void Flush()
        {
            // A line without visible letters gets the default colour and is not bold, whatever
            // lineBold still holds from the line before. Spaces at the start of a line stay.
            if (!IsFull)
                into.Add(new(line.ToString().TrimEnd(), hasText ? lineColor : defaultColor, hasText && lineBold));
            line.Clear();
            hasText = false;
        }
    }
}
