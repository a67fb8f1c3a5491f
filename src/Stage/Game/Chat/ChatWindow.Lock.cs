using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What holds the player's lines back: too many of them, the server, and forbidden words.
public sealed partial class ChatWindow
{
    readonly ChatSendLock sendLock = new();
    ChatFilter? filter;

    /// <summary>Lets every word through.</summary>
    public static Func<bool>? FilterOff { get; set; }

    /// <summary>How long typing too much locks the chat; negative for not at all. 10 seconds without it.</summary>
    public static Func<int>? SpamLockSeconds { get; set; }

    /// <summary>The clock that the lock runs by.</summary>
    public static long NowMs => (long)(Clock.Real * 1000);

    public bool ChatAllowed => sendLock.Allowed;

    /// <summary>Seconds that the lock still takes, −1 for none to show.</summary>
    public int PenaltySeconds => sendLock.Shown;
    public ChatFilter Filter => filter ??= ForbiddenWords.Read(ClientFiles.Files, ChatFilter.Parse, static () => ChatFilter.Empty);

    /// <summary>The server forbids the player to chat for a while.</summary>
    public void ServerBlock(int seconds) => sendLock.Block(seconds, NowMs);

    /// <summary>Once a frame, also while the chat is hidden.</summary>
    public void TickLock() => sendLock.Tick(NowMs);

    /// <summary>Whether a text holds a forbidden word.</summary>
    public bool IsRestricted(string? text) =>
        !string.IsNullOrEmpty(text) && !KitEvents.Ask(static off => off?.Invoke() == true, FilterOff, false, "to say whether words are forbidden") && Filter.IsRestricted(text);

    /// <summary>Counts a line for all around; true when it is one too many.</summary>
    bool IsOneTooMany()
    {
        const int unknown = ChatSendLock.RateBlockSeconds;
        var seconds = KitEvents.Ask(static ask => ask?.Invoke() ?? unknown, SpamLockSeconds, unknown, "to say how long the chat locks");
        if (seconds < 0 || !sendLock.NoteAllChat(NowMs))
            return false;
        sendLock.Block(seconds, NowMs);
        return true;
    }
}
