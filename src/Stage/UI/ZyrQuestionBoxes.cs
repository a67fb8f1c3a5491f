namespace ZyrMobile.Stage.UI;

/// <summary>
/// Everyone who shows questions in boxes. When the player's character is teleported or comes back to
/// life, they all close what is unanswered. Main thread only.
/// </summary>
public static class ZyrQuestionBoxes
{
    public const int MaxEntries = 64;

    static readonly List<Entry> Entries = []; // oldest first

    public static int Count => Entries.Count;

    /// <summary>Registers an owner until the result is disposed; null for no action.</summary>
    public static IDisposable? Add(Action? closeUnanswered)
    {
        if (closeUnanswered == null)
            return null;
        if (Entries.Count >= MaxEntries)
        {
            Log.Warning($"[ZyrMobile] question boxes: more than {MaxEntries} owners; the oldest is dropped");
            Entries.RemoveAt(0);
        }
        var entry = new Entry(closeUnanswered);
        Entries.Add(entry);
        return entry;
    }

    public static void CloseAll()
    {
        // Owners may come and go while their boxes close.
        foreach (var entry in Entries.ToArray())
            try
            {
                entry.Close();
            }
            catch (Exception failure)
            {
                Log.Error("[ZyrMobile] question boxes: an owner could not close its questions", failure);
            }
    }

    sealed class Entry(Action close) : IDisposable
    {
        public readonly Action Close = close;

        public void Dispose() => Entries.Remove(this);
    }
}
