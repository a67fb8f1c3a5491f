using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.Game;

/// <summary>Lights up the whole screen for a moment.</summary>
public static class ZyrScreenFlash
{
    /// <summary>For deaths and rages.</summary>
    public static void White(UiRect? hud) => Play(hud, new(1, 1, 1, 128 / 255f), 0.2f, 0.5f);

    /// <param name="hud">Without one there is no screen to light up.</param>
    public static void Play(UiRect? hud, Vector4 color, float upSeconds, float downSeconds)
    {
        if (hud != null)
            ZyrWeather.Flash(BrenxPlate.ToArgb(color), upSeconds, downSeconds);
    }
}
