using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What the chat holds: lines, what the player types, the lock after too much of it, forbidden words and those he
/// whispered with. <see cref="ChatPanel"/> shows it.
/// </summary>
/// <param name="send">Sends a line that passed all rules; false when nothing went out.</param>
public sealed partial class ChatWindow(HudKit kit, Func<string, bool> send)
{
    // These count for lines added while they are set; whoever sets them takes them back.
    /// <summary>Number of the link that the line leads to; 0 for none.</summary>
    public static int NextLineTag { get; set; }
    public static uint NextLineArgb { get; set; }

    /// <summary>Underlines addresses in the line.</summary>
    public static bool NextLineMarkUrls { get; set; }

    /// <summary>Whether a line offers something for sale; such ones show in the academy's tab too.</summary>
    public static Func<ChatType, string, bool>? MarketLine { get; set; }

    /// <summary>The panel looks here once a frame.</summary>
    public ChatLog Lines { get; } = new();

    /// <summary>Forgets what features set for all chats, when the world ends.</summary>
    public static void ClearHooks()
    {
        (NextLineTag, NextLineArgb, NextLineMarkUrls) = (0, 0, false);
        (MarketLine, FilterOff, SpamLockSeconds) = (null, null, null);
    }

    /// <summary>Adds a line to the tab that shows its type.</summary>
    public void Add(ChatType type, string? text, uint argb)
    {
        if (string.IsNullOrEmpty(text) || NoAcademy.ChatLineDropped(type) || ChatAdvanced.AcademyLineDropped(type))
            return;
        if (NextLineMarkUrls)
            text = ChatAdvanced.MarkUrls(text, out _);
        var isOffer = type == ChatType.Global && MarketLine is { } isMarket && KitEvents.Ask(line => isMarket(type, line), text, false, "to sort a chat line");
        Lines.Add(new(type, text, NextLineArgb == 0 ? argb : NextLineArgb, NextLineTag), isOffer);
    }

    public void ClearLines() => Lines.Clear();

    /// <summary>Empties the tab for all lines only.</summary>
    public void ClearAllTab() => Lines.Of(ChatPanelRules.Tab.All).Clear();
}
