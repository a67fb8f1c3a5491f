using System.Text;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// A tooltip: a small framed panel with coloured lines, beside the control it explains and inside the screen. Its
/// rules also serve panels that others build. Sizes are desktop pixels; corners are screen points in the order of
/// <see cref="UiRect.Corners"/>.
/// </summary>
public sealed partial class HelpBubble
{
    const float MaxWrap = 1024;
    const int MaxLineLength = 1024;
    const string SignRoom = "     ";

    static readonly TextGenerator generator = new(256);

    readonly PcText text;
    readonly Picture icon, ground;
    readonly float scale;
    readonly StringBuilder builder = new(512);

    public HelpBubble(UiRect parent, string name, float scale)
    {
        this.scale = scale;
        Root = PcLayoutBuilder.Place(parent, name, 0, 0, WrapPx + 2 * Pad, 40, scale);
        ground = Inside(Root, scale, takesTouches: false);
        PcLayoutBuilder.Frame8(Root, FramePictures, scale);
        text = PcLayoutBuilder.AddText(Root, "", Pad, Pad, WrapPx, 20, Alignment.UpperLeft, Vector4.One, scale);
        (text.Wrap, text.RichText, text.LineSpacing) = (true, true, LineSpacing);
        icon = AddItemSign(Root, scale);
        Root.Owner.ActiveSelf = false;
    }

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    public bool Show(IReadOnlyList<TooltipLine>? lines) => Show(lines, WrapPx);

    /// <returns>Whether there was anything to show; otherwise the bubble hides.</returns>
    public bool Show(IReadOnlyList<TooltipLine>? lines, float wrapPx)
    {
        if (Root.Owner.Gone)
            return false;
        if (lines is null or { Count: 0 })
        {
            Hide();
            return false;
        }
        // The texts of items leave room for a sign in their first line; further down it needs some.
        var signed = lines.TakeWhile(static line => string.IsNullOrEmpty(line.Icon)).Count();
        if (signed > 0 && signed < lines.Count && !lines[signed].Text.StartsWith(SignRoom, StringComparison.Ordinal))
            lines = [.. lines.Select((line, i) => i == signed ? line with { Text = SignRoom + line.Text } : line)];
        text.Text = RichText(builder, lines);
        var width = Fit(text, lines, scale, 0, wrapPx);
        PlaceSign(signed < lines.Count ? lines.Take(signed) : [], width);
        Root.SizeDelta = PcLayoutBuilder.Snap(text.Rect.ParentRect!.Size + new Vector2(2 * Pad * scale));
        ShowItemSign(icon, SignOf(lines));
        Root.Owner.ActiveSelf = true;
        Root.Owner.Index = int.MaxValue;
        return true;
    }

    /// <param name="above">The lines above that of the sign.</param>
    void PlaceSign(IEnumerable<TooltipLine> above, float width)
    {
        var (all, rows) = (text.Text, RowCount(text, width * scale));
        text.Text = RichText(builder, [.. above]);
        var top = RowCount(text, width * scale) * TooltipWidth.RowPitch(rows);
        text.Text = all;
        PcLayoutBuilder.Move(icon.Rect, Pad, Pad + top, IconPx, IconPx, scale);
    }

    public void Hide()
    {
        if (!Root.Owner.Gone)
            Root.Owner.ActiveSelf = false;
    }

    /// <summary>Places the open bubble right of a control, or left of it where there is no room.</summary>
    /// <param name="dropPx">How far below the control's top edge it begins.</param>
    public void PlaceBeside(ReadOnlySpan<Vector2> corners, float dropPx = 8)
    {
        if (!IsOpen || corners.Length < 4 || Root.ParentRect is not { } parent)
            return;
        ground.Color = besideFill;
        var (screen, control, size) = (ScreenIn(parent), AreaOf(corners, parent), Root.Size);
        var x = control.Right + size.X + SlotBubblePlace.RightRoom * scale <= screen.Right
            ? control.Right + SlotBubblePlace.Gap * scale
            : control.Left - size.X - SlotBubblePlace.Gap * scale;
        var top = Math.Min(control.Top - dropPx * scale, screen.Top);
        var lowest = screen.Bottom + SlotBubblePlace.BottomRoom * scale;
        PutTopLeft(Root, Clamp(x, screen.Left, screen.Right - size.X), Math.Max(top, lowest + size.Y));
    }

    /// <summary>Places the open bubble at a slot, as the game does with all item tooltips.</summary>
    public void PlaceAtSlot(ReadOnlySpan<Vector2> corners)
    {
        if (!IsOpen)
            return;
        ground.Color = fill;
        PlaceAtSlot(Root, scale, corners);
    }

    public static void PlaceAtSlot(UiRect? bubble, float scale, ReadOnlySpan<Vector2> corners)
    {
        if (bubble?.ParentRect is not { } parent || corners.Length < 4)
            return;
        var slot = AreaOf(corners, parent);
        PlaceAt(bubble, parent, scale, slot.Left, slot.Right, slot.Top);
    }

    /// <summary>Places the open bubble beside another one, so that it covers neither that nor the slot.</summary>
    public void PlaceAfter(UiRect? main, ReadOnlySpan<Vector2> slot)
    {
        if (!IsOpen || main == null || slot.Length < 4 || Root.ParentRect is not { } parent)
            return;
        var (first, own) = (main.AreaIn(parent), AreaOf(slot, parent));
        var beside = SlotBubblePlace.SecondBubbleRect(first.Left / scale + Pad, -first.Top / scale + Pad, first.Width / scale - 2 * Pad,
            own.Left / scale, -own.Top / scale, own.Width / scale);
        PlaceAt(Root, parent, scale, beside.X * scale, (beside.X + beside.Width) * scale, -beside.Y * scale);
    }

    /// <summary>Moves the bubble above everything in the window that holds a control.</summary>
    public void OverWindowOf(UiRect? inside)
    {
        if (inside == null || Root.Owner.Gone)
            return;
        var window = inside.Owner;
        while (window.Parent is { } above && above.Get<Canvas>() == null)
            window = above;
        Root.Owner.Attach(window);
        Root.Owner.Index = int.MaxValue;
    }

    /// <summary>Gives a panel the look of a bubble.</summary>
    /// <param name="takesTouches">Touches on the panel don't reach what lies behind it.</param>
    public static Picture Inside(UiRect panel, float scale, bool takesTouches)
    {
        if (takesTouches)
            ZyrUi.Fill(ZyrUi.Rect(panel, "Blocker")).Owner.Add<Picture>(static blocker => blocker.Color = default);
        var inner = ZyrUi.Rect(panel, "Fill");
        inner.Fill(new(Pad * scale));
        return inner.Owner.Add<Picture>(static picture => (picture.Color, picture.TakesTouches) = (fill, false));
    }

    /// <summary>The small picture in a bubble's corner that tells kinds of items apart.</summary>
    public static Picture AddItemSign(UiRect panel, float scale) =>
        PcLayoutBuilder.Place(panel, "Item sign", Pad, Pad, IconPx, IconPx, scale).Owner
            .Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));

    public static void ShowItemSign(Picture? sign, string? picture)
    {
        if (sign is not { Gone: false })
            return;
        sign.Texture = ZyrUiTextures.Get(picture);
        sign.IsEnabled = sign.Texture != null;
        if (sign.IsEnabled)
            sign.Owner.Index = int.MaxValue;
    }

    public static string? SignOf(IReadOnlyList<TooltipLine>? lines)
    {
        foreach (var line in lines ?? [])
            if (!string.IsNullOrEmpty(line.Icon))
                return line.Icon;
        return null;
    }

    /// <summary>The sign of a text with marks: such texts leave room for it with five spaces.</summary>
    public static string? SignOf(string? richText)
    {
        var rest = richText.AsSpan();
        while (rest is ['<', ..])
        {
            var end = rest.IndexOf('>');
            if (end < 0)
                return null;
            rest = rest[(end + 1)..];
        }
        return rest.StartsWith(SignRoom) ? ItemSign : null;
    }

    /// <summary>Joins lines into one text with marks for their colours.</summary>
    public static string RichText(StringBuilder sb, IReadOnlyList<TooltipLine>? lines)
    {
        sb.Clear();
        for (var i = 0; i < lines?.Count; i++)
        {
            if (i > 0)
                sb.Append('\n');
            if (!string.IsNullOrEmpty(lines[i].Text))
                Write(sb, lines[i]);
        }
        return sb.ToString();
    }

    /// <summary>Writes one line with marks for its colour.</summary>
    public static void Write(StringBuilder sb, in TooltipLine line) =>
        sb.Append($"<color=#{line.Color & 0xffffff:X6}>").Append(line.Bold ? "<b>" : "").Append(Shown(line.Text))
            .Append(line.Bold ? "</b>" : "").Append("</color>");

    /// <summary>Gives a label and the rectangle around it the size of its text.</summary>
    /// <param name="lines">The lines that the text was made of.</param>
    /// <returns>The width in desktop pixels.</returns>
    public static float Fit(Label label, IReadOnlyList<TooltipLine>? lines, float scale, float minPx, float wrapPx = WrapPx)
    {
        var wrap = MathF.Round((wrapPx is >= 1 and <= MaxWrap ? wrapPx : WrapPx) * scale);
        var width = TooltipWidth.Box(WidestRow(label, lines, wrap), wrap, MathF.Round(minPx * scale));
        var rows = RowCount(label, width);
        label.LineSpacing = LineSpacingFor(label, TooltipWidth.RowPitch(rows) * scale);
        label.Rect.ParentRect!.Size = new(width, MathF.Round(TooltipWidth.TextHeight(rows) * scale));
        return width / Math.Max(scale, 0.0001f);
    }

    /// <summary>The whole screen in the space of a rectangle.</summary>
    public static Area ScreenIn(UiRect parent) =>
        (parent.Owner.GetAbove<Canvas>() is { } canvas ? (UiRect)canvas.Topmost.Transform : parent).AreaIn(parent);

    /// <summary>Places a panel by its top left corner, in its parent's space.</summary>
    public static void PutTopLeft(UiRect panel, float x, float top)
    {
        if (panel.ParentRect is { Area: var around })
            panel.Hang(new(0, 1), PcLayoutBuilder.Snap(new(x - around.Left, top - around.Top)), panel.Size);
    }

    static Area AreaOf(ReadOnlySpan<Vector2> corners, UiRect parent) => Area.Between(parent.ToLocal(corners[0]), parent.ToLocal(corners[2]));

    static void PlaceAt(UiRect bubble, UiRect parent, float scale, float left, float right, float top)
    {
        var (screen, size) = (ScreenIn(parent), bubble.Size);
        var (x, y) = SlotBubblePlace.FrameTopLeft((left - screen.Left) / scale, (screen.Top - top) / scale, (right - left) / scale,
            size.X / scale - 2 * Pad, size.Y / scale - 2 * Pad, screen.Width / scale, screen.Height / scale);
        PutTopLeft(bubble, Clamp(screen.Left + x * scale, screen.Left, screen.Right - size.X),
            Clamp(screen.Top - y * scale, Math.Min(screen.Top, screen.Bottom + size.Y), screen.Top));
    }

    // What is larger than the room begins at its start.
    static float Clamp(float value, float min, float max) => Math.Max(min, Math.Min(value, max));

    /// <summary>Broken where the game's texts say so.</summary>
    static string Shown(string? text) => ZyrUi.Plain(UiText.TextListBreaks(text));

    static float WidestRow(Label label, IReadOnlyList<TooltipLine>? lines, float wrap)
    {
        var widest = 0f;
        foreach (var line in lines ?? [])
        {
            if (string.IsNullOrEmpty(line.Text))
                continue;
            var shown = Shown(line.Text.Length > MaxLineLength ? line.Text[..MaxLineLength] : line.Text);
            generator.Layout(shown, Measured(label) with { RichText = false, Bold = line.Bold }, new(0, 0, wrap, 0));
            widest = Math.Max(widest, generator.Extent.X);
        }
        return widest;
    }

    static int RowCount(Label label, float width)
    {
        if (label.Text.Length == 0)
            return 0;
        generator.Layout(label.Text, Measured(label), new(0, 0, width, 0));
        return Math.Max(1, generator.LineCount);
    }

    internal static float LineSpacingFor(Label label, float pitch)
    {
        generator.Layout("A\nA", Measured(label) with { LineSpacing = 1 }, default);
        var natural = generator.Line(0).Top - generator.Line(1).Top;
        return natural > 0.01f ? pitch / natural : 1;
    }

    static TextStyle Measured(Label label) => label.Style with { Alignment = Alignment.UpperLeft, Wrap = true, CutsHeight = false };
}
