using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Friends, and those who may not whisper to the player.</summary>
public static partial class CommunityProtocol
{
    public const ushort FriendInvite = 0x7302, WhisperBlock = 0x730D;

    const byte BlockAdd = 1, BlockRemove = 2;

    /// <summary>Asks somebody to be friends.</summary>
    public static Packet Invite(string? name)
    {
        var packet = new Packet(FriendInvite);
        packet.WriteAscii(name ?? "");
        return packet;
    }

    public static Packet BlockWhisper(bool block, string? name)
    {
        var packet = new Packet(WhisperBlock);
        packet.WriteUInt8(block ? BlockAdd : BlockRemove);
        packet.WriteAscii(name ?? "");
        return packet;
    }
}
