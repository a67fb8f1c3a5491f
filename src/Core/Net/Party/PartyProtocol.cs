/*
 * Builds the player's party requests and turns the server's messages into changes of a Party.
 * ReadInfo takes a whole party or some of its members straight into the Party, while a single
 * change goes through two steps: ReadUpdate parses it into a PartyUpdate, and Apply carries that
 * out. Both rely on ReadMember, which parses a member's record by the mask in front of it.
 * ReadMemberResult only hands out the player's member id; while Party.MyMemberId is 0, IsMe and
 * SetMyLevel go by name instead. Counts and text lengths beyond their limits throw
 * FormatException.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What game and server tell each other about the player's party.</summary>
public static partial class PartyProtocol
{
    public const ushort CreateRequest = 0x7060, CreateResponse = 0xB060, LeaveRequest = 0x7061, InviteRequest = 0x7062, InviteResponse = 0xB062;
    public const ushort KickRequest = 0x7063, JoinResponse = 0xB067, Info = 0x3065, Update = 0x3864, Distributed = 0x3068;

    /// <summary>Questions of the server about other players' offers, and the player's answers.</summary>
    public const ushort Question = SimpleQuestionProtocol.Opcode;

    /// <summary>Modes of a party: experience and drops are shared, and everybody may invite.</summary>
    public const byte ExpShared = 1, ItemsShared = 2, AnyoneInvites = 4;

    /// <summary>Types of <see cref="Question"/>: to form a party, or to join one.</summary>
    public const byte QuestionNewParty = 2, QuestionJoinParty = 3;

    public const int MaxNameBytes = 64;

    /// <summary>
    /// AllModes is 1 + 2 + 4 = 7. Whole and HasMembers are bits of the first byte of Info: 3 is a
    /// whole party with its members, 2 only some members.
    /// </summary>
    const byte AllModes = ExpShared | ItemsShared | AnyoneInvites, Whole = 1, HasMembers = 2;
    const byte Yes = 1, No = 0, Refuses = 2;

    public static Packet Create(uint playerUid, byte settings)
    {
        var packet = new Packet(CreateRequest);
        packet.WriteUInt32(playerUid);
        packet.WriteUInt8(settings);
        return packet;
    }

    public static Packet Invite(uint playerUid) => WithId(InviteRequest, playerUid);

    /// <summary>From the leader it ends the party.</summary>
    public static Packet Leave() => new(LeaveRequest);

    public static Packet Kick(uint memberId) => WithId(KickRequest, memberId);

    /// <param name="type">Of the question.</param>
    public static Packet AnswerParty(byte type, bool accept)
    {
        var packet = new Packet(Question);
        // Accepting sends the bytes 1 and 1; refusing sends 2 and then a 16-bit error code that
        // depends on the question.
        packet.WriteUInt8(accept ? Yes : Refuses);
        if (accept)
            packet.WriteUInt8(Yes);
        else
            packet.WriteUInt16(type == QuestionJoinParty ? ErrorJoinRefused : ErrorCreateRefused);
        return packet;
    }

    /// <summary>For questions that are no invitations to a party.</summary>
    public static Packet AnswerOther(bool accept)
    {
        var packet = new Packet(Question);
        // Unlike in AnswerParty, the first byte is 1 even for a no, and the second carries the
        // choice.
        packet.WriteUInt8Array([Yes, accept ? Yes : No]);
        return packet;
    }

    /// <summary>The answer to forming or joining a party.</summary>
    /// <param name="memberId">Mine from now on.</param>
    public static bool ReadMemberResult(Packet packet, out uint memberId, out ushort error)
    {
        (memberId, error) = (0, 0);
        if (packet.RemainingRead() == 0)
            return false;
        switch (packet.ReadUInt8())
        {
            case Yes:
                memberId = packet.ReadUInt32();
                return true;
            // A refusal too short for its code goes to the default and leaves error 0.
            case Refuses when packet.RemainingRead() >= sizeof(ushort):
                error = packet.ReadUInt16();
                return false;
            default:
                return false;
        }
    }

    /// <summary>Takes the party as the server describes it; a message that can't be right changes nothing.</summary>
    /// <returns>True when it described the whole party, not some members.</returns>
    public static bool ReadInfo(Packet packet, Party party)
    {
        var flags = packet.ReadUInt8();
        var number = packet.ReadUInt32();
        var isWhole = (flags & Whole) != 0;
        // Leader and settings travel only with a whole party, in that order; otherwise the party's
        // own values are kept and written back below.
        var (leader, settings) = isWhole ? (packet.ReadUInt32(), packet.ReadUInt8()) : (party.LeaderId, party.Settings);

        List<PartyMember> listed = [];
        if ((flags & HasMembers) != 0)
        {
            var count = packet.ReadUInt8();
            if (count > Party.MaxMembers)
                throw new FormatException($"0x{Info:X4} lists {count} party members");
            while (listed.Count < count)
            {
                var member = new PartyMember();
                ReadMember(packet, member);
                // Members are told apart by id alone. A record without the Id field has id 0, so
                // two of those in one list throw as well.
                if (FindIn(listed, member.Id) != null)
                    throw new FormatException($"0x{Info:X4} lists member {member.Id} twice");
                listed.Add(member);
            }
        }
        // Counts who stays beside the listed ones. With 6 in the party and 3 listed, 1 of them
        // known, 5 stay, and 5 + 3 = 8 still fits.
        var kept = isWhole ? 0 : party.Members.Count(member => FindIn(listed, member.Id) == null);
        if (kept + listed.Count > Party.MaxMembers)
            throw new FormatException($"0x{Info:X4} makes more than {Party.MaxMembers} party members");

        // The party is touched only from here on, after all the reading and checking that may
        // throw. A new check belongs above this line, or a bad message could leave the party half
        // changed.
        if (isWhole)
            party.Members.Clear();
        else
            party.Members.RemoveAll(member => FindIn(listed, member.Id) != null);
        party.Members.AddRange(listed);
        (party.Number, party.LeaderId, party.Settings) = (number, leader, (byte)(settings & AllModes));
        return isWhole;
    }

    public static PartyFields ReadMember(Packet packet, PartyMember member)
    {
        // The order on the wire isn't that of the bits: Id (0x10) comes first and Masteries (8)
        // last. A field whose bit is missing keeps the value that the member already has.
        var fields = (PartyFields)packet.ReadUInt8();
        if (fields.HasFlag(PartyFields.Id))
            member.Id = packet.ReadUInt32();
        if (fields.HasFlag(PartyFields.Name))
            (member.Name, member.RefObjId) = (ReadText(packet, MaxNameBytes, "party member name"), packet.ReadUInt32());
        if (fields.HasFlag(PartyFields.Level))
            member.Level = packet.ReadUInt8();
        if (fields.HasFlag(PartyFields.Vitals))
            QuickPartyRules.ListVitals(member, packet.ReadUInt8());
        if (fields.HasFlag(PartyFields.Position))
        {
            member.Region = packet.ReadInt16();
            // Places in dungeons, whose regions are negative, are far from their region's corner.
            (member.X, member.Y, member.Z) = member.Region < 0
                ? (packet.ReadInt32(), packet.ReadInt32(), packet.ReadInt32())
                : (packet.ReadInt16(), packet.ReadInt16(), packet.ReadInt16());
            member.WorldId = packet.ReadUInt32();
        }
        if (fields.HasFlag(PartyFields.Guild))
            member.Guild = ReadText(packet, MaxNameBytes, "party member guild");
        // Nothing keeps this byte, but it must be consumed, or the masteries would be read one
        // byte early.
        if (fields.HasFlag(PartyFields.Flag))
            packet.ReadUInt8();
        if (fields.HasFlag(PartyFields.Masteries))
            (member.Mastery1, member.Mastery2) = (packet.ReadUInt32(), packet.ReadUInt32());
        return fields;
    }

    public static PartyUpdate ReadUpdate(Packet packet)
    {
        var kind = (PartyChange)packet.ReadUInt8();
        switch (kind)
        {
            case PartyChange.Joined:
                var joined = new PartyMember();
                var whole = ReadMember(packet, joined);
                return new(kind, joined.Id, Member: joined, Mask: whole);
            case PartyChange.Left:
                return new(kind, packet.ReadUInt32(), (PartyLeave)packet.ReadUInt8());
            case PartyChange.Changed:
                // The id stands ahead of the record here, so the mask needn't contain Id. Apply
                // finds the member by it, and Merge takes only the fields in the mask.
                var (id, changed) = (packet.ReadUInt32(), new PartyMember());
                var fields = ReadMember(packet, changed);
                return new(kind, id, Member: changed, Mask: fields);
            case PartyChange.NewLeader:
                return new(kind, packet.ReadUInt32());
            // Dismissed ends here too, with nothing more to read; an unknown kind gives an update
            // that Apply ignores.
            default:
                return new(kind);
        }
    }

    /// <returns>The member concerned, also one who has gone.</returns>
    public static PartyMember? Apply(in PartyUpdate update, Party party, string? myName)
    {
        var member = party.Find(update.MemberId);
        switch (update.Kind)
        {
            case PartyChange.Dismissed:
                party.Clear();
                return null;
            case PartyChange.Joined when update.Member is { } joined:
                // One who is listed already gets replaced and so doesn't count: among 8 members he
                // passes as the 8th beside 7, while a newcomer throws.
                if (party.Members.Count - (member == null ? 0 : 1) >= Party.MaxMembers)
                    throw new FormatException($"0x{Update:X4} adds a member to a full party");
                party.Members.RemoveAll(one => one.Id == joined.Id);
                party.Members.Add(joined);
                return joined;
            case PartyChange.Left:
                // Has to be asked before the removal: without my id, IsMe looks for me by name
                // among the members. If it is me, the whole party is cleared.
                if (IsMe(party, update.MemberId, member, myName))
                    party.Clear();
                else if (member != null)
                    party.Members.Remove(member);
                return member;
            case PartyChange.Changed:
                member?.Merge(update.Member, update.Mask);
                return member;
            case PartyChange.NewLeader:
                party.LeaderId = update.MemberId;
                return member;
            default:
                return null;
        }
    }

    /// <summary>By the id that the server gave me, or by name until it has.</summary>
    public static bool IsMe(Party party, uint memberId, PartyMember? member, string? myName) =>
        party.MyMemberId != 0 ? memberId == party.MyMemberId : member != null && member == party.FindByName(myName);

    /// <returns>True when the party had another level.</returns>
    public static bool SetMyLevel(Party party, string? myName, byte level)
    {
        // Once my id is known it alone decides; there is no falling back to the name when nobody
        // has it.
        var me = party.MyMemberId != 0 ? party.Find(party.MyMemberId) : party.FindByName(myName);
        if (me == null || me.Level == level)
            return false;
        me.Level = level;
        return true;
    }

    /// <summary>What an invitation takes.</summary>
    public static InviteStep InviteStepFor(bool inParty, bool amLeader, byte settings) =>
        !inParty ? InviteStep.Create : amLeader || (settings & AnyoneInvites) != 0 ? InviteStep.Invite : InviteStep.None;

    static Packet WithId(ushort opcode, uint id)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(id);
        return packet;
    }

    static PartyMember? FindIn(List<PartyMember> members, uint id) => members.Find(member => member.Id == id);

    static string ReadText(Packet packet, int max, string what)
    {
        // The length counts bytes, and both limits are checked before the text is read: a name of
        // 65 bytes throws instead of being cut.
        var length = packet.ReadUInt16();
        return length > max ? throw new FormatException($"{what} of {length} bytes")
            : length > packet.RemainingRead() ? throw new FormatException($"{what} runs past the packet")
            : packet.ReadText(length);
    }
}

/// <summary>
/// InviteStepFor gives None to a player who is in a party, doesn't lead it and lacks the
/// AnyoneInvites mode.
/// </summary>
public enum InviteStep : byte { None, Create, Invite }
