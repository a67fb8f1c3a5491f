using System.Numerics;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Tells on the title that servers were merged.</summary>
sealed class UnityNotice
{
    const int TextInset = 14;

    readonly PcScrollBar? scroll;
    readonly LobbySlider? slider;

    public UnityNotice(UiRect window, LobbyContext context, string file, float scale)
    {
        var parts = PcLayoutBuilder.Build(window, context.Registry, file, "UnityServer", context.LayoutText, scale);
        scroll = parts.Scroll("GDR_VSC_UNITY_SERVER");
        parts.Show("GDR_VSC_UNITY_SERVER", false);
        slider = LobbySlider.Build(parts["GDR_SLI_UNITY_PML"], context.Registry, file, "Unity_Slider",
            "GDR_BTN_US_UP", "GDR_BTN_US_DOWN", "GDR_BTN_US_THUMB", LobbyUnity.TitleSliderTrack, scale, context.LayoutText, vertical: true);
        if (PcTextList.Create(parts["GDR_PML_UNITY_SERVER"], 0, Alignment.UpperLeft, scale, TextInset) is { } page)
        {
            page.SetText(context.LayoutText(LobbyUnity.ServerChangeText), new Vector4(0, 0, 0, 1));
            scroll?.Bind(page);
        }
        LobbyUnity.TitleSliderRange(scroll?.Model.Min ?? 0, scroll?.Model.Max ?? 0, out var low, out var high, out var value);
        slider?.SetRange(low, high, value);
        if (scroll == null)
            return;
        scroll.Value = value;
        slider?.Changed += moved => scroll.Value = moved;
    }

    /// <summary>Keeps slider and text together; each frame.</summary>
    public void Step()
    {
        if (slider == null || scroll == null)
            return;
        var wanted = LobbyUnity.TitleSliderFrame(scroll.Value, slider.Min, slider.Max, scroll.Model.Min, scroll.Model.Max, out var place);
        if (place != slider.Value)
            slider.Set(place, notify: false);
        if (wanted != scroll.Value)
            scroll.Value = wanted;
    }
}
