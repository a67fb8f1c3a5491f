/*
 * Builds one root with its own canvas, and in it a black sheet with texts, bars and the slide, and
 * a banner that warns beforehand. ShowSleep, ShowWarning and HideWarning set two flags, from which
 * Update decides what is seen; sleep wins over the banner. Show copies a SleepView into labels and
 * bars, and Fit shrinks content and slide alike where the room is short. The camera starts
 * switched off and is left to the owner to switch. It isn't part of the root, so Destroy removes
 * both.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Covers everything in black while the player is away, and tells in dim letters what the bot does. Before that, a banner
/// warns. Places are units from the middle of the screen.
/// </summary>
public sealed class SleepScreen
{
    /// <summary>Above all windows, boxes and lists.</summary>
    const int SortingOrder = 32000;
    /// <summary>
    /// Left edges and widths of the two columns: the left one runs from -440 to -64, the right one
    /// from 80 to 480.
    /// </summary>
    const float LeftX = -440, LeftW = 376, RightX = 80, RightW = 400;
    const int Alerts = 4;

    static readonly Vector4 dim = Grey(0.37f), mid = Grey(0.59f), soft = Grey(0.75f), levelColour = new(0.59f, 0.51f, 0.27f, 1), rareColour = new(0.75f, 0.63f, 0.27f, 1),
        green = new(0.24f, 0.63f, 0.27f, 1), red = new(0.67f, 0.24f, 0.2f, 1), warnGold = new(1, 0.84f, 0.25f, 1);

    readonly UiRect root, asleep, content, banner;
    readonly PcText clock, sub, name, level, status, warningTitle, warningText;
    readonly SpritePicture dot;
    readonly Bar hp, mp, exp;
    readonly PcText[] values, items = new PcText[SleepRules.LastItems], alerts = new PcText[Alerts];
    readonly SleepSlide slide;
    bool sleepOn, warnOn;
    /// <summary>
    /// The number the banner shows now, by which ShowWarning knows that nothing has changed.
    /// </summary>
    int warnedSeconds;

    /// <param name="canvas">The rectangle of the whole interface.</param>
    /// <param name="wake">The player wants his world back.</param>
    public SleepScreen(UiRect canvas, Action wake)
    {
        root = ZyrUi.Fill(ZyrUi.Rect(canvas, "Sleep Mode"));
        root.Owner.Add<Canvas>(static own => (own.OwnSorting, own.SortingOrder) = (true, SortingOrder));
        // A layer mask of 0 leaves it no layer to draw.
        Camera = new SceneObject("Sleep Camera").Add<Camera>(static none => (none.LayerMask, none.Order, none.IsEnabled) = (0, 100, false));

        asleep = ZyrUi.Fill(ZyrUi.Rect(root, "Asleep"));
        asleep.Owner.Add<Picture>(static black => black.Color = new(0, 0, 0, 1));
        asleep.Owner.Add<Keys>();
        content = ZyrUi.Centered(ZyrUi.Rect(asleep, "Content"), Canvas.ReferenceWidth, Canvas.ReferenceHeight);
        // Write hangs its labels on content, which therefore has to be there by now.
        clock = Write(88, Alignment.MiddleCenter, soft, -300, 284, 600, 100);
        sub = Write(18, Alignment.MiddleCenter, dim, -400, 216, 800, 26);
        name = Write(27, Alignment.MiddleLeft, soft, LeftX, 144, 260, 36, bold: true);
        level = Write(22, Alignment.MiddleRight, levelColour, -184, 144, 120, 36);
        status = Write(19, Alignment.MiddleLeft, mid, -420, 109, 356, 28);
        dot = Centre(content, "Dot", -434, 109, 12, 12).Owner.Add<SpritePicture>(static dot => (dot.Sprite, dot.TakesTouches) = (ZyrUi.Circle, false));
        (hp, mp, exp) = (new(content, "HP", new(0.47f, 0.12f, 0.12f, 1), 68), new(content, "MP", new(0.12f, 0.2f, 0.47f, 1), 42), new(content, "EXP", new(0.16f, 0.37f, 0.16f, 1), 16));
        values = new PcText[StatNames.Count];
        // Each row lies 29 units below the one before, the first at -26 and the sixth at -171. A
        // value ends at -224 + 160 = -64, the right edge of the column.
        for (var i = 0; i < values.Length; i++)
        {
            Write(18, Alignment.MiddleLeft, dim, LeftX, -26 - 29 * i, 240, 26).Text = StatNames[i];
            values[i] = Write(18, Alignment.MiddleRight, soft, -224, -26 - 29 * i, 160, 26, bold: true);
        }
        Write(21, Alignment.MiddleLeft, mid, RightX, 148, RightW, 30, bold: true).Text = "Last items picked up";
        Plain(Centre(content, "Line", RightX + RightW / 2, 128, RightW, 2), Grey(0.22f));
        for (var i = 0; i < items.Length; i++)
            items[i] = Write(18, Alignment.MiddleLeft, soft, RightX, 106 - 30 * i, RightW, 26);
        for (var i = 0; i < alerts.Length; i++)
            alerts[i] = Write(18, Alignment.MiddleLeft, red, RightX, -64 - 28 * i, RightW, 26, bold: true);
        // The slide hangs on the sheet and not on content, so the shift in Show doesn't move it
        // and Fit has to scale it separately.
        slide = SleepSlide.Build(asleep, wake);

        (banner, warningTitle, warningText) = MakeBanner();
        // Both flags are still false, so this hides everything until it is asked for.
        Update();
    }

    /// <summary>
    /// The labels and SleepView.Values take their length from here, and ZyrSleepFeature.Refresh
    /// lists its values in the same order. A new name needs its value at the same place there.
    /// </summary>
    public static IReadOnlyList<string> StatNames { get; } = ["EXP gained", "SP gained", "Gold gained", "Monsters killed", "Items picked up", "HP / MP potions left"];

    /// <summary>Draws nothing: it takes the place of those that show the world.</summary>
    public Camera Camera { get; }

    public void ShowSleep(bool on)
    {
        sleepOn = on;
        // A knob left halfway the last time starts from the left again.
        if (on)
            slide.ResetKnob();
        Update();
        Fit();
    }

    /// <param name="seconds">Without a touch, after which the screen sleeps.</param>
    public void ShowWarning(int secondsLeft, int seconds)
    {
        // The sleep feature calls this on every tick of the warning, so the texts are made anew
        // only when the second changes. After HideWarning even the same second gets through, as
        // warnOn is false.
        if (warnOn && secondsLeft == warnedSeconds)
            return;
        warnedSeconds = secondsLeft;
        // Whole minutes, rounded down but at least 1: 90 seconds give 1, 300 give 5.
        var minutes = Math.Max(1, seconds / 60);
        warningTitle.Text = $"Sleep mode in {secondsLeft} s";
        warningText.Text = $"No touch for {minutes} {(minutes == 1 ? "minute" : "minutes")} while the macro runs. Touch the screen to stay.";
        warnOn = true;
        Update();
    }

    public void HideWarning()
    {
        warnOn = false;
        Update();
    }

    public void Show(SleepView view)
    {
        // Done at each refresh, so a screen that has changed its size is followed without any
        // event.
        Fit();
        content.AnchoredPosition = new(view.ShiftX, view.ShiftY);
        (clock.Text, sub.Text, name.Text, level.Text, status.Text) = (view.Clock, view.Sub, view.Name, view.Level, view.Status);
        (status.Color, dot.Color) = view.Running ? (mid, green) : (red, red);
        hp.Set(view.Hp, view.HpMax);
        mp.Set(view.Mp, view.MpMax);
        exp.Set(view.ExpBar, view.ExpText);
        for (var i = 0; i < values.Length; i++)
            values[i].Text = view.Values[i];
        // Rows beyond the list are emptied, so nothing old stays. With no items at all, the first
        // row says so in dim letters.
        for (var i = 0; i < items.Length; i++)
            (items[i].Text, items[i].Color) = i < view.Recent.Count ? (view.Recent[i].Text, view.Recent[i].Rare ? rareColour : soft) : (i == 0 ? "Nothing yet" : "", dim);
        // Alerts beyond the last row aren't shown.
        for (var i = 0; i < alerts.Length; i++)
            alerts[i].Text = i < view.Alerts.Count ? "!  " + view.Alerts[i] : "";
    }

    public void Destroy()
    {
        root.Owner.Destroy();
        Camera.Owner.Destroy();
    }

    /// <summary>
    /// Here x and y lead from the middle of the parent to the middle of the new rectangle.
    /// SleepSlide places its knob with this too.
    /// </summary>
    internal static UiRect Centre(UiRect parent, string name, float x, float y, float width, float height)
    {
        var rect = ZyrUi.Rect(parent, name);
        rect.Hang(new(0.5f), new(x, y), new(width, height));
        return rect;
    }

    static Vector4 Grey(float value) => new(value, value, value, 1);

    static Picture Plain(UiRect rect, Vector4 colour) => rect.Owner.Add<Picture>(plain => (plain.Color, plain.TakesTouches) = (colour, false));

    /// <summary>
    /// Has to follow each change of the two flags. During sleep the banner stays hidden even if
    /// warnOn is set, and the root is off only when both are false.
    /// </summary>
    void Update()
    {
        asleep.Owner.ActiveSelf = sleepOn;
        banner.Owner.ActiveSelf = warnOn && !sleepOn;
        root.Owner.ActiveSelf = sleepOn || warnOn;
        root.Owner.Index = int.MaxValue;
    }

    /// <summary>A very wide or narrow screen has fewer units one way than all this needs.</summary>
    void Fit()
    {
        // The tighter direction decides, and nothing grows: 80 % of the reference width at full
        // height gives 0.8, a screen twice as large gives 1.
        var size = root.Size;
        var scale = Math.Min(1, Math.Min(size.X / Canvas.ReferenceWidth, size.Y / Canvas.ReferenceHeight));
        content.LocalScale = slide.Transform.LocalScale = new(scale, scale, 1);
    }

    // By the middle of its left edge; longer texts run on.
    PcText Write(int size, Alignment alignment, Vector4 colour, float x, float y, float width, float height, bool bold = false)
    {
        // Centre wants the middle, so half the width is added: a left edge of -440 with a width of
        // 240 gives -320.
        var label = ZyrUi.Label(Centre(content, "Text", x + width / 2, y, width, height), "", size, alignment, colour);
        label.Rect.Fill();
        (label.Wrap, label.Bold) = (false, bold);
        return label;
    }

    (UiRect, PcText Title, PcText Text) MakeBanner()
    {
        var frame = ZyrUi.Rect(root, "Warning");
        frame.Hang(new(0.5f, 1), new(0, -120), new(560, 77));
        Plain(frame, new(0.59f, 0.49f, 0.39f, 0.63f));
        var inside = ZyrUi.Rect(frame, "Inside");
        // Two units are left free on each side, where the frame's colour shows as a border.
        inside.Fill(new(2));
        Plain(inside, new(0, 0, 0, 0.8f));
        return (frame, Line(24, warnGold, 0.5f, 1), Line(16, Grey(0.9f), 0, 0.5f));

        // The two shares say which part of the banner's height the line takes, from the bottom up.
        // The one that reaches the top is the title and is bold.
        PcText Line(int size, Vector4 colour, float from, float to)
        {
            var label = ZyrUi.Label(inside, "", size, Alignment.MiddleCenter, colour);
            ZyrUi.Anchor(label.Rect, new(0, from), new(1, to), new(12, 2), new(-12, -2));
            (label.Wrap, label.Bold) = (false, to == 1);
            return label;
        }
    }

    /// <summary>Takes Escape and Enter from whatever lies below the black.</summary>
    sealed class Keys : OpenWindow
    {
        protected internal override bool WantsEnter => true;
        protected internal override bool TakeEscape() => true;
        protected internal override bool TakeEnter() => true;
    }

    /// <summary>
    /// A bar whose fill is stretched by its right anchor, so it needs no width in units.
    /// </summary>
    sealed class Bar
    {
        readonly UiRect rect, fill;
        readonly PcText label;

        public Bar(UiRect parent, string name, Vector4 colour, float y)
        {
            rect = Centre(parent, name, LeftX + LeftW / 2, y, LeftW, 18);
            Plain(rect, Grey(0.24f));
            var inside = ZyrUi.Rect(rect, "Inside");
            inside.Fill(new(2));
            Plain(inside, Grey(0.04f));
            fill = ZyrUi.Fill(ZyrUi.Rect(inside, "Fill"));
            Plain(fill, colour);
            label = ZyrUi.Label(rect, "", 14, Alignment.MiddleCenter, Grey(0.8f));
            label.Rect.Fill();
            label.Wrap = false;
        }

        public void Set(uint now, uint most)
        {
            // Without a maximum the bar is hidden, which also avoids dividing by zero. The
            // experience bar uses the other overload and isn't hidden.
            rect.Owner.ActiveSelf = most != 0;
            if (most != 0)
                Set(now / (float)most, $"{SleepRules.Grouped(now)} / {SleepRules.Grouped(most)}");
        }

        public void Set(float fraction, string text)
        {
            // The anchor is a share of the inside: 30 of 40 puts the right edge at 0.75. More than
            // the maximum just fills the bar.
            fill.AnchorMax = new(Math.Clamp(fraction, 0, 1), 1);
            label.Text = text;
        }
    }
}
