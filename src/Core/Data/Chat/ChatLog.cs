using ZyrMobile.Net;

namespace ZyrMobile.Data;

// How many lines the chat keeps.
public static partial class ChatPanelRules
{
    /// <summary>Lines that each tab keeps.</summary>
    public const int LinesPerTab = 100;
}

/// <summary>A line of chat as it is shown.</summary>
/// <param name="Argb">0xAARRGGBB.</param>
/// <param name="Link">Number of the item or address that it leads to; 0 for none.</param>
public readonly record struct ChatEntry(ChatType Type, string Text, uint Argb, int Link);

/// <summary>The newest lines of chat: some of each tab, and the last ones of all.</summary>
public sealed class ChatLog
{
    readonly Lines[] tabs = [.. Enumerable.Range(0, ChatPanelRules.TabCount).Select(static _ => new Lines(ChatPanelRules.LinesPerTab))];

    /// <summary>Rows of the closed panel: a line with line breaks has several.</summary>
    public Lines Newest { get; } = new(ChatPanelRules.CompactLines);

    /// <param name="isOffer">Something is for sale: it also shows in the academy's tab, which is the market then.</param>
    public void Add(in ChatEntry entry, bool isOffer = false)
    {
        if (ChatPanelRules.TabOf(entry.Type) is not { } tab)
            return;
        Of(tab).Add(entry);
        if (isOffer)
            Of(ChatPanelRules.Tab.Academy).Add(entry);
        foreach (var row in Formats.UiText.TextListRows(entry.Text))
            Newest.Add(entry with { Text = row, Link = 0 });
    }

    public Lines Of(ChatPanelRules.Tab tab) => tabs[(int)tab];

    public void Clear()
    {
        foreach (var tab in tabs)
            tab.Clear();
        Newest.Clear();
    }

    /// <summary>A ring: a new line takes the place of the oldest.</summary>
    public sealed class Lines(int capacity)
    {
        readonly ChatEntry[] entries = new ChatEntry[capacity];

        /// <summary>All that were ever added; it tells a reader what is new to him.</summary>
        public long Added { get; private set; }

        /// <summary>How often the lines were cleared.</summary>
        public int Cleared { get; private set; }
        public int Count { get; private set; }

        /// <param name="index">0 for the oldest.</param>
        public ref readonly ChatEntry this[int index] => ref entries[(int)((Added - Count + index) % capacity)];

        internal void Add(in ChatEntry entry)
        {
            entries[(int)(Added++ % capacity)] = entry;
            Count = Math.Min(Count + 1, capacity);
        }

        public void Clear()
        {
            Array.Clear(entries);
            Count = 0;
            Cleared++;
        }
    }
}
