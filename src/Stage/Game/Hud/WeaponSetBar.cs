using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The three sets of weapons that the player changes between.</summary>
public sealed class WeaponSetBar
{
    /// <summary>What is chosen or pressed glows in it.</summary>
    public static readonly Vector4 SelectedColor = new(1, 204 / 255f, 88 / 255f, 1);

    WeaponSetBar(UiRect root) => Root = root;

    public static WeaponSetBar Build(UiRect parent) => new(ZyrUi.Rect(parent, "WeaponSets"));

    public UiRect Root { get; }

    /// <summary>Upper edge of the whole bar, in canvas units from the screen's bottom.</summary>
    public float Top { get; private set; }

    /// <summary>Upper edge of the first set's frame, in canvas units from the screen's bottom.</summary>
    public float FrameTop { get; private set; }

    /// <summary>Left edge of the first set's frame, in canvas units from the screen's right.</summary>
    public float FrameLeft { get; private set; }

    public Action<int>? Tapped { get; set; }

    /// <summary>Set, and whether its second hand.</summary>
    public Action<int, bool>? DraggedOff { get; set; }

    /// <summary>What a carried entry would do on a set.</summary>
    public Func<int, byte, uint, SetDrop>? DropFor { get; set; }
    public Func<int, (Texture? Main, Texture? Second)>? IconsOf { get; set; }

    public void Show(int set, Texture? main, Texture? second) { }
    public void SetSelected(int set) { }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit) { }

    /// <summary>200 and the set under a point, 210 and the set for its second hand, or −1.</summary>
    public int KeyAt(Vector2 screen) => -1;

    /// <summary>Shows what a drop there would do.</summary>
    /// <returns>Whether it would be refused.</returns>
    public bool Hover(Vector2 screen, byte kind, uint data) => false;
    public void HoverEnd() { }
}
