/*
 * Turns marked-up text into a flat list of text and picture pieces with positions, and gives the
 * height they take. Layout makes one instance for each call, and Read walks the text once,
 * gathering plain characters in a run and handing tags to Tag. Flush cuts the run into lines with
 * Fit and Broken, while AddImage places pictures. These steps share the pen position, line height,
 * colour and bold depth, so a run has to be flushed before a tag changes any of them.
 */
using System.Globalization;
using System.Text;

namespace ZyrMobile.Data;

/// <summary>
/// Lays out the markup of guide pages, notices and questions: colours, bold, breaks and pictures. Bad tags are left out;
/// whatever a text asks for, the work is bounded.
/// </summary>
public sealed class GuidePml
{
    public const int LineGap = 5, TextHeight = 14, MaxItems = 2048, MaxLength = 16_384, MaxColorDepth = 64;

    const int MaxPath = 260, MaxSide = 4096;

    readonly int width;
    readonly uint defaultColor;
    readonly Func<char, bool, float>? advance;
    readonly PmlImageSize? imageSize;
    readonly List<PmlItem> into;
    readonly Stack<uint> colors = new();
    readonly StringBuilder run = new(256);
    /// <summary>
    /// x and y are where the next piece goes, lineHeight is the tallest piece of the current line
    /// (0 after a break), and content is the lowest point reached so far, which only grows.
    /// </summary>
    int x, y, lineHeight, content, bold;
    uint color;

    GuidePml(int width, uint defaultColor, Func<char, bool, float>? advance, PmlImageSize? imageSize, List<PmlItem> into) =>
        (this.width, this.defaultColor, color, this.advance, this.imageSize, this.into) =
            (Math.Max(width, 1), defaultColor, defaultColor, advance, imageSize, into);

    /// <param name="advance">The width of a character, plain or bold.</param>
    /// <param name="imageSize">Left out, the text has no pictures.</param>
    /// <param name="into">Gets the pieces in place of what it holds.</param>
    /// <returns>The height of all of it.</returns>
    public static int Layout(string? sml, int width, uint defaultColor, Func<char, bool, float>? advance, PmlImageSize? imageSize, List<PmlItem> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        // Cleared before the check for empty text, so a caller that reuses its list doesn't keep
        // the pieces of an earlier page.
        into.Clear();
        if (string.IsNullOrEmpty(sml))
            return 0;
        var layout = new GuidePml(width, defaultColor, advance, imageSize, into);
        layout.Read(sml.AsSpan(0, Math.Min(sml.Length, MaxLength)));
        return layout.content;
    }

    /// <summary>A text without the quotes that tables put around it, in which doubled ones stand for one.</summary>
    public static string? Unquote(string? text) => text is ['"', .. var inner, '"'] ? inner.Replace("\"\"", "\"") : text;

    void Read(ReadOnlySpan<char> text)
    {
        for (var at = 0; at < text.Length && into.Count < MaxItems; at++)
        {
            var end = Markup.TagEnd(text[at..]);
            if (end > 0)
            {
                // The waiting characters still belong to the colour and boldness from before the
                // tag, so they are laid out first.
                Flush();
                Tag(text.Slice(at + 1, end - 1).Trim());
                // Moves to the closing bracket; the loop's own step then passes it.
                at += end;
            }
            else
                run.Append(char.IsControl(text[at]) ? ' ' : text[at]);
        }
        Flush();
    }

    void Tag(ReadOnlySpan<char> tag)
    {
        switch (Markup.NameOf(tag))
        {
            case "font":
                // A font whose colour is missing or unreadable is pushed too and keeps the current
                // colour, so that its closing tag doesn't take the colour of an outer one.
                if (colors.Count < MaxColorDepth)
                    colors.Push(color);
                color = Markup.Argb(Attribute(tag, "color")) ?? color;
                break;
            case "/font":
                color = colors.TryPop(out var outer) ? outer : defaultColor;
                break;
            case "strong":
                bold++;
                break;
            case "/strong":
                bold = Math.Max(0, bold - 1);
                break;
            case "br" or "br/":
                Break();
                content = Math.Max(content, y);
                break;
            case "img":
                AddImage(tag);
                break;
        }
    }

    /// <summary>
    /// After a line of text, y grows by 14 + 5 = 19; a break on an empty line adds only the gap of
    /// 5.
    /// </summary>
    void Break()
    {
        (x, y) = (0, y + lineHeight + LineGap);
        lineHeight = 0;
    }

    void Flush()
    {
        var text = run.ToString();
        run.Clear();
        for (var start = 0; start < text.Length && into.Count < MaxItems;)
        {
            var end = Fit(text, start, width - x, out var used);
            // Nothing fits when a word has to move down whole or a space stands at the edge; then
            // only the line breaks.
            if (end > start)
            {
                into.Add(new(PmlItemKind.Text, x, y, (int)MathF.Ceiling(used), TextHeight, text[start..end], color, bold > 0, null));
                lineHeight = Math.Max(lineHeight, TextHeight);
            }
            if (end == text.Length)
            {
                x += (int)MathF.Ceiling(used);
                content = Math.Max(content, y + lineHeight + LineGap);
                return;
            }
            // Break sets lineHeight to 0, so the ended line's height is kept for the sum below.
            var height = lineHeight;
            Break();
            content = Math.Max(content, y + height + LineGap);
            // Spaces at the wrap are dropped, so the next line starts with a word. This also moves
            // start on when Fit stopped at a space.
            for (start = end; start < text.Length && text[start] == ' ';)
                start++;
        }
    }

    /// <summary>The end of what fits into the rest of a line, best between words.</summary>
    int Fit(string text, int start, int room, out float used)
    {
        used = 0;
        var (space, beforeSpace) = (-1, 0f);
        for (var at = start; at < text.Length; at++)
        {
            var next = used + WidthOf(text[at]);
            if (next > room)
            {
                if (text[at] == ' ')
                    return at;
                // With 10 for each character and room for 40, "ab cd" overflows at d: the line
                // ends at the space, index 2, with a width of 20, and "cd" goes below.
                if (space > start)
                {
                    used = beforeSpace;
                    return space;
                }
                // A word that follows other pieces first gets a fresh line; it is cut only if it
                // overflows from the left edge as well.
                if (x == 0)
                    return Broken(text, start, at, ref used);
                used = 0;
                return start;
            }
            if (text[at] == ' ')
                (space, beforeSpace) = (at, used);
            used = next;
        }
        return text.Length;
    }

    /// <summary>A word that is longer than a whole line ends anywhere but inside of a letter.</summary>
    int Broken(string text, int start, int at, ref float used)
    {
        if (at > start + 1 && char.IsLowSurrogate(text[at]) && char.IsHighSurrogate(text[at - 1]))
            return at - 1;
        if (at > start)
            return at;
        // Even a character wider than the whole line is taken, because Flush would otherwise loop
        // without moving on.
        used = WidthOf(text[start]);
        return start + 1;
    }

    /// <summary>
    /// Without a callback, or when it gives a negative, infinite or NaN width, the character counts
    /// as 0 wide, so the sums stay finite.
    /// </summary>
    float WidthOf(char c) => advance?.Invoke(c, bold > 0) is >= 0 and < float.PositiveInfinity and var given ? given : 0;

    void AddImage(ReadOnlySpan<char> tag)
    {
        // A picture whose size can't be found is left out, even if the tag states a width and
        // height.
        if (SafeImagePath(Attribute(tag, "src", spaces: true)) is not { } path || !TrySize(path, out var imageWidth, out var imageHeight))
            return;
        imageWidth = Math.Clamp(Side(tag, "width") ?? imageWidth, 0, MaxSide);
        imageHeight = Math.Clamp(Side(tag, "height") ?? imageHeight, 0, MaxSide);
        into.Add(new(PmlItemKind.Image, x, y, imageWidth, imageHeight, null, uint.MaxValue, false, path));
        lineHeight = Math.Max(lineHeight, imageHeight);
        // Pictures don't wrap by themselves; text after one gets the room that is left, and goes
        // below if that is too little.
        x += imageWidth;
        content = Math.Max(content, y + lineHeight + LineGap);
    }

    bool TrySize(string path, out int width, out int height)
    {
        (width, height) = (0, 0);
        try
        {
            return imageSize != null && imageSize(path, out width, out height);
        }
        catch (Exception)
        {
            return false; // a picture that can't be read is none
        }
    }

    /// <summary>
    /// Takes plain digits above 0 only; "50%", "-5" or "0" give null, and the picture's own side is
    /// used.
    /// </summary>
    static int? Side(ReadOnlySpan<char> tag, string name) =>
        int.TryParse(Attribute(tag, name), NumberStyles.None, CultureInfo.InvariantCulture, out var side) && side > 0 ? side : null;

    /// <summary>Pages name pictures of the game only, never other files.</summary>
    static string? SafeImagePath(ReadOnlySpan<char> source)
    {
        if (source.Length is 0 or > MaxPath)
            return null;
        var path = source.Trim().ToString().Replace('/', '\\');
        // Repeated because one pass over three backslashes in a row still leaves two.
        while (path.Contains(@"\\"))
            path = path.Replace(@"\\", @"\");
        return path is "" or ['\\', ..] || path.Contains(':') || path.Contains("..") || path.Any(char.IsControl) || !path.EndsWith(".ddj", StringComparison.OrdinalIgnoreCase)
            ? null
            : path;
    }

    /// <param name="spaces">A value in double quotes may hold spaces.</param>
    static ReadOnlySpan<char> Attribute(ReadOnlySpan<char> tag, string name, bool spaces = false)
    {
        for (var at = 0; at + name.Length < tag.Length; at++)
        {
            // The name has to start the tag or follow white space, so "width" isn't found inside
            // "maxwidth".
            if (at > 0 && !char.IsWhiteSpace(tag[at - 1]) || !tag[at..].StartsWith(name, StringComparison.OrdinalIgnoreCase))
                continue;
            var rest = tag[(at + name.Length)..].TrimStart();
            if (rest is not ['=', ..])
                continue;
            rest = rest[1..].TrimStart();
            if (spaces && rest is ['"', ..])
                return rest[1..].IndexOf('"') is >= 0 and var quote ? rest.Slice(1, quote) : rest[1..];
            // Here quotes are only skipped, and the value ends at the next quote, white space or
            // bracket: color="red" gives red.
            var start = 0;
            while (start < rest.Length && (rest[start] is '"' or '\'' || char.IsWhiteSpace(rest[start])))
                start++;
            var end = start;
            while (end < rest.Length && rest[end] is not ('"' or '\'' or '>') && !char.IsWhiteSpace(rest[end]))
                end++;
            return rest[start..end];
        }
        return default;
    }
}
