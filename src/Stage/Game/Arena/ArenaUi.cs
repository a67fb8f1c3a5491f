using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Builds and places what shows the scores of an arena.</summary>
public static class ArenaUi
{
    public const string Guild = @"interface\guild\", Dragon = Guild + "gil_red_dregon.ddj", Tiger = Guild + "gil_blue_tiger.ddj";

    public static float HudHeight(WorldServices world) => world.HudRoot?.Size.Y ?? 0;

    /// <summary>Units of a desktop pixel in the windows with scores.</summary>
    public static float Scale(WorldServices world) => ArenaLayout.Scale(HudHeight(world));

    /// <summary>The same in the window with the result.</summary>
    public static float ResultScale(WorldServices world) => ArenaLayout.PcShare(HudHeight(world));

    /// <summary>Places a window at the screen's upper right. Its left edge stands where that of an arena's window does.</summary>
    public static void PlaceFromRight(UiRect root, float top, float rightInset, float scale)
    {
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (Vector2.One, Vector2.One, new(0, 1));
        root.AnchoredPosition = new(MathF.Round(-(ArenaLayout.Width * scale + rightInset)), MathF.Round(-top));
    }

    /// <summary>A window that lets all clicks through; null when the game has no layout for it.</summary>
    internal static PcWindow? Build(UiRect parent, string file, Func<string, string?> text, float scale)
    {
        if (CommunityUi.LoadNif(file) is not { } controls)
            return null;
        var window = PcLayoutBuilder.BuildNif(parent, controls, text, scale);
        List<Graphic> graphics = [];
        window.Root.Owner.CollectBelow(graphics);
        foreach (var graphic in graphics)
            graphic.TakesTouches = false;
        return window;
    }
}
