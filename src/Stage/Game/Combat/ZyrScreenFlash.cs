using System.Numerics;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>Lights up the whole screen for a moment. So far nothing does.</summary>
public static class ZyrScreenFlash
{
    public static void Play(UiRect? hud, Vector4 color, float upSeconds, float downSeconds)
    {
    }
}
