using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Another player's offer, which the server passes on.</summary>
/// <param name="FromUid">Who asks.</param>
/// <param name="PartySettings">For invitations to a party.</param>
public readonly record struct ServerQuestion(byte Type, uint FromUid, byte PartySettings)
{
    public static ServerQuestion Read(Packet packet)
    {
        var (type, from) = (packet.ReadUInt8(), packet.ReadUInt32());
        var isParty = type is PartyProtocol.QuestionNewParty or PartyProtocol.QuestionJoinParty && packet.RemainingRead() > 0;
        return new(type, from, isParty ? packet.ReadUInt8() : (byte)0);
    }
}
