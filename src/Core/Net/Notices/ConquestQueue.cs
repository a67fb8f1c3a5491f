namespace ZyrMobile.Net;

/// <summary>When several fortresses fall at once, each is announced for a while.</summary>
public sealed class ConquestQueue
{
    public const float PeriodSeconds = 5;
    public const int MaxLines = 64;

    readonly Queue<string> lines = [];
    float untilNext;

    public int Count => lines.Count;

    public void Push(string? text)
    {
        if (text == null || lines.Count == MaxLines)
            return;
        if (lines.Count == 0)
            untilNext = PeriodSeconds;
        lines.Enqueue(text);
    }

    /// <summary>Gives one whose time has come; ask again, with no time, until there is none.</summary>
    public bool TryTake(float deltaTime, out string text)
    {
        text = "";
        if (lines.Count == 0)
            return false;
        untilNext -= Math.Max(0, deltaTime);
        if (untilNext > 0)
            return false;
        untilNext += PeriodSeconds;
        text = lines.Dequeue();
        return true;
    }

    public void Clear() => lines.Clear();
}
