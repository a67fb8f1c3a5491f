using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The kinds of monsters that show as structures when they are the target.</summary>
public static class MonsterViewProtocol
{
    public const ushort Opcode = 0xAA1B;
    public const int MaxMonsters = 1000;

    /// <summary>False leaves the set as it was.</summary>
    /// <param name="into">Gets the reference ids.</param>
    public static bool TryRead(Packet packet, HashSet<uint> into)
    {
        if (packet.RemainingRead() < sizeof(ushort) || packet.ReadUInt16() is var count && (count > MaxMonsters || packet.RemainingRead() < count * sizeof(uint)))
            return false;
        into.Clear();
        for (var i = 0; i < count; i++)
            into.Add(packet.ReadUInt32());
        return true;
    }
}
