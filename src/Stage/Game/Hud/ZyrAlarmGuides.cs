using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The column of blinking icons below the minimap that call the player to something. Each has a fixed number; features
/// add and remove their own.
/// </summary>
public sealed class ZyrAlarmGuides : Component
{
    public static ZyrAlarmGuides Create(UiRect hud, float scale) => ZyrUi.Rect(hud, "AlarmGuides").Owner.Add<ZyrAlarmGuides>();

    public int Count { get; private set; }
    public bool RegionHidden { get; private set; }

    /// <summary>Adds an icon; one that is there only gets the new tap.</summary>
    /// <param name="glow">The picture that it blinks with.</param>
    /// <returns>False for a number that the game doesn't know, a full column or a missing picture.</returns>
    public bool Add(int guideId, string picture, string? glow, Action? tapped, int periodMs = 500) => false;

    /// <summary>Adds an icon with the pictures of a button and a tooltip.</summary>
    public bool AddButton(int guideId, string picture, Func<string?>? tip, Action? tapped) => false;
    public void Remove(int guideId) { }
    public bool Has(int guideId) => false;

    /// <summary>Hides an icon without losing its place.</summary>
    public bool SetShown(int guideId, bool shown) => false;
    public bool IsShown(int guideId) => false;

    /// <summary>Hides the whole column while the player is in such a region.</summary>
    public void SetRegionHidden(bool hidden) => RegionHidden = hidden;

    public bool ShowTip(UiRect icon, Func<string?> tip) => false;
    public void HideTip() { }
}
