namespace ZyrMobile.Data;

/// <summary>
/// Sizes and places of the big controls, in units of a screen 810 high. The world's stick stands at the lower left,
/// everything else is measured from the right.
/// </summary>
public static partial class OriginHud
{
    public const float DesignHeight = 810;

    /// <summary>So many units a screen has at least from side to side: stick, chat and skills stand beside each other.</summary>
    public const float LeastWidth = 1300;

    /// <summary>How large a unit is on a screen; 1 while its size isn't known.</summary>
    public static float Unit(float width, float height) => height > 1 && width > 1 ? Math.Min(height / DesignHeight, width / LeastWidth) : 1;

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

    /// <summary>A square control.</summary>
    /// <param name="FromRight">To its middle.</param>
    /// <param name="FromBottom">To its middle.</param>
    public readonly record struct Place(float FromRight, float FromBottom, float Size);
}
