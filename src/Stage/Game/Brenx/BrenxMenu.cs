using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Knows which windows of the server's extra features can be opened: by the rows of their menu, and by the numbers that
/// the server calls them by. A feature ends its registrations when it goes.
/// </summary>
public static class BrenxMenu
{
    public const int MaxEntries = 32;

    // Rows of the menu.
    public const string Chest = "chest", TitleManager = "title_manager", Achievements = "achievements", Rankings = "ranking",
        UniqueHistory = "unique_history", EventsSchedule = "schedules", AccountLock = "account_lock";

    // Numbers of windows.
    public const int CalendarWindow = 31023, ChestWindow = 31025, PatchNotesWindow = 31027, EventTimersWindow = 31048,
        QuickPartyJoinWindow = 31068, PetFilterWindow = 31084;

    static readonly Dictionary<string, Entry> entries = new(StringComparer.Ordinal);
    static readonly Dictionary<int, WindowEntry> windows = [];

    /// <summary>Comes when a row was registered or went.</summary>
    public static event Action? Changed;

    /// <summary>Offers a window in the menu; a newer registration takes an older one's place.</summary>
    /// <param name="shown">Asked whenever the menu opens; without it the row always shows.</param>
    /// <returns>Ends the registration when disposed; null when there are too many, or for nothing to open.</returns>
    public static IDisposable? Register(string? key, Action? open, Func<bool>? shown = null)
    {
        if (string.IsNullOrEmpty(key) || open == null || entries.Count >= MaxEntries && !entries.ContainsKey(key))
            return null;
        var entry = new Entry(key, open, shown);
        entries[key] = entry;
        Handlers.Tell(Changed, "after the server's menu changed");
        return entry;
    }

    public static bool IsShown(string? key) =>
        key != null && entries.TryGetValue(key, out var entry) &&
        (entry.Shown == null || Handlers.Ask(entry.Shown, false, "to tell whether it is in the server's menu"));

    /// <returns>False when nobody registered the key.</returns>
    public static bool Open(string? key)
    {
        if (key == null || !entries.TryGetValue(key, out var entry))
            return false;
        Handlers.Run(entry.Open, "to open from the server's menu");
        return true;
    }

    /// <summary>Binds one of the server's numbers to a window; a newer registration takes an older one's place.</summary>
    /// <returns>As <see cref="Register"/>.</returns>
    public static IDisposable? RegisterWindow(int windowId, Action? toggle)
    {
        if (windowId < 1 || toggle == null || windows.Count >= MaxEntries && !windows.ContainsKey(windowId))
            return null;
        return windows[windowId] = new(windowId, toggle);
    }

    /// <returns>False when nobody registered the number.</returns>
    public static bool ToggleWindow(int windowId)
    {
        if (!windows.TryGetValue(windowId, out var entry))
            return false;
        Handlers.Run(entry.Toggle, "to open at the server's word");
        return true;
    }

    sealed record Entry(string Key, Action Open, Func<bool>? Shown) : IDisposable
    {
        public void Dispose()
        {
            if (!entries.TryGetValue(Key, out var present) || !ReferenceEquals(present, this))
                return;
            entries.Remove(Key);
            Handlers.Tell(Changed, "after the server's menu changed");
        }
    }

    sealed record WindowEntry(int Id, Action Toggle) : IDisposable
    {
        public void Dispose()
        {
            if (windows.TryGetValue(Id, out var present) && ReferenceEquals(present, this))
                windows.Remove(Id);
        }
    }
}
