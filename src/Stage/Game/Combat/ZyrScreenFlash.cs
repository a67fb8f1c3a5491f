using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.Game;

/// <summary>Lights up the whole screen for a moment.</summary>
public static class ZyrScreenFlash
{
    /// <param name="hud">Without one there is no screen to light up.</param>
    public static void Play(UiRect? hud, Vector4 color, float upSeconds, float downSeconds)
    {
        if (hud != null)
            ZyrWeather.Flash(BrenxPlate.ToArgb(color), upSeconds, downSeconds);
    }
}
