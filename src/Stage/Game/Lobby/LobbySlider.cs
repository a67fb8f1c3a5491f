/*
 * Turns presses on two arrows and drags along a track into a whole number from Min to Max. Both
 * end in Set, which clamps the value, places the thumb and then raises Changed if the value
 * differs and the caller wants it. Lengths are kept in desktop pixels and multiplied by the scale
 * only when the thumb is placed. PlaceThumb and Drag are each other's inverse, so a change to one
 * needs the same in the other. The range is 0 to 0 until SetRange or the properties give another.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>A value that the player sets with two arrows and a thumb, all from a layout's own section.</summary>
public sealed class LobbySlider
{
    /// <summary>Desktop pixels of an arrow at an end of the track.</summary>
    const float End = 20;
    const float PlainThumb = 16, LeastScale = 0.01f, DisabledAlpha = 100 / 255f;

    readonly UiRect track;
    readonly UiRect? thumb;
    readonly GroupAlpha group;
    readonly float scale, width, thumbSize;
    readonly bool vertical;

    /// <param name="host">Presses anywhere on it move the thumb.</param>
    /// <param name="length">Desktop pixels that the thumb can go; below 1, what the size leaves.</param>
    public LobbySlider(UiRect host, float width, float height, PcWindow? parts, string prev, string next, string thumb, float length, float scale, bool vertical)
    {
        (track, this.vertical, this.scale) = (host, vertical, Math.Max(scale, LeastScale));
        this.thumb = parts?[thumb];
        // Division by the scale gives desktop pixels; LeastScale keeps a scale of 0 from dividing
        // by zero.
        thumbSize = this.thumb == null ? PlainThumb : Along(this.thumb.Size) / this.scale;
        var whole = vertical ? height : width;
        // A vertical track gives up both ends, a horizontal one only the first: 400 long at scale
        // 2 with a thumb of 16 leaves 144 or 164.
        this.width = length >= 1 ? length : Math.Max(1, whole / this.scale - End - thumbSize - (vertical ? End : 0));

        LobbyControls.Click(parts, prev, () => Set(Value - 1, notify: true));
        LobbyControls.Click(parts, next, () => Set(Value + 1, notify: true));
        // Thumb and host share one handler that measures on the track, so a drag gives the same
        // value wherever it began.
        this.thumb?.Owner.Add<LobbyDrag>(drag => drag.Dragged = Drag);
        host.Owner.Add<LobbyDrag>(drag => drag.Dragged = Drag);
        if (!host.Owner.Has<Graphic>(out _))
            host.Owner.Add<Picture>(static clear => clear.Color = default);
        group = host.Owner.Get<GroupAlpha>() ?? host.Owner.Add<GroupAlpha>();
    }

    public event Action<int>? Changed;

    // Writing these moves nothing.
    public int Min { get; set; }
    public int Max { get; set; }
    public int Value { get; set; }

    public static LobbySlider? Build(UiRect? control, InterfaceRegistry registry, string file, Func<string, string?>? text, float scale, bool vertical) =>
        Build(control, registry, file, "Slider", "GDR_BTN_PREV", "GDR_BTN_NEXT", "GDR_BTN_THUMB", 0, scale, text, vertical);

    /// <param name="track">Desktop pixels that the thumb can go; 0 for what the size leaves.</param>
    public static LobbySlider? Build(
        UiRect? control, InterfaceRegistry registry, string file, string section, string prev, string next, string thumb, float track, float scale,
        Func<string, string?>? text, bool vertical)
    {
        if (control == null)
            return null;
        if (control.Owner.Has<PcScrollBar>(out var bar))
            bar.IsEnabled = false;
        if (control.Owner.Has<Graphic>(out var graphic))
            graphic.TakesTouches = false;
        // Has to come before the new host is made, which is itself a child of the control.
        LobbyControls.ClearChildren(control);
        var host = ZyrUi.Fill(ZyrUi.Rect(control, "Lobby slider"));
        var parts = PcLayoutBuilder.Build(host, registry, file, section, text, scale);
        return new(host, control.Size.X, control.Size.Y, parts, prev, next, thumb, track, scale, vertical);
    }

    public void SetRange(int min, int max, int value)
    {
        (Min, Max) = (min, Math.Max(min, max));
        Set(value, notify: false);
    }

    public void Set(int value, bool notify)
    {
        // Min and Max can be written singly and end up reversed, and Math.Clamp throws on reversed
        // bounds.
        value = Math.Clamp(value, Min, Math.Max(Min, Max));
        var changed = value != Value;
        Value = value;
        // Placed even when the value stays, since the range may have changed around it.
        PlaceThumb();
        if (changed && notify)
            Handlers.Run(Changed, value, "when a slider moved");
    }

    public void SetEnabled(bool enabled) =>
        (group.Alpha, group.TakesTouches, group.Interactable) = (enabled ? 1 : DisabledAlpha, enabled, enabled);

    void PlaceThumb()
    {
        if (thumb == null)
            return;
        var t = Min < Max ? (Value - Min) / (float)(Max - Min) : 0;
        // For 5 in 0 to 10 with a width of 100 at scale 2, this is 2 * (20 + 50) = 140.
        var offset = MathF.Round(scale * (End + t * width));
        var place = thumb.AnchoredPosition;
        thumb.AnchoredPosition = vertical ? place with { Y = -offset } : place with { X = offset };
    }

    void Drag(PointerEvent e)
    {
        if (Min >= Max || !track.Owner.Lives())
            return;
        var (area, point) = (track.Area, track.ToLocal(e.Position));
        var away = vertical ? area.Top - point.Y : point.X - area.Left;
        // Half the thumb is taken off so that its middle follows the pointer: 156 at scale 2 with
        // a thumb of 16 gives (78 - 20 - 8) / 100 = 0.5.
        var share = Math.Clamp((away / scale - End - thumbSize / 2) / width, 0, 1);
        Set(Min + (int)Math.Round((double)share * ((long)Max - Min)), notify: true);
    }

    float Along(Vector2 size) => vertical ? size.Y : size.X;
}
