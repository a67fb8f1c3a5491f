namespace ZyrMobile.Net;

// Why the server refuses something about parties, the search for them, and calling members.
public static partial class ServerMessages
{
    static readonly Dictionary<ushort, Entry> PartyTexts = new()
    {
        [0x0002] = new(S, "UIIT_MSG_PARTYERR_UNKNOWN_ERROR"),
        [0x0003] = new(S, "UIIT_MSG_PARTYERR_INVALID_TARGET"),
        [0x0004] = new(S, "UIIT_STT_ERR_COMMON_TOO_FAR"),
        [0x0005] = new(S, "UIIT_MSG_PARTYERR_UNKNOWN_OPERATION"),
        [0x2C06] = new(S, "UIIT_MSG_PARTYMATCH_ERROR_BUSY"),
        [0x2C07] = new(WS, "UIIT_MSG_PARTYERR_OUT_OF_LEVEL"),
        [0x2C08] = new(S, "UIIT_MSG_PARTYERR_ALREADY_FULL"),
        [0x2C0A] = new(S, "UIIT_MSG_PARTYERR_TOO_LOW_CREATOR_LEVEL"),
        [0x2C0C] = new(S, "UIIT_MSG_PARTYERR_CREATE_PARTY_REFUSED"),
        [0x2C0D] = new(S, "UIIT_MSG_PARTYERR_CANT_FIND_PARTY"),
        [0x2C0E] = new(S, "UIIT_MSG_PARTYERR_CANT_FIND_CREATER"),
        [0x2C0F] = new(S, "UIIT_MSG_PARTYERR_INVALID_USER"),
        [0x2C10] = new(S, "UIIT_MSG_PARTYERR_TIMEOUT"),
        [0x2C11] = new(S, "UIIT_MSG_PARTYERR_CREATER_LEFT_PARTY"),
        [0x2C12] = new(S, "UIIT_MSG_PARTYERR_EXISTING_MEMBER"),
        [0x2C13] = new(S, "UIIT_MSG_PARTYERR_MEMBER_FULL_EXP_SHARED_PARTY"),
        [0x2C14] = new(S, "UIIT_MSG_PARTYERR_MEMBER_FULL_NONEEXP_SHARED_PARTY"),
        [0x2C17] = new(S, "UIIT_MSG_PARTYERR_JOIN_PARTY_REFUSED"),
        [0x2C18] = new(S, "UIIT_MSG_PARTYERR_MEMBER_OF_ANOTHER_PARTY"),
        [0x2C1B] = new(S, "UIIT_MSG_PARTYMATCH_RECORD_ERROR_AGAIN"),
        [0x2C1C] = new(S, "UIIT_MSG_PARTYERR_CANT_FIND_PARTY"),
        [0x2C1D] = new(S, "UIIT_MSG_PARTYMATCH_RECORD_ERROR_PARTYLEADER"),
        [0x2C1E] = new(S, "UIIT_MSG_PARTYMATCH_JOIN_ERROR_LEVEL"),
        [0x2C1F] = new(S, "UIIT_MSG_PARTYMATCH_JOIN_ERROR_DUPLE"),
        [0x2C23] = new(S, "UIIT_MSG_PARTY_USER_MISSMATCH"),
        [0x2C24] = new(S, "UIIT_MSG_PARTYMATCH_JOIN_ERROR_DUPLE"),
        [0x2C25] = new(S, "UIIT_MSG_PARTYMATCH_RECORD_ERROR_INVITE"),
        [0x2C26] = new(S, "UIIT_MSG_JOBITEM_WEAR_ERR_PARTYMATCH"),
        [0x2C28] = new(S, "UIIT_MGS_ARENA_ERR_CANT_PARTY_WITH_OPPONENT_IN_BATTLE_ARENA"),
        [0x2C29] = new(S, "UIIT_MGS_ARENA_ERR_FREGIST_PARTY_IN_BATTLE_ARENA"),
    };

    static readonly Dictionary<ushort, Entry> PartySummonTexts = new()
    {
        [0x1C0B] = new(S, "UIIT_MSG_INTERACTION_FAIL_IM_BUSY"),
        [0x1C25] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_2"),
        [0x1C2B] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_4"),
        [0x1C2C] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_3"),
        [0x1C30] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_6"),
        [0x1C36] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_8"),
        [0x1C37] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_1"),
        [0x1C39] = new(S, "UIIT_STT_PARTY_SUMMON_IMPOSSILBE_7"),
        [0x1C3A] = new(S, "UIIT_STT_PARTY_SUMMON_WAIT_ERR"),
    };
}

public static partial class PartyProtocol
{
    /// <summary>These errors' category among the server's messages.</summary>
    public const byte Messages = ServerMessages.Party;

    /// <summary>Nobody answered an invitation.</summary>
    public const ushort ErrorInvitationTimedOut = 0x2C10;

    const ushort ErrorCreateRefused = 0x2C0C, ErrorJoinRefused = 0x2C17;

    /// <summary>Null for codes that aren't about parties.</summary>
    public static string? ErrorKey(ushort code) => ServerMessages.Key(Messages, code);
}
