/*
 * Maps a refusal code of the league to the key of its text and to the places where that text
 * appears. Key and Display look up the same fixed table separately, so a caller asks both with the
 * same code. An unlisted code doesn't throw.
 */
namespace ZyrMobile.Net;

/// <summary>Why the league refuses something, by the server's code.</summary>
public static class JobMessages
{
    /// <summary>A name that nobody may have.</summary>
    public const ushort AliasNotRule = 0x4823;

    const MessageDisplay Line = MessageDisplay.SystemLine, Both = MessageDisplay.SystemLine | MessageDisplay.Warning;

    /// <summary>
    /// Codes may share a text, as 0x4825 and 0x4826 do. The indexer form lets a repeated code
    /// overwrite the earlier entry without an error.
    /// </summary>
    static readonly Dictionary<ushort, (string Key, MessageDisplay Display)> texts = new()
    {
        [0x4807] = ("UIIT_MSG_INTERACTION_FAIL_NOT_ENOUGH_MONEY", Both),
        [0x4810] = ("UIIT_MSG_INTERACTION_FAIL_CANT_USE_TELEPORT_WITH_TRADECART", Both),
        [0x4817] = ("UIIT_MSG_INTERACTION_FAIL__REQUESTED_JOB_BLOCKED_BY_QUEST", Both),
        [0x4818] = ("UIIT_INTERACTION_FAIL_ONLY_ROBBER_CAN_TELEPORT_TO_THIEFDEN", Both),
        [0x4819] = ("UIIT_MSG_JOBGUILD_JOIN_ERR_LEVEL", Line),
        [0x4820] = ("UIIT_MSG_JOBGUILD_JOIN_ERR_OVERLAP", Line),
        [0x4821] = ("UIIT_MSG_JOBITEM_WEAR_ERR_NOGUILD", Line),
        [0x4822] = ("UIIT_CTL_JOBGUILD_WITHD_ERR_WEARITEM", Line),
        [AliasNotRule] = ("UIIT_MSG_ALIAS_CREATE_ERR_NOTRULE", Line),
        [0x4824] = ("UIIT_MSG_JOBGUILD_JOIN_ERR_EXPIRE", Line),
        [0x4825] = ("UIIT_MSG_ALIAS_CREATE_ERR_NAMEDULPLICATE", Line),
        [0x4826] = ("UIIT_MSG_ALIAS_CREATE_ERR_NAMEDULPLICATE", Line),
        [0x4829] = ("UIIT_MSG_JOBINFO_OLD_NOTEXIST", Line),
        [0x482B] = ("UIIT_MSG_PARTYMATCH_RECORD_ERROR_JOBWITHDRAW", Line),
        [0x482E] = ("UIIT_MSG_JOBGUILD_WITHD_ERR_QUEST", Line),
    };

    /// <summary>Null for a code that has no text.</summary>
    public static string? Key(ushort code) => texts.GetValueOrDefault(code).Key;
    /// <summary>
    /// An unlisted code yields the default tuple, so this is the enum's zero value while Key gives
    /// null.
    /// </summary>
    public static MessageDisplay Display(ushort code) => texts.GetValueOrDefault(code).Display;
}
