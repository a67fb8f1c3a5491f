using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Commands to the player's pets and vehicles.</summary>
public static partial class CosProtocol
{
    const byte AttackCommand = 2;

    /// <summary>Whether an item is used on a pet: food, medicine and what brings one back.</summary>
    public static bool ItemNeedsCos(TypeId type) => type.IsEtc && (type.T3, type.T4) is (1, 4 or 5 or 7 or 9) or (2, 7);

    public static Packet Attack(uint cosUid, uint targetUid)
    {
        var packet = new Packet(ActionProtocol.PetCommand);
        packet.WriteUInt32(cosUid);
        packet.WriteUInt8(AttackCommand);
        packet.WriteUInt32(targetUid);
        return packet;
    }
}
