/*
 * Reads the server's packets about academies: the whole academy, single changes, the pages of the
 * matching list and requests to join. Fields are read in packet order without a check after each
 * one; Missed is asked at the end, and a result that came up short is dropped. Answers to the
 * player's own requests go through GuildKeeperProtocol.Read first, which gives success or an error
 * code. TryRead is the shared core for a whole academy, used for the info packet, after joining
 * and after founding.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells of academies. Nothing is taken from a packet that is cut short.
public static partial class AcademyProtocol
{
    public const byte KindDisbanded = 1, KindJoined = 2, KindLeft = 3, KindGraduated = 4, KindMember = 5, KindNotice = 7, KindInfo = 10,
        KindField668 = 12, KindMemberData = 13;

    /// <summary>How a member left.</summary>
    public const byte LeftSelf = 1, LeftBanned = 2, LeftQuietly = 3;

    /// <summary>What of a member changed.</summary>
    public const byte MemberState = 1, MemberLevel = 2, MemberHonorPoints = 3, MemberField88 = 6, MemberModel = 7;

    /// <summary>
    /// The sums of the fixed fields, skipped ones included, with two bytes for each text: 49 and
    /// two texts for a member, 32 and two texts for an entry. They change with Member and Entry.
    /// </summary>
    const int LeastMember = 53, LeastEntry = 36;

    /// <summary>Fills the academy; a malformed packet leaves it empty.</summary>
    public static bool TryReadInfo(Packet? packet, Academy academy)
    {
        ArgumentNullException.ThrowIfNull(academy);
        return TryRead(new(packet), academy);
    }

    public static bool TryReadUpdate(Packet? packet, out AcademyUpdate? update)
    {
        var read = new KeepReader(packet);
        var kind = read.U8();
        // Each arm reads just the fields of its kind, and an unknown kind gives null. With
        // KindMemberData the id goes into the update itself, while the new member gets only its
        // object name and place.
        update = kind switch
        {
            KindDisbanded => new(kind),
            KindJoined => new(kind, Member: Member(read)),
            KindLeft or KindGraduated => new(kind, read.U32(), read.U8()),
            KindMember => Change(read, read.U32(), read.U8()),
            KindNotice => new(kind, Title: read.Text(), Text: read.Text(lines: true)),
            KindInfo => Joined(read),
            KindField668 => new(kind, Sub: read.U8()),
            KindMemberData => new(kind, read.U32(), Member: Place(read, new())),
            _ => null,
        };
        // The update may have been built from missing bytes, so it is thrown away here.
        if (read.Missed)
            update = null;
        return update != null;
    }

    public static bool TryReadResult(Packet? packet, out bool ok, out ushort error) => GuildKeeperProtocol.TryReadResult(packet, out ok, out error);

    /// <param name="isNew">Not a change.</param>
    public static bool TryReadRegistered(Packet? packet, bool isNew, out bool ok, out MatchEntry? own, out ushort error)
    {
        own = null;
        // A refusal returns true only when the packet was complete and carries an error code other
        // than 0; ok then stays false.
        if (!GuildKeeperProtocol.Read(packet, out ok, out error, out var read) || !ok)
            return !read.Missed && !ok && error != 0;
        var entry = new MatchEntry(read.U32(), read.U32(), read.U8(), read.Text());
        // The answer to a new entry has one more number here; it is read only so that a packet
        // lacking it counts as cut short.
        if (isNew)
            read.U32();
        ok = !read.Missed;
        own = ok ? entry : null;
        return ok;
    }

    /// <summary>
    /// Look at the return value before ok and id: it is false when the id is cut short.
    /// </summary>
    public static bool TryReadDeleted(Packet? packet, out bool ok, out uint id, out ushort error)
    {
        var known = GuildKeeperProtocol.Read(packet, out ok, out error, out var read);
        id = ok ? read.U32() : 0;
        return known && !read.Missed;
    }

    public static bool TryReadPage(Packet? packet, List<MatchEntry> entries, out bool ok, out byte page, out byte pages, out ushort error)
    {
        ArgumentNullException.ThrowIfNull(entries);
        entries.Clear();
        var known = GuildKeeperProtocol.Read(packet, out ok, out error, out var read);
        (page, pages) = ok ? (read.U8(), read.U8()) : ((byte)0, (byte)0);
        // The count is taken once, at the start; after a refusal it is 0 and nothing more is read.
        for (var count = ok ? read.Count(LeastEntry) : 0; count > 0; count--)
            entries.Add(Entry(read));
        if (!read.Missed)
            return known;
        entries.Clear();
        return ok = false;
    }

    /// <param name="outcome">0 cancelled, 1 taken, 2 not answered in time.</param>
    public static bool TryReadJoinResult(Packet? packet, out bool ok, out byte outcome, out ushort error)
    {
        var known = GuildKeeperProtocol.Read(packet, out ok, out error, out var read);
        // A refusal gives 0 as well, the same value as cancelled, so ok has to be looked at first.
        outcome = ok ? read.U8() : (byte)0;
        return known && !read.Missed;
    }

    public static bool TryReadJoinRequest(Packet? packet, out AcademyJoinRequest? request)
    {
        var read = new KeepReader(packet);
        var (first, second) = (read.U32(), read.U32());
        // Eight bytes between the two leading numbers and the rest are passed over.
        read.Skip(2 * sizeof(uint));
        request = new(first, second, read.U8(), read.U8(), read.U32(), read.Text());
        if (read.Missed)
            request = null;
        return request != null;
    }

    /// <summary>The rest of a question whose kind and asker have been read.</summary>
    public static bool TryReadInviterName(Packet? packet, out string name)
    {
        var read = new KeepReader(packet);
        name = read.Text();
        return !read.Missed;
    }

    internal static bool TryRead(KeepReader read, Academy academy)
    {
        // Cleared first, so nothing of an earlier academy survives, whether the read succeeds or
        // fails.
        academy.Clear();
        academy.Id = read.U32();
        read.Skip(4 * sizeof(uint));
        (academy.HonorLevel, academy.NoticeTitle, academy.NoticeText) = (read.U8(), read.Text(), read.Text(lines: true));
        var count = read.Count(LeastMember);
        // At most MaxMembers are read, however large the count. With a count of 9, eight are read,
        // and then the academy is refused and emptied below.
        for (var i = 0; i < Math.Min(count, MaxMembers); i++)
        {
            academy.Members.Add(Member(read));
            academy.NoteGuardian(academy.Members[^1]);
        }
        academy.Exists = !read.Missed && count <= MaxMembers;
        if (!academy.Exists)
            academy.Clear();
        return academy.Exists;
    }

    /// <summary>
    /// The initialisers run as written, so reordering them would change which bytes each field
    /// gets. The first number and 17 bytes after the role are read past.
    /// </summary>
    static AcademyMember Member(KeepReader read)
    {
        read.U32();
        var member = new AcademyMember { Id = read.U32(), RefObjId = read.U32(), Name = read.Text(), Role = read.U8() };
        read.Skip(sizeof(byte) + 4 * sizeof(uint));
        (member.Field88, member.Level, member.HonorPoints, member.Offline) = (read.U8(), read.U8(), read.U32(), read.U8() == 1);
        (member.WorldId, member.Region, member.X, member.Y, member.Z) = (read.U32(), read.U16(), (short)read.U16(), (short)read.U16(), (short)read.U16());
        member.ObjectName = read.Text();
        // Nothing earlier is known, so 0 stands where role and level give no grade: an assistant
        // of level 45 gets 5, one of level 30 gets 0.
        member.Grade = Grade(member.Role, member.Level, 0);
        return member;
    }

    /// <summary>
    /// Here the object name comes before the place, while in Member it comes after, so the two
    /// can't share this code.
    /// </summary>
    static AcademyMember Place(KeepReader read, AcademyMember member)
    {
        member.ObjectName = read.Text();
        (member.WorldId, member.Region, member.X, member.Y, member.Z) = (read.U32(), read.U16(), (short)read.U16(), (short)read.U16(), (short)read.U16());
        return member;
    }

    /// <summary>
    /// The width of the value depends on what changed: one byte for state, level and Field88, four
    /// for honour points and model. Anything else gives null, and with it no update.
    /// </summary>
    static AcademyUpdate? Change(KeepReader read, uint member, byte what) => what switch
    {
        MemberState or MemberLevel or MemberField88 => new(KindMember, member, what, Value: read.U8()),
        MemberHonorPoints or MemberModel => new(KindMember, member, what, Value: read.U32()),
        _ => null,
    };

    static AcademyUpdate? Joined(KeepReader read)
    {
        const byte joined = 1, refused = 2;

        // Read into an academy of its own, so the one on show stays as it is until the caller
        // takes this one over.
        var academy = new Academy();
        return read.U8() switch
        {
            joined when TryRead(read, academy) => new(KindInfo, Sub: joined, Academy: academy),
            refused => new(KindInfo, Sub: refused, Error: read.U16()),
            _ => null,
        };
    }

    /// <summary>
    /// The number after the title is dropped. The first four fields are the same as in
    /// TryReadRegistered, whose answer doesn't carry the later ones.
    /// </summary>
    static MatchEntry Entry(KeepReader read)
    {
        var (id, academy, type, title) = (read.U32(), read.U32(), read.U8(), read.Text());
        read.U32();
        return new(id, academy, type, title, read.U8(), read.U8(), read.U32(), read.Text(), read.U32(), read.U8(), read.U32(), read.U32());
    }
}
