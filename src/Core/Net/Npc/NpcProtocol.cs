using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests to NPCs and gates, and their answers.</summary>
public static partial class NpcProtocol
{
    public const ushort OpenRequest = 0x7046, OpenResponse = 0xB046, CloseRequest = 0x704B, CloseResponse = 0xB04B;
    public const ushort TeleportRequest = 0x705A, TeleportResponse = 0xB05A, ReturnPointRequest = 0x7059, ReturnPointResponse = 0xB059;

    // What an NPC offers; to open it, one names the same.
    public const byte ActionShop = 1, ActionTalk = 2, ActionStorage = 3, ActionSkillWithdraw = 10, ActionSpecialtyShop = 12, ActionGuildStorage = 15,
        ActionGachaMachine = 17, ActionAvatarMagic = 32, ActionConsignment = 35;

    public const byte TeleportTypeReturnPoint = 1, TeleportTypeDestination = 2;

    /// <param name="action">Which of his services.</param>
    public static Packet Open(uint npcUid, byte action)
    {
        var packet = About(OpenRequest, npcUid);
        packet.WriteUInt8(action);
        return packet;
    }

    public static Packet Close(uint npcUid) => About(CloseRequest, npcUid);

    public static Packet TeleportToReturnPoint(uint npcUid)
    {
        var packet = About(TeleportRequest, npcUid);
        packet.WriteUInt8(TeleportTypeReturnPoint);
        return packet;
    }

    /// <param name="destinationId">A teleport point.</param>
    public static Packet Teleport(uint npcUid, uint destinationId)
    {
        var packet = About(TeleportRequest, npcUid);
        packet.WriteUInt8(TeleportTypeDestination);
        packet.WriteUInt32(destinationId);
        return packet;
    }

    public static Packet DesignateReturnPoint(uint npcUid) => About(ReturnPointRequest, npcUid);

    /// <returns>False for a refusal, also for one without a reason.</returns>
    public static bool ReadResult(Packet? packet, out ushort error)
    {
        error = 0;
        if (packet is null || packet.RemainingRead() == 0)
            return false;
        if (packet.ReadUInt8() == 1)
            return true;
        if (packet.RemainingRead() >= sizeof(ushort))
            error = packet.ReadUInt16();
        return false;
    }

    /// <summary>The service that a good answer opens; 0 when it names none.</summary>
    public static byte ReadOpenedAction(Packet packet) => packet.RemainingRead() == 0 ? (byte)0 : packet.ReadUInt8();

    static Packet About(ushort opcode, uint npcUid)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(npcUid);
        return packet;
    }
}
