using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Covers everything while the player is on the way somewhere.</summary>
public sealed class ZyrLoadingScreen : Component
{
    const int SortingOrder = 32000;

    PcText line = null!;
    Button back = null!;
    Action? armed;

    public static ZyrLoadingScreen? Current { get; private set; }

    public static ZyrLoadingScreen? Show(UiRect canvas, int mode, int region)
    {
        if (Current is { Gone: false } shown)
            return shown;
        var root = ZyrUi.Fill(ZyrUi.Rect(canvas, "Loading screen"));
        root.Owner.Add<Canvas>(static own => (own.OwnSorting, own.SortingOrder) = (true, SortingOrder));
        root.Owner.Add<Picture>(static black => black.Color = new Vector4(0, 0, 0, 1));
        return Current = root.Owner.Add<ZyrLoadingScreen>(screen =>
        {
            screen.line = ZyrUi.Label(root, "Now loading…", 24, Alignment.MiddleCenter, ZyrUi.Gold);
            ZyrUi.Centered(screen.line.Rect, 1000, 60, 40);
            screen.back = ZyrUi.Button(root, "Back to login", () => screen.armed?.Invoke(), 56);
            ZyrUi.Centered((UiRect)screen.back.Transform, 260, 56, -40);
            screen.back.Owner.ActiveSelf = false;
        });
    }

    public static void CloseCurrent() => Current?.Close();

    public void ShowRelogin(string text, Action goBack)
    {
        (line.Text, armed, back.Owner.ActiveSelf) = (text, goBack, true);
    }

    public void HideRelogin() => (line.Text, armed, back.Owner.ActiveSelf) = ("Now loading…", null, false);

    public void Close()
    {
        if (Current == this)
            Current = null;
        Owner.Destroy();
    }
}
