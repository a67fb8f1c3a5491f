/*
 * Holds the widgets of the updater's screen and switches between two looks: SetMain shows the bar
 * with its lines, SetStatus a single line instead. The constructor makes the pieces and notes
 * their design places in two lists, from which Layout works out pixels. Tick has to run in each
 * frame, as it notices a new screen size and calls Layout again. Texts and the bar's value can
 * change between layouts, so the parts that depend on them have their own small methods, called
 * from both sides.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>
/// What all screens of installing and updating draw on: a picture, a bar with a few lines around it, and one dialog at
/// a time. Places are those of a 1600 x 900 screen, scaled to the real one's height.
/// </summary>
public sealed partial class ZyrUpdaterView
{
    public const int SortingOrder = 32001;
    public const float DesignW = 1600, DesignH = 900;

    const string Picture = LoadingScreen.Folder + "loading_default.ddj";
    const int SmallestText = 8;
    const float LabelGap = 14;

    public static readonly Vector4
        Gold = ZyrUi.Gold,
        TextColor = ZyrUi.TextColor,
        Grey = new(150 / 255f, 150 / 255f, 150 / 255f, 1),
        Warn = new(1, 220 / 255f, 103 / 255f, 1),
        Orange = new(1, 170 / 255f, 90 / 255f, 1),
        Done = new(140 / 255f, 190 / 255f, 120 / 255f, 1);

    readonly UiRect screen;
    readonly IReadOnlyList<string> steps;
    readonly Func<string, string> doneName;
    /// <summary>
    /// Design places and text sizes, kept because Layout works out the pixels from them anew each
    /// time; reading back rounded pixels would let errors grow.
    /// </summary>
    readonly List<(UiRect Rect, float X, float Y, float W, float H)> placed = [];
    readonly List<(Label Text, float Size)> sized = [];
    readonly Picture picture, form, fill;
    readonly UiRect gauge;
    readonly Label percent, headerLeft, headerRight, current, currentRight, stepsText, note, bigTitle, bigSub, status;
    /// <summary>
    /// The screen size of the last Layout, which Tick compares with the present one.
    /// </summary>
    Vector2 laidOutFor;
    /// <summary>
    /// The share shown, from 0 to 1, kept so that Layout can fill the bar again at a new size.
    /// </summary>
    float bar;

    public ZyrUpdaterView(UiRect screen, IReadOnlyList<string>? steps = null, Func<string, string>? doneName = null)
    {
        (this.screen, this.steps, this.doneName) = (screen, steps ?? [], doneName ?? (static name => name));
        Canvas = screen.Owner.Add<Canvas>(static own => (own.OwnSorting, own.SortingOrder) = (true, SortingOrder));
        screen.Owner.Add<Picture>(static black => black.Color = new(0, 0, 0, 1));

        // Given no width, it stays out of the placed list; Layout makes it cover the screen
        // instead.
        picture = Piece("Picture", Picture);
        headerLeft = Text("Header", Alignment.LowerLeft, 28, Gold, 262, 690, 800, 44, bold: true);
        headerRight = Text("Header right", Alignment.LowerRight, 25, TextColor, 638, 690, 700, 44);
        form = Piece("Bar form", LoadingScreen.FormPicture, 241, 744, 1121, 56);
        gauge = ZyrUi.Rect(screen, "Bar gauge");
        // The gauge has no picture of its own and isn't made by Piece, so it is listed by hand.
        // Its child, the fill, is sized by FillBar.
        placed.Add((gauge, 268, 754.5f, 1064, 17.5f));
        fill = ZyrUi.Rect(gauge, "Fill").Owner.Add<Picture>(static piece =>
            (piece.Texture, piece.TakesTouches) = (ZyrUiTextures.Get(LoadingScreen.GaugePicture), false));
        percent = Text("Bar percent", Alignment.MiddleCenter, 20, Vector4.One, 268, 744.5f, 1064, 37.5f, bold: true);
        current = Text("Current", Alignment.LowerLeft, 24, Gold, 262, 804, 500, 38, bold: true);
        currentRight = Text("Current right", Alignment.LowerLeft, 24, TextColor, 262, 804, 1000, 38);
        stepsText = Text("Steps", Alignment.LowerRight, 22, Grey, 638, 844, 700, 36);
        // Label switches rich text off, but Steps colours its names with tags.
        stepsText.RichText = true;
        note = Text("Note", Alignment.LowerLeft, 20, Grey, 262, 846, 700, 34);
        bigTitle = Text("Big title", Alignment.LowerCenter, 44, Gold, 0, 574, DesignW, 60, bold: true);
        bigSub = Text("Big sub", Alignment.LowerCenter, 24, TextColor, 0, 636, DesignW, 34);
        status = Text("Status", Alignment.LowerCenter, 26, Gold, 0, 709, DesignW, 40, bold: true);
        dim = ZyrUi.Fill(ZyrUi.Rect(screen, "Dim"));
        dim.Owner.Add<Picture>(static shade => shade.Color = new(0, 0, 0, 0.45f));
        dim.Owner.ActiveSelf = false;
        // Starts with the bar hidden. Layout comes last because it touches the fill, the labels
        // and the shade's dialog state made above.
        SetStatus("");
        Layout();
    }

    /// <summary>Switched off, it lets touches through to what lies below.</summary>
    public Canvas Canvas { get; }

    public string HeaderRight { set => headerRight.Text = value; }

    /// <summary>Once a frame: follows the window's size and stays in front.</summary>
    public void Tick()
    {
        if (laidOutFor != screen.Size)
            Layout();
        // The last child is in front. The index is written only when another sibling has taken
        // that place.
        if (screen.Parent is { } parent && parent.Owner.Children[^1] != screen.Owner)
            screen.Owner.Index = int.MaxValue;
    }

    /// <param name="step">Which of the steps is at work; none below 0.</param>
    public void SetMain(string headerL, string headerR, float value, string curLabel = "", string curRight = "", int step = -1, string noteText = "")
    {
        ShowBar(true);
        (headerLeft.Text, headerRight.Text) = (headerL, headerR);
        SetBar(value);
        (current.Text, currentRight.Text) = (curLabel, curRight);
        stepsText.Text = step < 0 ? "" : Steps(step);
        note.Text = noteText;
        // Needs the new text of the label, whose width decides where the right part begins.
        PlaceCurrent();
    }

    /// <summary>
    /// The lines around the bar are emptied, not switched off, so SetMain has only to write them
    /// again. The big title and its sub line stay as they are.
    /// </summary>
    public void SetStatus(string? text)
    {
        ShowBar(false);
        foreach (var other in (ReadOnlySpan<Label>)[note, stepsText, current, currentRight, headerLeft, headerRight])
            other.Text = "";
        status.Text = text ?? "";
    }

    public void SetBig(string? title, string? sub = null)
    {
        (bigTitle.Text, bigSub.Text) = (title ?? "", sub ?? "");
    }

    /// <summary>
    /// Whole pixels keep edges sharp. Halves go to the even neighbour: 2.5 becomes 2 and 3.5
    /// becomes 4.
    /// </summary>
    static float Nearest(float value) => MathF.Round(value);

    /// <summary>
    /// Pixels for one design unit, by height alone: 1.2 on a screen 1080 high.
    /// </summary>
    float Unit => screen.Size.Y / DesignH;

    Picture Piece(string name, string path, float x = 0, float y = 0, float w = 0, float h = 0)
    {
        var texture = ZyrUiTextures.Get(path);
        // Without a texture the picture is disabled, so no blank area is drawn in its place.
        var piece = ZyrUi.Rect(screen, name).Owner.Add<Picture>(piece => (piece.Texture, piece.TakesTouches, piece.IsEnabled) = (texture, false, texture != null));
        if (w > 0)
            placed.Add((piece.Rect, x, y, w, h));
        return piece;
    }

    Label Text(string name, Alignment alignment, float size, Vector4 color, float x, float y, float w, float h, bool bold = false)
    {
        var text = Label(screen, name, alignment, color, bold);
        text.Wrap = false;
        placed.Add((text.Rect, x, y, w, h));
        sized.Add((text, size));
        return text;
    }

    /// <summary>
    /// Shared by the fixed lines and the dialog. The size of 20 only lasts until a layout sets the
    /// real one, and tags in a text show as plain characters.
    /// </summary>
    static Label Label(UiRect parent, string name, Alignment alignment, Vector4 color, bool bold)
    {
        var text = ZyrUi.Label(parent, "", 20, alignment, color);
        (text.Owner.Name, text.Bold, text.RichText) = (name, bold, false);
        text.Owner.Add<Outline>(static edge => (edge.Color, edge.Distance) = (new(0, 0, 0, 0.85f), new(1.5f, -1.5f)));
        return text;
    }

    void ShowBar(bool visible)
    {
        form.Owner.ActiveSelf = gauge.Owner.ActiveSelf = percent.Owner.ActiveSelf = visible;
        status.Owner.ActiveSelf = !visible;
    }

    void SetBar(float value)
    {
        // Clamp lets NaN through, as from 0 / 0, so it is caught first. A value of 0.456 shows as
        // "46%".
        bar = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        percent.Text = Nearest(bar * 100).ToString(CultureInfo.InvariantCulture) + "%";
        FillBar();
    }

    // The picture is cut off, not squeezed.
    void FillBar()
    {
        // Width and texture part take the same share: at 0.25 the left quarter of the picture
        // fills a quarter of the gauge. Reads the gauge's size, so the gauge must be placed
        // before.
        fill.Rect.Hang(new(0, 1), default, new(Nearest(gauge.Size.X * bar), gauge.Size.Y));
        fill.Part = new(0, 0, bar, 1);
        fill.IsEnabled = fill.Texture != null && bar > 0;
    }

    /// <summary>
    /// The position and PreferredWidth are in pixels already; only the gap is scaled.
    /// </summary>
    void PlaceCurrent()
    {
        if (current.Text != "")
            currentRight.Rect.AnchoredPosition = new(
                current.Rect.AnchoredPosition.X + current.PreferredWidth + Unit * LabelGap, current.Rect.AnchoredPosition.Y);
    }

    /// <summary>
    /// With step 1 of three, the first name goes through doneName and is green, the second is gold
    /// and bold, the third grey. A step past the end shows them all as done.
    /// </summary>
    string Steps(int step) => string.Join(In(Grey, "  ›  "), steps.Select((name, index) =>
        index < step ? In(Done, doneName(name)) : index == step ? In(Gold, $"<b>{name}…</b>") : In(Grey, name)));

    static string In(Vector4 color, string text)
    {
        // Back from 0..1 to bytes: Grey's 150 / 255 becomes 150, written 96 in hex. Alpha is
        // dropped.
        var level = color * byte.MaxValue;
        return $"<color=#{(int)Nearest(level.X):X2}{(int)Nearest(level.Y):X2}{(int)Nearest(level.Z):X2}>{text}</color>";
    }

    /// <summary>
    /// The order matters: FillBar reads the gauge's new size, and PlaceCurrent the label's new
    /// place and text size, so both follow the loops.
    /// </summary>
    void Layout()
    {
        laidOutFor = screen.Size;
        var cover = LoadingScreen.FillRect(laidOutFor.X, laidOutFor.Y);
        picture.Rect.Hang(new(0, 1), new(Nearest(cover.X), -Nearest(cover.Y)), new(Nearest(cover.Width), Nearest(cover.Height)));
        var unit = Unit;
        // Centres the design's width: at 2400 x 1080 it takes 1920 pixels and starts at 240. On a
        // screen narrower than 16:9 this is negative and both sides run over the edge.
        var left = (laidOutFor.X - unit * DesignW) / 2;
        foreach (var (rect, x, y, w, h) in placed)
            rect.Hang(new(0, 1), new(Nearest(left + unit * x), -Nearest(unit * y)), new(Nearest(unit * w), Nearest(unit * h)));
        foreach (var (text, size) in sized)
            text.Size = SizeOf(size);
        FillBar();
        PlaceCurrent();
        LayoutDialog();
    }

    /// <summary>
    /// At a height of 270 a size of 20 would be 6 pixels, so it is raised to 8.
    /// </summary>
    int SizeOf(float size) => Math.Max((int)Nearest(Unit * size), SmallestText);
}
