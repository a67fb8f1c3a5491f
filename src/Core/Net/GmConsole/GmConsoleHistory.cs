namespace ZyrMobile.Net;

/// <summary>What was typed before. Past either end stands an empty line.</summary>
public sealed class GmConsoleHistory
{
    public const int MaxLines = 200;

    readonly List<string> lines = [];

    public int Count => lines.Count;

    /// <summary>The line that was asked for last; −1 and <see cref="Count"/> are the empty ones.</summary>
    public int Index { get; private set; }

    public void Add(string? line)
    {
        if (string.IsNullOrEmpty(line))
            return;
        if (lines.Count == MaxLines)
            lines.RemoveAt(0);
        lines.Add(line);
        Index = lines.Count;
    }

    /// <returns>The line before; null when there is nothing further up.</returns>
    public string? Up() => Index < 0 ? null : LineAt(--Index);

    /// <returns>The line after; null when there is nothing further down.</returns>
    public string? Down() => Index >= lines.Count ? null : LineAt(++Index);

    string LineAt(int index) => index >= 0 && index < lines.Count ? lines[index] : "";
}
