using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Options of the sky that the server sets for the player.</summary>
public static class ClimateProtocol
{
    public const ushort Opcode = 0xAA28;

    /// <summary>1 keeps the sky as it is, 0 lets it change.</summary>
    public const byte FixedSkyOption = 25;

    public static bool TryRead(Packet packet, out byte option, out byte value)
    {
        (option, value) = (0, 0);
        if (packet.RemainingRead() < 2)
            return false;
        (option, value) = (packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }
}
