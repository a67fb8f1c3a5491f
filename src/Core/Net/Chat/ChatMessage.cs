namespace ZyrMobile.Net;

/// <summary>A received chat line.</summary>
public sealed class ChatMessage
{
    public ChatType Type { get; init; }
    /// <summary>For speech nearby and of NPCs, else 0.</summary>
    public uint SenderUniqueId { get; init; }
    public string? SenderName { get; init; }
    public string Text { get; init; } = "";
    /// <summary>0xAARRGGBB, 0 for none.</summary>
    public uint PacketColor { get; init; }
    /// <summary>The item that the line links.</summary>
    public byte[]? Record { get; init; }
}
