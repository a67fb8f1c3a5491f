/*
 * Shows a whole number, or a text standing for it, between two arrow buttons that step it down and
 * up. The static factory builds the buttons and label on a rectangle and must fill those fields
 * before anything refreshes, since a refresh writes to all three. Value and limits live in the
 * scroll model, whose methods report whether the value changed. Changes redraw first and then
 * notify, so a listener finds the label and arrows already up to date.
 */
using System.Globalization;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>A number or one of several texts between two arrows.</summary>
public sealed class PcSpin : Component
{
    const int TextId = 0, PreviousId = 1, NextId = 2, ArrowSide = 16;

    readonly UiScroll model = new();
    Button previous = null!, next = null!;
    Func<int, string?>? format;
    string?[]? labels;

    /// <summary>Told the new value after the player or <see cref="Value"/> changed it.</summary>
    public event Action<int>? ValueChanged;

    public PcText Label { get; private set; } = null!;

    public int Value
    {
        get => model.Value;
        set => Changed(model.Set(value));
    }

    /// <summary>Gives the text of a value that has no label.</summary>
    public Func<int, string?>? Format
    {
        get => format;
        set
        {
            // Null brings back plain digits, so a box created with page numbers then counts from
            // 0.
            format = value;
            Refresh();
        }
    }

    /// <param name="pageNumbers">Show values counted from 1.</param>
    /// <returns>The rectangle's spin box, made when it has none.</returns>
    public static PcSpin? Create(UiRect? rect, IfSection? layout, string? background, bool pageNumbers, Vector4 textColor, float scale, Area? uv = null)
    {
        if (rect == null)
            return null;
        // A box that is already there comes back as it is; the other arguments are ignored.
        if (rect.Owner.Get<PcSpin>() is { } known)
            return known;
        PcScrollBar.AddStretched(rect, background, uv);
        var spin = rect.Owner.Add<PcSpin>();
        spin.previous = Arrow(rect, layout?.FindId(PreviousId), @"interface\ifcommon\com_left_arrow.ddj", 0, scale);
        spin.next = Arrow(rect, layout?.FindId(NextId), @"interface\ifcommon\com_right_arrow.ddj", 34, scale);
        var text = layout?.FindId(TextId);
        var at = text?.Rect ?? [16, 4, 18, 12];
        // The layout keeps alpha first, in bytes: 255, 255, 0, 0 becomes opaque red (1, 0, 0, 1).
        var color = text?.FontColor is [var a, var r, var g, var b] ? new Vector4(r, g, b, a) / 255 : textColor;
        spin.Label = PcLayoutBuilder.AddText(rect, "", at[0], at[1], at[2], at[3], Alignment.MiddleCenter, color, scale);
        // Only the text is shifted: value 0 reads "1". Adding a long keeps int.MaxValue from
        // overflowing.
        spin.format = pageNumbers ? static value => Digits(value + 1L) : static value => Digits(value);
        spin.previous.Clicked += spin.Prev;
        spin.next.Clicked += spin.Next;
        // Draws the first state: with both limits 0, neither arrow can be pressed.
        spin.SetRange(0, 0);
        return spin;
    }

    public void SetValueWithoutNotify(int value)
    {
        if (model.Set(value))
            Refresh();
    }

    public void SetRange(int min, int max)
    {
        var changed = model.SetRange(min, max, 1, keepValue: true);
        // Needed even when the value stays: going from 0..0 to 0..4 at value 0 must enable the
        // next arrow.
        Refresh();
        if (changed)
            Tell();
    }

    /// <summary>Offers texts in place of numbers; without any, numbers again.</summary>
    public void SetLabels(IReadOnlyList<string?>? labels)
    {
        // Copied, so later edits to the caller's list don't show. Set before the range, whose
        // refresh reads it; three labels give 0..2.
        this.labels = labels is { Count: > 0 } ? [.. labels] : null;
        if (this.labels != null)
            SetRange(0, this.labels.Length - 1);
        else
            Refresh();
    }

    public void Prev() => Changed(model.StepBy(-1));
    public void Next() => Changed(model.StepBy(1));

    protected override void Destroyed() => ValueChanged = null;

    static Button Arrow(UiRect rect, IfControl? control, string picture, float x, float scale)
    {
        if (control == null)
            return PcLayoutBuilder.PictureButton(rect, "Arrow", picture, x, 0, ArrowSide, ArrowSide, scale);
        var at = control.Rect;
        return PcLayoutBuilder.PictureButton(rect, control.Name, control.Ddj ?? picture, at[0], at[1],
            at[2] > 0 ? at[2] : ArrowSide, at[3] > 0 ? at[3] : ArrowSide, scale);
    }

    static string Digits(long value) => value.ToString(CultureInfo.InvariantCulture);

    void Changed(bool changed)
    {
        if (!changed)
            return;
        Refresh();
        Tell();
    }

    void Tell() => Handlers.Run(ValueChanged, model.Value, "when a spin box changed");

    void Refresh()
    {
        var value = model.Value;
        // The cast turns a negative value into a huge one, so one comparison checks both ends. A
        // null label shows as empty and doesn't fall back to the format.
        Label.Text = (labels != null && (uint)value < (uint)labels.Length ? labels[value]
            : format == null ? Digits(value) : Handlers.Ask(format, value, "", "to name a spin box's value")) ?? "";
        previous.Interactable = value > model.Min;
        next.Interactable = value < model.Max;
    }
}
