/*
 * Carries the traffic of the party board: one's own entry is registered, changed or deleted, pages
 * of entries are listed, and requests to join are sent, received and answered. The answers to
 * registering, deleting and listing begin with a result byte that ReadYes consumes, and their body
 * is read only after a yes. ReadTerms parses the part that a registered entry and a listed one
 * share, so both readers take the fields ahead of it first. A refusal is returned with its code,
 * while a body that contradicts itself throws FormatException.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The board of parties that look for members.
public static partial class PartyProtocol
{
    public const ushort MatchRegisterRequest = 0x7069, MatchRegisterResponse = 0xB069, MatchModifyRequest = 0x706A, MatchModifyResponse = 0xB06A;
    public const ushort MatchDeleteRequest = 0x706B, MatchDeleteResponse = 0xB06B, MatchListRequest = 0x706C, MatchListResponse = 0xB06C;

    /// <summary>To the server: I want to join. From it: somebody wants to join my party.</summary>
    public const ushort MatchJoin = 0x706D;
    public const ushort MatchJoinResponse = 0xB06D, MatchAnswer = 0x306E;

    public const int MaxTitleBytes = 256, MaxPageEntries = 255;

    /// <summary>The leader's answer to somebody who asks to join, and what the latter hears.</summary>
    public const byte AnswerRefuse = 0, AnswerAccept = 1, AnswerNoReply = 2;
    public const ushort JoinRefused = 0, JoinAccepted = 1, JoinNoReply = 2;

    /// <param name="titleChars">The title is cut to this.</param>
    public static Packet MatchRegister(PartyMatchEntry entry, bool modify, int titleChars = PartyMatchRules.MaxTitleChars)
    {
        ArgumentNullException.ThrowIfNull(entry);
        var packet = new Packet(modify ? MatchModifyRequest : MatchRegisterRequest);
        // A new entry has no number yet and sends 0; a change names its entry by the number.
        packet.WriteUInt32(modify ? entry.Number : 0);
        packet.WriteUInt32(0);
        // ReadTerms takes these four bytes in the same order, with the title after them.
        packet.WriteUInt8Array([entry.Settings, entry.Purpose, entry.MinLevel, entry.MaxLevel]);
        packet.WriteAscii(CutTitle(entry.Title, titleChars));
        return packet;
    }

    public static Packet MatchDelete(uint number) => WithId(MatchDeleteRequest, number);

    public static Packet MatchList(byte page)
    {
        var packet = new Packet(MatchListRequest);
        packet.WriteUInt8(page);
        return packet;
    }

    public static Packet MatchJoinRequest(uint number) => WithId(MatchJoin, number);

    public static Packet MatchJoinAnswer(uint requestId, uint joinerId, byte answer)
    {
        var packet = new Packet(MatchAnswer);
        packet.WriteUInt32(requestId);
        packet.WriteUInt32(joinerId);
        packet.WriteUInt8(answer);
        return packet;
    }

    /// <summary>A title as it may be sent: one line of bounded length.</summary>
    public static string CutTitle(string? title, int most = PartyMatchRules.MaxTitleChars)
    {
        // A CR LF pair becomes two spaces, so the length stays as it was. The cut below counts
        // characters, not bytes.
        var line = title?.Replace('\r', ' ').Replace('\n', ' ') ?? "";
        return line.Length > most ? line[..most] : line;
    }

    /// <summary>The answer to registering or changing my entry; leader, race and members don't travel.</summary>
    public static PartyMatchEntry? ReadMatchRegistered(Packet packet, out ushort error)
    {
        if (!ReadYes(packet, out error))
            return null;
        // The initializer runs before the call, so both numbers are read ahead of the terms.
        var entry = ReadTerms(packet, new() { Number = packet.ReadUInt32(), Reserved = packet.ReadUInt32() });
        return entry.Purpose <= PartyMatchEntry.PurposeThief ? entry : throw new FormatException($"party matching purpose {entry.Purpose}");
    }

    public static bool ReadMatchDeleted(Packet packet, out uint number, out ushort error)
    {
        var isDeleted = ReadYes(packet, out error);
        // The number is read only after a yes.
        number = isDeleted ? packet.ReadUInt32() : 0;
        return isDeleted;
    }

    public static PartyMatchPage? ReadMatchPage(Packet packet, out ushort error)
    {
        // An entry with empty texts: two numbers 8, leader length 2, race and members 2, terms 4,
        // title length 2.
        const int leastBytes = 18;
        if (!ReadYes(packet, out error))
            return null;
        var (pages, page, count) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
        // Checked before any entry is read: 3 entries need at least 54 bytes.
        if (packet.RemainingRead() < count * leastBytes)
            throw new FormatException($"0x{MatchListResponse:X4} lists {count} entries in {packet.RemainingRead()} bytes");
        var entries = new PartyMatchEntry[count];
        for (var i = 0; i < count; i++)
        {
            // Initializers run in the order written, which therefore has to be the order on the
            // wire; ReadTerms then goes on with the rest of the row.
            entries[i] = ReadTerms(packet, new()
            {
                Number = packet.ReadUInt32(), Reserved = packet.ReadUInt32(), Leader = ReadText(packet, MaxNameBytes, "party matching leader"),
                Race = packet.ReadUInt8(), Members = packet.ReadUInt8(),
            });
        }
        return new(pages, page, entries);
    }

    public static PartyJoinRequest ReadJoinRequest(Packet packet)
    {
        var (request, joiner, unknown) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        var (mastery1, mastery2, flag) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
        var member = new PartyMember();
        ReadMember(packet, member);
        return new(request, joiner, unknown, mastery1, mastery2, flag, member);
    }

    /// <returns>False when the server refused; else the code is the leader's answer.</returns>
    public static bool ReadMatchJoinResult(Packet packet, out ushort code)
    {
        var result = packet.ReadUInt8();
        // Both results carry a code, so it is read before the result is judged.
        code = packet.ReadUInt16();
        return result switch
        {
            Yes => true,
            Refuses => false,
            _ => throw new FormatException($"0x{MatchJoinResponse:X4} result {result}"),
        };
    }

    static PartyMatchEntry ReadTerms(Packet packet, PartyMatchEntry entry)
    {
        (entry.Settings, entry.Purpose, entry.MinLevel, entry.MaxLevel) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
        // One who writes too much spoils nobody else's row.
        int length = packet.ReadUInt16();
        if (length > packet.RemainingRead())
            throw new FormatException("party matching title runs past the packet");
        // Of a title of 300 bytes the entry gets 256, and the next line consumes the other 44, so
        // that the following row starts at its own first byte.
        entry.Title = packet.ReadText(Math.Min(length, MaxTitleBytes));
        packet.ReadUInt8Array(Math.Max(0, length - MaxTitleBytes));
        return entry;
    }

    static bool ReadYes(Packet packet, out ushort error)
    {
        var result = packet.ReadUInt8();
        // Stays 0 for a yes, for an unknown result and for a refusal without two more bytes, so a
        // false answer can come with error 0.
        error = result == Refuses && packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;
        return result == Yes;
    }
}
