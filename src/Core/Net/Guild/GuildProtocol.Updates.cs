/*
 * Applies the server's running changes to the Guild and notes in GuildNews what the player is
 * told. TryApplyUpdate reads the kind from the first byte and hands the reader on to one method
 * per kind. Those read all their fields into locals, check read.Missed, and only then write to the
 * guild, so that a member or guild is changed wholly or not at all. Names needed for a line are
 * taken before the entry or the guild is cleared. Lines about a member coming or going also depend
 * on PendingJoinName and Announced, which last from one update to the next.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What changes in the guild while one plays.
public static partial class GuildProtocol
{
    public const byte KindDisbanded = 1, KindJoined = 2, KindLeft = 3, KindGuild = 5, KindMember = 6, KindUnionJoined = 13,
        KindUnionGuild = 14, KindUnionLeft = 18, KindPermissions = 20, KindMembers = 22, KindWarRefused = 50;

    /// <summary>
    /// Zero means online, so the byte must be compared with this and not taken as a yes or no.
    /// </summary>
    const byte OnlineStatus = 0;

    /// <summary>Applies a change. False when it was malformed; a member or guild that was read in full before that counts.</summary>
    /// <param name="news">Has afterwards what the player is told.</param>
    public static bool TryApplyUpdate(Packet? packet, Guild guild, string myName, GuildNews news)
    {
        ArgumentNullException.ThrowIfNull(guild);
        ArgumentNullException.ThrowIfNull(news);
        news.Reset();
        var read = new KeepReader(packet);
        switch (read.U8())
        {
            // This kind has no more fields whose reading would be checked later, so the check
            // stands here. The line is written before LeaveGuild, which clears the guild and its
            // name.
            case KindDisbanded when !read.Missed:
                news.Disbanded(guild.Name);
                LeaveGuild(guild, news);
                break;
            case KindJoined:
                ApplyJoined(read, guild);
                break;
            case KindLeft:
                ApplyLeft(read, guild, myName, news);
                break;
            case KindGuild:
                ApplyGuild(read, guild, news);
                break;
            case KindMember:
                var id = read.U32();
                ApplyMember(read, guild, id, read.U8(), myName, news);
                break;
            case KindUnionJoined:
                ApplyUnionJoined(read, guild, news);
                break;
            case KindUnionGuild:
                ApplyUnionGuild(read, guild, news);
                break;
            case KindUnionLeft:
                ApplyUnionLeft(read, guild, news);
                break;
            case KindPermissions:
                // Each entry is an id and its rights, 2 * 4 = 8 bytes. Both are read before the
                // member is tested, so an unknown id doesn't shift the entries behind it.
                for (var count = read.Count(2 * sizeof(uint)); count > 0; count--)
                {
                    var (member, rights) = (guild.Find(read.U32()), read.U32());
                    if (member != null)
                        member.Permissions = rights;
                }
                break;
            case KindMembers:
                var members = read.Count(sizeof(uint));
                // One mask holds for all members of the list: with mask 3 each entry is an id, a
                // level byte and a status byte. The loop ends at the first entry cut short;
                // members before it keep their changes and their lines.
                for (var mask = read.U8(); members > 0 && !read.Missed; members--)
                    ApplyMember(read, guild, read.U32(), mask, myName, news);
                break;
            case KindWarRefused:
                // The name follows only after a 0; with any other byte nothing is told. Missed is
                // tested last, so that it covers the name too.
                if (read.U8() == 0 && read.Text() is var name && !read.Missed)
                    news.WarRefused(name);
                break;
        }
        // An unknown kind changes nothing and still gives true, as nothing was cut short.
        return !read.Missed;
    }

    static void LeaveGuild(Guild guild, GuildNews news)
    {
        guild.Clear();
        news.LeftGuild = news.UnionChanged = true;
    }

    /// <summary>
    /// Tells the player nothing yet. The name waits in PendingJoinName until a status update shows
    /// the member online, and MemberStatusLines then writes the line. An entry with the same id is
    /// replaced, not doubled.
    /// </summary>
    static void ApplyJoined(KeepReader read, Guild guild)
    {
        var member = Member(read);
        if (read.Missed)
            return;
        guild.PendingJoinName = member.Name;
        guild.Members.RemoveAll(known => known.Id == member.Id);
        guild.Members.Add(member);
    }

    static void ApplyLeft(KeepReader read, Guild guild, string myName, GuildNews news)
    {
        const byte left = 1, expelled = 2;

        var (member, reason) = (guild.Find(read.U32()), read.U8());
        if (read.Missed)
            return;
        // Somebody not listed is never taken for the player. When it is him, the whole guild is
        // cleared whatever the reason; when it is another, only his entry goes, and a line is
        // written only if he was expelled.
        var isMe = member != null && member.Name.Equals(myName, StringComparison.OrdinalIgnoreCase);
        if (reason == left && isMe)
            news.ILeft(guild.Name);
        else if (reason == expelled)
            news.Expelled(member?.Name ?? "");
        if (isMe)
            LeaveGuild(guild, news);
        else if (member != null)
            guild.Members.Remove(member);
    }

    static void ApplyGuild(KeepReader read, Guild guild, GuildNews news)
    {
        const byte level = 4, points = 8, notice = 16, mercenaries = 64;

        var flags = read.U8();
        // Fields come in this order, and only those whose bit is set; the others keep their
        // present value. Flags 12 (4 + 8) mean one byte of level and then four bytes of points.
        var newLevel = (flags & level) != 0 ? read.U8() : guild.Level;
        var newPoints = (flags & points) != 0 ? read.U32() : guild.GatheredSp;
        var (title, text) = (flags & notice) != 0 ? (read.Text(), read.Text(lines: true)) : (guild.NoticeTitle, guild.NoticeText);
        var attribute = (flags & mercenaries) != 0 ? read.U8() : guild.MercenaryAttribute;
        if (read.Missed)
            return;
        (guild.Level, guild.GatheredSp, guild.NoticeTitle, guild.NoticeText, guild.MercenaryAttribute) = (newLevel, newPoints, title, text, attribute);
        // The bit decides, not a comparison with the old level. With level and notice both set,
        // the notice's line comes second and is the one that GuildNews.Key gives.
        if ((flags & level) != 0)
            news.LevelUp(newLevel);
        if ((flags & notice) != 0)
            news.NoticeChanged();
    }

    static void ApplyMember(KeepReader read, Guild guild, uint id, byte mask, string myName, GuildNews news)
    {
        const byte level = 1, status = 2, rank = 4, contribution = 8, rights = 16, title = 32, position = 64;

        // Fields of somebody unknown are read all the same: others follow.
        var listed = guild.Find(id);
        // The blank member only supplies values for fields that are not sent; it never gets into
        // the guild.
        var member = listed ?? new GuildMember();
        var newLevel = (mask & level) != 0 ? read.U8() : member.Level;
        var online = (mask & status) != 0 ? read.U8() == OnlineStatus : member.Online;
        var newRank = (mask & rank) != 0 ? read.U8() : member.Class;
        var newContribution = (mask & contribution) != 0 ? read.U32() : member.Contribution;
        var newRights = (mask & rights) != 0 ? read.U32() : member.Permissions;
        var newTitle = (mask & title) != 0 ? read.Text() : member.GrantName;
        var newPosition = (mask & position) != 0 ? read.U8() : member.SiegePosition;
        if (listed == null || read.Missed)
            return;
        (member.Level, member.Online, member.Class, member.Contribution) = (newLevel, online, newRank, newContribution);
        (member.Permissions, member.GrantName, member.SiegePosition) = (newRights, newTitle, newPosition);
        // Runs after the new values are set, because MemberStatusLines looks at the new Online and
        // the old Announced.
        if ((mask & status) != 0)
            MemberStatusLines(guild, member, myName, news);
    }

    /// <summary>
    /// A member who goes offline is told unless it is the player. One who is online is told as
    /// joined if his name is pending, and otherwise as logged on, once. The player himself gets the
    /// guild's notice instead, if its title isn't empty.
    /// </summary>
    static void MemberStatusLines(Guild guild, GuildMember member, string myName, GuildNews news)
    {
        var isMe = member.Name == myName;
        if (!member.Online)
        {
            if (!isMe)
                news.LoggedOff(member.Name);
        }
        else if (member.Name == guild.PendingJoinName)
        {
            news.Joined(member.Name);
            guild.PendingJoinName = "";
        }
        else if (!member.Announced)
        {
            if (!isMe)
                news.LoggedOn(member.Name);
            else if (guild.NoticeTitle.Length > 0)
                news.Notice(guild.NoticeTitle);
        }
        // Keeps a repeated online status silent, also after a join, and going offline sets it back
        // so that the next logon is told again.
        member.Announced = member.Online;
    }

    static void ApplyUnionJoined(KeepReader read, Guild guild, GuildNews news)
    {
        var joined = UnionGuildFrom(read);
        if (read.Missed)
            return;
        Join(guild, joined);
        news.UnionChanged = true;
        news.UnionJoined(joined.Name);
    }

    /// <summary>
    /// All fields are read for a guild that isn't listed too, into an object that is then dropped.
    /// The master bit covers two fields, name and model: flags 12 (4 + 8) bring a text, four bytes
    /// and one byte.
    /// </summary>
    static void ApplyUnionGuild(KeepReader read, Guild guild, GuildNews news)
    {
        const byte name = 1, level = 2, master = 4, members = 8;

        var flags = read.U8();
        var listed = guild.FindUnionGuild(read.U32());
        var changed = listed ?? new UnionGuild();
        var newName = (flags & name) != 0 ? read.Text() : changed.Name;
        var newLevel = (flags & level) != 0 ? read.U8() : changed.Level;
        var (newMaster, model) = (flags & master) != 0 ? (read.Text(), read.U32()) : (changed.MasterName, changed.MasterRefObjId);
        var newMembers = (flags & members) != 0 ? read.U8() : changed.MemberCount;
        if (read.Missed)
            return;
        (changed.Name, changed.Level, changed.MasterName, changed.MasterRefObjId, changed.MemberCount) = (newName, newLevel, newMaster, model, newMembers);
        news.UnionChanged = true;
    }

    static void ApplyUnionLeft(KeepReader read, Guild guild, GuildNews news)
    {
        const byte left = 1, expelled = 2, broken = 3;

        var what = read.U8();
        if (what is left or expelled)
        {
            // Looked up before the removal, since the line needs the name; a guild not listed
            // gives an empty one.
            var gone = guild.FindUnionGuild(read.U32());
            if (read.Missed)
                return;
            if (what == left)
                news.UnionLeft(gone?.Name ?? "");
            else
                news.UnionExpelled(gone?.Name ?? "");
            // The count is taken before the removal, so 1 means that no guild would remain. The
            // player's own guild is known by its name. In both cases the whole union is dropped;
            // with three guilds listed, another one leaving just makes two.
            if (guild.Union.Count <= 1 || (gone != null && gone.Name == guild.Name))
                guild.LeaveUnion();
            else if (gone != null)
                guild.Union.Remove(gone);
            news.UnionChanged = true;
        }
        else if (what == broken)
        {
            guild.LeaveUnion();
            news.UnionBroken();
            news.UnionChanged = true;
        }
    }
}
