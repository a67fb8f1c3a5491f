using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Notices that name a text and what stands in it.</summary>
public static partial class CodeNotification
{
    public const ushort Opcode = 0xAA6A;

    const int MaxCode = 128;

    /// <summary>Which text it is; false for one without.</summary>
    public static bool TryReadCode(Packet packet, out string code) => packet.TryReadText(MaxCode, out code) && code.Length > 0;
}
