/*
 * Builds the updater's one dialog from lines of text and a row of buttons, and places it around
 * the middle of the screen. ShowDialog makes the pieces and notes their sizes and offsets in
 * design units; LayoutDialog turns these into pixels, at once and again from Layout when the
 * screen's size changes. A null dialog means that none is open, and CloseDialog brings the frame,
 * both lists and the shade back to that state.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

public sealed partial class ZyrUpdaterView
{
    const float TextTop = 58, TextMargin = 90, LineFactor = 1.35f, Bottom = 40, ButtonsHeight = 94;
    const float ButtonWidth = 190, ButtonHeight = 50, ButtonGap = 28, ButtonBottom = 44, ButtonText = 24, Raised = 20;

    readonly UiRect dim;
    // A line without a label is a gap.
    readonly List<(Label? Text, float Size)> dialogLines = [];
    readonly List<(Button Button, float X)> dialogButtons = [];
    UiRect? dialog;
    float dialogWidth;

    public bool DialogOpen => dialog != null;

    /// <param name="lines">One below the other; buttons stand in a row under them.</param>
    public void ShowDialog(float width, IReadOnlyList<Line> lines, params ReadOnlySpan<(string Label, Action Act)> buttons)
    {
        // The old dialog goes first: its entries would otherwise stay in the lists, and closing
        // also switches off the shade that is switched on next.
        CloseDialog();
        dim.Owner.ActiveSelf = true;
        dim.Owner.Index = int.MaxValue;
        dialog = ZyrUi.Rect(screen, "Dialog");
        ZyrUi.AddFrame(dialog, new(0.04f, 0.04f, 0.05f, 0.94f), "frameg_wnd");
        dialogWidth = width;
        foreach (var line in lines)
        {
            var text = line.Text == "" ? null : Label(dialog, "Line", Alignment.UpperCenter, line.Color, line.Bold);
            if (text != null)
                (text.Text, text.Wrap) = (line.Text, true);
            dialogLines.Add((text, line.Size));
        }
        // Each X is the button's left edge. Two buttons in a width of 600 make a row of 408, so
        // they start at 96 and 314.
        var row = buttons.Length * ButtonWidth + (buttons.Length - 1) * ButtonGap;
        for (var i = 0; i < buttons.Length; i++)
            dialogButtons.Add((ZyrUi.Button(dialog, buttons[i].Label, buttons[i].Act, ButtonHeight),
                (ButtonWidth - row) / 2 + i * (ButtonWidth + ButtonGap)));
        LayoutDialog();
    }

    public void CloseDialog()
    {
        dialog?.Owner.Destroy();
        dialog = null;
        dialogLines.Clear();
        dialogButtons.Clear();
        dim.Owner.ActiveSelf = false;
    }

    void LayoutDialog()
    {
        if (dialog == null)
            return;
        var unit = Unit;
        var y = TextTop;
        foreach (var (text, size) in dialogLines)
        {
            // Heights add up in design units: a Usual line of 28 takes 38.
            var height = MathF.Ceiling(size * LineFactor);
            if (text != null)
            {
                // Size and width are set before PreferredHeight is read, because wrapping depends
                // on both. That height is in pixels, so it is divided by the unit.
                text.Size = SizeOf(size);
                text.Rect.Hang(new(0.5f, 1), new(0, -Nearest(unit * y)), new(unit * (dialogWidth - TextMargin), unit * size * LineFactor));
                // A long text takes several lines and moves what stands below it.
                height = MathF.Max(height, MathF.Ceiling(text.PreferredHeight / unit));
            }
            y += height;
        }
        // One Usual line with buttons makes 58 + 38 + 40 + 94 = 230.
        y += Bottom + (dialogButtons.Count > 0 ? ButtonsHeight : 0);
        dialog.Hang(new(0.5f, 0.5f), new(0, Nearest(unit * Raised)), new(Nearest(unit * dialogWidth), Nearest(unit * y)));
        foreach (var (button, x) in dialogButtons)
        {
            ((UiRect)button.Transform).Hang(new(0.5f, 0), new(Nearest(unit * x), Nearest(unit * ButtonBottom)),
                new(Nearest(unit * ButtonWidth), Nearest(unit * ButtonHeight)));
            if (button.Owner.GetBelow<Label>() is { } caption)
                caption.Size = SizeOf(ButtonText);
        }
    }

    /// <summary>One line of a dialog, in the design's units.</summary>
    public readonly record struct Line(string Text, float Size, Vector4 Color, bool Bold = false)
    {
        public const float Title = 30, Usual = 28, Note = 21;

        public Line(string text, float size = Usual) : this(text, size, Vector4.One)
        {
        }

        public static Line Gap(float size) => new("", size, default);
    }
}
