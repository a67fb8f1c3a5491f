using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Pictures and texts of the party's windows.</summary>
public static partial class PartyUi
{
    public const string RadioOff = @"interface\ifcommon\com_radiobutton_off.ddj", RadioOn = @"interface\ifcommon\com_radiobutton_on.ddj";
    public const string BoxFrame = FramedBox.FramePictures;
    public const string RowBar = @"interface\ifcommon\com_bar01_", RowBarSelected = @"interface\ifcommon\com_bar01select_", HeadBar = @"interface\ifcommon\com_bar02_";

    public static string RaceMark(int country) => RaceSigns.Small(country == 1 ? 1 : 0)!;

    /// <summary>Writes a text in a colour; what is already so costs nothing.</summary>
    public static void Set(Label? label, string? text, uint argb)
    {
        if (label is not { Gone: false })
            return;
        PageKit.Set(label, text);
        var color = HudKit.Argb(argb);
        if (label.Color != color)
            label.Color = color;
    }

    /// <summary>The text of a control, which shows what players typed.</summary>
    public static PcText? Label(UiRect? rect)
    {
        var label = rect?.Owner.GetBelow<PcText>(inactiveToo: true);
        label?.RichText = false;
        return label;
    }
}
