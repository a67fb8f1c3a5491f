namespace ZyrMobile.Net;

// Why the server refuses what concerns parties.
public static partial class PartyProtocol
{
    /// <summary>These errors' category among the server's messages.</summary>
    public const byte Messages = 2;

    /// <summary>Nobody answered an invitation.</summary>
    public const ushort ErrorInvitationTimedOut = 0x2C10;

    const ushort ErrorCreateRefused = 0x2C0C, ErrorJoinRefused = 0x2C17;

    /// <summary>Null for codes that aren't about parties.</summary>
    public static string? ErrorKey(ushort code) => code switch
    {
        0x0002 => "UIIT_MSG_PARTYERR_UNKNOWN_ERROR",
        0x0003 => "UIIT_MSG_PARTYERR_INVALID_TARGET",
        0x0004 => "UIIT_STT_ERR_COMMON_TOO_FAR",
        0x0005 => "UIIT_MSG_PARTYERR_UNKNOWN_OPERATION",
        0x2C06 => "UIIT_MSG_PARTYMATCH_ERROR_BUSY",
        0x2C07 => "UIIT_MSG_PARTYERR_OUT_OF_LEVEL",
        0x2C08 => "UIIT_MSG_PARTYERR_ALREADY_FULL",
        0x2C0A => "UIIT_MSG_PARTYERR_TOO_LOW_CREATOR_LEVEL",
        ErrorCreateRefused => "UIIT_MSG_PARTYERR_CREATE_PARTY_REFUSED",
        0x2C0D or 0x2C1C => "UIIT_MSG_PARTYERR_CANT_FIND_PARTY",
        0x2C0E => "UIIT_MSG_PARTYERR_CANT_FIND_CREATER",
        0x2C0F => "UIIT_MSG_PARTYERR_INVALID_USER",
        ErrorInvitationTimedOut => "UIIT_MSG_PARTYERR_TIMEOUT",
        0x2C11 => "UIIT_MSG_PARTYERR_CREATER_LEFT_PARTY",
        0x2C12 => "UIIT_MSG_PARTYERR_EXISTING_MEMBER",
        0x2C13 => "UIIT_MSG_PARTYERR_MEMBER_FULL_EXP_SHARED_PARTY",
        0x2C14 => "UIIT_MSG_PARTYERR_MEMBER_FULL_NONEEXP_SHARED_PARTY",
        ErrorJoinRefused => "UIIT_MSG_PARTYERR_JOIN_PARTY_REFUSED",
        0x2C18 => "UIIT_MSG_PARTYERR_MEMBER_OF_ANOTHER_PARTY",
        0x2C1B => "UIIT_MSG_PARTYMATCH_RECORD_ERROR_AGAIN",
        0x2C1D => "UIIT_MSG_PARTYMATCH_RECORD_ERROR_PARTYLEADER",
        0x2C1E => "UIIT_MSG_PARTYMATCH_JOIN_ERROR_LEVEL",
        0x2C1F or 0x2C24 => "UIIT_MSG_PARTYMATCH_JOIN_ERROR_DUPLE",
        0x2C23 => "UIIT_MSG_PARTY_USER_MISSMATCH",
        0x2C25 => "UIIT_MSG_PARTYMATCH_RECORD_ERROR_INVITE",
        0x2C26 => "UIIT_MSG_JOBITEM_WEAR_ERR_PARTYMATCH",
        0x2C28 => "UIIT_MGS_ARENA_ERR_CANT_PARTY_WITH_OPPONENT_IN_BATTLE_ARENA",
        0x2C29 => "UIIT_MGS_ARENA_ERR_FREGIST_PARTY_IN_BATTLE_ARENA",
        _ => null,
    };
}
