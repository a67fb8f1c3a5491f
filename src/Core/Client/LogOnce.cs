namespace ZyrMobile.Client;

/// <summary>Tells which lines are new, so that each is logged once. It stops counting when full.</summary>
public sealed class LogOnce(int capacity = LogOnce.DefaultCapacity)
{
    public const int DefaultCapacity = 2048;

    readonly HashSet<string> seen = new(StringComparer.Ordinal);

    public int Capacity { get; } = Math.Max(capacity, 0);
    public int Count => seen.Count;

    public bool First(string? line) => !string.IsNullOrEmpty(line) && Count < Capacity && seen.Add(line);
}
