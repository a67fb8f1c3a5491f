using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// A value between two bounds, shown as a thumb on a track between two arrows. It can follow and drive a text list
/// or a scroll view. Places and lengths are desktop pixels from the bar's top left.
/// </summary>
public sealed partial class PcScrollBar : Component, IPointerDown
{
    const int MaxTrack = 100_000, ThumbSide = 16;

    // A tap on the track brings the middle of the thumb there.
    const float TapGrab = ThumbSide / 2f;

    float scale = 1;
    UiRect? thumb;
    Button? less, more;
    PcHoldButton? lessHold, moreHold;
    float thumbStart, thumbCross;
    int track = 100;
    PcTextList? list;
    bool isMovingBound, followsAnew;

    public enum Kind { Vertical, Horizontal, Slider }

    /// <summary>Told the new value after the user or <see cref="Value"/> changed it.</summary>
    public event Action<int>? ValueChanged;

    public Kind Axis { get; private set; }
    public UiScroll Model { get; } = new();
    public ScrollView? BoundScroll { get; private set; }

    public int Value
    {
        get => Model.Value;
        set => Changed(Model.Set(value));
    }

    /// <summary>How far the thumb can go.</summary>
    public int TrackLength
    {
        get => track;
        set
        {
            track = Math.Clamp(value, 0, MaxTrack);
            PlaceThumb();
        }
    }

    public bool Interactable
    {
        get => less?.Interactable ?? true;
        set
        {
            foreach (var button in (ReadOnlySpan<Button?>)[less, more, thumb?.Owner.Get<Button>()])
                if (button != null)
                    button.Interactable = value;
            IsEnabled = value;
        }
    }

    /// <summary>Changes the value without telling anyone.</summary>
    public void SetValueWithoutNotify(int value)
    {
        if (Model.Set(value))
            PlaceThumb();
    }

    /// <param name="keepValue">Keep the value, as far as it fits; otherwise it goes to the minimum.</param>
    public void SetRange(int min, int max, int step, bool keepValue)
    {
        var changed = Model.SetRange(min, max, step, keepValue);
        PlaceThumb();
        if (changed)
            Tell();
    }

    public void StepLess() => Changed(Model.StepBy(-1));
    public void StepMore() => Changed(Model.StepBy(1));

    /// <summary>Gives a slider the small arrows that some windows want.</summary>
    public void UseSmallArrows()
    {
        Paint(less, "com_qst_lefttarrow_button");
        Paint(more, "com_qst_rightarrow_button");
        Paint(thumb?.Owner.Get<Button>(), "com_scroll_button");

        void Paint(Button? button, string picture)
        {
            var path = $@"interface\ifcommon\{picture}.ddj";
            if (button == null || ZyrUiTextures.Get(path) is not { } texture)
                return;
            PcLayoutBuilder.ChangePicture(button, path, focusStays: false);
            button.Target!.Rect.SizeDelta = PcLayoutBuilder.Snap(new Vector2(texture.Width, texture.Height) * scale);
        }
    }

    /// <summary>Puts arrows and thumb elsewhere than usual.</summary>
    public void Layout(float prevX, float prevY, float nextX, float nextY, float thumbX, float thumbY, int trackLength)
    {
        Put(less?.Target?.Rect, prevX, prevY);
        Put(more?.Target?.Rect, nextX, nextY);
        (thumbStart, thumbCross) = (thumbX, thumbY);
        TrackLength = trackLength;
    }

    /// <summary>Places a vertical bar anew, with its track and arrows.</summary>
    public void Place(float x, float y, float width, float height)
    {
        var rect = (UiRect)Transform;
        PcLayoutBuilder.Move(rect, x, y, width, height, scale);
        PcLayoutBuilder.Move(rect.Owner.Find("Track")?.Transform as UiRect, 0, 0, ThumbSide, height + ThumbSide, scale);
        Layout(0, -ThumbSide, 0, height + ThumbSide, thumbStart, thumbCross, Length(height));
    }

    /// <summary>Follows a text list and scrolls it; null lets go of it.</summary>
    public void Bind(PcTextList? list)
    {
        if (this.list != null)
        {
            this.list.Scrolled -= ListScrolled;
            this.list.Changed -= FollowList;
        }
        this.list = list;
        if (list == null)
            return;
        list.Scrolled += ListScrolled;
        list.Changed += FollowList;
        FollowList();
    }

    /// <summary>Follows a scroll view and scrolls it; null lets go of it.</summary>
    public void Bind(ScrollView? view)
    {
        if (BoundScroll != null)
            BoundScroll.Moved -= FollowScroll;
        BoundScroll = view;
        if (view == null)
            return;
        view.Moved += FollowScroll;
        FollowScroll();
        // Whoever binds a view often places its content next, before the view tells of moves.
        followsAnew = true;
    }

    public void PointerDown(PointerEvent e) => MoveThumbTo(e, TapGrab);

    /// <summary>Brings the thumb under a pointer that holds it at a distance from its leading edge.</summary>
    internal void MoveThumbTo(PointerEvent e, float grab) => Changed(Model.Set(Model.ValueAt(AlongOf(e) - grab, track)));

    /// <summary>Where on the thumb the pointer is.</summary>
    internal float GrabOffset(PointerEvent e) => AlongOf(e) - Model.ThumbOffset(track);

    protected override void Update()
    {
        if (followsAnew && BoundScroll.Lives())
            FollowScroll();
        followsAnew = false;
        RepeatHeldArrow();
    }

    protected override void Destroyed()
    {
        ValueChanged = null;
        Bind((PcTextList?)null);
        Bind((ScrollView?)null);
    }

    static int Length(float pixels) => (int)MathF.Round(Math.Clamp(pixels, 0, MaxTrack));

    void Put(UiRect? part, float x, float y)
    {
        if (part != null)
            part.AnchoredPosition = PcLayoutBuilder.Snap(new(x * scale, -y * scale));
    }

    void PlaceThumb()
    {
        var offset = Model.ThumbOffset(track);
        if (Axis == Kind.Vertical)
            Put(thumb, thumbStart, offset);
        else
            Put(thumb, thumbStart + offset, thumbCross);
    }

    /// <summary>How far a pointer is along the thumb's way.</summary>
    float AlongOf(PointerEvent e)
    {
        var rect = (UiRect)Transform;
        var (point, area) = (rect.ToLocal(e.Position), rect.Area);
        return Axis == Kind.Vertical ? (area.Top - point.Y) / scale : (point.X - area.Left) / scale - thumbStart;
    }

    void Changed(bool changed)
    {
        if (!changed)
            return;
        PlaceThumb();
        Tell();
    }

    void Tell()
    {
        Handlers.Run(ValueChanged, Model.Value, "when a scroll bar moved");
        if (isMovingBound)
            return;
        isMovingBound = true;
        try
        {
            list?.ScrollTo(Model.Value);
            if (BoundScroll.Lives())
                BoundScroll.VerticalPosition = Hidden is var hidden and > 0 ? 1 - Math.Clamp(Model.Value / (float)hidden, 0, 1) : 1;
        }
        finally
        {
            isMovingBound = false;
        }
    }

    void ListScrolled(int top)
    {
        if (!isMovingBound)
            FollowList();
    }

    void FollowList() => Follow(list!.MaxTop, list.Top);

    /// <summary>Height of the bound view's content that doesn't show.</summary>
    int Hidden => BoundScroll is { Content: { } content } view
        ? Length((content.Size.Y - (view.Viewport ?? (UiRect)view.Transform).Size.Y) / scale)
        : 0;

    void FollowScroll()
    {
        if (!isMovingBound && Hidden is var hidden)
            Follow(hidden, (int)MathF.Round((1 - Math.Clamp(BoundScroll!.VerticalPosition, 0, 1)) * hidden));
    }

    void Follow(int max, int value)
    {
        Model.SetRange(0, max, 1, keepValue: true);
        Model.Set(value);
        PlaceThumb();
    }
}
