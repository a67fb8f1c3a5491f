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

    const string LeftArrow = @"interface\ifcommon\com_left_bigarrow.ddj", RightArrow = @"interface\ifcommon\com_right_bigarrow.ddj";
    const string ThumbPicture = @"interface\ifcommon\com_scroll_button.ddj";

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

    /// <summary>A bar whose rectangle is the thumb's way; the arrows lie above and below it.</summary>
    /// <param name="layout">Names other pictures; null for the usual ones.</param>
    public static PcScrollBar? CreateVertical(UiRect? rect, IfSection? layout, float scale) => Create(rect, Kind.Vertical, scale, bar =>
    {
        const int side = ThumbSide;
        var height = Math.Max(0, rect!.Size.Y / bar.scale);
        PcLayoutBuilder.AddPicture(rect, "Track", @"interface\ifcommon\com_scroll_bar.ddj", 0, 0, side, height + side, bar.scale);
        bar.less = Arrow("Up", "GDR_IFVS_BTN_SCROLLUP", @"interface\chattingwnd\chat_arrow_up.ddj", -side);
        bar.more = Arrow("Down", "GDR_IFVS_BTN_SCROLLDOWN", @"interface\chattingwnd\chat_arrow_down.ddj", height + side);
        bar.thumb = Arrow("Thumb", "GDR_IFVS_BTN_SCROLLTHUMB", ThumbPicture, 0).Target!.Rect;
        bar.track = Length(height);

        Button Arrow(string name, string control, string fallback, float y) =>
            PcLayoutBuilder.PictureButton(rect, name, Picture(layout, control, fallback), 0, y, side, side, bar.scale);
    });

    public static PcScrollBar? CreateHorizontal(UiRect? rect, IfSection? layout, int trackLength, float scale) => Create(rect, Kind.Horizontal, scale, bar =>
    {
        bar.less = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLLEFT", LeftArrow, -21, -3, 24, 24, bar.scale);
        bar.more = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLRIGHT", RightArrow, trackLength, -3, 24, 24, bar.scale);
        bar.thumb = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLTHUMB", ThumbPicture, 0, 0, ThumbSide, ThumbSide, bar.scale).Target!.Rect;
        (bar.thumbStart, bar.thumbCross) = bar.PlaceOf(bar.thumb);
        bar.track = Math.Clamp(trackLength, 0, MaxTrack);
    });

    /// <param name="uv">The part of the picture to show.</param>
    public static PcScrollBar? CreateSlider(UiRect? rect, string? picture, IfSection? layout, float scale, Area? uv = null) => Create(rect, Kind.Slider, scale, bar =>
    {
        AddStretched(rect!, picture, uv);
        bar.less = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_PREV", LeftArrow, 2, 2, 0, 0, bar.scale);
        bar.more = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_NEXT", RightArrow, 125, 2, 0, 0, bar.scale);
        bar.thumb = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_THUMB", ThumbPicture, 24, 4, 0, 0, bar.scale).Target!.Rect;
        var (previous, next, knob) = (bar.PlaceOf(bar.less.Target!.Rect), bar.PlaceOf(bar.more.Target!.Rect), bar.PlaceOf(bar.thumb));
        var room = rect!.Size.X / bar.scale - previous.X - bar.more.Target!.Rect.Size.X / bar.scale;
        bar.Layout(previous.X, previous.Y, Math.Max(0, room), next.Y, knob.X, knob.Y, Length(room - bar.thumb.Size.X / bar.scale - knob.X));
    });

    /// <summary>A slider whose buttons have the names of its own picture with "_prev", "_next" and "_thumb".</summary>
    public static PcScrollBar? CreateNifSlider(UiRect? rect, string? picture, float scale) => Create(rect, Kind.Slider, scale, bar =>
    {
        AddStretched(rect!, picture, null);
        var width = rect!.Size.X / bar.scale;
        var (previousPicture, previousSize) = Part("_prev", LeftArrow, 24);
        var (nextPicture, nextSize) = Part("_next", RightArrow, 24);
        var (thumbPicture, thumbSize) = Part("_thumb", ThumbPicture, ThumbSide);
        (bar.thumbStart, bar.thumbCross) = (previousSize.X + 1, 4);
        bar.less = Add("Prev", previousPicture, 0, 0, previousSize);
        bar.more = Add("Next", nextPicture, Math.Max(0, width - nextSize.X), 0, nextSize);
        bar.thumb = Add("Thumb", thumbPicture, bar.thumbStart, bar.thumbCross, thumbSize).Target!.Rect;
        bar.track = Length(width - nextSize.X - thumbSize.X - bar.thumbStart);

        (string Path, Vector2 Size) Part(string part, string fallback, int side)
        {
            var own = picture == null ? null : PcLayoutBuilder.Stem(picture) + part + ".ddj";
            var path = ZyrUiTextures.Get(own) != null ? own! : fallback;
            return (path, ZyrUiTextures.Get(path) is { } texture ? new(texture.Width, texture.Height) : new(side));
        }

        Button Add(string name, string path, float x, float y, Vector2 size) =>
            PcLayoutBuilder.PictureButton(rect, name, path, x, y, size.X, size.Y, bar.scale);
    });

    /// <summary>A button where the layout wants it; its picture gives the size where none is named.</summary>
    public static Button LayoutButton(UiRect parent, IfSection? layout, string name, string picture, float x, float y, float w, float h, float scale)
    {
        if (layout?.Find(name) is { } control)
        {
            picture = control.Ddj ?? picture;
            (x, y, w, h) = (control.Rect[0], control.Rect[1], control.Rect[2], control.Rect[3]);
        }
        if (w <= 0 || h <= 0)
            (w, h) = ZyrUiTextures.Get(picture) is { } texture ? (texture.Width, texture.Height) : (ThumbSide, ThumbSide);
        return PcLayoutBuilder.PictureButton(parent, name, picture, x, y, w, h, scale);
    }

    /// <summary>The picture that a layout gives a control.</summary>
    public static string Picture(IfSection? layout, string name, string fallback) => layout?.Find(name)?.Ddj ?? fallback;

    /// <summary>Shows a picture behind a control that has none yet.</summary>
    public static void AddStretched(UiRect rect, string? picture, Area? uv)
    {
        if (ZyrUiTextures.Get(picture) is { } texture && rect.Owner.Get<Graphic>() == null)
            rect.Owner.Add<Picture>(image => (image.Texture, image.Part) = (texture, uv ?? Area.One));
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

    static PcScrollBar? Create(UiRect? rect, Kind kind, float scale, Action<PcScrollBar> build)
    {
        if (rect == null)
            return null;
        if (rect.Owner.Get<PcScrollBar>() is { } known)
            return known;
        var bar = rect.Owner.Add<PcScrollBar>(bar => (bar.Axis, bar.scale) = (kind, Math.Max(scale, 0.01f)));
        build(bar);
        bar.less!.Clicked += bar.StepLess;
        bar.more!.Clicked += bar.StepMore;
        (bar.lessHold, bar.moreHold) = (bar.less.Owner.Add<PcHoldButton>(), bar.more.Owner.Add<PcHoldButton>());
        bar.thumb!.Owner.Add<PcScrollThumb>(thumb => thumb.Bar = bar);
        if (rect.Owner.Get<Graphic>() == null)
            rect.Owner.Add<Picture>(static touched => touched.Color = default);
        bar.SetRange(0, 100, 1, keepValue: false);
        return bar;
    }

    static int Length(float pixels) => (int)MathF.Round(Math.Clamp(pixels, 0, MaxTrack));

    (float X, float Y) PlaceOf(UiRect part) => (part.AnchoredPosition.X / scale, -part.AnchoredPosition.Y / scale);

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
        KitEvents.Run(ValueChanged, Model.Value, "when a scroll bar moved");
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
