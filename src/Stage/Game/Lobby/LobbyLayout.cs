using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>How the lobby's layouts, made for a screen of 1600 × 1200, fit this one. It is in units of the canvas.</summary>
public sealed class LobbyLayout
{
    public const int PcWidth = 1600, PcHeight = 1200;

    /// <summary>Where in the layouts the top bar ends and the bottom bar begins.</summary>
    public const int BarTop = 172, BarBottom = 1030;

    const float LeastWidth = 320, LeastHeight = 240;

    // Fingers need larger controls than the mouse.
    const float PlainPhoneHeight = 560, LargestPhoneScale = 1.35f;

    public LobbyLayout(UiRect? screen) => Update(screen);

    public float W { get; private set; }
    public float H { get; private set; }

    /// <summary>Size of texts and controls that keep their shape.</summary>
    public float Scale { get; private set; }

    public float Sx => W / PcWidth;
    public float Sy => H / PcHeight;
    public float TopBarBottom => Sy * BarTop;
    public float BottomBarTop => Sy * BarBottom;
    public float MidY => (TopBarBottom + BottomBarTop) / 2;

    public void Update(UiRect? screen)
    {
        var size = screen?.Size ?? new(Canvas.ReferenceWidth, Canvas.ReferenceHeight);
        (W, H) = (Math.Max(size.X, LeastWidth), Math.Max(size.Y, LeastHeight));
        Scale = ZyrPlatform.IsDesktop ? 1 : Math.Clamp(H / PlainPhoneHeight, 1, LargestPhoneScale);
    }

    /// <summary>Places a control where the layout has it, drawn out with the screen.</summary>
    public void Stretch(UiRect? rect, float x, float y, float w, float h)
    {
        if (rect == null)
            return;
        var (place, size) = (PcLayoutBuilder.Snap(new(Sx * x, Sy * y)), PcLayoutBuilder.Snap(new(Sx * w, Sy * h)));
        // What ends with the layout ends with the screen: rounding leaves no gap there.
        if (x + w == PcWidth)
            size.X = MathF.Ceiling(W - place.X);
        if (y + h == PcHeight)
            size.Y = MathF.Ceiling(H - place.Y);
        rect.Hang(new(0, 1), new(place.X, -place.Y), size);
        RefitChildren(rect);
    }

    public void Stretch(UiRect? rect, IfControl? control)
    {
        if (control?.Rect is [var x, var y, var w, var h])
            Stretch(rect, x, y, w, h);
    }

    /// <summary>Lets the captions of a control that has changed its size cover it again.</summary>
    public void RefitChildren(UiRect? rect)
    {
        if (rect == null || rect.Owner.Has<Picture>(out _))
            return;
        foreach (var child in rect.Owner.Children)
            if (child.Has<Label>(out var label))
                label.Rect.Fill();
    }

    /// <summary>Places a rectangle from the parent's top left, in units of the canvas.</summary>
    public static void At(UiRect? rect, float x, float y) =>
        rect?.Hang(new(0, 1), PcLayoutBuilder.Snap(new(x, -y)), rect.Size);

    public static Vector2 SizeOf(UiRect? rect) => rect?.Size ?? default;
}
