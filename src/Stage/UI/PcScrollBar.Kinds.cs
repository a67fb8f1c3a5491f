/*
 * Builds the three kinds of scroll bar. Each public factory hands Create a kind and a callback
 * that makes the arrows and thumb and sets the track length; Create runs it, then wires clicks,
 * holds and dragging and sets a first range. The callbacks must fill less, more and thumb, since
 * Create uses them right afterwards. Places are desktop pixels with y downwards: they are
 * multiplied by the scale when a part is placed, and PlaceOf divides by it when reading one back.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

// What each kind of bar is made of.
public sealed partial class PcScrollBar
{
    const string LeftArrow = @"interface\ifcommon\com_left_bigarrow.ddj", RightArrow = @"interface\ifcommon\com_right_bigarrow.ddj";
    const string ThumbPicture = @"interface\ifcommon\com_scroll_button.ddj";

    /// <summary>A bar whose rectangle is the thumb's way; the arrows lie above and below it.</summary>
    /// <param name="layout">Names other pictures; null for the usual ones.</param>
    public static PcScrollBar? CreateVertical(UiRect? rect, IfSection? layout, float scale) => Create(rect, Kind.Vertical, scale, bar =>
    {
        const int side = ThumbSide;
        // The rectangle is measured in scaled pixels. A height of 200 at scale 2 gives 100: the
        // thumb's top travels 0 to 100, so the track picture is 116 high and the lower arrow
        // starts at 116.
        var height = Math.Max(0, rect!.Size.Y / bar.scale);
        PcLayoutBuilder.AddPicture(rect, "Track", @"interface\ifcommon\com_scroll_bar.ddj", 0, 0, side, height + side, bar.scale);
        bar.less = Arrow("Up", "GDR_IFVS_BTN_SCROLLUP", @"interface\chattingwnd\chat_arrow_up.ddj", -side);
        bar.more = Arrow("Down", "GDR_IFVS_BTN_SCROLLDOWN", @"interface\chattingwnd\chat_arrow_down.ddj", height + side);
        bar.thumb = Arrow("Thumb", "GDR_IFVS_BTN_SCROLLTHUMB", ThumbPicture, 0).Target!.Rect;
        bar.track = Length(height);

        Button Arrow(string name, string control, string fallback, float y) =>
            PcLayoutBuilder.PictureButton(rect, name, Picture(layout, control, fallback), 0, y, side, side, bar.scale);
    });

    /// <summary>
    /// The rectangle's width plays no part: the caller's track length sets the thumb's way and,
    /// unless the layout places it, the right arrow.
    /// </summary>
    public static PcScrollBar? CreateHorizontal(UiRect? rect, IfSection? layout, int trackLength, float scale) => Create(rect, Kind.Horizontal, scale, bar =>
    {
        bar.less = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLLEFT", LeftArrow, -21, -3, 24, 24, bar.scale);
        bar.more = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLRIGHT", RightArrow, trackLength, -3, 24, 24, bar.scale);
        // The layout may have moved the thumb, so its place is read back below; PlaceThumb adds
        // the value's offset to it.
        bar.thumb = LayoutButton(rect!, layout, "GDR_IFHS_BTN_SCROLLTHUMB", ThumbPicture, 0, 0, ThumbSide, ThumbSide, bar.scale).Target!.Rect;
        (bar.thumbStart, bar.thumbCross) = bar.PlaceOf(bar.thumb);
        bar.track = Math.Clamp(trackLength, 0, MaxTrack);
    });

    /// <param name="uv">The part of the picture to show.</param>
    public static PcScrollBar? CreateSlider(UiRect? rect, string? picture, IfSection? layout, float scale, Area? uv = null) => Create(rect, Kind.Slider, scale, bar =>
    {
        AddStretched(rect!, picture, uv);
        // Sizes of 0 make LayoutButton take the picture's own size unless the layout gives one.
        bar.less = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_PREV", LeftArrow, 2, 2, 0, 0, bar.scale);
        bar.more = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_NEXT", RightArrow, 125, 2, 0, 0, bar.scale);
        bar.thumb = LayoutButton(rect!, layout, "GDR_SLIDER_CTRL_BTN_THUMB", ThumbPicture, 24, 4, 0, 0, bar.scale).Target!.Rect;
        var (previous, next, knob) = (bar.PlaceOf(bar.less.Target!.Rect), bar.PlaceOf(bar.more.Target!.Rect), bar.PlaceOf(bar.thumb));
        // This becomes the next arrow's x, whatever the layout said, so the right margin equals
        // the left one. With width 200, the previous arrow at 2 and a next arrow 16 wide, it is
        // 182. A 16 wide thumb starting at 24 then gets a track of 142 and stops with its right
        // edge at 182, touching the arrow.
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
        // With width 200, arrows 24 wide and a thumb of 16, the thumb starts at 25 and can go 135,
        // ending at 176 where the next arrow begins.
        bar.track = Length(width - nextSize.X - thumbSize.X - bar.thumbStart);

        (string Path, Vector2 Size) Part(string part, string fallback, int side)
        {
            var own = picture == null ? null : PcLayoutBuilder.Stem(picture) + part + ".ddj";
            // Each part falls back on its own, so a slider may mix its own pictures with the
            // common ones.
            var path = ZyrUiTextures.Get(own) != null ? own! : fallback;
            return (path, ZyrUiTextures.Get(path) is { } texture ? new(texture.Width, texture.Height) : new(side));
        }

        Button Add(string name, string path, float x, float y, Vector2 size) =>
            PcLayoutBuilder.PictureButton(rect, name, path, x, y, size.X, size.Y, bar.scale);
    });

    /// <summary>A button where the layout wants it; its picture gives the size where none is named.</summary>
    public static Button LayoutButton(UiRect parent, IfSection? layout, string name, string picture, float x, float y, float w, float h, float scale)
    {
        // A control found in the layout overrides all four numbers, but the picture only if it
        // names one.
        if (layout?.Find(name) is { } control)
        {
            picture = control.Ddj ?? picture;
            (x, y, w, h) = (control.Rect[0], control.Rect[1], control.Rect[2], control.Rect[3]);
        }
        // One missing side discards both: 24 by 0 becomes the picture's full size.
        if (w <= 0 || h <= 0)
            (w, h) = ZyrUiTextures.Get(picture) is { } texture ? (texture.Width, texture.Height) : (ThumbSide, ThumbSide);
        return PcLayoutBuilder.PictureButton(parent, name, picture, x, y, w, h, scale);
    }

    /// <summary>The picture that a layout gives a control.</summary>
    public static string Picture(IfSection? layout, string name, string fallback) => layout?.Find(name)?.Ddj ?? fallback;

    /// <summary>Shows a picture behind a control that has none yet.</summary>
    public static void AddStretched(UiRect rect, string? picture, Area? uv)
    {
        // A graphic already there is kept, and without a texture nothing is added.
        if (ZyrUiTextures.Get(picture) is { } texture && rect.Owner.Get<Graphic>() == null)
            rect.Owner.Add<Picture>(image => (image.Texture, image.Part) = (texture, uv ?? Area.One));
    }

    static PcScrollBar? Create(UiRect? rect, Kind kind, float scale, Action<PcScrollBar> build)
    {
        if (rect == null)
            return null;
        // A second call returns the first bar unchanged; its kind, scale and layout are ignored.
        if (rect.Owner.Get<PcScrollBar>() is { } known)
            return known;
        // Axis and scale must be set before build, which divides by the scale; the floor of 0.01
        // keeps that from being a division by zero.
        var bar = rect.Owner.Add<PcScrollBar>(bar => (bar.Axis, bar.scale) = (kind, Math.Max(scale, 0.01f)));
        build(bar);
        bar.less!.Clicked += bar.StepLess;
        bar.more!.Clicked += bar.StepMore;
        (bar.lessHold, bar.moreHold) = (bar.less.Owner.Add<PcHoldButton>(), bar.more.Owner.Add<PcHoldButton>());
        bar.thumb!.Owner.Add<PcScrollThumb>(thumb => thumb.Bar = bar);
        // A clear picture gives taps beside the thumb something to land on. This comes after
        // build, which may have added a visible one.
        if (rect.Owner.Get<Graphic>() == null)
            rect.Owner.Add<Picture>(static touched => touched.Color = default);
        // Comes last because it also places the thumb, which needs the thumb, its start and the
        // track length.
        bar.SetRange(0, 100, 1, keepValue: false);
        return bar;
    }

    (float X, float Y) PlaceOf(UiRect part) => (part.AnchoredPosition.X / scale, -part.AnchoredPosition.Y / scale);
}
