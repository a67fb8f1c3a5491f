using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Plays at a gacha machine, and changes what was won for the things themselves.</summary>
public static class GachaProtocol
{
    public const ushort DrawRequest = 0x7118, DrawResponse = 0xB118, ExchangeRequest = 0x7119, ExchangeResponse = 0xB119;

    /// <summary>Services of an NPC that open the machine.</summary>
    public const byte NpcAction = NpcProtocol.ActionGachaMachine, NpcActionOther = 11;

    /// <summary>The answer to an exchange that was refused, which is also the code that tells why.</summary>
    public const byte ExchangeRefusedCode = 2;

    /// <param name="cardSlot">Of the card that pays for it.</param>
    public static Packet Draw(uint npcUid, uint prizeRow, byte cardSlot)
    {
        var packet = new Packet(DrawRequest);
        packet.WriteUInt32(npcUid);
        packet.WriteUInt32(prizeRow);
        packet.WriteUInt8(cardSlot);
        return packet;
    }

    public static Packet Exchange(uint npcUid)
    {
        var packet = new Packet(ExchangeRequest);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    public static bool TryReadDraw(Packet? packet, out GachaDrawAnswer answer)
    {
        answer = default;
        if (packet == null || packet.RemainingRead() < 2)
            return false;
        answer = new(packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    public static bool TryReadExchange(Packet? packet, out byte result)
    {
        result = 0;
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        result = packet.ReadUInt8();
        return true;
    }
}

/// <param name="Value">Whether the player has won, or why he could not play.</param>
public readonly record struct GachaDrawAnswer(byte Result, byte Value)
{
    public bool Played => Result == 1;
    public bool Won => Played && Value == 1;
}
