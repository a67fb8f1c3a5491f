using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lines that tell the player what happened, each kind as long as he wants to see it.</summary>
public sealed class SystemMessages
{
    public SystemMessages(UiRect parent, HudKit kit) => Root = ZyrUi.Rect(parent, "SystemMessages");

    public UiRect Root { get; }

    /// <summary>Adds a line unless its filter is off.</summary>
    public void Add(string? text, uint argb, SystemMessageRules.Filter filter = SystemMessageRules.Filter.None) { }

    /// <summary>Adds a line with the colour and filter of its type.</summary>
    public void Write(string? text, byte lineType) { }

    /// <summary>Fits the lines between the panels around them; all in canvas units.</summary>
    public void Place(float weaponRowTop, float screenHeight, float weaponRowLeft, float lowest) { }
    public void Relayout(float screenWidth) { }
}
