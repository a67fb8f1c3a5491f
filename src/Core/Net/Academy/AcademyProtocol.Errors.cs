/*
 * Turns the server's refusal codes into text for the player. ErrorMessage finds the key of a code
 * through ErrorKey, lets the caller's function look up the text behind it, and falls back to an
 * English sentence with the code. Several codes may share a key, as 0x6813 to 0x6816 do, so a key
 * doesn't lead back to one code.
 */
namespace ZyrMobile.Net;

// Why the server refuses what concerns academies.
public static partial class AcademyProtocol
{
    /// <summary>Keys of the texts behind refusals.</summary>
    public static readonly IReadOnlyDictionary<ushort, string> Texts = new Dictionary<ushort, string>
    {
        [0x0003] = "UIIT_STT_ERR_COMMON_INVALID_TARGET",
        [0x6807] = "UIIT_MSG_TC_ERROR_DIE_PASSING",
        [0x6809] = "UIIT_MSG_TC_ERROR_OPEN_LEVEL",
        [0x680A] = "UIIT_MSG_TC_ERROR_OPEN_GOLD",
        [0x680B] = "UIIT_MSG_TC_ERROR_TRAININGCAMP_NOTHING",
        [0x680F] = "UIIT_MSG_TC_ERROR_TRAININGCAMP_ALREADY_ENTRY",
        [0x6810] = "UIIT_MSG_TC_ERROR_SECOND_GUARDIAN_COUNT_OVER",
        [0x6811] = "UIIT_MSG_TC_ERROR_INVITE_REJECTION",
        [0x6812] = "UIIT_MSG_TC_ERROR_OTHER_TRAININGCAMP_ENTRY",
        [0x6813] = "UIIT_MSG_TC_ERROR_ORDER_WORK",
        [0x6814] = "UIIT_MSG_TC_ERROR_ORDER_WORK",
        [0x6815] = "UIIT_MSG_TC_ERROR_ORDER_WORK",
        [0x6816] = "UIIT_MSG_TC_ERROR_ORDER_WORK",
        [0x6817] = "UIIT_MSG_GUILD_COMMON_NOTEXIST",
        [0x681A] = "UIIT_MSG_TC_ERROR_GRADUATION_LEVER",
        [0x681C] = "UIIT_MSG_TC_ERROR_NOT_OPEN_7D",
        [0x681D] = "UIIT_MSG_TC_ERROR_NOT_DISORGANIZATION_7D",
        [0x681E] = "UIIT_MSG_TC_ERROR_NOT_ENTRY_24T",
        [0x681F] = "UIIT_MSG_TC_ERROR_NOT_INVITE_24T",
        [0x6820] = "UIIT_MSG_TC_ERROR_NOT_BAN_24T",
        [0x6821] = "UIIT_MSG_TC_ERROR_NOT_OUT_24T",
        [0x6822] = "UIIT_MSG_TC_ERROR_POSIBLE_41L",
        [0x6823] = "UIIT_MSG_TC_ERROR_JOB_DRESS",
        [0x6824] = "UIIT_MSG_TC_ERROR_NOT_POSITION",
        [0x6825] = "UIIT_MSG_TC_ERROR_ALREADY_OPEN",
        [0x6826] = "UIIT_MSG_TC_ERROR_NOT_INFORMATION",
        [0x6828] = "UIIT_MSG_TC_ERROR_STUDENT_COUNT_OVER",
        [0x6829] = "UIIT_STT_TC_BAN_MACHING_ERROR",
        [0x682A] = "UIIT_MSG_TC_ERROR_INVITE_TYPE_DIFFERENT",
    };

    /// <summary>
    /// Null for a code without an entry, which ErrorMessage relies on to choose its fallback.
    /// </summary>
    public static string? ErrorKey(ushort code) => Texts.GetValueOrDefault(code);

    /// <summary>
    /// The fallback also serves when no lookup function is given, or when it finds null or blank
    /// text. For 0x6808, which has no entry, it reads "Academy request refused (code 0x6808)".
    /// </summary>
    public static string ErrorMessage(ushort code, Func<string, string?>? text) =>
        ErrorKey(code) is { } key && text?.Invoke(key) is { } found && !string.IsNullOrWhiteSpace(found)
            ? LobbyText.Clean(found).Trim()
            : $"Academy request refused (code 0x{code:X4})";
}
