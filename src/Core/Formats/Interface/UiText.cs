using System.Globalization;
using System.Text;

namespace ZyrMobile.Formats;

/// <summary>The interface's rules for text: what may be typed, messages, and lines wrapped into rows.</summary>
public static partial class UiText
{
    /// <summary>The most characters that typed input may keep.</summary>
    public const int MaxInputLength = 512;

    /// <summary>The most characters that a plain message may keep.</summary>
    public const int MaxMessageLength = 4096;

    /// <summary>Whether a character may be typed.</summary>
    public static bool Accepts(char c, bool numeric) => numeric ? char.IsAsciiDigit(c) : char.GetUnicodeCategory(c) is not
        (UnicodeCategory.Control or UnicodeCategory.Surrogate or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator
        or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned);

    /// <param name="lines">Line breaks may stay, and the text may be as long as a message.</param>
    public static string CleanInput(string? s, int limit, bool numeric, bool lines = false)
    {
        if (string.IsNullOrEmpty(s))
            return "";
        limit = Math.Clamp(limit, 0, lines ? MaxMessageLength : MaxInputLength);
        var kept = 0;
        while (kept < s.Length && kept < limit && Stays(s[kept]))
            kept++;
        if (kept == s.Length)
            return s;

        var clean = new StringBuilder(s, 0, kept, Math.Min(limit, s.Length) + 1);
        for (var i = kept; i < s.Length && clean.Length < limit; i++)
            if (Stays(s[i]))
                clean.Append(s[i]);
        return clean.ToString();

        bool Stays(char c) => Accepts(c, numeric) || lines && c == '\n';
    }

    /// <summary>
    /// Breaks a table's text where it says "\n". Any other backslash vanishes, and with it a real line
    /// break right after it, so that long texts can go on in the next line.
    /// </summary>
    public static string TextListBreaks(string? s)
    {
        if (string.IsNullOrEmpty(s))
            return "";
        if (s.AsSpan().IndexOfAny('\\', '\r') < 0)
            return s;
        var text = new StringBuilder(s.Length);
        for (var i = 0; i < s.Length; i++)
            switch (s[i])
            {
                case '\r':
                    break;
                case '\\':
                    var next = i + 1 < s.Length ? s[i + 1] : '\0';
                    if (next == 'n')
                        text.Append('\n');
                    if (next is 'n' or '\n')
                        i++;
                    break;
                default:
                    text.Append(s[i]);
                    break;
            }
        return text.ToString();
    }

    /// <summary>The lines of a table's text, without the empty ones.</summary>
    public static string[] TextListRows(string? text) => TextListBreaks(text).Split('\n', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>A message without characters that can't be shown; tabs become blanks.</summary>
    public static string PlainMessage(string? s, int maxChars)
    {
        if (string.IsNullOrEmpty(s))
            return "";
        var limit = Math.Clamp(maxChars, 0, MaxMessageLength);
        if (s.Length <= limit && s.AsSpan().IndexOfAnyExceptInRange(' ', '~') < 0)
            return s;
        var text = new StringBuilder(Math.Min(limit, s.Length));
        for (var i = 0; i < s.Length && text.Length < limit; i++)
        {
            var c = s[i];
            if (c == '\t')
                text.Append(' ');
            else if (c == '\n')
                text.Append('\n');
            else if (c == '\r')
            {
                text.Append('\n');
                if (i + 1 < s.Length && s[i + 1] == '\n')
                    i++;
            }
            else if (char.IsHighSurrogate(c) && i + 1 < s.Length && char.IsLowSurrogate(s[i + 1]))
            {
                if (text.Length + 2 <= limit)
                    text.Append(s, i, 2);
                i++;
            }
            // What is a soft hyphen elsewhere is the letter ư in the game's Vietnamese texts.
            else if (c == '\u00AD' || char.GetUnicodeCategory(c) is not (UnicodeCategory.Control or UnicodeCategory.Surrogate
                or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.Format))
                text.Append(c);
        }
        return text.ToString();
    }

    /// <summary>
    /// Cuts a line into rows, at blanks where it can, and appends them to <paramref name="rows"/>. A row
    /// holds at least one character, however narrow it is.
    /// </summary>
    /// <param name="indent">By how much every row but the first is narrower.</param>
    /// <param name="advance">The width of a character.</param>
    /// <returns>How many rows were appended.</returns>
    public static int Wrap(string? line, float maxWidth, float indent, Func<char, float>? advance, List<TextSpan> rows, int maxRows)
    {
        ArgumentNullException.ThrowIfNull(rows);
        if (maxRows <= 0)
            return 0;
        if (string.IsNullOrEmpty(line) || advance == null)
        {
            rows.Add(new(0, line?.Length ?? 0));
            return 1;
        }

        var width = float.IsNaN(maxWidth) ? 0 : maxWidth;
        var made = 0;
        for (var start = 0; made < maxRows && start < line.Length; made++)
        {
            if (made == 1)
                width -= indent > 0 ? indent : 0;
            if (made > 0)
                while (line[start] == ' ')
                    if (++start == line.Length)
                        return made;

            var end = RowEnd(line, start, width, advance);
            var length = line.AsSpan(start, end - start).TrimEnd(' ').Length;
            rows.Add(new(start, length == 0 ? end - start : length));
            start = end;
        }
        return made;
    }

    static int RowEnd(string line, int start, float width, Func<char, float> advance)
    {
        var sum = 0f;
        var blank = start;
        for (var i = start; i < line.Length; i++)
        {
            var each = advance(line[i]);
            sum += each > 0 && float.IsFinite(each) ? each : 0;
            if (sum > width && i > start)
            {
                var end = blank > start && line[i] != ' ' ? blank : i;
                return end > start + 1 && char.IsHighSurrogate(line[end - 1]) ? end - 1 : end;
            }
            if (line[i] == ' ')
                blank = i;
        }
        return line.Length;
    }
}
