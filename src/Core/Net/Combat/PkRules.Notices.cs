/*
 * Turns server packets about fights between players into plain values, or into changes to the
 * guild wars held in a PkContext. The TryRead methods hand back fields and change nothing but the
 * packet's read position, while ReadWarList and ReadWarUpdate write to the context and share
 * AddWar for a single war. The Apply methods keep a caller's set of guild ids at war. Each read
 * moves the packet on, so the order of reads must match the layout, and fixed-size groups are
 * measured before they are read.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells about who fights whom. Readers answer false for notices that are cut short.
public static partial class PkRules
{
    public const ushort State = 0x30BF, PvpMode = 0xB516, GuildTag = 0x30FF, GuildFlag = 0x30EF, WarList = 0x3109, WarUpdate = 0x38F5;

    /// <summary>The guild is told anew, wars and all.</summary>
    public const ushort WarClear = 0x34B4;

    const byte FlagAtWar = 0, FlagPeace = 1;
    const byte WarsGone = 1, WarBegins = 25, WarEnds = 28, GuildRenamed = 35;

    /// <summary>
    /// Needs six bytes: four for the uid, one each for kind and value. Length is the only test, so
    /// on false all three are still 0.
    /// </summary>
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
        // The six bytes are this leading byte, the uid and the cape. A leading byte other than 1
        // also gives false, and is then already consumed.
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
        // From here on false can come with uid and guildId already filled, so the result must be
        // looked at first.
        if (!packet.TryReadText(ushort.MaxValue, out guildName))
            return false;
        // Without a guild name nothing more is read. The answer is true with flag null, which is
        // not the same as flag 0, at war.
        if (guildName.Length == 0)
            return true;
        if (!packet.TryReadText(ushort.MaxValue, out _) || packet.RemainingRead() < restBytes)
            return false;
        packet.ReadUInt32Array(3);
        (post, flag) = (packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    public static bool ReadWarList(Packet? packet, PkContext context, uint myGuildId)
    {
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        var count = packet.ReadUInt8();
        // A count above 0 is enough to mark my guild, before any entry is read. The mark and the
        // wars already added stay if a later entry is cut short.
        if (count > 0)
            context.WarGuildIds.Add(myGuildId);
        for (var i = 0; i < count; i++)
            if (!AddWar(packet, context, myGuildId))
                return false;
        return true;
    }

    public static bool ReadWarUpdate(Packet? packet, PkContext context, uint myGuildId)
    {
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        switch (packet.ReadUInt8())
        {
            case WarsGone:
                context.Wars.Clear();
                return true;
            case WarBegins:
                return AddWar(packet, context, myGuildId);
            // The length is part of the case, so a notice with fewer than eight bytes left falls
            // to the default and gives false.
            case WarEnds when packet.RemainingRead() >= 2 * sizeof(uint):
                var war = packet.ReadUInt32();
                // Invoked while the war is still in the book: a check such as
                // PkEngagement.CancelsOnWarEnd asks Wars.IsEnemy, so it has to run before the
                // removal.
                context.WarEnding?.Invoke();
                context.Wars.Remove(war);
                return true;
            case GuildRenamed when packet.RemainingRead() >= sizeof(uint):
                var guild = packet.ReadUInt32();
                if (!packet.TryReadText(ushort.MaxValue, out var name))
                    return false;
                context.Wars.Rename(guild, name);
                return true;
            default:
                return false;
        }
    }

    /// <summary>For a player who comes into sight.</summary>
    public static void ApplySpawnGuildFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        // Every flag but 0 takes the guild out: 2 does so here, whereas ApplyGuildFlag leaves the
        // set alone for 2.
        if (guildId != 0 && flag == FlagAtWar)
            atWar.Add(guildId);
        else
            atWar.Remove(guildId);
    }

    public static void ApplyGuildTagFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        // Guild 0 with flag 0 is dropped, so that "no guild" doesn't enter the set as a guild at
        // war.
        if (guildId != 0 || flag != FlagAtWar)
            ApplyGuildFlag(atWar, guildId, flag);
    }

    public static void ApplyGuildFlag(HashSet<uint> atWar, uint guildId, byte flag)
    {
        if (flag == FlagAtWar)
            atWar.Add(guildId);
        else if (flag == FlagPeace)
            atWar.Remove(guildId);
    }

    static bool AddWar(Packet packet, PkContext context, uint myGuildId)
    {
        // Seconds left, goal and stake; the two guilds; their points.
        const int stakeBytes = 9, warBytes = stakeBytes + 4 * sizeof(uint);

        if (packet.RemainingRead() < sizeof(uint))
            return false;
        var war = packet.ReadUInt32();
        // An id of 0 is an entry of just these four bytes. It counts as read, so a list goes on
        // with the next.
        if (war == 0)
            return true;
        // After the id come 9 + 4 * 4 = 25 bytes, then the enemy's name, which its own read
        // checks.
        if (packet.RemainingRead() < warBytes)
            return false;
        packet.ReadUInt8Array(stakeBytes);
        var (guildA, guildB) = (packet.ReadUInt32(), packet.ReadUInt32());
        packet.ReadUInt32Array(2);
        if (!packet.TryReadText(ushort.MaxValue, out var enemy))
            return false;
        // Reached only when the whole entry was read, so a cut one leaves the book as it was.
        context.Wars.Add(war, guildA, guildB, enemy, myGuildId);
        return true;
    }
}
