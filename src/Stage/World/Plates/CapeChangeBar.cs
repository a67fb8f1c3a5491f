namespace ZyrMobile.Stage.World;

/// <summary>The shrinking bar below a name, until its owner's cape changes.</summary>
sealed class CapeChangeBar
{
    const float Zoom = NameplateView.Zoom, Height = 2.5f, Left = 30, Below = 12.5f;

    static readonly Vector4 Yellow = new(1, 238 / 255f, 31 / 255f, 1);

    readonly UiRect rect;

    public CapeChangeBar(UiRect parent)
    {
        rect = UiRect.New("Changing bar", parent);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (default, default, new(0, 1));
        rect.Owner.Add<Picture>(static bar => (bar.Color, bar.TakesTouches) = (Yellow, false));
    }

    public SceneObject Owner => rect.Owner;

    /// <summary>Below 0 when the time is over.</summary>
    public static float WidthAt(byte seconds, double elapsed) => FreePvpProtocol.BarWidth(seconds, elapsed * 1000) * Zoom;

    /// <param name="at">The plate's place on the canvas.</param>
    public void Show(Vector2 at, float width)
    {
        rect.AnchoredPosition = Canvas.Round(at - new Vector2(Left, Below));
        rect.SizeDelta = new(width, Height);
    }
}
