using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the windows of the server's extra features share beside the window kit. Sizes are desktop pixels times a scale.</summary>
public static class BrenxUi
{
    const float UnknownHudWidth = 1024, UnknownHudHeight = 768, LeastScale = 0.01f;

    // The screen's height at which a desktop pixel of a board takes one unit, and its bounds.
    const float BoardHeight = 720, LeastBoardScale = 0.5f, MostBoardScale = 3;

    /// <summary>Builds a layout's section into the upper left corner of its host; null when the game has none such.</summary>
    public static PcWindow? BuildInto(UiRect? host, InterfaceRegistry? registry, string file, string section, Func<string, string?>? text, float scale)
    {
        if (host == null || registry?.Layout(file)?.Section(section) == null)
            return null;
        try
        {
            var window = PcLayoutBuilder.Build(host, registry, file, section, text, scale);
            window.MoveTo(0, 0);
            return window;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] bRenx layout {file}: {failure.Message}");
            return null;
        }
    }

    /// <summary>The same in place of what the host's class has put there: some layouts name classes that are made of these sections.</summary>
    public static PcWindow? Refill(UiRect? host, InterfaceRegistry? registry, string file, string section, Func<string, string?>? text, float scale)
    {
        foreach (var part in host?.Owner.Children.ToArray() ?? [])
            part.Destroy();
        return BuildInto(host, registry, file, section, text, scale);
    }

    /// <summary>Where a layout puts a control, in desktop pixels; null when it doesn't say so.</summary>
    public static (int X, int Y, int Width, int Height)? RectOf(InterfaceRegistry? registry, string file, string section, int controlId)
    {
        const int missing = int.MinValue;
        if (registry?.Layout(file)?.Section(section)?.FindId(controlId) is not { } control)
            return null;
        Span<int> rect = stackalloc int[4];
        control.Read("Rect", rect, missing);
        return rect.Contains(missing) ? null : (rect[0], rect[1], rect[2], rect[3]);
    }

    /// <summary>The label that a rectangle holds, or a new one that fills it and may run past its right edge.</summary>
    public static PcText? Label(UiRect? rect, Alignment alignment, Vector4 color, float scale)
    {
        if (rect == null)
            return null;
        if (rect.Owner.GetBelow<PcText>(inactiveToo: true) is { } known)
            return known;
        var label = ZyrUi.Label(rect, "", PcLayoutBuilder.FontSize(scale), alignment, color);
        label.Rect.Fill();
        label.Wrap = false;
        return label;
    }

    /// <summary>How far the number of a place reaches beyond its column, in canvas units.</summary>
    /// <param name="column">In desktop pixels.</param>
    public static float Overhang(PcText place, float column, float scale) => Math.Max(0, MathF.Ceiling(place.PreferredWidth - column * scale));

    /// <summary>Shows a text as it stands.</summary>
    public static void Set(PcText? label, string? text)
    {
        if (label != null)
            (label.RichText, label.Text) = (false, text ?? "");
    }

    /// <summary>Shows a game picture behind what else a rectangle holds.</summary>
    /// <param name="current">What this gave before, null at first.</param>
    /// <param name="path">Without a picture of that path, nothing shows.</param>
    public static Picture? Picture(UiRect? rect, Picture? current, string? path)
    {
        if (rect == null)
            return current;
        var texture = string.IsNullOrEmpty(path) ? null : ZyrUiTextures.Get(path);
        if (current == null)
        {
            if (texture == null)
                return null;
            var place = ZyrUi.Fill(ZyrUi.Rect(rect, "Picture"));
            place.Owner.Index = 0;
            current = place.Owner.Add<Picture>(static picture => picture.TakesTouches = false);
        }
        (current.Texture, current.IsEnabled) = (texture, texture != null);
        return current;
    }

    /// <summary>Puts a window's upper left corner at a distance from its parent's upper right one.</summary>
    public static void PlaceFromRight(UiRect root, float fromRight, float y, float scale)
    {
        // Else it goes back to the middle when the screen changes.
        PcWindowPlace.Forget(root);
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (Vector2.One, Vector2.One, new(0, 1));
        root.AnchoredPosition = PcLayoutBuilder.Snap(new(-(fromRight * scale), -(y * scale)));
    }

    /// <summary>In the middle of the screen, and smaller if it wouldn't fit.</summary>
    public static void Centre(UiRect? root)
    {
        if (root != null)
            PcWindowPlace.Centre(root, WindowPlacement.BrenxFit);
    }

    /// <summary>In desktop pixels.</summary>
    public static float HudWidth(UiRect? hud, float scale) => hud == null ? UnknownHudWidth : hud.Size.X / Math.Max(scale, LeastScale);
    public static float HudHeight(UiRect? hud, float scale) => hud == null ? UnknownHudHeight : hud.Size.Y / Math.Max(scale, LeastScale);

    /// <summary>Units of a desktop pixel on boards that count while people fight.</summary>
    public static float BoardScale(UiRect hud) => Math.Clamp(hud.Size.Y / BoardHeight, LeastBoardScale, MostBoardScale);

    /// <summary>The game's text of a key, or the program's own where the game has none.</summary>
    public static string Text(WorldServices? world, string? key, string? english) =>
        string.IsNullOrEmpty(key) ? "" : world?.Text(key) is { Length: > 0 } text && text != key ? text : english ?? "";

    /// <summary>The same, and the key itself where there is no text at all.</summary>
    public static string KeyText(WorldServices? world, string? key, string? english) =>
        Text(world, key, english) is { Length: > 0 } text ? text : key ?? "";

    /// <summary>A failure of the action is logged and goes no further.</summary>
    public static void Guard(Action? action) => Handlers.Run(action, "in an action of the server's extra features");

    public static void Destroy(PcWindow? window) => window?.Root?.Owner.Destroy();
}
