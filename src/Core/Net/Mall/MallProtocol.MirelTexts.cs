/*
 * Turns the kind byte of a mirel change into a text key and an English fallback. Both public
 * methods read the same row of ChangeText, so key and fallback always match. Kinds other than 0 to
 * 5 and ChangeFailed give null, which callers must expect.
 */
namespace ZyrMobile.Net;

// What the player reads when mirel or points came or went.
public static partial class MallProtocol
{
    public static string? MirelChangeKey(byte kind) => ChangeText(kind)?.Key;

    public static string? MirelChangeFallback(byte kind) => ChangeText(kind)?.Fallback;

    /// <summary>
    /// The failure text alone has no place for an amount.
    /// </summary>
    static (string Key, string Fallback)? ChangeText(byte kind) => kind switch
    {
        0 => ("UIIT_STT_MIREL_BUY_RESULT", "You have bought [%d] mirel."),
        1 => ("UIIT_STT_MIREL_BUY_CANCLE", "The purchase of [%d] mirel has been canceled."),
        2 => ("UIIT_STT_MIREL_BUY_RECEIVE", "You have received [%d] mirel as gift."),
        3 => ("UIIT_STT_MIREL_SEND_RESULT", "You have sent [%d] mirel as gift."),
        4 => ("UIIT_STT_MIREL_POINT_BUY_RECEIVE", "You have received [%d] points."),
        5 => ("UIIT_STT_MIREL_POINT_USE_RECEIVE", "You have used [%d] points."),
        ChangeFailed => ("UIIT_MSG_STRGERR_TRADE_FAILURE", "Trade has failed for an unknown reason."),
        _ => null,
    };
}
