namespace ZyrMobile.Data;

/// <summary>The panel of system messages and the block of the newest ones above the weapon sets.</summary>
public static partial class SystemPanelRules
{
    /// <summary>All messages, and each <see cref="SystemMessageRules.Filter"/> by its number.</summary>
    public enum Tab { All, Acquisition, Combat, Status, Party, Game }

    public const int TabCount = 6;

    // Where a list counts as resting at its newest line: units of hidden content, and the scroll position.
    const float LeastHidden = 1, LeastScrolled = 0.01f;

    /// <summary>How far the arrow of the fold button is turned, in degrees.</summary>
    public static float FoldAngle(bool hidden) => hidden ? 270 : 90;

    public static Tab ClampTab(Tab tab) => tab is > Tab.All and <= Tab.Game ? tab : Tab.All;

    public static bool ShowsIn(Tab tab, SystemMessageRules.Filter category) =>
        tab == Tab.All || (int)tab == (int)category && SystemMessageRules.IsFilter(category);

    /// <param name="position">0 at the newest line, 1 at the oldest.</param>
    public static bool AtBottom(float contentHeight, float viewportHeight, float position) =>
        !(contentHeight - viewportHeight > LeastHidden && position > LeastScrolled);
}
