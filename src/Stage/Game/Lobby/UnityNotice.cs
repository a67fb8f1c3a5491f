using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Tells on the title that servers were merged.</summary>
sealed class UnityNotice
{
    const int LineHeight = 16;

    readonly PcScrollBar? scroll;
    readonly UiRect? sliderPlace;
    readonly LobbySlider? slider;

    public UnityNotice(UiRect window, LobbyContext context, string file, float scale)
    {
        var parts = PcLayoutBuilder.Build(window, context.Registry, file, "UnityServer", context.LayoutText, scale);
        scroll = parts.Scroll("GDR_VSC_UNITY_SERVER");
        parts.Show("GDR_VSC_UNITY_SERVER", false);
        sliderPlace = parts["GDR_SLI_UNITY_PML"];
        slider = LobbySlider.Build(sliderPlace, context.Registry, file, "Unity_Slider",
            "GDR_BTN_US_UP", "GDR_BTN_US_DOWN", "GDR_BTN_US_THUMB", LobbyUnity.TitleSliderTrack, scale, context.LayoutText, vertical: true);
        if (PcTextList.Create(parts["GDR_PML_UNITY_SERVER"], 0, Alignment.UpperLeft, scale, LineHeight) is { } page)
        {
            page.SetText(context.LayoutText(LobbyUnity.ServerChangeText), new Vector4(0, 0, 0, 1));
            scroll?.Bind(page);
        }
        slider?.Changed += moved => scroll?.Value = moved;
    }

    /// <summary>Keeps slider and text together; each frame.</summary>
    public void Step()
    {
        if (slider == null || scroll?.Model is not { } text)
            return;
        if ((slider.Min, slider.Max, slider.Value) != (text.Min, text.Max, text.Value))
            slider.SetRange(text.Min, text.Max, text.Value);
        sliderPlace!.Owner.ActiveSelf = text.Range > 0;
    }
}
