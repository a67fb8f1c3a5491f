using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The stick that a finger walks with. Pushed far enough up it locks, and the character runs on.</summary>
public sealed class ZyrJoystick : Component
{
    public static ZyrJoystick Create(UiRect hud)
    {
        var root = ZyrUi.Rect(hud, "Joystick");
        return root.Owner.Add<ZyrJoystick>(stick => stick.Base = ZyrUi.Rect(root, "Base"));
    }

    /// <summary>Where the stick points; zero at rest.</summary>
    public Vector2 Value { get; private set; }
    public bool Locked { get; private set; }

    /// <summary>The ring around the stick.</summary>
    public UiRect Base { get; private set; } = null!;

    /// <summary>A short tap on the stick.</summary>
    public Action? MountTapped { get; set; }

    public void Unlock() => Locked = false;

    /// <summary>Shows whether the player rides.</summary>
    public void SetMounted(bool mounted) { }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit) { }
}
