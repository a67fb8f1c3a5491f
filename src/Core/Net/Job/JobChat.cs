namespace ZyrMobile.Net;

/// <summary>The chat of those who share a job.</summary>
public static partial class JobChat
{
    /// <summary>The type under which the player's lines go out.</summary>
    public const ChatType Spoken = (ChatType)20;

    const char Mark = '*';

    /// <summary>Whether a typed line is meant for it; then the rest of the line is the message.</summary>
    public static bool TryTake(ServerClientConfig? config, string line, out string message)
    {
        var isOurs = config?.EnableChatJobTab == true && line.StartsWith(Mark);
        message = isOurs ? line[1..] : line;
        return isOurs;
    }
}
