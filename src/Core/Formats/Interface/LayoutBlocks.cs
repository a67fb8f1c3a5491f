namespace ZyrMobile.Formats;

/// <summary>
/// Reads layouts written in blocks: a "Section = name" line, and in its braces a "name : class" line for
/// each control, whose own braces hold "key = value" lines.
/// </summary>
static class LayoutBlocks
{
    public static void Read(ActiveLines lines, InterfaceLayout layout)
    {
        var pool = new StringPool();
        IfSection? section = null;
        IfControl? control = null;
        var depth = 0;
        foreach (var line in lines)
            switch (line)
            {
                case []:
                    break;
                case "{":
                    depth++;
                    break;
                case "}":
                    depth = Math.Max(0, depth - 1);
                    if (depth <= 1)
                        control = null;
                    if (depth == 0)
                        section = null;
                    break;
                default:
                    if (depth == 0 && line.StartsWith("Section", StringComparison.OrdinalIgnoreCase))
                        section = Section(line, layout, pool);
                    else if (depth == 1 && section != null && line.IndexOf(':') is > 0 and var colon)
                    {
                        control = new(pool.Of(line[..colon].Trim()), pool.Of(line[(colon + 1)..].Trim()));
                        layout.Add(section, control);
                    }
                    else if (depth == 2 && control != null && line.IndexOf('=') is > 0 and var equals)
                        control.Set(pool.Of(line[..equals].Trim()), pool.Unescaped(Value(line[(equals + 1)..])));
                    break;
            }
    }

    static IfSection Section(ReadOnlySpan<char> line, InterfaceLayout layout, StringPool pool)
    {
        var equals = line.IndexOf('=');
        var head = equals < 0 ? [] : line[(equals + 1)..].Trim();
        var comma = head.IndexOf(',');
        return comma < 0
            ? layout.AddSection(pool.Of(head))
            : layout.AddSection(pool.Of(head[..comma].Trim()), pool.Of(head[(comma + 1)..]));
    }

    /// <summary>What stands between the outer quotes, or all when there is no pair of them.</summary>
    static ReadOnlySpan<char> Value(ReadOnlySpan<char> text)
    {
        int first = text.IndexOf('"'), last = text.LastIndexOf('"');
        return last > first ? text[(first + 1)..last] : text;
    }
}
