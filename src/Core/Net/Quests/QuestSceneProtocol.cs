using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The server names a scripted scene; it never learns when that ends.</summary>
public static class QuestSceneProtocol
{
    public const ushort Play = 0x3CA2;

    public static string ReadName(Packet packet) => packet.ReadAscii();
}
