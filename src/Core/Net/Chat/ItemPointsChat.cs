namespace ZyrMobile.Net;

/// <summary>The server tells the points for the item mall as if somebody whispered them.</summary>
public static class ItemPointsChat
{
    public const string Sender = "ITEM_POINTS";

    public static bool TryRead(ChatMessage? message, out int points)
    {
        var told = message is { SenderName: Sender } && OwnCase(message.Type);
        points = told ? Atoi(message!.Text) : 0;
        return told;
    }

    /// <summary>In the chats where many talk, somebody may well have that name.</summary>
    public static bool OwnCase(ChatType type) =>
        type is not (ChatType.All or ChatType.AllGm or ChatType.Party or ChatType.Global or ChatType.Notice or ChatType.Stall or ChatType.Npc or ChatType.Academy)
        && !JobChat.IsJobType(type);

    /// <summary>The number that a text begins with, 0 for none; kept within what fits.</summary>
    public static int Atoi(ReadOnlySpan<char> text)
    {
        text = text.TrimStart(" \t\n\v\f\r");
        var isNegative = text is ['-', ..];
        if (text is ['+' or '-', ..])
            text = text[1..];
        long value = 0;
        foreach (var digit in text)
        {
            if (!char.IsAsciiDigit(digit) || value > int.MaxValue)
                break;
            value = value * 10 + (digit - '0');
        }
        return int.CreateSaturating(isNegative ? -value : value);
    }
}
