using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Spending points on strength and intellect.</summary>
public static class StatProtocol
{
    public const ushort StrengthResponse = 0xB050, IntellectResponse = 0xB051;

    public static (bool Success, ushort Error) ReadResult(Packet packet) => default;

    /// <returns>Whether the character has a point less.</returns>
    public static bool Apply((bool Success, ushort Error) result, MyCharacter? me) => false;
}
