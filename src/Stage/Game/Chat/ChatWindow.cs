using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What the chat holds: lines, what the player types, the lock after too much of it, forbidden words and those he
/// whispered with. <see cref="ChatPanel"/> shows it.
/// </summary>
public sealed partial class ChatWindow
{
    /// <param name="submit">Sends what the player typed; false when nothing went out.</param>
    public ChatWindow(UiRect parent, HudKit kit, Func<string, bool> submit) { }

    // These count for lines added while they are set; whoever sets them takes them back.
    /// <summary>Number of the link that the line leads to; 0 for none.</summary>
    public static int NextLineTag { get; set; }
    public static uint NextLineArgb { get; set; }

    /// <summary>Underlines addresses in the line.</summary>
    public static bool NextLineMarkUrls { get; set; }

    /// <summary>Whether a line offers something for sale; such ones show in the academy's tab too.</summary>
    public static Func<ChatType, string, bool>? MarketLine { get; set; }

    /// <summary>The line that is being added is such an offer.</summary>
    public static bool LineIsMarket { get; private set; }

    /// <summary>Type, text, colour and link of each line that was added.</summary>
    public event Action<ChatType, string, uint, int>? TaggedLineAdded;
    public event Action? LinesCleared;

    /// <summary>Forgets what features set for all chats, when the world ends.</summary>
    public static void ClearHooks()
    {
        (NextLineTag, NextLineArgb, NextLineMarkUrls) = (0, 0, false);
        (MarketLine, FilterOff, SpamLockSeconds) = (null, null, null);
    }

    /// <summary>Adds a line to every tab that shows its type.</summary>
    public void Add(ChatType type, string? text, uint argb)
    {
        if (string.IsNullOrEmpty(text))
            return;
        var color = NextLineArgb == 0 ? argb : NextLineArgb;
        LineIsMarket = type == ChatType.Global && MarketLine is { } isMarket &&
            KitEvents.Ask(line => isMarket(type, line), text, false, "to sort a chat line");
        foreach (var handler in Delegate.EnumerateInvocationList(TaggedLineAdded))
            KitEvents.Run(() => handler(type, text, color, NextLineTag), "after a chat line was added");
        LineIsMarket = false;
    }

    /// <summary>Places the window's lower left corner; canvas units.</summary>
    public void Place(float left, float bottom) { }

    /// <summary>Keeps the window lower than that.</summary>
    public void FitUnder(float height) { }

    /// <summary>Once a frame.</summary>
    public void Tick() { }

    public void ClearLines() => LinesCleared?.Invoke();

    /// <summary>Empties the tab for all lines only.</summary>
    public void ClearAllTab() { }

    /// <summary>Notes that the server's switches changed.</summary>
    public void RefreshTabs() { }
    public static bool TabShown(HudRules.ChatTab tab) => tab != HudRules.ChatTab.Academy;
}
