using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Marks over heads that tell who sleeps, is attacked or has a program fight for him.</summary>
public static class EffectMarkProtocol
{
    public const ushort Opcode = 0xAA1D, HuntingOpcode = 0x74D2;
    public const byte StateNone = 0, StateSleep = 1, StateAggro = 2, StateMacro = 3;
    public const int MaxRemembered = 1024;

    /// <summary>How often the server may hear whether the player hunts by himself.</summary>
    public const double HuntingGapSeconds = 0.5;

    public static bool TryRead(Packet packet, out uint uid, out byte state)
    {
        (uid, state) = (0, 0);
        if (packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        (uid, state) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    /// <summary>The effect that shows a state; null for none.</summary>
    public static string? SetOf(byte state) => state switch
    {
        StateSleep => "PARAM_SLEEP",
        StateAggro => "SYSTEM_AGGRO_EFFECT",
        StateMacro => "SYSTEM_MACRO_EFFECT",
        _ => null,
    };

    public static bool Known(byte state) => state <= StateMacro;

    public static bool IsCharacter(SpawnKind kind) => kind <= SpawnKind.Structure;

    public static Packet Hunting(bool on)
    {
        var packet = new Packet(HuntingOpcode);
        packet.WriteUInt8(on ? 1 : 0);
        return packet;
    }
}
