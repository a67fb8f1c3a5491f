using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What the chat holds: lines, what the player types, the lock after too much of it, forbidden words and those he
/// whispered with. <see cref="ChatPanel"/> shows it.
/// </summary>
/// <param name="send">Sends a line that passed all rules; false when nothing went out.</param>
public sealed partial class ChatWindow(HudKit kit, Func<string, bool> send)
{
    /// <summary>Whether a line offers something for sale; such ones show in the academy's tab too.</summary>
    public static Func<ChatType, string, bool>? MarketLine { get; set; }

    /// <summary>The panel looks here once a frame.</summary>
    public ChatLog Lines { get; } = new();

    /// <summary>Forgets what features set for all chats, when the world ends.</summary>
    public static void ClearHooks() => (MarketLine, FilterOff, SpamLockSeconds) = (null, null, null);

    /// <summary>Adds a line to the tab that shows its type.</summary>
    public void Add(ChatType type, string? text, uint argb, ChatLineStyle style = default)
    {
        if (string.IsNullOrEmpty(text) || NoAcademy.ChatLineDropped(type) || ChatAdvanced.AcademyLineDropped(type))
            return;
        // Whoever writes the marks himself underlines nothing.
        text = ChatAdvanced.WithoutMarks(text);
        if (style.MarksUrls)
            text = ChatAdvanced.MarkUrls(text, out _);
        var isOffer = type == ChatType.Global && MarketLine is { } isMarket && Handlers.Ask(() => isMarket(type, text), false, "to sort a chat line");
        Lines.Add(new(type, text, style.Argb == 0 ? argb : style.Argb, style.Link), isOffer);
    }

    public void ClearLines() => Lines.Clear();
}

/// <summary>What the server's settings change about a line.</summary>
/// <param name="Argb">0xAARRGGBB; 0 for the usual colour.</param>
/// <param name="Link">Number of the item that it leads to; 0 for none.</param>
/// <param name="MarksUrls">Web addresses are underlined, and a tap on one asks whether to open the first.</param>
public readonly record struct ChatLineStyle(uint Argb, int Link, bool MarksUrls);
