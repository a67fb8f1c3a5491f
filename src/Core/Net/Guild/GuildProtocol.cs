/*
 * Holds the opcodes and codes of guild and union traffic and builds the packets that the client
 * sends. The request methods only return a Packet; sending it is up to the caller. Most start with
 * U32Only, which writes the id of an NPC, player, member or guild, and append further fields, so
 * the order of the writes is the order in the packet. Texts go through WithText, which turns null
 * into an empty text, and those with a limit go through Cut first.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests about guilds and unions, and what the server answers and tells.</summary>
public static partial class GuildProtocol
{
    /// <summary>The whole guild comes in parts between these two.</summary>
    public const ushort InfoBegin = 0x34B3, InfoData = 0x3101, InfoEnd = 0x34B4;
    public const ushort Update = 0x38F5, PlayerGuild = 0x30FF, GuildLineCleared = 0x3100, UnionInfo = 0x3102;
    public const ushort PositionChanged = 0x3103, GrantNameChanged = 0x3256;
    /// <summary>
    /// In these pairs the response is the request plus 0x4000: 0x70F0 is answered by 0xB0F0.
    /// </summary>
    public const ushort CreateRequest = 0x70F0, CreateResponse = 0xB0F0;
    public const ushort DisbandRequest = 0x70F1, DisbandResponse = 0xB0F1;
    public const ushort LeaveRequest = 0x70F2, LeaveResponse = 0xB0F2;
    public const ushort InviteRequest = 0x70F3, InviteResponse = 0xB0F3;
    public const ushort ExpelRequest = 0x70F4, ExpelResponse = 0xB0F4;
    public const ushort DonateRequest = 0x70F6, DonateResponse = 0xB0F6;
    public const ushort NoticeRequest = 0x70F9, NoticeResponse = 0xB0F9;
    public const ushort LevelUpRequest = 0x70FA, LevelUpResponse = 0xB0FA;
    public const ushort UnionInviteRequest = 0x70FB, UnionInviteResponse = 0xB0FB;
    public const ushort UnionLeaveRequest = 0x70FC, UnionLeaveResponse = 0xB0FC;
    public const ushort UnionExpelRequest = 0x70FD, UnionExpelResponse = 0xB0FD;
    public const ushort PositionRequest = 0x70FF, PositionResponse = 0xB0FF;
    public const ushort PermissionsRequest = 0x7104, PermissionsResponse = 0xB104;
    public const ushort GrantNameRequest = 0x7256, GrantNameResponse = 0xB256;
    public const ushort GpRequest = 0x7258, GpResponse = 0xB258;

    /// <summary>Kinds of questions that other players' offers come as.</summary>
    public const byte QuestionInvite = 5, QuestionUnionInvite = 6;

    /// <summary>
    /// Not consecutive, so compare with these names and don't count up or down.
    /// </summary>
    public const byte ClassMaster = 0, ClassViceMaster = 5, ClassMember = 10;

    /// <summary>Who may invite, expel, speak in the union's chat, use the storage and write the notice.</summary>
    public const uint RightJoin = 1, RightExpel = 2, RightUnion = 4, RightStorage = 8, RightNotice = 16;
    public const uint RightAuthority = 0x10000000;

    public const byte PositionNone = 0, PositionCommander = 1, PositionSubCommander = 2, PositionBattleManager = 4,
        PositionProductManager = 8, PositionTrainerManager = 16, PositionEngineer = 32;

    /// <summary>Type of server messages that explain refusals.</summary>
    public const int Messages = ServerMessages.Guild;

    /// <summary>Why something was refused; null for unknown codes.</summary>
    public static string? ErrorKey(ushort code) => ServerMessages.Key(Messages, code);

    /// <summary>
    /// The name goes out at its full length; NameLeast and NameMost are not applied here.
    /// </summary>
    public static Packet Create(uint npcUid, string? name) => WithText(U32Only(CreateRequest, npcUid), name);
    public static Packet Disband(uint npcUid) => U32Only(DisbandRequest, npcUid);
    public static Packet Leave(uint npcUid) => U32Only(LeaveRequest, npcUid);
    public static Packet Invite(uint playerUid) => U32Only(InviteRequest, playerUid);
    public static Packet Expel(string? memberName) => WithText(new(ExpelRequest), memberName);

    /// <param name="sp">Skill points.</param>
    public static Packet Donate(uint npcUid, uint sp)
    {
        var packet = U32Only(DonateRequest, npcUid);
        packet.WriteUInt32(sp);
        return packet;
    }

    /// <param name="sp">Skill points.</param>
    public static Packet GiveGp(uint sp) => U32Only(GpRequest, sp);

    /// <summary>
    /// The inner call runs first, so the title comes before the text. A title of 130 characters is
    /// sent as its first 127.
    /// </summary>
    public static Packet SetNotice(string? title, string? text) =>
        WithText(WithText(new(NoticeRequest), Cut(title, NoticeTitleLimit)), Cut(text, NoticeTextLimit));

    public static Packet LevelUp(uint npcUid) => U32Only(LevelUpRequest, npcUid);
    public static Packet UnionInvite(uint playerUid) => U32Only(UnionInviteRequest, playerUid);
    public static Packet UnionLeave() => new(UnionLeaveRequest);
    public static Packet UnionExpel(uint guildId) => U32Only(UnionExpelRequest, guildId);

    public static Packet SetPosition(uint memberId, byte position)
    {
        var packet = U32Only(PositionRequest, memberId);
        packet.WriteUInt8(position);
        return packet;
    }

    /// <summary>
    /// The count is one byte, so it and the loop share the limit MaxEntries; if they differed, the
    /// count would not match the entries. Of 300 changes the first 255 are sent and 45 are dropped
    /// without notice, so a caller with more must split them.
    /// </summary>
    public static Packet SetPermissions(IReadOnlyList<(uint MemberId, uint Rights)> changes)
    {
        ArgumentNullException.ThrowIfNull(changes);
        var packet = new Packet(PermissionsRequest);
        packet.WriteUInt8(Math.Min(changes.Count, MaxEntries));
        foreach (var (member, rights) in changes.Take(MaxEntries))
        {
            packet.WriteUInt32(member);
            packet.WriteUInt32(rights);
        }
        return packet;
    }

    /// <summary>
    /// Null sends an empty title, and a longer one is cut to 12 characters.
    /// </summary>
    public static Packet SetGrantName(uint memberId, string? name) => WithText(U32Only(GrantNameRequest, memberId), Cut(name, GrantNameLimit));

    /// <summary>Answers an invitation to a guild.</summary>
    public static Packet AnswerInvite(bool accept) => Answer(accept, declined: 0x4C16);
    /// <summary>
    /// A refusal with 0 still writes both bytes of the code.
    /// </summary>
    public static Packet AnswerUnionInvite(bool accept) => Answer(accept, declined: 0);

    internal static Packet U32Only(ushort opcode, uint value)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(value);
        return packet;
    }

    /// <summary>
    /// Goes out under the opcode shared by simple questions, not one of the guild's own. Yes is the
    /// two bytes 1 and 1; no is the byte 2 and a two-byte code, so the two answers differ in
    /// length.
    /// </summary>
    static Packet Answer(bool accept, ushort declined)
    {
        const byte accepted = 1, refused = 2;

        var packet = new Packet(SimpleQuestionProtocol.Opcode);
        packet.WriteUInt8(accept ? accepted : refused);
        if (accept)
            packet.WriteUInt8(1);
        else
            packet.WriteUInt16(declined);
        return packet;
    }

    /// <summary>
    /// Appends to the packet it was given and returns that same one, which lets calls be nested.
    /// </summary>
    static Packet WithText(Packet packet, string? text)
    {
        packet.WriteAscii(text ?? "");
        return packet;
    }

    static string Cut(string? text, int limit) => text == null ? "" : text.Length > limit ? text[..limit] : text;
}
