using System.Globalization;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The pad on which players with fingers type numbers: it opens over the screen when a field is tapped.</summary>
public sealed partial class ZyrNumPad(Func<string, string?>? text, float scale)
{
    // In desktop pixels.
    const int Width = 264, Height = 330, KeySide = 44, KeyPitch = 48, WideKey = 75, GridX = 22, GridY = 86, GridWidth = 219,
        DisplayY = 46, DisplayHeight = 32, DisplayInset = 4, ButtonY = 284, ButtonWidth = 96, ButtonHeight = 32, ButtonGap = 8;

    /// <summary>A longer number is written smaller.</summary>
    const int DisplayChars = 15;

    const int LargeFont = 4, MiddleFont = 2;
    const float LeastScale = 0.01f, PressedAlpha = 0.22f;
    const string BlackTile = @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj";

    static readonly Vector4 buttonText = new(254 / 255f, 251 / 255f, 216 / 255f, 1), dim = new(0, 0, 0, 0.45f);
    static readonly string[] columns = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "Clear", "0", "Back"];

    readonly BoxTexts texts = new(text);
    readonly float scale = Math.Max(scale, LeastScale);
    UiRect? root, box;
    PcText number = null!;
    NumPadInput? input;
    Action<long>? ok;
    PcEdit? edit;

    /// <summary>Whether fields get a pad at all.</summary>
    public static bool Enabled { get; set; } = true;

    public bool IsOpen => root is { Owner.IsActive: true };

    /// <summary>The number as it is written on the pad.</summary>
    public string? Shown => input?.Display;
    public NumPadKind Kind => input?.Kind ?? NumPadKind.Quantity;

    /// <summary>On phones, opens a pad whenever the field is tapped, and types the confirmed number into it.</summary>
    /// <param name="over">What the pad covers; left out, the whole interface.</param>
    /// <param name="most">Gives the largest number; left out, as many nines as fit into the field.</param>
    /// <param name="maxKey">Whether a key gives the largest number.</param>
    /// <returns>Null where numbers are typed on a keyboard.</returns>
    public static ZyrNumPad? Attach(PcEdit? edit, UiRect? over, Func<string, string?>? text, float scale, NumPadKind kind, long least, Func<long>? most,
        bool maxKey, string? title = null)
    {
        if (!Enabled || IsDesktop || edit == null)
            return null;
        var pad = new ZyrNumPad(text, scale) { edit = edit };
        edit.TapInstead = tapped =>
        {
            var largest = most?.Invoke() ?? NumPadInput.Largest(tapped.Limit);
            pad.Open(over ?? HudOf(tapped.Transform), kind, NumPadInput.Parse(tapped.Text, largest), least, largest, value =>
            {
                if (tapped.Lives())
                    tapped.TypeText(value.ToString(CultureInfo.InvariantCulture));
            }, maxKey, title);
        };
        return pad;
    }

    /// <summary>What lies right on the canvas above an object.</summary>
    public static UiRect? HudOf(Transform? transform)
    {
        var owner = transform?.Owner;
        while (owner?.Parent is { } parent && parent.Get<Canvas>() == null)
            owner = parent;
        return owner?.Transform as UiRect;
    }

    /// <param name="ok">Gets the confirmed number.</param>
    public void Open(UiRect? parent, NumPadKind kind, long value, long least, long most, Action<long>? ok, bool maxKey, string? title = null)
    {
        Close();
        if (parent == null)
            return;
        (input, this.ok) = (new(kind, value, least, most), ok);
        try
        {
            Build(parent, maxKey, string.IsNullOrEmpty(title) ? "Keypad" : title);
            open = this;
            ShowNumber();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the number pad could not be shown", failure);
            Close();
        }
    }

    public void Close()
    {
        ok = null;
        root?.Owner.Destroy();
        (root, box) = (null, null);
        if (open == this)
            open = null;
    }

    public void Confirm()
    {
        if (!IsOpen)
            return;
        var (taken, result) = (ok, input!.Result);
        Close();
        Handlers.Run(taken, result, "to take a number from the pad");
    }

    /// <summary>Does what the key with this label does.</summary>
    public void Press(string label)
    {
        if (!IsOpen)
            return;
        input!.Press(label);
        ShowNumber();
    }

    void Build(UiRect parent, bool maxKey, string title)
    {
        root = ZyrUi.Fill(ZyrUi.Rect(parent, "Keypad"));
        root.Owner.Add<Picture>(static shade => shade.Color = dim);
        root.Owner.Add<Host>(host => host.Pad = this);
        box = ZyrUi.Centered(ZyrUi.Rect(root, "Keypad box"), 0, 0);
        var frame = new BoxFrame(box, null, scale);
        frame.Resize(Width, Height);
        frame.Title.Text = title;
        box.Owner.Add<Swallow>();
        var close = PcLayoutBuilder.PictureButton(box, "Close", PcLayoutBuilder.ClosePicture, Width - 26, 10, 16, 16, scale);
        close.Clicked += Close;
        PcLayoutBuilder.CloseTouch((UiRect)close.Transform, scale);

        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(box, "Number fill", GridX + DisplayInset, DisplayY + DisplayInset,
            GridWidth - 2 * DisplayInset, DisplayHeight - 2 * DisplayInset, scale), BlackTile, scale);
        PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(box, "Number frame", GridX, DisplayY, GridWidth, DisplayHeight, scale), @"interface\frame\frame_msg_", scale);
        number = PcLayoutBuilder.AddText(box, "", GridX + 2 * DisplayInset, DisplayY, GridWidth - 4 * DisplayInset, DisplayHeight,
            Alignment.MiddleCenter, Vector4.One, scale);

        var steps = NumPadInput.StepLabels(Kind);
        for (var row = 0; row < 4; row++)
        {
            var y = GridY + row * KeyPitch;
            for (var column = 0; column < 3; column++)
                BlackKey(columns[row * 3 + column], GridX + column * KeyPitch, y);
            var wide = row < steps.Length ? steps[row] : "Max";
            var key = Gold(wide, GridX + 3 * KeyPitch, y, WideKey, KeySide, row < steps.Length ? MiddleFont : 0, () => Press(wide));
            key.Interactable = maxKey || wide != "Max";
        }
        var left = (Width - 2 * ButtonWidth - ButtonGap) / 2;
        Gold(texts.Of("UIIT_CTL_CONFIRM", "Confirm"), left, ButtonY, ButtonWidth, ButtonHeight, 0, Confirm);
        Gold(texts.Of("UIIT_CTL_CANCEL", "Cancel"), left + ButtonWidth + ButtonGap, ButtonY, ButtonWidth, ButtonHeight, 0, Close);

        PcResizeWatch.On(root).Resized += Fit;
        Fit();
    }

    void BlackKey(string label, float x, float y)
    {
        var key = PcLayoutBuilder.Place(box!, "Key " + label, x, y, KeySide, KeySide, scale);
        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(key, "Fill", 0, 0, KeySide - 1, KeySide - 1, scale), BlackTile, scale);
        PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(key, "Edge", 0, 0, KeySide, KeySide, scale), @"interface\ifcommon\com_blacksquare_", scale);
        var light = PcLayoutBuilder.Place(key, "Press", 0, 0, KeySide, KeySide, scale).Owner.Add<Picture>();
        Vector4 clear = new(1, 1, 1, 0), lit = clear with { W = PressedAlpha };
        key.Owner.Add<Button>(button => (button.Target, button.StateColors) = (light, new(clear, clear, lit, clear, clear))).Clicked += () => Press(label);
        var isDigit = label.Length == 1;
        var text = PcLayoutBuilder.AddText(key, label, 0, 0, KeySide, KeySide, Alignment.MiddleCenter, isDigit ? Vector4.One : buttonText, scale);
        text.Size = ZyrUi.FontSize(UiText.FontPixels(isDigit ? LargeFont : 0), scale);
    }

    Button Gold(string label, float x, float y, float width, float height, int font, Action pressed)
    {
        var button = PcLayoutBuilder.TextButton(box!, label, x, y, width, height, scale, pressed);
        var text = button.Owner.GetBelow<PcText>(inactiveToo: true)!;
        (text.Color, text.Size) = (buttonText, ZyrUi.FontSize(UiText.FontPixels(font), scale));
        return button;
    }

    void ShowNumber()
    {
        var (shown, size) = (input!.Display, ZyrUi.FontSize(UiText.FontPixels(LargeFont), scale));
        (number.Text, number.Size) = (shown, shown.Length > DisplayChars ? Math.Max(1, size * DisplayChars / shown.Length) : size);
    }

    void Fit()
    {
        box!.LocalScale = new(MessageBoxLayout.FitScale(box.Size.X, box.Size.Y, root!.Size.X, root.Size.Y));
        box.AnchoredPosition = default;
    }

    /// <summary>The dark layer around the box: a tap on it closes the pad.</summary>
    sealed class Host : Component, ITap
    {
        public ZyrNumPad Pad = null!;

        public void Tap(PointerEvent e) => Pad.Close();

        protected override void Update()
        {
            if (Pad.edit is { Runs: false })
                Pad.Close();
            else if (Input.Pressed(Key.Escape))
            {
                OpenWindows.SwallowEscape();
                Pad.Close();
            }
            else if (Owner.Parent is { } parent && parent.Children[^1] != Owner)
                Owner.Index = int.MaxValue;
        }

        // The interface below the pad may go away with it.
        protected override void Disabled()
        {
            if (open == Pad && Owner.Gone)
                open = null;
        }
    }

    /// <summary>Keeps taps on the box from the layer behind it.</summary>
    sealed class Swallow : Component, ITap
    {
        public void Tap(PointerEvent e) { }
    }
}
