using KestravaSecurityApi;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Requests as lines that say what they are for, beside whatever else a test hears.</summary>
static class Requests
{
    public static string Line(Packet packet) => $"{packet.Opcode:X4} {Opcodes.NameOf(packet.Opcode)}: {Convert.ToHexString(packet.GetBytes())}";
}
