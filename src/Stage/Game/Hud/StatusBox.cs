using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Frame rate, answer time and battery in a corner.</summary>
public sealed class StatusBox : Component
{
    public static StatusBox Create(UiRect hud) => ZyrUi.Rect(hud, "StatusBox").Owner.Add<StatusBox>();

    /// <summary>Height that the box takes from the screen's bottom, in canvas units.</summary>
    public float Top { get; private set; }

    /// <param name="address">Whom to ask for the answer time.</param>
    /// <param name="moveRtt">Seconds until the server answered a walk; −1 while it isn't known.</param>
    public void Bind(Func<string?> address, Func<double> moveRtt) { }

    /// <summary>Shows the answer time that the server measures, rather than an own one.</summary>
    public void UseServerPing(bool on) { }
    public void ServerPing(int ms) { }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit) { }
}
