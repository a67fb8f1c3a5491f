namespace ZyrMobile.Net;

// Keys of the texts behind codes.
public static partial class GuildProtocol
{
    /// <summary>Why something was refused; null where the server's own messages know more.</summary>
    public static string? ErrorKey(int code) =>
        code switch
        {
            0x4C06 => "UIIT_MSG_GUILDERR_TARGET_BUSY",
            0x4C07 => "UIIT_MSG_GUILDERR_IM_DEAD",
            0x4C0A => "UIIT_MSG_GUILDERR_TOO_LOW_CREATOR_LEVEL",
            0x4C0C => "UIIT_MSG_GUILDERR_NOT_ENOUGH_GOLD",
            0x4C12 => "UIIT_MSG_GUILDERR_EXISTING_MEMBER",
            0x4C13 => "UIIT_MSG_GUILDERR_MEMBER_FULL",
            0x4C16 => "UIIT_MSG_GUILDERR_JOIN_GUILD_REFUSED",
            0x4C17 => "UIIT_MSG_GUILDERR_MEMBER_OF_ANOTHER_GUILD",
            0x4C18 => "UIIT_MSG_GUILDERR_INVALID_GUILDNAME_LEN",
            0x4C19 => "UIIT_MSG_GUILDERR_NOT_ALLOWED_GUILDNAME",
            0x4C1A => "UIIT_MSG_GUILDERR_SAME_GUILDNAME_EXIST",
            0x4C1B => "UIIT_MSG_GUILDERR_CANT_CREATE_GUILD_IN_DB",
            0x4C1C => "UIIT_MSG_GUILDERR_CANT_ADD_MEMBER_IN_DB",
            0x4C1D => "UIIT_MSG_GUILDERR_CANT_FIND_MEMBER",
            0x4C1E => "UIIT_MSG_GUILDERR_PERMISSION_DENIED",
            0x4C1F => "UIIT_MSG_GUILD_EXPULSION_NOTEXP",
            0x4C21 => "UIIT_MSG_ERROR_GUILD_LEVEL_UP_FULL",
            0x4C22 => "UIIT_MSG_GUILDERR_INVALID_MASTER_COMMENT_TITLE",
            0x4C23 => "UIIT_MSG_GUILDERR_INVALID_MASTER_COMMENT",
            0x4C24 => "UIIT_MSG_GUILDERR_TARGET_PERMISSION_DENIED",
            0x4C25 => "UIIT_MSG_GUILDERR_CANT_FIND_TARGET_GUILD",
            0x4C26 => "UIIT_MSG_GUILDERR_CANT_ALLY_TO_OWN_GUILD",
            0x4C27 => "UIIT_MSG_GUILDERR_ALREADY_ALLIED",
            0x4C28 => "UIIT_MSG_GUILDERR_TARGET_GUILD_HAS_ALLIANCE_ALREADY",
            0x4C29 => "UIIT_MSG_GUILDERR_ALLIANCE_FULL",
            0x4C2A => "UIIT_MSG_GUILDERR_TOO_LOW_CREATOR_ALLIANCE",
            0x4C2B => "UIIT_MSG_GUILDERR_TOO_LOW_JOINER_ALLIANCE",
            0x4C31 => "UIIT_MSG_ERROR_GUILD_LEVEL_UP_GOLD_DEFICIT",
            0x4C32 => "UIIT_MSG_ERROR_GUILD_LEVEL_UP_GP_DEFICIT",
            0x4C36 => "UIIT_MSG_GUILD_EXPULSION_NOTEXP",
            0x4C38 => "UIIT_MSG_MRELEASEERR_NOTSECEDE",
            0x4C39 => "UIIT_MSG_MRELEASEERR_NOTREMOVE",
            0x4C3A => "UIIT_MSG_GUILDWARERR_ENEMYGUILD",
            0x4C3B => "UIIT_MSG_GUILDERR_TARGET_GUILD_MASTER_IS_NOT_IN_GAME",
            0x4C3C => "UIIT_MSG_GUILDWARERR_GUILD_CREATE_PENALTY",
            0x4C3D => "UIIT_MSG_GUILD_PENALTY",
            0x4C3E => "UIIT_MSG_GUILDWARERR_MAX_HOSTILE_GUILD",
            0x4C3F => "UIIT_MSG_GUILDWARERR_TARGET_MAX_HOSTILE_GUILD",
            0x4C41 => "UIIT_MSG_GUILDWARERR_ALLYGUILD",
            0x4C42 => "UIIT_MSG_QUESTION_GUILD_RESPECT_ALLY_NOTALLY",
            0x4C44 => "UIIT_MSG_PARTYERR_UNKNOWN_ERROR",
            0x4C46 => "UIIT_MSG_GUILD_ERROR_BREAK_WAR",
            0x4C48 => "UIIT_MSG_GUILD_WAREHOUSE_INTERRUPT",
            0x4C4A => "UIIT_MSG_GUILD_WAREHOUSE_LIMIT",
            0x4C4B => "UIIT_MSG_GUILD_UNION_CHAT_FULL",
            0x4C4C => "UIIT_MSG_GUILD_WAREHOUSE_USE_ING",
            0x4C4D => "UIIT_MSG_GUILD_ERROR_NAME_GRANT_SPECIAL_LETTER",
            0x4C52 => "UIIT_MSG_GUILDERR_PERMISSION_DENIED",
            0x4C53 => "UIIT_MSG_GUILD_SOLDIER_ABILITY_OVER",
            0x4C54 => "UIIT_MSG_GUILD_SOLDIER_ABILITY_SELECT_ERROR",
            0x4C55 => "UIIT_MSG_GUILD_SOLDIER_LEAVE_MASTER_ERROR",
            0x4C56 => "UIIT_CTL_GUILD_JOIN_JOB_ERROR",
            0x4C57 => "UIIT_CTL_GUILD_CREATE_JOB_ERROR",
            0x4C58 => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_04",
            0x4C59 => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_03",
            0x4C5A => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_02",
            0x4C5B => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_05",
            0x4C5C => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_06",
            0x4C5D => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_01",
            0x4C60 => "UIIT_STT_ERR_COMMON_TOO_FAR",
            >= 0x4C70 and <= 0x4C78 => "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_06",
            0x4C7A => "UIIT_MGS_ARENA_ERR_FREQUEST_WAR_IN_BATTLE_ARENA",
            _ => null,
        };

    public static string? PositionKey(byte position) =>
        position switch
        {
            PositionCommander => "UIIT_STT_FORT_GUILD_COMMANDER",
            PositionSubCommander => "UIIT_STT_FORT_GUILD_SUBCOMMANDER",
            PositionBattleManager => "UIIT_STT_FORT_GUILD_BATTLEMANAGER",
            PositionProductManager => "UIIT_STT_FORT_GUILD_PRODUCTMANAGER",
            PositionTrainerManager => "UIIT_STT_FORT_GUILD_TRAINERMANAGER",
            PositionEngineer => "UIIT_STT_FORT_GUILD_ENGINEER",
            _ => null,
        };

    public static string? ClassKey(byte rank) =>
        rank switch
        {
            ClassMaster => "UIIT_STT_LEADER",
            ClassViceMaster => "UIIT_STT_GUILD_STAFF",
            ClassMember => "UIIT_STT_GUILDSMAN",
            _ => null,
        };
}
