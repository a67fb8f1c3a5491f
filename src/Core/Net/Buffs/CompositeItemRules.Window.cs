/*
 * Holds the names and measures for laying out the window, whose heights grow linearly with the
 * number of buttons.
 */
namespace ZyrMobile.Net;

// The look of the window of a bundle, in layout units.
public static partial class CompositeItemRules
{
    public const string LayoutFile = "ifcompositeitemwnd.txt", FrameControl = "GDR_COMPOSITE_FRAME", TileControl = "GDR_COMPOSITE_BGTILE";
    public const string FramePicture = @"interface\frame\mframe_wnd_", ButtonPicture = @"interface\system\sys_button.ddj";
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX", CancelKey = "UIIT_CTL_CANCEL";
    public const int Width = 214, ButtonX = 31, ButtonWidth = 150, ButtonHeight = 25, FirstButtonId = 10;

    public static int WindowHeight(int buttons) => buttons * 36 + 70;
    public static int FrameHeight(int buttons) => buttons * 34 + 15;
    public static int TileHeight(int buttons) => buttons * 20;
    /// <summary>
    /// Buttons are 34 apart, which leaves 9 between them: the third begins at 126 and ends at 151,
    /// within the 178 of a window for three.
    /// </summary>
    public static int ButtonTop(int index) => 58 + index * 34;
}
