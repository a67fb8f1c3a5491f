/*
 * Turns a drag along a track into a fraction from 0 to 1 and calls wake if SleepRules accepts it
 * on release. Build makes track, label and knob and hands the component its callback. DragBegin
 * notes where the knob was gripped, Drag moves it, and Update lets it slide back while nobody
 * holds it. Place is where the fraction and the knob's position are set, which keeps the two in
 * step.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A knob that wakes the screen once it is drawn far enough: nobody does that by chance.</summary>
public sealed class SleepSlide : Component, IDragReady, IDragBegin, IDrag, IDragEnd
{
    /// <summary>
    /// With these numbers the knob's middle may go 160 - 5 - 21 = 134 units either way.
    /// </summary>
    const float TrackW = 320, TrackH = 52, Knob = 42, Inset = 5;

    /// <summary>Where the knob's middle may be, from the middle of its track.</summary>
    const float MaxX = TrackW / 2 - Inset - Knob / 2, MinX = -MaxX;

    /// <summary>Ways a second that a knob slides back which was let go too early.</summary>
    const float BackSpeed = 6;
    const int RingSide = 64, RingBorder = 31;
    const float RingInside = 29.5f;

    static readonly DrawnSprite ring = new("sleep_ring", RingSide, static (x, y) =>
    {
        // The smaller of two slopes gives a ring with soft edges: 29.5 pixels from the middle
        // gives 0, 30.5 gives 1 and 31.5 gives 0.5.
        var away = Vector2.Distance(new(x + 0.5f, y + 0.5f), new(RingSide / 2f));
        return DrawnSprite.White(Math.Min(RingSide / 2f - away, Math.Clamp(away - RingInside, 0, 1)));
    }, RingBorder);

    Action wake = null!;
    UiRect knob = null!;
    bool dragging;
    float fraction, grab;

    public static SleepSlide Build(UiRect parent, Action wake)
    {
        var track = ZyrUi.Rect(parent, "Slide");
        track.Hang(new(0.5f, 0), new(0, 70 - TrackH / 2), new(TrackW, TrackH));
        track.Owner.Add<SpritePicture>(static picture => (picture.Sprite, picture.Sliced, picture.Color) = (ring.Sprite, true, new(0.31f, 0.31f, 0.31f, 1)));
        var label = ZyrUi.Label(track, "Slide to wake up", 19, Alignment.MiddleCenter, new(0.37f, 0.37f, 0.37f, 1));
        label.Rect.Fill(new(TrackH, 0, 0, 0));
        var knob = SleepScreen.Centre(track, "Knob", MinX, 0, Knob, Knob);
        knob.Owner.Add<SpritePicture>(static picture => (picture.Sprite, picture.Color, picture.TakesTouches) = (ZyrUi.Circle, new(0.27f, 0.27f, 0.27f, 1), false));
        var arrow = ZyrUi.Label(knob, ">", 22, Alignment.MiddleCenter, new(0.78f, 0.78f, 0.78f, 1));
        arrow.Rect.Fill();
        arrow.Bold = true;
        return track.Owner.Add<SleepSlide>(slide => (slide.wake, slide.knob) = (wake, knob));
    }

    /// <summary>
    /// Without the threshold the knob follows from the first small movement.
    /// </summary>
    public void DragReady(PointerEvent e) => e.UsesDragThreshold = false;

    public void DragBegin(PointerEvent e)
    {
        dragging = true;
        // The distance between finger and knob is kept during the drag, so the knob doesn't jump
        // when gripped off its middle.
        grab = AlongOf(e) - knob.AnchoredPosition.X;
        // Whoever takes the track elsewhere brings the knob there.
        if (Math.Abs(grab) > Knob)
            grab = 0;
    }

    public void Drag(PointerEvent e)
    {
        // The reverse of the Lerp in Place: -134 gives 0, the middle 0.5 and 134 gives 1.
        if (dragging)
            Place((AlongOf(e) - grab - MinX) / (MaxX - MinX));
    }

    public void DragEnd(PointerEvent e)
    {
        if (!dragging)
            return;
        dragging = false;
        // The fraction stays as it is, and Update takes the knob back from there.
        if (!SleepRules.Wakes(fraction))
            return;
        ResetKnob();
        wake();
    }

    public void ResetKnob()
    {
        dragging = false;
        Place(0);
    }

    protected override void Update()
    {
        // The whole way back takes a sixth of a second, whatever the game's time scale is.
        if (!dragging && fraction > 0)
            Place(fraction - BackSpeed * Clock.UnscaledDelta);
    }

    float AlongOf(PointerEvent e) => ((UiRect)Transform).ToLocal(e.Position).X;

    void Place(float at)
    {
        fraction = Math.Clamp(at, 0, 1);
        knob.AnchoredPosition = new(float.Lerp(MinX, MaxX, fraction), 0);
    }
}
