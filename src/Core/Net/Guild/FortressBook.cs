using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What is known of the fortresses: who holds them, what they take, and when they are fought for.</summary>
public sealed partial class FortressBook
{
    public const ushort Notice = 0x385F;

    public bool IsWarRunning(uint fortress) => false;

    /// <summary>A notice about the tax; false for one about something else.</summary>
    /// <param name="rate">Percent.</param>
    public static bool TryReadTaxChange(Packet? packet, out uint fortressId, out short rate)
    {
        const byte taxChanged = 7;
        const int length = 7;

        (fortressId, rate) = (0, 0);
        if (packet == null || packet.RemainingRead() < length || packet.ReadUInt8() != taxChanged)
            return false;
        (fortressId, rate) = (packet.ReadUInt32(), (short)packet.ReadUInt16());
        return true;
    }
}
