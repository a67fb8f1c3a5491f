/*
 * Builds the client's academy requests and decides, from a member's role and level, who can
 * graduate. Each builder hands a packet back to its caller, with the fields written in the order
 * in which they are to be read. Shared shapes go through Named or through GuildProtocol, so a
 * change there reaches several requests at once. The checks on members only answer yes or no and
 * take a null member as no.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests about academies, and their rules.</summary>
public static partial class AcademyProtocol
{
    public const ushort Info = 0x3C81, Update = 0x3C80;
    /// <summary>
    /// A response has its request's number plus 0x4000: 0x7471 is answered by 0xB471.
    /// NoAcademy.IsAcademyPacket knows these numbers by fixed ranges, so a response outside them
    /// must be added there too.
    /// </summary>
    public const ushort DisbandRequest = 0x7471, DisbandResponse = 0xB471;
    public const ushort InviteRequest = 0x7472, InviteResponse = 0xB472;
    public const ushort BanRequest = 0x7473, BanResponse = 0xB473;
    public const ushort LeaveRequest = 0x7474, LeaveResponse = 0xB474;
    public const ushort GraduateRequest = 0x7475, GraduateResponse = 0xB475;
    public const ushort GraduateMemberRequest = 0x7476, GraduateMemberResponse = 0xB476;
    public const ushort NoticeRequest = 0x7477, NoticeResponse = 0xB477;
    public const ushort MatchRegister = 0x747A, MatchRegisterResponse = 0xB47A;
    public const ushort MatchModify = 0x747B, MatchModifyResponse = 0xB47B;
    public const ushort MatchDelete = 0x747C, MatchDeleteResponse = 0xB47C;
    public const ushort MatchPage = 0x747D, MatchPageResponse = 0xB47D;

    /// <summary>Goes to the academy, and comes to its guardian.</summary>
    public const ushort MatchJoin = 0x747E;
    public const ushort MatchJoinResponse = 0xB47E;
    /// <summary>
    /// Carries the guardian's decision on a MatchJoin, and stands outside the pattern of plus
    /// 0x4000.
    /// </summary>
    public const ushort JoinAnswer = 0x347F;
    public const byte QuestionInvite = 9;

    /// <summary>
    /// Roles and registration types number the same ranks differently: an apprentice is role 2 but
    /// type 1, an assistant role 1 but type 2. Never pass one for the other.
    /// </summary>
    public const byte RoleGuardian = 0, RoleAssistant = 1, RoleApprentice = 2;
    public const byte TypeApprentice = 1, TypeAssistant = 2;
    public const int MaxMatchEntries = 255;

    /// <summary>How a guardian can be judged.</summary>
    public const int Ratings = 5;

    /// <summary>Type of server messages that explain refusals.</summary>
    public const int Messages = ServerMessages.Academy;

    public static Packet Disband() => new(DisbandRequest);
    public static Packet Invite(uint playerUid) => GuildProtocol.U32Only(InviteRequest, playerUid);
    public static Packet Ban(string? name) => Named(BanRequest, name);
    public static Packet Leave() => new(LeaveRequest);

    /// <param name="rating">From 0, the best, below <see cref="Ratings"/>; only apprentices judge.</param>
    public static Packet Graduate(int rating)
    {
        var packet = new Packet(GraduateRequest);
        packet.WriteUInt8(rating);
        return packet;
    }

    public static Packet GraduateMember(string? name) => Named(GraduateMemberRequest, name);

    public static Packet SetNotice(string? title, string? text)
    {
        // Title first, then text: both are plain strings, so only their order tells them apart.
        var packet = Named(NoticeRequest, title);
        packet.WriteAscii(text ?? "");
        return packet;
    }

    /// <param name="change">Of a registration that is there already.</param>
    public static Packet Register(bool change, uint registrationId, uint academyId, byte type, string? title)
    {
        // A new registration and a changed one have the same body; only the opcode differs.
        var packet = GuildProtocol.U32Only(change ? MatchModify : MatchRegister, registrationId);
        packet.WriteUInt32(academyId);
        packet.WriteUInt8(type);
        packet.WriteAscii(title ?? "");
        return packet;
    }

    public static Packet DeleteRegistration(uint id) => GuildProtocol.U32Only(MatchDelete, id);
    public static Packet Join(uint registrationId) => GuildProtocol.U32Only(MatchJoin, registrationId);

    public static Packet RequestPage(byte page)
    {
        var packet = new Packet(MatchPage);
        packet.WriteUInt8(page);
        return packet;
    }

    public static Packet AnswerJoin(AcademyJoinRequest? request, bool accept)
    {
        // The request's two numbers go back in the order First, Second. Without a request both are
        // 0, and the packet is still built.
        var packet = GuildProtocol.U32Only(JoinAnswer, request?.First ?? 0);
        packet.WriteUInt32(request?.Second ?? 0);
        packet.WriteUInt8(accept ? 1 : 0);
        return packet;
    }

    public static Packet AnswerInvite(bool accept) => GuildProtocol.AnswerUnionInvite(accept);

    /// <summary>
    /// Reaching the level is enough here, while CanForceGraduate wants more: if the limit were 40,
    /// level 40 would pass here and 41 there.
    /// </summary>
    public static bool CanGraduate(AcademyMember? member) => member != null && member.Level >= GraduationLevel(member);

    /// <summary>Whether the guardian may send him away with honour.</summary>
    public static bool CanForceGraduate(AcademyMember? member) => member != null && member.Level > GraduationLevel(member);

    /// <summary>Whether the map shows where he is.</summary>
    public static bool MarksOnMap(AcademyMember? member, string? myName, uint myWorld) =>
        member is { Offline: false } && member.Name != (myName ?? "") && member.WorldId == myWorld;

    /// <summary>
    /// Other roles, such as the guardian, get a limit that no real level reaches, so both checks
    /// refuse them.
    /// </summary>
    static int GraduationLevel(AcademyMember member) => member.Role switch
    {
        RoleApprentice => ApprenticeGraduation,
        RoleAssistant => AssistantGraduation,
        _ => int.MaxValue,
    };

    /// <summary>
    /// Null becomes an empty string, so the field is still written. SetNotice appends its text
    /// afterwards, so the name must stay the last thing written here.
    /// </summary>
    static Packet Named(ushort opcode, string? name)
    {
        var packet = new Packet(opcode);
        packet.WriteAscii(name ?? "");
        return packet;
    }
}
