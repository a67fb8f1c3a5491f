using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Asks where a reverse return scroll leads to. Places are desktop pixels.</summary>
public static class ReverseReturnBox
{
    public const int Box = 33, Width = 300, Height = 204, FromCentreX = -154, FromCentreY = -74;
    public const int TextX = 27, TextY = 48, TextWidth = 246, TextHeight = 20;
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX";
    public const string TextKey = "UIIT_MSG_QUESTION_MIRELMALL_ITEM_USE_REVERSE_PORTAL",
        TextFallback = "Select the location used by the reverse return scroll.";
    public const string ButtonDdj = @"interface\ifcommon\com_return_button.ddj";

    /// <summary>What the use of the scroll asks the server for.</summary>
    public const int ModeRecallPoint = 2, ModeDeathPoint = 3, ModeMapPoint = InventoryProtocol.MapPointMode;

    const int RecallPoint = 1, DeathPoint = 2, MapPoint = 3;

    public static readonly BoxButton[] Buttons =
    [
        Button(200, 76, "UIIT_MSG_ITEM_USE_REVERSE_PORTAL_RETRUN_TO_LAST_RETURN", "Move to the last recall point.", RecallPoint),
        Button(202, 107, "UIIT_MSG_ITEM_USE_REVERSE_PORTAL_RETRUN_TO_LAST_DEATH", "Move to the place where you died.", DeathPoint),
        Button(203, 138, "UIIT_CLT_REVERSE_RETRUN_SCROLL_TO_APPOINT_CHANGE", "Move to certain location at the map.", MapPoint),
        Button(201, 169, "UIO_COMMON_CTL_CANCEL", "Cancel", 0),
    ];

    /// <summary>−1 when the scroll isn't used.</summary>
    public static int ModeOf(int answer) => answer switch
    {
        RecallPoint => ModeRecallPoint,
        DeathPoint => ModeDeathPoint,
        MapPoint => ModeMapPoint,
        _ => -1,
    };

    /// <summary>The player first picks a place on the map.</summary>
    public static bool WaitsForMap(int answer) => answer == MapPoint;

    static BoxButton Button(int id, int y, string key, string fallback, int answer) => new(id, 25, y, 252, 24, key, fallback, ButtonDdj, answer);
}
