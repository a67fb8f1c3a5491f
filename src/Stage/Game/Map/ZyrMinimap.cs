using System.Numerics;
using ZyrMobile.Data;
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

    /// <summary>Canvas units of one of its own units.</summary>
    public static float Scale { get; private set; } = ZyrHud.Scale;

    public void Layout(float hudHeight) { }

    /// <summary>Once a frame.</summary>
    /// <param name="marks">Places in the scene.</param>
    /// <param name="local">The player's place in the region.</param>
    /// <param name="facing">Where he looks.</param>
    /// <param name="place">His place in the scene.</param>
    public void Update(int region, string title, IReadOnlyList<(Vector3 Place, MapSign Sign)> marks, Vector3 local, Vector3 facing, Vector3 place) { }
}
