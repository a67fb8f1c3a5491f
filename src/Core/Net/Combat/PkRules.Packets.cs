/*
 * Takes apart the server's packets on player states, capes and guild flags, and applies guild
 * flags to a set of guild ids at war. The TryRead methods check the length, read the fields in
 * their order and keep no state of their own. The three Apply methods change the set they are
 * given, and differ in how they treat guild 0 and flags other than 0 and 1. Flags looks guilds up
 * in such a set, PkContext.WarGuildIds.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells about who fights whom. Readers answer false for notices that are cut short.
public static partial class PkRules
{
    public const ushort State = 0x30BF, PvpMode = 0xB516, GuildTag = GuildProtocol.PlayerGuild, GuildFlag = 0x30EF;

    const byte FlagAtWar = 0, FlagPeace = 1;

    public static bool TryReadState(Packet? packet, out uint uid, out byte kind, out byte value)
    {
        (uid, kind, value) = (0, 0, 0);
        if (packet == null || packet.RemainingRead() < 6)
            return false;
        (uid, kind, value) = (packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    public static bool TryReadPvpMode(Packet? packet, out uint uid, out byte cape)
    {
        (uid, cape) = (0, 0);
        // The length test must stand first, since the last test already reads a byte.
        if (packet == null || packet.RemainingRead() < 6 || packet.ReadUInt8() != 1)
            return false;
        (uid, cape) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    public static bool TryReadGuildFlag(Packet? packet, out byte flag, out uint guildId)
    {
        (flag, guildId) = (0, 0);
        if (packet == null || packet.RemainingRead() < 5)
            return false;
        (flag, guildId) = (packet.ReadUInt8(), packet.ReadUInt32());
        return true;
    }

    /// <param name="flag">Whether the guild is at war; null when that wasn't told.</param>
    /// <param name="post">In a fortress war.</param>
    public static bool TryReadGuildTag(Packet? packet, out uint uid, out uint guildId, out string guildName, out byte post, out byte? flag)
    {
        const int restBytes = 3 * sizeof(uint) + 2;

        (uid, guildId, guildName, post, flag) = (0, 0, "", 0, null);
        if (packet == null || packet.RemainingRead() < 2 * sizeof(uint))
            return false;
        (uid, guildId) = (packet.ReadUInt32(), packet.ReadUInt32());
        if (!packet.TryReadText(ushort.MaxValue, out guildName))
            return false;
        // A true result can thus carry a null flag, which has to be ruled out before the flag is
        // applied.
        if (guildName.Length == 0)
            return true;
        // The second text and three numbers are only read past, to reach post and flag in the last
        // 2 of these 14 bytes.
        if (!packet.TryReadText(ushort.MaxValue, out _) || packet.RemainingRead() < restBytes)
            return false;
        packet.ReadUInt32Array(3);
        (post, flag) = (packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    /// <summary>For a player who comes into sight.</summary>
    public static void ApplySpawnGuildFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        if (guildId != 0 && flag == FlagAtWar)
            atWar.Add(guildId);
        else
            atWar.Remove(guildId);
    }

    public static void ApplyGuildTagFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        // Only guild 0 with flag 0 stops here; guild 0 with flag 1 goes on and is a harmless
        // removal.
        if (guildId != 0 || flag != FlagAtWar)
            ApplyGuildFlag(atWar, guildId, flag);
    }

    public static void ApplyGuildFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        // A flag such as 2 changes nothing: a guild in the set stays in it.
        if (flag == FlagAtWar)
            atWar.Add(guildId);
        else if (flag == FlagPeace)
            atWar.Remove(guildId);
    }
}
