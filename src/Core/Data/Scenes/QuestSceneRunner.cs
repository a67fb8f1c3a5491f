namespace ZyrMobile.Data;

/// <summary>The clock of a scene, and what it has yet to do.</summary>
public sealed class QuestSceneRunner(QuestScript? script)
{
    public const int MaxPending = 8192;

    /// <summary>A longer frame counts for no more, so that a pause skips nothing.</summary>
    public const int MaxFrameMs = 3000;

    /// <summary>Nobody is kept from playing for longer than this.</summary>
    public const int LongestMs = 600_000;

    readonly List<QuestScriptCommand> pending = [.. script?.Commands ?? []];

    public int Pending => pending.Count;
    public int ClockMs { get; private set; }

    public void Add(QuestScriptCommand? command)
    {
        if (command != null && pending.Count < MaxPending)
            pending.Add(command);
    }

    /// <summary>Whether the player gets his hands back, whatever the script says.</summary>
    /// <param name="busy">Something still moves or fades.</param>
    public bool IsOver(bool busy)
    {
        if (ClockMs >= LongestMs)
            return true;
        if (busy)
            return false;
        foreach (var command in pending)
            if (command.TimeMs < LongestMs)
                return false;
        return true;
    }

    /// <param name="due">Gets what is to be done now, in its order.</param>
    public void Frame(int frameMs, List<QuestScriptCommand> due)
    {
        due.Clear();
        ClockMs = (int)Math.Min((long)ClockMs + Math.Clamp(frameMs, 0, MaxFrameMs), int.MaxValue);
        var kept = 0;
        var isCut = false;
        for (var i = 0; i < pending.Count; i++)
        {
            var command = pending[i];
            if (isCut || command.TimeMs >= ClockMs)
            {
                pending[kept++] = command;
                continue;
            }
            due.Add(command);
            // The player sees the new place before anything happens there.
            isCut = command.Name == "S_CameraTeleport";
        }
        pending.RemoveRange(kept, pending.Count - kept);
    }
}
