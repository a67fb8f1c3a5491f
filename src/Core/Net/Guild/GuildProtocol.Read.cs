/*
 * Reads the whole guild, its union and the server's answers out of packets. Each method wraps its
 * packet in a KeepReader, reads the fields in the order they were sent, and takes read.Missed as
 * the sign that the packet was too short. The Try methods return false then, and their out values
 * must not be used. That return value is separate from ok, which tells whether the server accepted
 * the request, so a caller has to check both. Member and UnionGuildFrom build one entry each and
 * leave the check of Missed to their caller.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The whole guild and its union, and answers. What is cut short is refused before it changes anything, except the whole
// guild: once its name is there, the members that came count.
public static partial class GuildProtocol
{
    /// <summary>
    /// Smallest entry that UnionGuildFrom can read: 4 + 1 + 4 + 1 bytes of numbers, and 2 for each
    /// of the two texts when they are empty, make 14.
    /// </summary>
    const int LeastUnionGuild = 14;

    public static bool ReadResult(Packet? packet, out ushort error) => ServerResult.Read(packet, out error);

    /// <summary>Reads the whole guild; false when it was cut short.</summary>
    public static bool TryReadInfo(Packet? packet, Guild guild)
    {
        ArgumentNullException.ThrowIfNull(guild);
        // Saved before guild.Clear, since this packet says nothing of the union; put back at the
        // end if the guild is still the same.
        var (id, unionId, crest, master) = (guild.Id, guild.UnionId, guild.UnionCrestRevision, guild.UnionMasterGuildId);
        UnionGuild[] union = guild.Exists ? [.. guild.Union] : [];

        var read = new KeepReader(packet);
        var (newId, name) = (read.U32(), read.Text());
        // The last point at which the guild is still untouched. A false result further down leaves
        // a guild that is filled in part.
        if (read.Missed)
            return false;
        guild.Clear();
        (guild.Exists, guild.Id, guild.Name) = (true, newId, name);
        guild.Level = read.U8();
        guild.GatheredSp = read.U32();
        guild.NoticeTitle = read.Text();
        guild.NoticeText = read.Text(lines: true);
        guild.CrestRevision = read.U32();
        guild.MercenaryAttribute = read.U8();
        for (var count = read.U8(); count > 0; count--)
        {
            var member = Member(read);
            if (read.Missed)
                break;
            // An id that comes twice counts once, and the first entry stays.
            if (guild.Find(member.Id) == null)
                guild.Members.Add(member);
        }
        // The second list may be absent: a packet that ends after the members is complete.
        if (read.Left > 0)
            for (var count = read.U8(); count > 0; count--)
            {
                var vote = new GuildRelation { Id = read.U32(), Kind = read.U8(), Value = read.U32() };
                if (read.Missed)
                    break;
                if (guild.FindRelation(vote.Id) == null)
                    guild.Relations.Add(vote);
            }

        // The union is told apart from the guild, and not again when only the guild is.
        if (union.Length > 0 && guild.Id == id)
        {
            (guild.UnionId, guild.UnionCrestRevision, guild.UnionMasterGuildId) = (unionId, crest, master);
            // Happens only under the same guild id. With another id the old union stays dropped
            // until TryReadUnion brings the new one.
            guild.Union.AddRange(union);
        }
        return !read.Missed;
    }

    /// <summary>
    /// Collects the guilds in a list of its own first, so that a packet cut short changes nothing.
    /// Then they are added to those already known: nothing is removed, and a guild already listed
    /// keeps its old entry.
    /// </summary>
    public static bool TryReadUnion(Packet? packet, Guild guild)
    {
        var read = new KeepReader(packet);
        var (id, crest, master) = (read.U32(), read.U32(), read.U32());
        var count = read.Count(LeastUnionGuild);
        var joined = new List<UnionGuild>();
        for (; count > 0; count--)
            joined.Add(UnionGuildFrom(read));
        if (read.Missed)
            return false;
        (guild.UnionId, guild.UnionCrestRevision, guild.UnionMasterGuildId) = (id, crest, master);
        foreach (var other in joined)
            Join(guild, other);
        return true;
    }

    /// <param name="penaltySeconds">How long the player must wait after he left another guild.</param>
    public static bool TryReadCreateResult(Packet? packet, Guild guild, out bool ok, out ushort error, out uint penaltySeconds)
    {
        // Only this refusal carries a waiting time. If fewer than 4 bytes follow, the time is 0
        // and the answer still counts as read.
        const ushort penalty = 0x4C3C;

        var read = new KeepReader(packet);
        ok = read.Accepted(out error);
        penaltySeconds = error == penalty && read.Left >= sizeof(uint) ? read.U32() : 0;
        // TryReadInfo puts a new reader on the same packet, so this relies on the packet keeping
        // its position behind the result. With ok true, false can still come back when the guild's
        // data is cut short.
        return ok ? TryReadInfo(packet, guild) : !read.Missed;
    }

    public static bool TryReadDonateResult(Packet? packet, out bool ok, out uint gp, out ushort error)
    {
        var read = new KeepReader(packet);
        ok = read.Accepted(out error);
        gp = ok ? read.U32() : 0;
        return !read.Missed;
    }

    /// <summary>
    /// Only reads the answer; changing the member in the guild is left to the caller. After a
    /// refusal id and position are 0.
    /// </summary>
    public static bool TryReadPositionResult(Packet? packet, out bool ok, out uint memberId, out byte position, out ushort error)
    {
        var read = new KeepReader(packet);
        ok = read.Accepted(out error);
        (memberId, position) = ok ? (SecondU32(read), read.U8()) : (0, (byte)0);
        return !read.Missed;
    }

    public static bool TryReadGrantNameResult(Packet? packet, out bool ok, out uint memberId, out string grantName, out ushort error)
    {
        var read = new KeepReader(packet);
        ok = read.Accepted(out error);
        (memberId, grantName) = ok ? (SecondU32(read), read.Text()) : (0, "");
        return !read.Missed;
    }

    public static bool TryReadPositionChanged(Packet? packet, out string memberName, out byte position)
    {
        var read = new KeepReader(packet);
        // The leading number is skipped, as the member is told by name; without this read the name
        // would start 4 bytes too early.
        read.U32();
        (memberName, position) = (read.Text(), read.U8());
        return !read.Missed;
    }

    public static bool TryReadGrantNameChanged(Packet? packet, out string memberName, out string grantName)
    {
        var read = new KeepReader(packet);
        read.U32();
        (memberName, grantName) = (read.Text(), read.Text());
        return !read.Missed;
    }

    public static bool TryReadGuildLineCleared(Packet? packet, out uint playerUid)
    {
        var read = new KeepReader(packet);
        playerUid = read.U32();
        return !read.Missed;
    }

    public static bool TryReadPlayerGuild(Packet? packet, out uint playerUid, out uint guildId, out string guildName, out string grantName)
    {
        var read = new KeepReader(packet);
        (playerUid, guildId, guildName) = (read.U32(), read.U32(), read.Text());
        // Without a guild name no title follows, so reading one would make a complete packet count
        // as cut short.
        grantName = guildName.Length > 0 ? read.Text() : "";
        return !read.Missed;
    }

    // The answer begins with who asked.
    static uint SecondU32(KeepReader read)
    {
        read.U32();
        return read.U32();
    }

    /// <summary>
    /// Initializers run from top to bottom, so the order of these lines is the order of the bytes.
    /// Moving one shifts every field after it.
    /// </summary>
    static GuildMember Member(KeepReader read) =>
        new()
        {
            Id = read.U32(),
            Name = read.Text(),
            Class = read.U8(),
            Level = read.U8(),
            Contribution = read.U32(),
            Permissions = read.U32(),
            Record48 = read.U32(),
            Record52 = read.U32(),
            Record56 = read.U32(),
            GrantName = read.Text(),
            RefObjId = read.U32(),
            SiegePosition = read.U8(),
            Online = read.U8() == OnlineStatus,
        };

    /// <summary>
    /// As in Member, the order of the lines is the order in the packet. A change of the fields also
    /// changes LeastUnionGuild.
    /// </summary>
    static UnionGuild UnionGuildFrom(KeepReader read) =>
        new()
        {
            Id = read.U32(),
            Name = read.Text(),
            Level = read.U8(),
            MasterName = read.Text(),
            MasterRefObjId = read.U32(),
            MemberCount = read.U8(),
        };

    /// <summary>
    /// Does nothing, and does not say so, when the guild is already listed or the union has
    /// MaxEntries guilds.
    /// </summary>
    static void Join(Guild guild, UnionGuild joined)
    {
        if (guild.Union.Count < MaxEntries && guild.FindUnionGuild(joined.Id) == null)
            guild.Union.Add(joined);
    }
}
