namespace ZyrMobile.Net;

/// <summary>How much the chat takes, keeps and shows. How long too many lines lock it stands in <see cref="ChatSendLock"/>.</summary>
public static class ChatLimits
{
    /// <summary>Characters of a typed line; they also fit into the bubble above who says it.</summary>
    public const int MaxTextChars = 100;

    /// <summary>Bytes of a line on its way to the server; a longer one goes out in parts.</summary>
    public const int MaxTextBytes = 200;

    /// <summary>Lines that each tab keeps.</summary>
    public const int LinesPerTab = 100;

    /// <summary>Rows that show while the panel is closed, and while they are folded.</summary>
    public const int CompactLines = 4, FoldedCompactLines = 1;

    /// <summary>Names in the list of those whom the player whispered with.</summary>
    public const int WhisperNames = 30;
}
