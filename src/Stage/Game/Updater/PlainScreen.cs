using System.Numerics;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>A dark screen with a few lines and buttons.</summary>
static class PlainScreen
{
    public static UiRect Make(UiRect canvas, string name, IEnumerable<string> lines, params (string Label, Action Act)[] buttons)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(canvas, name));
        root.Owner.Add<Picture>(static black => black.Color = new Vector4(0, 0, 0, 1));
        var panel = ZyrUi.Centered(ZyrUi.Panel(root, "Panel", ZyrUi.PanelColor, 24, 12), 920, 320);
        foreach (var line in lines)
            ZyrUi.Label(panel, line, 24, Alignment.MiddleCenter, height: 40);
        foreach (var (label, act) in buttons)
            ZyrUi.Button(panel, label, act, 56);
        return root;
    }
}
