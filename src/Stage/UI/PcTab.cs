namespace ZyrMobile.Stage.UI;

/// <summary>A tab of a window, with one picture while its page shows and one for the rest of the time.</summary>
public sealed class PcTab
{
    static readonly Vector4 missing = new(0, 0, 0, 0.6f);

    readonly SpritePicture image;
    readonly Sprite? off, on;
    bool isOn;

    PcTab(UiRect rect, string? off, string? on)
    {
        (this.off, this.on) = (ZyrUiTextures.Sprite(off), ZyrUiTextures.Sprite(on));
        image = rect.Owner.Add<SpritePicture>();
        Button = rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (image, Transition.None));
    }

    public Button Button { get; }
    public PcText Label { get; private init; } = null!;

    public bool On
    {
        get => isOn;
        set
        {
            isOn = value;
            image.Sprite = value ? on : off;
            image.Color = image.Sprite != null ? Vector4.One : missing;
            (Label.Color, Label.Bold) = (Vector4.One, value);
        }
    }

    /// <param name="off">Paths of the two pictures.</param>
    /// <param name="insetLeft">The insets are those of the caption, in desktop pixels.</param>
    public static PcTab Create(UiRect parent, string name, float x, float y, float w, float h, string? off, string? on, string? text, float scale,
        float insetLeft = 0, float insetTop = 0, float insetRight = 0, float insetBottom = 0)
    {
        var rect = PcLayoutBuilder.Place(parent, name, x, y, w, h, scale);
        return new(rect, off, on)
        {
            Label = PcLayoutBuilder.AddText(rect, text, insetLeft, insetTop, w - insetLeft - insetRight, h - insetTop - insetBottom,
                Alignment.MiddleCenter, Vector4.One, scale),
            On = false,
        };
    }
}
