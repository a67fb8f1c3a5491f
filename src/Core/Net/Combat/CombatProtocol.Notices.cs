/*
 * Reads short notices about death, level and single numbers, and builds the request to rise again.
 * The boolean readers check the length first and give a default value along with false. ReadState
 * has no such check and leaves it to its caller.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Death, levels and single numbers. Readers answer false for notices that are cut short.
public static partial class CombatProtocol
{
    public const ushort Resurrection = 0x3053, RebirthMode = 0x3011, LevelUp = 0x3054, DamageNumber = 0x3058, ItemUseEffect = 0x305C;

    /// <summary>Where the dead rise.</summary>
    public const byte RiseInTown = 1, RiseHere = 2;

    /// <summary>The server told no mode.</summary>
    public const byte NoRebirthMode = 255;

    public static Packet ResurrectRequest(byte mode)
    {
        // Other modes throw before a packet exists, among them WaitForHelp, which is meant to send
        // nothing.
        if (mode is not (RiseInTown or RiseHere))
            throw new ArgumentOutOfRangeException(nameof(mode), "0x3053 takes 1 or 2");
        var packet = new Packet(Resurrection);
        packet.WriteUInt8(mode);
        return packet;
    }

    public static Packet ReturnToTown() => ResurrectRequest(RiseInTown);

    /// <summary>
    /// Takes 6 bytes, which must be there; BerserkRules.ReadBodyState makes sure of that first.
    /// </summary>
    public static StateUpdate ReadState(Packet packet) => new(packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8());

    public static bool ReadRebirthMode(Packet packet, out byte mode)
    {
        var told = packet.RemainingRead() > 0;
        mode = told ? packet.ReadUInt8() : NoRebirthMode;
        return told;
    }

    public static bool ReadLevelUp(Packet packet, out uint uid)
    {
        var told = packet.RemainingRead() >= sizeof(uint);
        uid = told ? packet.ReadUInt32() : 0;
        return told;
    }

    public static bool ReadDamageNumber(Packet packet, out uint uid, out uint damage) => ReadPair(packet, out uid, out damage);

    public static bool ReadItemUseEffect(Packet packet, out uint uid, out uint refItemId) => ReadPair(packet, out uid, out refItemId);

    static bool ReadPair(Packet packet, out uint first, out uint second)
    {
        // Both numbers or neither: with 4 to 7 bytes left nothing is read and both are 0.
        var told = packet.RemainingRead() >= 2 * sizeof(uint);
        (first, second) = told ? (packet.ReadUInt32(), packet.ReadUInt32()) : (0, 0);
        return told;
    }
}
