using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Some layouts have an edit box for long texts that one only reads.</summary>
static class ReadOnlyEdit
{
    public static PcEdit? Setup(PcEdit? edit)
    {
        if (edit != null)
            (edit.Lines, edit.Limit, edit.Interactable) = (true, UiText.MaxMessageLength, false);
        return edit;
    }

    /// <summary>Shows a text of the game's tables.</summary>
    public static void Set(PcEdit? edit, string text) => edit?.Text = UiText.TextListBreaks(text);
}
