using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Spending points on strength and intellect.</summary>
public static class StatProtocol
{
    public const ushort StrengthRequest = 0x7050, IntellectRequest = 0x7051, StrengthResponse = 0xB050, IntellectResponse = 0xB051;

    public static Packet IncreaseStrength() => new(StrengthRequest);
    public static Packet IncreaseIntellect() => new(IntellectRequest);

    public static (bool Success, ushort Error) ReadResult(Packet packet) => default;

    /// <returns>Whether the character has a point less.</returns>
    public static bool Apply((bool Success, ushort Error) result, MyCharacter? me) => false;
}
