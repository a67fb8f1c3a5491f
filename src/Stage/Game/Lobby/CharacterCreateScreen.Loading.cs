/*
 * Covers the creation scene with a picture until the scene is ready. ShowLoading builds the cover
 * from the select screen's layout, ArrangeLoading fits it to the screen and may run again, and
 * StepLoading moves the gauge and finally removes the cover. A non-null `loading` means that the
 * cover is up; the later steps do nothing without it.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// The picture of the race, behind which the scene loads.
public sealed partial class CharacterCreateScreen
{
    /// <summary>Seconds after which the scene shows even if parts of it are still missing.</summary>
    public const float MaxLoadingSeconds = 12;

    UiRect? loading, loadingGauge;
    /// <summary>
    /// Starting at -1 makes the first step set the gauge even when the progress is 0.
    /// </summary>
    float loadingTime, loadingShown = -1;

    IfSection? LoadingPicture => context.Registry.Layout(CharacterSelectScreen.LayoutFile)?.Section("Select");

    /// <summary>Hides the screen while its scene loads, behind the picture of the race.</summary>
    void ShowLoading()
    {
        if (LoadingPicture is not { } section)
            return;
        loading = ZyrUi.Fill(ZyrUi.Rect(root, "Loading"));
        loading.Owner.Add<Picture>(static black => black.Color = new(0, 0, 0, 1));
        foreach (var part in (ReadOnlySpan<string>)[China ? "GDR_LOADING_CHINA" : "GDR_LOADING_EUROPE", "GDR_LOADINGFRAME", "GDR_LOADINGG", "GDR_LOADING_STA"])
            if (section.Find(part) is { Ddj.Length: > 0 } control)
                PcLayoutBuilder.AddPicture(loading, part, control.Ddj, 0, 0, 1, 1, 1);
        loadingGauge = loading.Owner.Find("GDR_LOADINGG")?.Transform as UiRect;
        ArrangeLoading();
    }

    void ArrangeLoading()
    {
        if (loading == null || LoadingPicture is not { } section)
            return;
        foreach (var part in loading.Owner.Children)
            layout.Stretch((UiRect)part.Transform, section.Find(part.Name));
        // The width is stored right after the stretch, while it is the full one, and the gauge is
        // then set back to the progress shown so far.
        if (loadingGauge == null)
            return;
        (loadingGauge.Owner.Get<LobbyGaugeWidth>() ?? loadingGauge.Owner.Add<LobbyGaugeWidth>()).Width = loadingGauge.Size.X;
        LobbyControls.Gauge(loadingGauge, Math.Max(loadingShown, 0));
    }

    void StepLoading(float seconds)
    {
        if (loading == null)
            return;
        loadingTime += seconds;
        var progress = context.Stage?.Progress ?? 1;
        if (progress != loadingShown)
            LobbyControls.Gauge(loadingGauge, loadingShown = progress);
        // A missing stage lets the cover go at once. One that is not ready holds it up to the
        // limit: at 12.1 seconds it goes anyway.
        if (context.Stage is { Ready: false } && loadingTime <= MaxLoadingSeconds)
            return;
        loading.Owner.Destroy();
        (loading, loadingGauge) = (null, null);
        Fader(FadeCover)?.FadeFromTo(1, 0, LeaveFadeSeconds, 0);
    }
}
