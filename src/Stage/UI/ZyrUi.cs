using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>Puts the interface together: rectangles, texts, framed panels, rows, fields and buttons in one call each.</summary>
public static partial class ZyrUi
{
    /// <summary>How large everything is in the world: units of a desktop pixel in panels, windows and names over heads.</summary>
    public const float WorldScale = 1.25f;

    public static readonly Vector4
        PanelColor = new(0.04f, 0.05f, 0.08f, 0.86f),
        Gold = new(0.95f, 0.82f, 0.48f, 1),
        TextColor = new(0.92f, 0.92f, 0.90f, 1),
        ButtonColor = new(0.36f, 0.24f, 0.10f, 1),
        FieldColor = new(0.12f, 0.12f, 0.15f, 1);

    const int CircleSide = 128;

    // The frame pictures of panels are drawn larger than they are, so that they suit texts of size 22.
    const float FrameInset = 8, CornerWidth = 36, CornerHeight = 24, FramePadding = 10;
    const int ControlTextSize = 22;
    const float ButtonBorder = 6, ButtonPixelsPerUnit = 2f / 3;

    static Sprite? circle;

    /// <summary>A white disc with a soft edge.</summary>
    public static Sprite Circle => circle is { Texture.Gone: false } ? circle : circle = MakeCircle();

    /// <summary>Makes the canvas that all of the interface stands on.</summary>
    public static Canvas CreateCanvas(string name)
    {
        var canvas = UiRect.New(name).Owner.Add<Canvas>();
        canvas.Owner.Add<PcPictureFilter>();
        return canvas;
    }

    /// <summary>A colour written as 0xAARRGGBB.</summary>
    public static Vector4 Argb(uint argb) => new Vector4(argb >> 16 & 255, argb >> 8 & 255, argb & 255, argb >> 24) / 255;

    public static UiRect Rect(UiRect parent, string name) => UiRect.New(name, parent);

    public static UiRect Anchor(UiRect rect, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        (rect.AnchorMin, rect.AnchorMax) = (anchorMin, anchorMax);
        (rect.OffsetMin, rect.OffsetMax) = (offsetMin, offsetMax);
        return rect;
    }

    /// <summary>Covers the parent.</summary>
    public static UiRect Fill(UiRect rect)
    {
        rect.Fill();
        return rect;
    }

    /// <summary>Lies unseen below what is open: a press beside that only closes it.</summary>
    public static UiRect Cover(UiRect parent, string name, Action pressed)
    {
        var cover = Fill(Rect(parent, name));
        var clear = cover.Owner.Add<Picture>(static clear => clear.Color = default);
        cover.Owner.Add<Button>(button => (button.Target, button.Transition) = (clear, Transition.None)).Clicked += pressed + UiInput.Uncovered;
        return cover;
    }

    public static UiRect Centered(UiRect rect, float width, float height, float yOffset = 0)
    {
        rect.Hang(new(0.5f), new(0, yOffset), new(width, height));
        return rect;
    }

    /// <summary>Lets the pointer meet a control that only shows something.</summary>
    public static Graphic Touchable(UiRect rect)
    {
        var touched = rect.Owner.Get<Graphic>() ?? rect.Owner.Add<Picture>(static clear => clear.Color = default);
        touched.TakesTouches = true;
        return touched;
    }

    /// <summary>Layout groups leave the rectangle where it is.</summary>
    public static UiRect Ignore(UiRect rect)
    {
        rect.Owner.Add<LayoutElement>().Ignore = true;
        return rect;
    }

    /// <summary>Gives a rectangle a fill and, where the game has the pictures, a window frame of that style.</summary>
    public static void AddFrame(UiRect rect, Vector4 color, string style)
    {
        var fill = Ignore(Rect(rect, "FrameFill"));
        fill.Fill(new(FrameInset));
        fill.Owner.Add<Picture>(picture => picture.Color = color);
        if (ZyrUiTextures.Get(ZyrUiTextures.If("frame", style + "_left_up.ddj")) == null)
            return;
        const float w = CornerWidth, h = CornerHeight;
        Piece(rect, style, "left_up", new(0, 1), new(0, 1), new(0, -h), new(w, 0));
        Piece(rect, style, "right_up", new(1, 1), new(1, 1), new(-w, -h), new(0, 0));
        Piece(rect, style, "left_down", new(0, 0), new(0, 0), new(0, 0), new(w, h));
        Piece(rect, style, "right_down", new(1, 0), new(1, 0), new(-w, 0), new(0, h));
        Piece(rect, style, "mid_up", new(0, 1), new(1, 1), new(w, -h), new(-w, 0));
        Piece(rect, style, "mid_down", new(0, 0), new(1, 0), new(w, 0), new(-w, h));
        Piece(rect, style, "left_side", new(0, 0), new(0, 1), new(0, h), new(w, -h));
        Piece(rect, style, "right_side", new(1, 0), new(1, 1), new(-w, h), new(0, -h));
    }

    public static UiRect Piece(UiRect parent, string style, string part, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        var piece = Anchor(Ignore(Rect(parent, part)), anchorMin, anchorMax, offsetMin, offsetMax);
        piece.Owner.Add<SpritePicture>(picture =>
            (picture.Sprite, picture.TakesTouches) = (ZyrUiTextures.Sprite(ZyrUiTextures.If("frame", $"{style}_{part}.ddj")), false));
        return piece;
    }

    /// <summary>A framed panel whose children stand below each other.</summary>
    public static UiRect Panel(UiRect parent, string name, Vector4 color, float padding, float spacing)
    {
        var panel = Rect(parent, name);
        AddFrame(panel, color, "frameg_wnd");
        panel.Owner.Add<VerticalGroup>(group =>
            (group.Padding, group.Spacing, group.StretchWidth) = (new(padding + FramePadding), spacing, true));
        return panel;
    }

    /// <summary>A line of a panel whose children stand side by side.</summary>
    public static UiRect Row(UiRect parent, float height, float spacing)
    {
        var row = Rect(parent, "Row");
        row.Owner.Add<HorizontalGroup>(group => (group.Spacing, group.StretchWidth, group.StretchHeight) = (spacing, true, true));
        row.Owner.Add<LayoutElement>(element => (element.PreferredHeight, element.FlexibleHeight) = (height, 0));
        return row;
    }

    /// <param name="height">What it asks of a layout group; 0 for what the size needs.</param>
    public static PcText Label(UiRect parent, string? text, int size, Alignment alignment, Vector4? color = null, float height = 0)
    {
        var rect = Rect(parent, "Label");
        var label = rect.Owner.Add<PcText>(label =>
        {
            (label.Font, label.Text, label.Size, label.Alignment) = (Font, text ?? "", size, alignment);
            (label.Color, label.TakesTouches) = (color ?? TextColor, false);
        });
        rect.Owner.Add<LayoutElement>(element => element.PreferredHeight = height > 0 ? height : size + 10);
        return label;
    }

    public static Button Button(UiRect parent, string label, Action? onClick, float height)
    {
        var rect = Rect(parent, "Button " + label);
        var picture = rect.Owner.Add<SpritePicture>();
        rect.Owner.Add<LayoutElement>().PreferredHeight = height;
        var button = rect.Owner.Add<Button>(button => button.Target = picture);
        ShowButton(button, picture, ButtonPixelsPerUnit);
        if (onClick != null)
            button.Clicked += onClick;
        var text = Label(rect, label, ControlTextSize, Alignment.MiddleCenter, Vector4.One);
        text.Rect.Fill();
        Shade(text, 0.9f, 1.5f);
        return button;
    }

    /// <summary>Sets the caption of a button that shows one.</summary>
    public static void SetLabel(Button button, string? label)
    {
        if (button.Owner.GetBelow<Label>(inactiveToo: true) is not { } text || text.Text == (label ?? ""))
            return;
        text.Text = label ?? "";
        // Whoever clicked on what it said before doesn't mean this.
        UiInput.DropTaps(button.Owner);
    }

    /// <summary>A field to type one line in.</summary>
    public static InputField Input(UiRect parent, string? placeholder, bool password, float height)
    {
        var rect = Rect(parent, "Input");
        var background = rect.Owner.Add<SpritePicture>(static picture => picture.Color = new(0.02f, 0.02f, 0.025f, 0.95f));
        rect.Owner.Add<Outline>(static outline => (outline.Color, outline.Distance) = (new(0.72f, 0.58f, 0.30f, 0.9f), new(1.5f, -1.5f)));
        rect.Owner.Add<LayoutElement>().PreferredHeight = height;
        var text = Inside("", TextColor);
        text.KeepTrailingSpaces = true;
        var hint = Inside(placeholder, new(1, 1, 1, 0.35f));
        hint.Italic = true;
        return rect.Owner.Add<InputField>(field =>
        {
            (field.Label, field.Placeholder, field.Target) = (text, hint, background);
            field.IsPassword = password;
            field.Submitted += static _ => ZyrNumPad.EditSubmitted();
        });

        PcText Inside(string? shown, Vector4 color)
        {
            var label = Label(rect, shown, ControlTextSize, Alignment.MiddleLeft, color);
            label.Rect.Fill(new(12, 4, 12, 4));
            label.Wrap = false;
            return label;
        }
    }

    /// <summary>Ends a text where its place does, however much a player has written.</summary>
    internal static void KeepInside(Label? label)
    {
        if (label != null)
            (label.Wrap, label.CutsHeight) = (true, true);
    }

    /// <summary>Gives a text a dark shadow below its right side.</summary>
    internal static void Shade(Graphic graphic, float alpha = 1, float distance = 1) =>
        graphic.Owner.Add<Shadow>(shadow => (shadow.Color, shadow.Distance) = (new(0, 0, 0, alpha), new(distance, -distance)));

    /// <summary>Gives a button the game's usual look.</summary>
    /// <param name="pixelsPerUnit">How many of its pictures' pixels make one unit.</param>
    internal static void ShowButton(Button button, SpritePicture picture, float pixelsPerUnit)
    {
        if (ButtonSprite("") is not { } normal)
        {
            picture.Color = ButtonColor;
            return;
        }
        (picture.Sprite, picture.Sliced, picture.PixelsPerUnit) = (normal, true, pixelsPerUnit);
        button.StateSprites = new(ButtonSprite("_focus"), ButtonSprite("_press"), normal, ButtonSprite("_disable"));
        button.Transition = Transition.SpriteSwap;
    }

    static Sprite? ButtonSprite(string state) =>
        ZyrUiTextures.Sprite(ZyrUiTextures.If("ifcommon", $"com_button{state}.ddj"), new Margins(ButtonBorder));

    static Sprite MakeCircle()
    {
        const float radius = CircleSide / 2f;
        var pixels = new byte[CircleSide * CircleSide * 4];
        pixels.AsSpan().Fill(255);
        for (var i = 0; i < CircleSide * CircleSide; i++)
        {
            var away = new Vector2(i % CircleSide + 0.5f - radius, i / CircleSide + 0.5f - radius).Length();
            pixels[i * 4 + 3] = (byte)(Math.Clamp(radius - away, 0, 1) * 255);
        }
        return new(Texture.From("circle", CircleSide, CircleSide, pixels));
    }
}
