using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Commands to the player's pets and vehicles.</summary>
public static partial class CosProtocol
{
    const byte AttackCommand = 2;

    public static Packet Attack(uint cosUid, uint targetUid)
    {
        var packet = new Packet(ActionProtocol.PetCommand);
        packet.WriteUInt32(cosUid);
        packet.WriteUInt8(AttackCommand);
        packet.WriteUInt32(targetUid);
        return packet;
    }
}
