/*
 * Lays out the title's notice about merged servers and ties two scrolling controls together: the
 * layout's own bar, which is hidden but holds the text's position, and a slider. Moving the slider
 * writes to the bar through the Changed handler; Step carries the bar's position back to the
 * slider, so it has to run each frame.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Tells on the title that servers were merged.</summary>
sealed class UnityNotice
{
    const uint Black = 0xFF000000;

    readonly PcScrollBar? scroll;
    readonly LobbySlider? slider;
    (int Min, int Max)? range;

    public UnityNotice(UiRect window, LobbyContext context, string file, float scale)
    {
        var parts = PcLayoutBuilder.Build(window, context.Registry, file, "UnityServer", context.LayoutText, scale);
        scroll = parts.Scroll("GDR_VSC_UNITY_SERVER");
        parts.Show("GDR_VSC_UNITY_SERVER", false);
        slider = LobbySlider.Build(parts["GDR_SLI_UNITY_PML"], context.Registry, file, "Unity_Slider",
            "GDR_BTN_US_UP", "GDR_BTN_US_DOWN", "GDR_BTN_US_THUMB", LobbyUnity.TitleSliderTrack, scale, context.LayoutText, vertical: true);
        if (parts["GDR_PML_UNITY_SERVER"] is { } view)
            new GuidePage(view, scroll, scale, Black).SetText(context.Data?.Names?.Get(LobbyUnity.ServerChangeText));
        slider?.Changed += moved => scroll?.Value = moved;
    }

    /// <summary>Keeps slider and text together; each frame.</summary>
    public void Step()
    {
        if (slider == null || scroll?.Model is not { } text)
            return;
        // range starts as null, so the first pass that gets here sets the slider's range; after
        // that only new bounds of the text do.
        if (range != (text.Min, text.Max))
        {
            range = (text.Min, text.Max);
            LobbyUnity.TitleSliderRange(text.Min, text.Max, out var low, out var high, out var first);
            slider.SetRange(low, high, first);
        }
        var shown = LobbyUnity.TitleSliderFrame(text.Value, slider.Min, slider.Max, text.Min, text.Max, out var place);
        // notify: false keeps this write from coming back through Changed as if the player had
        // moved the slider.
        slider.Set(place, notify: false);
        if (shown != text.Value)
            scroll.Value = shown;
    }
}
