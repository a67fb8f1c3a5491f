using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The system messages look the same.
public sealed partial class ChatPanel
{
    public static readonly Vector4
        PanelColor = Rgb(21, 19, 15), TabColumnColor = Rgb(16, 14, 11), BubbleColor = Rgb(42, 39, 33), GoldColor = Rgb(106, 90, 52),
        ListColor = Rgb(29, 26, 21), HintColor = Rgb(138, 132, 120), TagTextColor = Rgb(21, 19, 15);

    /// <summary>How much of the screen's width the open panel takes, and at least how many canvas units.</summary>
    public const float WidthShare = 0.45f, LeastWidth = 334;

    /// <summary>Letters of the lines in the open panel, in desktop pixels.</summary>
    public const int LineSize = 15;

    static readonly DrawnSprite rounded = new("chat rounded", 32, static (x, y) =>
    {
        const float radius = 8, side = 32;
        var near = new Vector2(x + 0.5f, y + 0.5f);
        return DrawnSprite.White(radius + 0.5f - Vector2.Distance(near, Vector2.Clamp(near, new(radius), new(side - radius))));
    }, border: 10);

    /// <summary>A box with round corners, to be drawn sliced.</summary>
    public static Sprite Rounded => rounded.Sprite;

    /// <summary>Sets a text off from what lies behind it, once.</summary>
    public static void AddOutline(Label label)
    {
        if (label.Owner.Get<Outline>() == null)
            label.Owner.Add<Outline>(static outline => (outline.Color, outline.Distance) = (new(0, 0, 0, 0.85f), new(1, -1)));
    }

    static Vector4 Rgb(byte red, byte green, byte blue) => new Vector4(red, green, blue, 255) / 255;
}
