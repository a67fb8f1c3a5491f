using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>How party, target and pet windows show a buff.</summary>
public static class BuffSlotLook
{
    /// <summary>The mark of a buff without effect, made for a slot.</summary>
    public static SceneObject? Overlay(UiRect? slot) => null;
    public static void Show(Picture? icon, SceneObject? overlay, in BuffViewerSlotInfo info) { }
}
