namespace ZyrMobile.Data;

/// <summary>
/// Sizes and places of the big controls, in units of a screen 810 high. The world's stick stands at the lower left,
/// everything else is measured from the right.
/// </summary>
public static class OriginHud
{
    public const float DesignHeight = 810;

    public const float JoystickBase = 160, JoystickKnob = 74, JoystickMountIcon = 72, JoystickTravel = 66, JoystickEdgeMargin = 131, RideTapRadius = 35;

    /// <summary>How much larger than that the stick is shown.</summary>
    public const float JoystickScale = 1.3f;
    public const float StickBase = JoystickBase * JoystickScale, StickKnob = JoystickKnob * JoystickScale, StickMountIcon = JoystickMountIcon * JoystickScale;
    public const float StickTravel = JoystickTravel * JoystickScale, StickRideTapRadius = RideTapRadius * JoystickScale;

    /// <summary>Screen pixels that the stick must be dragged before it steers.</summary>
    public const float JoystickDeadZonePixels = 15;

    /// <summary>A longer press of the stick is no tap.</summary>
    public const float RideTapSeconds = 0.5f;

    public const float SkillIcon = 66, SkillAddIcon = 44, SwitchTargetIcon = 62, ItemAddIcon = 40, FunctionBackground = 68;

    public static readonly Place
        Attack = new(90, 100, 100), SkillPage = new(188, 76, 60), SwitchTarget = new(156, 158, 60), Auto = new(70, 202, 75),
        AutoSetting = new(138, 242, 64), HideObject = new(63, 295, 64), Sleep = new(63, 376, 64);

    /// <summary>These hang from the screen's top.</summary>
    public static readonly Place TopBag = new(99, 40, 68), TopMenu = new(28, 40, 50);

    public static IReadOnlyList<Place> Skills { get; } =
    [
        new(492, 164, 76), new(410, 164, 76), new(328, 164, 76), new(246, 164, 76), new(521, 74, 76), new(439, 74, 76), new(357, 74, 76), new(275, 74, 76),
    ];

    public static IReadOnlyList<Place> Items { get; } = [new(463, 242, 60), new(381, 242, 60), new(301, 242, 60), new(217, 242, 60)];

    /// <summary>Where the middle of the stick rests, from the lower left of a screen so high.</summary>
    public static (float X, float Y) JoystickDefault(float height) => (height / 4, height / 4 - 35);

    /// <summary>How far the knob follows the finger.</summary>
    public static (float X, float Y) Knob(float dx, float dy, float travel = JoystickTravel)
    {
        var length = MathF.Sqrt(dx * dx + dy * dy);
        if (length == 0 || !float.IsFinite(length) || !(travel > 0))
            return default;
        var share = Math.Min(1, travel / length);
        return (dx * share, dy * share);
    }

    public static bool InTouchZone(float x, float y, float width, float height) =>
        width > 0 && height > 0 && x > 0.02f * width && x < 0.35f * width && y > 0.06f * height && y < 0.6f * height;

    /// <summary>Keeps the stick's middle away from the edges of a side so long.</summary>
    public static float ClampAxis(float v, float size) =>
        size - JoystickEdgeMargin < JoystickEdgeMargin ? size / 2 : Math.Clamp(v, JoystickEdgeMargin, size - JoystickEdgeMargin);

    public static void ClampCenter(ref float x, ref float y, float width, float height) => (x, y) = (ClampAxis(x, width), ClampAxis(y, height));

    /// <summary>A square control.</summary>
    /// <param name="FromRight">To its middle.</param>
    /// <param name="FromBottom">To its middle.</param>
    public readonly record struct Place(float FromRight, float FromBottom, float Size);
}
