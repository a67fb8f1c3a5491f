using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Items whose effect the player has on him, as the server tells.</summary>
public sealed class MacroItemBuffs
{
    public const ushort Opcode = BuffProtocol.RemainTime;
    public const int MaxEntries = 64;

    public int Count => 0;
    public uint this[int index] => 0;

    public bool Has(uint id) => false;

    public void Clear()
    {
    }

    public bool Read(Packet? packet) => false;
}
