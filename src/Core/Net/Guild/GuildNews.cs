using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player is told after a change of his guild. One record serves all changes.</summary>
public sealed class GuildNews
{
    public const int MaxLines = 64;

    /// <param name="System">Shown as a notice.</param>
    /// <param name="Bar">Shown in the middle of the screen too.</param>
    public readonly record struct Line(string Key, string Fallback, string? Arg1, string? Arg2, bool System, NotifyKind? Bar);

    readonly Line[] lines = new Line[MaxLines];
    Line last;

    public int Count { get; private set; }

    /// <summary>The last line, also one for which there was no room.</summary>
    public string Key => last.Key ?? "";
    public string Fallback => last.Fallback ?? "";
    public string Arg1 => last.Arg1 ?? "";
    public string Arg2 => last.Arg2 ?? "";

    public bool LeftGuild { get; set; }
    public bool UnionChanged { get; set; }

    public Line this[int index] => index >= 0 && index < Count ? lines[index] : throw new ArgumentOutOfRangeException(nameof(index));

    public void Reset()
    {
        (Count, last) = (0, default);
        LeftGuild = UnionChanged = false;
    }

    public void Say(string key, string fallback, string? arg = null) => Add(key, fallback, arg, null, system: true, bar: null);

    public void Add(string key, string fallback, string? arg1, string? arg2, bool system, NotifyKind? bar)
    {
        last = new(key, fallback, arg1, arg2, system, bar);
        if (Count < MaxLines)
            lines[Count++] = last;
    }
}
