using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// What the server tells the player about himself: bad states, points, the start of his rage and his kills. Readers answer
/// false for notices that are cut short.
/// </summary>
public static class StateProtocol
{
    /// <summary>Points that fill the berserk bar.</summary>
    public const byte MaxVuve = 5;

    public const ushort StateInfo = 0x30D2, PkPenalty = 0x30CD, PkDaily = 0x30CE, PkTotal = 0x30D3, BerserkRequest = 0x70A7, Points = 0x304E;

    public const byte PointsStat = 3, PointsVuve = 4;

    const int HasHp = 1, HasMp = 2, HasStates = 4, HasGauge = 8;
    const int StateBytes = 8, VitalsBytes = 7;

    /// <param name="records">Gets the states in place of what it holds.</param>
    public static bool ReadStateInfo(Packet? packet, out uint bits, List<AbnormalState> records)
    {
        records.Clear();
        bits = 0;
        if (packet == null || packet.RemainingRead() < sizeof(uint))
            return false;
        var mask = packet.ReadUInt32();
        if (packet.RemainingRead() < uint.PopCount(mask) * StateBytes)
            return false;
        for (var left = mask; left != 0; left &= left - 1)
        {
            var bit = Lowest(left);
            var (duration, elapsed, detail) = (packet.ReadUInt32(), packet.ReadUInt16(), packet.ReadUInt16());
            records.Add(new(bit, Times100(duration), elapsed * 100u,
                (bit & AbnormalStates.PowerMask) != 0 ? detail : (ushort)0,
                (bit & AbnormalStates.LevelMask) != 0 ? (byte)detail : (byte)0));
        }
        bits = mask;
        return true;
    }

    /// <summary>Reads the states of a vitals notice, which tells no more than their levels.</summary>
    /// <param name="levels">Gets those that have a level in place of what it holds.</param>
    public static bool ReadVitalsStates(Packet? packet, out uint uid, out uint bits, List<AbnormalState> levels)
    {
        levels.Clear();
        (uid, bits) = (0, 0);
        if (packet == null || packet.RemainingRead() < VitalsBytes)
            return false;
        uid = packet.ReadUInt32();
        packet.ReadUInt16();
        var parts = packet.ReadUInt8();
        var before = Part(HasHp, sizeof(uint)) + Part(HasMp, sizeof(uint)) + Part(HasGauge, sizeof(ushort));
        if ((parts & HasStates) == 0 || packet.RemainingRead() < before + sizeof(uint))
            return false;
        packet.SeekRead(before, SeekOrigin.Current);
        var mask = packet.ReadUInt32();
        if (packet.RemainingRead() < uint.PopCount(mask & AbnormalStates.LevelMask))
            return false;
        for (var left = mask & AbnormalStates.LevelMask; left != 0; left &= left - 1)
            levels.Add(new(Lowest(left), 0, 0, 0, packet.ReadUInt8()));
        bits = mask;
        return true;

        int Part(int flag, int bytes) => (parts & flag) != 0 ? bytes : 0;
    }

    /// <param name="kind">See <see cref="PointsStat"/>; the same notice tells gold and others, which are left alone.</param>
    /// <param name="source">Whom berserk points come from.</param>
    public static bool ReadPoints(Packet? packet, out byte kind, out ushort value, out uint source)
    {
        (kind, value, source) = (0, 0, 0);
        if (packet == null || packet.RemainingRead() < 1)
            return false;
        kind = packet.ReadUInt8();
        switch (kind)
        {
            case PointsStat when packet.RemainingRead() >= sizeof(ushort):
                value = packet.ReadUInt16();
                return true;
            case PointsVuve when packet.RemainingRead() > sizeof(uint):
                (value, source) = (packet.ReadUInt8(), packet.ReadUInt32());
                return true;
            default:
                return false;
        }
    }

    /// <summary>Reads a count of kills, or the punishment for them, by the packet's opcode.</summary>
    public static bool ReadPk(Packet? packet, out uint value)
    {
        value = 0;
        switch (packet?.Opcode)
        {
            case PkPenalty when packet.RemainingRead() >= sizeof(uint):
                value = packet.ReadUInt32();
                return true;
            case PkDaily when packet.RemainingRead() >= 1:
                value = packet.ReadUInt8();
                return true;
            case PkTotal when packet.RemainingRead() >= sizeof(ushort):
                value = packet.ReadUInt16();
                return true;
            default:
                return false;
        }
    }

    /// <summary>Tenths of a second as milliseconds, the longest time when that is too many.</summary>
    public static uint Times100(uint value) => (uint)Math.Min(uint.MaxValue, value * 100L);

    /// <summary>The player wants to go berserk.</summary>
    public static Packet Berserk()
    {
        var packet = new Packet(BerserkRequest);
        packet.WriteUInt8(1);
        return packet;
    }

    static uint Lowest(uint mask) => mask & (~mask + 1);
}
