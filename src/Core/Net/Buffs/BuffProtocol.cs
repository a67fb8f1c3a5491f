namespace ZyrMobile.Net;

/// <summary>Messages about buffs.</summary>
public static partial class BuffProtocol
{
    /// <summary>Whether the player may end a buff: not at all, at once, or after a question.</summary>
    public enum CancelKind { None, Cancel, Confirm }
}
