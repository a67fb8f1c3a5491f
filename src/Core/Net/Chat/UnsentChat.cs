namespace ZyrMobile.Net;

/// <summary>
/// What the player typed and nobody heard: the server refused it, the line was cut or something else took its place in the
/// input. It comes back there as soon as that is free. Longer-lived than a world.
/// </summary>
public sealed class UnsentChat
{
    const int Most = 8;

    readonly List<string> lines = [];
    string? owner;

    public int Count => lines.Count;

    /// <summary>Says who plays now: nobody gets what another character said.</summary>
    public void BelongsTo(string? name)
    {
        if (owner != name)
            lines.Clear();
        owner = name;
    }

    public void Keep(string? line)
    {
        if (string.IsNullOrWhiteSpace(line) || lines.Contains(line))
            return;
        if (lines.Count == Most)
            lines.RemoveAt(0);
        lines.Add(line);
    }

    /// <summary>The oldest; null when nothing is left.</summary>
    public string? Take()
    {
        if (lines.Count == 0)
            return null;
        var line = lines[0];
        lines.RemoveAt(0);
        return line;
    }
}
