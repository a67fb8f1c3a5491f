using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>Lets the windows below the HUD be heard when they open and close.</summary>
public sealed class WindowSounds : IDisposable
{
    public const string Open = InterfaceSounds.WindowOpen, Close = InterfaceSounds.WindowClose;

    // What shows when the world begins was not opened by anybody.
    const double QuietSeconds = 2;

    readonly UiRect hud;
    readonly double quietUntil = Clock.UnscaledTime + QuietSeconds;

    public WindowSounds(UiRect hud)
    {
        this.hud = hud;
        PcDragArea.Shown += OnShown;
    }

    public void Dispose() => PcDragArea.Shown -= OnShown;

    void OnShown(UiRect window, bool shown)
    {
        if (Clock.UnscaledTime >= quietUntil && window.Owner.IsBelow(hud.Owner))
            ZyrAudio.PlayUi(shown ? Open : Close);
    }
}
