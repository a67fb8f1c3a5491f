using System.Text;
using System.Text.RegularExpressions;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>Something that a player could press now.</summary>
/// <param name="Name">The way to it through the interface; the same in every run.</param>
/// <param name="Kind">The same for many equal ones in a row, as the places of a bag are.</param>
/// <param name="See">What it looks like. Only few of hundreds are asked for that, or where they are.</param>
sealed record UsableControl(string Name, string Kind, Func<string> See, Func<Vector2?> Aim, bool IsGrey = false)
{
    /// <summary>The kind and what it shows, so that empty places are alike and filled ones aren't.</summary>
    public string Looks => See();

    /// <summary>Where to press it; null while something covers it or it is greyed out.</summary>
    public Vector2? Point => Aim();
}

/// <summary>Finds everything on the screen that can be pressed.</summary>
static partial class Controls
{
    static readonly Vector2[] spots = [new(0.5f, 0.5f), new(0.2f, 0.5f), new(0.8f, 0.5f), new(0.5f, 0.2f), new(0.5f, 0.8f)];

    static readonly List<Label> texts = [];

    // Lines of the chat are alike, whatever they say.
    const string Talk = "/Chat panel/";

    // What its rows do depends on the item.
    const string ItemMenu = "Item menu";

    /// <summary>Between what a row does and the item that it does it with.</summary>
    public const string Of = ": ";

    /// <summary>From so many on, brothers are a list of equal ones.</summary>
    const int Many = 6;

    public static List<UsableControl> Now() => On(null);

    public static UsableControl? Find(string name) => On(name).Find(control => control.Name == name);

    /// <summary>Whoever presses it presses one of its parts.</summary>
    public static bool HasParts(string control, IEnumerable<string> all) => all.Any(other => other.StartsWith($"{control}/", StringComparison.Ordinal));

    /// <summary>Those on the way to one control, or all.</summary>
    static List<UsableControl> On(string? way)
    {
        var found = new List<UsableControl>();
        foreach (var root in Scene.Current.Roots)
            Look(root, "", "", way, found);
        return found;
    }

    static void Look(SceneObject node, string above, string kindAbove, string? way, List<UsableControl> found)
    {
        if (!node.IsActive)
            return;
        var (name, kind) = (above, kindAbove);
        if (node.Transform is UiRect rect)
        {
            var (own, isOneOfMany) = NameOf(node);
            if (node.Parent?.Name == ItemMenu)
                own = $"{FirstLine(node)}{Of}{FirstLine(node.Parent)}";
            (name, kind) = ($"{above}/{own}", $"{kindAbove}/{(isOneOfMany ? Digits().Replace(own, "") : own)}");
            if (way?.StartsWith(name, StringComparison.Ordinal) == false)
                return;
            if (node.Has<PcTextList>(out var lines))
                AddLines(lines, name, found);
            else if (IsPressed(node) && IsSeen(rect))
                found.Add(Usable(node, rect, name, kind));
        }
        for (var i = 0; i < node.Children.Count; i++)
            Look(node.Children[i], name, kind, way, found);
    }

    static UsableControl Usable(SceneObject node, UiRect rect, string name, string kind) =>
        new(name, kind, () => name == kind || name.Contains(Talk) ? kind : kind + Shown(node), () => PointOf(node, rect), node.Get<Control>() is { IsUsable: false });

    /// <summary>Each line of a list may do something else, and is known by what it says.</summary>
    static void AddLines(PcTextList list, string name, List<UsableControl> found)
    {
        texts.Clear();
        list.Owner.CollectBelow(texts);
        foreach (var text in texts)
            if (text.Text != "" && $"{name}:{Digits().Replace(text.Text, "")}" is var line && !found.Exists(other => other.Name == line))
            {
                var area = text.Rect.ScreenArea;
                var point = new Vector2(area.Min.X + area.Height, area.Center.Y);
                found.Add(new(line, line, () => line, () => UiInput.TopAt(point) is { } top && UiInput.HandlerAbove<ITap>(top.Object) == list.Owner ? point : null));
            }
    }

    // The ground of a window only comes to the front.
    static bool IsPressed(SceneObject node)
    {
        foreach (var component in node.Components)
            if (component is ITap or IPointerDown && component is not PcWindowFront && component.Runs)
                return true;
        return false;
    }

    static Vector2? PointOf(SceneObject node, UiRect rect)
    {
        if (node.Get<Control>() is { IsUsable: false })
            return null;
        var area = rect.ScreenArea;
        foreach (var spot in spots)
        {
            var point = area.Min + (area.Max - area.Min) * spot;
            if (UiInput.TopAt(point) is { } top && (UiInput.HandlerAbove<ITap>(top.Object) == node || UiInput.HandlerAbove<IPointerDown>(top.Object) == node))
                return point;
        }
        return null;
    }

    static bool IsSeen(UiRect rect)
    {
        var area = rect.ScreenArea;
        var middle = area.Center;
        return area is { Width: > 0, Height: > 0 } && middle.X >= 0 && middle.Y >= 0 && middle.X < Canvas.ScreenSize.X && middle.Y < Canvas.ScreenSize.Y;
    }

    /// <summary>Brothers of one name get a number.</summary>
    static (string Name, bool IsOneOfMany) NameOf(SceneObject node)
    {
        var (before, alike, isPast) = (0, 0, false);
        var word = Digits().Replace(node.Name, "");
        foreach (var other in node.Parent?.Children ?? Scene.Current.Roots)
        {
            isPast |= other == node;
            if (!isPast && other.Name == node.Name)
                before++;
            if (word != "" && other.Name.StartsWith(word, StringComparison.Ordinal) && Digits().Replace(other.Name, "") == word)
                alike++;
        }
        return (before == 0 ? node.Name : $"{node.Name}#{before + 1}", alike >= Many);
    }

    static string FirstLine(SceneObject node)
    {
        var text = node.GetBelow<Label>()?.Text ?? "";
        return Digits().Replace(Tags().Replace(text.Split('\n')[0], ""), "").Trim();
    }

    static string Shown(SceneObject node)
    {
        var shown = new List<Graphic>();
        node.CollectBelow(shown);
        var text = new StringBuilder();
        foreach (var graphic in shown)
            text.Append('|').Append(graphic is Label label ? Digits().Replace(label.Text, "") : graphic is Picture { Texture: { } texture } ? texture.GetHashCode() : 0);
        return text.ToString();
    }

    [GeneratedRegex("[0-9#]+")]
    private static partial Regex Digits();

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags();
}
