using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The round map of the ground around the player.</summary>
public sealed partial class ZyrMinimap
{
    public ZyrMinimap(UiRect parent) => Root = ZyrUi.Rect(parent, "Minimap");

    public UiRect Root { get; }
    public Action? MapButtonTapped { get; set; }

    /// <summary>Width that it takes at the screen's right, in canvas units.</summary>
    public static float LeftUnits { get; private set; }

    public void Layout(float hudHeight) { }
}
