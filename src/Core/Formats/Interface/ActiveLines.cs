/*
 * Yields a text's lines one at a time without copying them. MoveNext cuts off the next line and
 * passes it to IsCondition, which keeps the stack of open conditions and the flag that decides
 * whether ordinary lines are returned.
 */
namespace ZyrMobile.Formats;

/// <summary>
/// Walks the trimmed lines of an interface file and leaves out those that its "#ifdef" and "#ifndef"
/// conditions switch off, and the conditions themselves.
/// </summary>
ref struct ActiveLines(ReadOnlySpan<char> text, IReadOnlySet<string>? defines)
{
    readonly IReadOnlySet<string>? defines = defines;

    ReadOnlySpan<char> rest = text;
    bool ended;
    bool active = true;
    Stack<(bool Holds, bool Outer)>? open;

    public ReadOnlySpan<char> Current { get; private set; }

    public readonly ActiveLines GetEnumerator() => this;

    public bool MoveNext()
    {
        while (!ended)
        {
            var end = rest.IndexOf('\n');
            // The last line needs no line break; an empty text yields one empty line.
            ended = end < 0;
            Current = (ended ? rest : rest[..end]).Trim();
            rest = rest[(end + 1)..];
            // The condition is tested first even in a switched-off part, or nested conditions
            // would lose their matching ends.
            if (!IsCondition(Current) && active)
                return true;
        }
        return false;
    }

    bool IsCondition(ReadOnlySpan<char> line)
    {
        const StringComparison AnyCase = StringComparison.OrdinalIgnoreCase;
        if (line is not ['#', ..])
            return false;

        if (line.StartsWith("#ifdef", AnyCase))
            Open(IsDefined(line[6..]));
        else if (line.StartsWith("#ifndef", AnyCase))
            Open(!IsDefined(line[7..]));
        else if (line.StartsWith("#else", AnyCase))
        {
            if (open is { Count: > 0 })
            {
                var (holds, outer) = open.Pop();
                // The state outside is restored first, so that the opposite branch is not held off
                // by the first.
                active = outer;
                Open(!holds);
            }
        }
        else if (line.StartsWith("#endif", AnyCase))
        {
            if (open is { Count: > 0 })
                active = open.Pop().Outer;
        }
        else
            return false;
        return true;
    }

    void Open(bool holds)
    {
        (open ??= []).Push((holds, active));
        // A condition inside a switched-off part can't switch it on again.
        active &= holds;
    }

    readonly bool IsDefined(ReadOnlySpan<char> name)
    {
        name = name.Trim();
        // The name ends at a blank or slash: "A//x" looks up A.
        var end = 0;
        while (end < name.Length && name[end] != '/' && !char.IsWhiteSpace(name[end]))
            end++;
        return end > 0 && defines != null && defines.Contains(name[..end].ToString());
    }
}
