namespace ZyrMobile.Net;

// Why the server refuses what concerns parties.
public static partial class PartyProtocol
{
    /// <summary>These errors' category among the server's messages.</summary>
    public const byte Messages = ServerMessages.Party;

    /// <summary>Nobody answered an invitation.</summary>
    public const ushort ErrorInvitationTimedOut = 0x2C10;

    const ushort ErrorCreateRefused = 0x2C0C, ErrorJoinRefused = 0x2C17;

    /// <summary>Null for codes that aren't about parties.</summary>
    public static string? ErrorKey(ushort code) => ServerMessages.Key(Messages, code);
}
