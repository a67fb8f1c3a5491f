/*
 * Builds the requests, empty but for their opcode, that raise strength or intellect; ReadResult
 * parses the answer, and Apply takes a point from the character only when it was a success.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Spending points on strength and intellect.</summary>
public static class StatProtocol
{
    public const ushort StrengthRequest = 0x7050, IntellectRequest = 0x7051, StrengthResponse = 0xB050, IntellectResponse = 0xB051;

    const byte Accepted = 1, Refused = 2;

    public static Packet IncreaseStrength() => new(StrengthRequest);
    public static Packet IncreaseIntellect() => new(IntellectRequest);

    public static (bool Success, ushort Error) ReadResult(Packet packet)
    {
        // An empty packet counts as result 0, neither accepted nor refused, and so gives (false,
        // 0).
        var result = packet.RemainingRead() > 0 ? packet.ReadUInt8() : 0;
        return (result == Accepted, result == Refused && packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0);
    }

    /// <summary>Takes the point that was spent. What it brought comes with the next stats.</summary>
    public static bool Apply((bool Success, ushort Error) result, MyCharacter? me)
    {
        if (!result.Success || me == null)
            return false;
        // Without points nothing is taken, yet the result is still true.
        if (me.StatPoints > 0)
            me.StatPoints--;
        return true;
    }
}
