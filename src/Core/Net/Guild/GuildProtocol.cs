using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests about guilds.</summary>
public static partial class GuildProtocol
{
    public const ushort InviteRequest = 0x70F3;

    public static Packet Invite(uint playerUid)
    {
        var packet = new Packet(InviteRequest);
        packet.WriteUInt32(playerUid);
        return packet;
    }

    /// <summary>Answers an invitation to a guild.</summary>
    public static Packet AnswerInvite(bool accept)
    {
        const byte accepted = 1, refused = 2;
        const ushort declined = 0x4C16;

        var packet = new Packet(SimpleQuestionProtocol.Opcode);
        packet.WriteUInt8(accept ? accepted : refused);
        if (accept)
            packet.WriteUInt8(1);
        else
            packet.WriteUInt16(declined);
        return packet;
    }
}
