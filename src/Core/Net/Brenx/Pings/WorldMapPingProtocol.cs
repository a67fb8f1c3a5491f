using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Pings on the large map: who may send them, and how they travel.</summary>
public static partial class WorldMapPingProtocol
{
    public const ushort RequestOpcode = 0x74F0, PingOpcode = 0xAAA9;
    public const byte TypeNone = 0, TypeParty = 1, TypeGuild = 2;

    /// <summary>Bits of what the player may do.</summary>
    public const byte MayParty = 1, MayGuild = 2;
    public const int MaxNameBytes = 64, MaxPings = 64;

    /// <summary>The sign's picture is a strip of so many.</summary>
    public const int SignFrames = 12, FrameMs = 100, SignSize = 32;

    public const string TextWait = "Please wait {0} seconds before pinging again.",
        TextParty = "Party ping is selected, press right mouse button to ping the map.",
        TextGuild = "Guild ping is selected, press right mouse button to ping the map.";

    /// <summary>Length of a region's sides.</summary>
    public const float LocalMax = 1920;

    /// <summary>Dungeons can't be pinged.</summary>
    public static bool IsFieldPlace(ushort region, float x, float z) => (short)region > 0 && InRegion(x) && InRegion(z);

    public static bool InRegion(float coordinate) => coordinate is >= 0 and <= LocalMax;

    /// <returns>Null for a place that can't be pinged.</returns>
    public static Packet? Request(byte type, ushort region, float x, float z)
    {
        if (type is not (TypeParty or TypeGuild) || !IsFieldPlace(region, x, z))
            return null;
        var packet = new Packet(RequestOpcode);
        packet.WriteUInt8(type);
        packet.WriteUInt16(region);
        packet.WriteSingle(x);
        packet.WriteSingle(z);
        packet.WriteSingle(z); // servers expect it twice
        return packet;
    }

    public static bool TryRead(Packet? packet, out WorldMapPing ping)
    {
        const int leastBytes = 17;

        ping = default;
        if (packet == null || packet.RemainingRead() < leastBytes)
            return false;
        var read = new WorldMapPing(packet.ReadUInt8(), packet.ReadUInt16(), packet.ReadSingle(), packet.ReadSingle(), packet.ReadSingle(), "");
        if (!packet.TryReadText(MaxNameBytes, out var name))
            return false;
        ping = read with { Name = name };
        return true;
    }

    public static byte Allowed(bool inParty, bool partyMaster, bool allowMembers, bool guildCommander) =>
        (byte)((inParty && (partyMaster || allowMembers) ? MayParty : 0) | (guildCommander ? MayGuild : 0));

    /// <summary>What a press of the button leads to: the party's ping, the guild's, none, without those that the player may not send.</summary>
    public static byte NextMode(byte mode, byte allowed, in WorldMapPingSettings settings)
    {
        if (allowed == 0 || !settings.AnyFunction)
            return mode;
        if (mode == TypeNone && settings.Party && (allowed & MayParty) != 0)
            return TypeParty;
        return mode < TypeGuild && settings.Guild && (allowed & MayGuild) != 0 ? TypeGuild : TypeNone;
    }

    /// <summary>Where the button stands in the map's window: left of those that the map shows.</summary>
    public static (int X, int Y) ButtonPlace(int windowWidth, bool entireMap, int mapId)
    {
        const int firstFortress = 1001, lastFortress = 1003, besideOne = 83, besideTwo = 121, top = 39;
        return (windowWidth - (entireMap || mapId is >= firstFortress and <= lastFortress ? besideOne : besideTwo), top);
    }

    /// <summary>Which picture of the strip shows so long after the ping came.</summary>
    public static int Frame(double elapsedMs) => elapsedMs > 0 ? (int)(elapsedMs / FrameMs % SignFrames) : 0;
}
