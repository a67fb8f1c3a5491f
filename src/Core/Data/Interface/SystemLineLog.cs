namespace ZyrMobile.Data;

public static partial class SystemMessageRules
{
    /// <summary>System messages that each tab keeps.</summary>
    public const int MaxLines = 100;
}

/// <summary>A system message.</summary>
/// <param name="Category">The filter that it belongs to.</param>
public readonly record struct SystemLine(string Text, uint Argb, SystemMessageRules.Filter Category);

/// <summary>The newest system messages: all of them, and as many of each category.</summary>
public sealed class SystemLineLog
{
    const int MostLines = 10_000;

    readonly List<SystemLine>[] tabs = [.. Enumerable.Range(0, SystemPanelRules.TabCount).Select(static _ => new List<SystemLine>())];

    public SystemLineLog(int capacity) => Capacity = Math.Clamp(capacity, 1, MostLines);

    public int Capacity { get; }

    /// <summary>False for an empty line.</summary>
    public bool Add(in SystemLine line)
    {
        if (string.IsNullOrEmpty(line.Text))
            return false;
        for (var tab = 0; tab < tabs.Length; tab++)
        {
            if (!SystemPanelRules.ShowsIn((SystemPanelRules.Tab)tab, line.Category))
                continue;
            if (tabs[tab].Count == Capacity)
                tabs[tab].RemoveAt(0);
            tabs[tab].Add(line);
        }
        return true;
    }

    /// <summary>The lines of a tab, oldest first.</summary>
    public IReadOnlyList<SystemLine> Of(SystemPanelRules.Tab tab) => tabs[(int)SystemPanelRules.ClampTab(tab)];

    /// <param name="back">0 for the newest line.</param>
    public bool TryNewest(int back, out SystemLine line)
    {
        var all = tabs[0];
        var isThere = back >= 0 && back < all.Count;
        line = isThere ? all[^(back + 1)] : default;
        return isThere;
    }
}
