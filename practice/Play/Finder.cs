using System.Text.RegularExpressions;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>Finds things on the screen as a person does, by what they show, or by their name in a layout.</summary>
static partial class Finder
{
    // How far a caption may stand from the control that it names, in units.
    const float CaptionGap = 24;

    static readonly List<Graphic> shown = [];
    static readonly List<Control> controls = [];

    /// <summary>The first that can be seen; texts match whole before they match in part.</summary>
    public static UiRect? Find(string what)
    {
        shown.Clear();
        Scene.Current.Collect(shown);
        return (shown.Find(graphic => graphic is Label label && Plain(label).Equals(what, StringComparison.OrdinalIgnoreCase) && IsSeen(graphic.Rect))
            ?? shown.Find(graphic => graphic is Label label && Plain(label).Contains(what, StringComparison.OrdinalIgnoreCase) && IsSeen(graphic.Rect)))?.Rect
            ?? Named(what);
    }

    /// <summary>All that can be read now.</summary>
    public static IEnumerable<string> Texts()
    {
        shown.Clear();
        Scene.Current.Collect(shown);
        return shown.Where(static graphic => IsSeen(graphic.Rect)).OfType<Label>().Select(Plain).Where(static text => text.Trim() != "").Distinct();
    }

    /// <summary>Where to tap a button with one of these captions: the one that nothing lies above.</summary>
    public static Vector2? Uppermost(params ReadOnlySpan<string> captions)
    {
        shown.Clear();
        Scene.Current.Collect(shown);
        foreach (var graphic in shown)
            if (graphic is Label label && captions.Contains(Plain(label)) && IsSeen(graphic.Rect) && TapPoint(graphic.Rect) is { } point)
                return point;
        return null;
    }

    /// <summary>Where to tap it; null while something else lies above it or nothing takes the tap.</summary>
    public static Vector2? TapPoint(UiRect rect)
    {
        rect = Captioned(rect);
        var middle = rect.ScreenArea.Center;
        if (UiInput.TopAt(middle) is not { } top)
            return null;
        // A tap on a button's text or frame is a tap on the button.
        var taken = UiInput.HandlerAbove<ITap>(top.Object) ?? UiInput.HandlerAbove<IPointerDown>(top.Object) ?? top.Object;
        return rect.Owner.IsBelow(taken) || taken.IsBelow(rect.Owner) ? middle : null;
    }

    /// <summary>A text outside any control stands for the nearest one of its window above, below or beside it.</summary>
    static UiRect Captioned(UiRect rect)
    {
        if (!rect.Owner.Has<Label>(out var label) || UiInput.HandlerAbove<ITap>(rect.Owner) != null)
            return rect;
        controls.Clear();
        Scene.Current.Collect(controls);
        var text = rect.ScreenArea;
        var (nearest, least, window) = (rect, CaptionGap * (label.Canvas?.Scale ?? 1), rect.Owner.GetAbove<OpenWindow>());
        foreach (var control in controls)
            if (control.Transform is UiRect place && IsSeen(place) && control.Owner.GetAbove<OpenWindow>() == window)
            {
                var around = place.ScreenArea;
                var gap = Vector2.Max(Vector2.Max(around.Min - text.Max, text.Min - around.Max), Vector2.Zero);
                // Captions share a row or a column with what they name.
                if ((gap.X == 0 || gap.Y == 0) && gap.X + gap.Y < least)
                    (nearest, least) = (place, gap.X + gap.Y);
            }
        return nearest;
    }

    static UiRect? Named(string name)
    {
        foreach (var graphic in shown)
            for (var node = graphic.Owner; node != null; node = node.Parent)
                if (node.Name == name && node.Transform is UiRect rect && IsSeen(rect))
                    return rect;
        return null;
    }

    static bool IsSeen(UiRect rect)
    {
        var area = rect.ScreenArea;
        var middle = area.Center;
        return rect.Owner.IsActive && area is { Width: > 0, Height: > 0 } &&
            middle.X >= 0 && middle.Y >= 0 && middle.X < Canvas.ScreenSize.X && middle.Y < Canvas.ScreenSize.Y;
    }

    static string Plain(Label label) => label.RichText ? Marks().Replace(label.Text, "") : label.Text;

    [GeneratedRegex("</?(b|color)(=[^>]*)?>")]
    private static partial Regex Marks();
}
