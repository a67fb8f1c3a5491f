namespace ZyrMobile.Stage.UI;

// How tooltips look. Sizes are desktop pixels.
public sealed partial class HelpBubble
{
    public const float WrapPx = TooltipWidth.WrapPx;

    /// <summary>Room around the text, and side of an item's sign in it.</summary>
    public const int Pad = 8, IconPx = 12;

    /// <summary>The common path of the frame's pictures.</summary>
    internal const string FramePictures = @"interface\frame\frame_tooltip_";

    const string ItemSign = @"interface\ifcommon\com_itemsign.ddj";
    const float LineSpacing = 1.1f;

    /// <summary>Inside the frame; darker where a bubble stands beside a control.</summary>
    static readonly Vector4 fill = new(24 / 255f, 32 / 255f, 65 / 255f, 0.8f), besideFill = new(0.02f, 0.04f, 0.12f, 0.88f);
}
