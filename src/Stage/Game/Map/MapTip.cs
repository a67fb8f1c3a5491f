using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Explains a sign of the large map and stays beside it while the map moves.</summary>
public sealed class MapTip : IDisposable
{
    /// <summary>Desktop pixels from the upper left corner of a sign to what is seen of it.</summary>
    const float IconInset = 2;

    readonly HelpBubble bubble;
    readonly UiRect window;
    readonly float scale;
    readonly TooltipLine[] line = new TooltipLine[1];
    readonly Vector2[] corners = new Vector2[4];
    UiRect? anchor, clipTo;
    string text = "";
    Vector2 placedMin, placedMax;
    bool peeking;

    public MapTip(UiRect parent, UiRect window, float scale)
    {
        (this.window, this.scale) = (window, scale);
        bubble = new(parent, "Map tooltip", scale);
        var close = ZyrUi.Fill(ZyrUi.Rect(bubble.Root, "Tap to close"));
        close.Owner.Index = 0;
        close.Owner.Add<Picture>(static clear => clear.Color = default);
        close.Owner.Add<ControlTap>().Tapped = Hide;
    }

    /// <summary>What it explains; null for nothing.</summary>
    public object? Key { get; private set; }
    public UiRect Root => bubble.Root;

    /// <param name="clip">The tip hides while its sign lies outside of this.</param>
    public void Pin(UiRect? sign, object? key, string? what, UiRect clip)
    {
        if (sign == null || key == null || string.IsNullOrEmpty(what))
        {
            Hide();
            return;
        }
        (anchor, Key, text, clipTo, peeking) = (sign, key, what, clip, false);
        Show(text);
        Follow(anew: true);
    }

    /// <summary>The explained thing has another sign now, or none.</summary>
    public void Repin(UiRect? sign)
    {
        if (sign == null)
            Hide();
        else if (Key != null)
        {
            anchor = sign;
            Follow(anew: true);
        }
    }

    /// <summary>Explains a control for as long as it is pointed at.</summary>
    /// <param name="beside">It stands a little away, as what tells of fortresses.</param>
    public bool Peek(UiRect control, string? what, bool beside = false)
    {
        if (string.IsNullOrEmpty(what))
            return false;
        peeking = true;
        Show(what);
        PlaceAt(control, beside ? IconInset : 0, beside);
        return true;
    }

    public void EndPeek()
    {
        if (!peeking)
            return;
        peeking = false;
        if (Key == null)
            bubble.Hide();
        else
        {
            Show(text);
            Follow(anew: true);
        }
    }

    public void Hide()
    {
        (anchor, clipTo, Key, text, peeking) = (null, null, null, "", false);
        bubble.Hide();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (!peeking && Key != null)
            Follow(anew: false);
    }

    public void Dispose() => bubble.Root.Owner.Destroy();

    void Show(string what)
    {
        line[0] = new(what, 0xFFFFFFFF);
        bubble.Show(line);
    }

    void Follow(bool anew)
    {
        if (anchor is not { Owner.IsActive: true })
        {
            Hide();
            return;
        }
        Area sign = anchor.ScreenArea, clip = clipTo!.ScreenArea;
        if (sign.Right <= clip.Left || sign.Left >= clip.Right || sign.Top <= clip.Bottom || sign.Bottom >= clip.Top)
        {
            bubble.Hide();
            return;
        }
        if (!bubble.IsOpen)
        {
            bubble.Root.Owner.ActiveSelf = true;
            anew = true;
        }
        if (anew || sign.Min != placedMin || sign.Max != placedMax)
            PlaceAt(anchor, IconInset);
        (placedMin, placedMax) = (sign.Min, sign.Max);
        KeepOverWindow();
    }

    void PlaceAt(UiRect control, float inset, bool beside = false)
    {
        control.Corners(corners);
        var inward = inset * scale * window.CanvasScale();
        (corners[0].X, corners[2].Y) = (corners[0].X + inward, corners[2].Y - inward);
        if (beside)
            bubble.PlaceBeside(corners);
        else
            bubble.PlaceAtSlot(corners);
        KeepOverWindow();
    }

    void KeepOverWindow()
    {
        if (bubble.Root.Owner.Index < window.Owner.Index)
            bubble.Root.Owner.Index = window.Owner.Index;
    }
}
