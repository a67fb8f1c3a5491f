using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The rage that lends strength and, from some level on ("Vuve"), a title; and the other states of a body.</summary>
public static partial class BerserkRules
{
    public const ushort VuveLevelUpdate = 0x30DF;

    /// <summary>Body states among the other states of somebody, and their values.</summary>
    public const byte StateType = 4, Berserk = 1, SeeThrough = 4;

    /// <summary>Effect sets of a rage: below the first Vuve level, from there on, and shared by a party.</summary>
    public const string VuveMode = "SYSTEM_CH_HWANMODE", Vuve2Mode = "SYSTEM_CH_VUVE2MODE", Vuve2LinkMode = "SYSTEM_CH_VUVE2LINKMODE";

    /// <summary>What flies to somebody from the party that shares his rage.</summary>
    public const string Vuve2LinkStart = "SYSTEM_CH_VUVE2LINK_START";

    /// <param name="link">Not 0 when the party shares the rage.</param>
    public static bool ReadBodyState(Packet? packet, out uint uid, out byte value, out byte link)
    {
        (uid, value, link) = (0, 0, 0);
        if (packet == null || packet.RemainingRead() <= sizeof(uint) + 1)
            return false;
        var state = CombatProtocol.ReadState(packet);
        if (state.Type != StateType)
            return false;
        (uid, value) = (state.UniqueId, state.Value);
        if (value == Berserk && packet.RemainingRead() > 0)
            link = packet.ReadUInt8();
        return true;
    }

    public static bool ReadVuveLevel(Packet? packet, out uint uid, out byte level)
    {
        (uid, level) = (0, 0);
        if (packet == null || packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        (uid, level) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    public static string StartSet(byte vuveLevel, byte link) => link != 0 ? Vuve2LinkMode : vuveLevel != 0 ? Vuve2Mode : VuveMode;

    /// <summary>Whether somebody's rage sends something to a party member whose shared rage begins.</summary>
    public static bool JoinsLinkStart(byte state, byte vuveLevel, bool isStarter) => state == Berserk && vuveLevel != 0 && !isStarter;

    /// <summary>How much of them shows, 0 to 1.</summary>
    public const float SeeThroughAlpha = 80 / 255f;
}
