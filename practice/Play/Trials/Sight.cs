using System.Text.RegularExpressions;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Looks at the screen as a player does: whatever can be pressed is there and free, and every text can be read.
/// </summary>
sealed partial class Sight(Action<string> tell)
{
    /// <summary>Screen pixels that things may lie over each other or beyond the edge: frames and letters have soft edges.</summary>
    const float Slack = 4;

    /// <summary>The part of a line's height that letters fill.</summary>
    const float LetterShare = 0.6f;

    /// <summary>Whoever is less visible is on his way out.</summary>
    const float LeastAlpha = 0.1f;

    static readonly Vector2[] spots =
        [new(0.5f, 0.5f), new(0.2f, 0.5f), new(0.8f, 0.5f), new(0.5f, 0.2f), new(0.5f, 0.8f), new(0.2f, 0.2f), new(0.8f, 0.8f), new(0.2f, 0.8f), new(0.8f, 0.2f)];

    readonly HashSet<string> told = [];
    readonly List<(PcText Text, Area Box)> texts = [];

    /// <summary>Looks at what is uppermost now: a window, or the bare world.</summary>
    public void Look()
    {
        if (WorldSteps.World?.Services is not { HudRoot: { } hud, ScreenAsleep: false } || ZyrLoadingScreen.Current != null)
            return;
        texts.Clear();
        var top = OpenWindows.Uppermost?.Owner;
        while (top != null && top.Parent != hud.Owner)
            top = top.Parent;
        foreach (var panel in hud.Owner.Children)
            if (panel.IsActive && (top == null || panel == top))
                Look(panel, panel, new(0, 0, Canvas.ScreenSize.X, Canvas.ScreenSize.Y));
        for (var i = 0; i < texts.Count; i++)
            for (var j = i + 1; j < texts.Count; j++)
                if (texts[i].Box.Overlap(texts[j].Box) is { Width: > Slack, Height: > Slack } && OwnerOf(texts[i].Text.Owner) == OwnerOf(texts[j].Text.Owner)
                    // What scrolls passes below what stays.
                    && texts[i].Text.Owner.GetAbove<ScrollView>() == texts[j].Text.Owner.GetAbove<ScrollView>())
                    Tell(texts[i].Text.Owner, $"the text \"{texts[i].Text.Text}\" lies over \"{texts[j].Text.Text}\"");
    }

    /// <param name="visible">What masks leave of the screen.</param>
    void Look(SceneObject node, SceneObject panel, Area visible)
    {
        if (!node.IsActive || node.Transform is not UiRect rect || node.Get<GroupAlpha>() is { Alpha: < LeastAlpha })
            return;
        if (node.Get<ClipMask>() is { Runs: true })
            visible = visible.Overlap(rect.ScreenArea);
        if (node.Get<PcText>() is { Runs: true, Text.Length: > 0 } text && text.Color.W > LeastAlpha)
            Read(text, visible);
        else if (IsPressed(node))
            Reach(node, rect, visible);
        for (var i = 0; i < node.Children.Count; i++)
            Look(node.Children[i], panel, visible);
    }

    void Read(PcText text, Area visible)
    {
        if (text.Owner.GetAbove<InputField>() != null)
            return;
        var (laid, area) = (text.Laid, text.Rect.Area);
        var (width, height) = (laid.Extent.X, laid.Extent.Y);
        var (across, down) = ((int)text.Alignment % 3 / 2f, (int)text.Alignment / 3 / 2f);
        var letters = height - height / Math.Max(1, laid.LineCount) * (1 - LetterShare);
        var (left, middle) = (area.Left + (area.Width - width) * across, area.Top - (area.Height - height) * down - height / 2);
        var (from, to) = (text.Rect.ToScreen(new(left, middle - letters / 2)), text.Rect.ToScreen(new(left + width, middle + letters / 2)));
        var box = Area.Between(Vector2.Min(from, to), Vector2.Max(from, to));
        var shown = box.Overlap(visible);
        // Lists and pages scroll: what is cut at their edge comes into view.
        if (shown.Width <= Slack || shown.Height < box.Height / 2)
            return;
        if (shown.Width < box.Width - Slack && visible.Size == Canvas.ScreenSize)
            Tell(text.Owner, $"the text \"{text.Text}\" is cut");
        // The closed chat has one row for each line, however long that is, and system lines have as many as there is room for.
        else if (text is { Wrap: true, CutsHeight: true } && laid.LineCount > 0 && laid.EndOf(laid.LineCount - 1) < laid.CharacterCount - 1
            && !(Name(text.Owner) is var name && (name.Contains("Compact chat") || name.Contains("System lines"))))
            Tell(text.Owner, $"the text \"{text.Text}\" ends early");
        texts.Add((text, shown));
    }

    void Reach(SceneObject node, UiRect rect, Area visible)
    {
        var (area, screen) = (rect.ScreenArea, Canvas.ScreenSize);
        var shown = area.Overlap(visible);
        // Covers take clicks beside a panel.
        if (area.Width >= screen.X - 1 || area.Width < 1 || area.Height < 1 || node.Get<Control>() is { IsUsable: false })
            return;
        var isClipped = visible.Width < screen.X - 1 || visible.Height < screen.Y - 1;
        if (shown.Width < area.Width / 2 || shown.Height < area.Height / 2)
        {
            if (!isClipped)
                Tell(node, "is outside the screen");
            return;
        }
        UiHit? cover = null;
        var owner = OwnerOf(node);
        foreach (var spot in spots)
        {
            cover = UiInput.TopAt(shown.Min + shown.Size * spot);
            if (cover is { } top && (top.Object.IsBelow(node) || node.IsBelow(UiInput.HandlerAbove<ITap>(top.Object) ?? top.Object)))
                return;
        }
        // A window that has just come takes clicks in a moment.
        if (IsBubble(owner) || cover?.Object.Get<ClickGuard>() != null)
            return;
        if (cover is not { } over)
            Tell(node, "takes no click");
        // A box, a list or an explanation lies over what opened it, and a shade holds clicks back.
        else if (OwnerOf(over.Object) == owner && !IsShade(over.Object) && ((UiRect)over.Object.Transform).ScreenArea is var shade && (shade.Width < area.Width * 3 || shade.Height < area.Height * 3))
            Tell(node, $"is covered by {Name(over.Object)}");
    }

    /// <summary>The window, box or bubble that something belongs to; null for the bare world.</summary>
    static SceneObject? OwnerOf(SceneObject node)
    {
        for (var above = node; above != null; above = above.Parent)
            if (above.Get<OpenWindow>() != null || above.Get<ZyrUnderBar.MenuList>() != null || IsBubble(above) || above.Name is "UI" or "Item menu")
                return above;
        return null;
    }

    /// <summary>It takes the clicks beside a list or box, which close that, or those on a window that has just come.</summary>
    static bool IsShade(SceneObject node) => node.Name is "Tap" or "Outside" or "Guard" || node.Name.EndsWith("dismiss", StringComparison.Ordinal) || node.Name.EndsWith("locker", StringComparison.Ordinal);

    static bool IsBubble(SceneObject? node) => node != null && (node.Get<BubbleTouch>() != null || node.Name.EndsWith("tooltip", StringComparison.Ordinal));

    static bool IsPressed(SceneObject node)
    {
        foreach (var component in node.Components)
            if (component is ITap && component.Runs)
                return true;
        return false;
    }

    void Tell(SceneObject node, string what)
    {
        var name = Name(node);
        if (told.Add(Digits().Replace($"{name} {what}", "")))
            tell($"{name} {what}");
    }

    static string Name(SceneObject node)
    {
        var name = node.Name;
        var parent = node.Parent;
        for (var i = 0; i < 5 && parent is { Name: not "WorldHud" }; i++, parent = parent.Parent)
            name = $"{parent.Name}/{name}";
        return name;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();
}
