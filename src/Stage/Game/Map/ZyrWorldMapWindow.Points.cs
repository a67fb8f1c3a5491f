/*
 * Runs the choice of a return point on the world's map. BeginPointPick stores the two callbacks
 * and prepares the window, RenderPoints draws the markers, and a release on one opens its list
 * through ReleaseOnPoint and ShowChoices. Choose then ends the pick, hands over the id and closes
 * the window. EndPointPick is where Picking goes back to false, and it reports a pick without a
 * choice to the closed callback.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The player chooses a point to return to: he taps one, then a name in the list beside it.
public sealed partial class ZyrWorldMapWindow
{
    /// <summary>
    /// Sets an icon's top left off from its point: a point at (100, 80) is drawn from (83.5, 63.5).
    /// </summary>
    const float PointShift = 16.5f;

    readonly List<Picture> pointPool = [];
    /// <summary>
    /// Ids of tapped points, drawn with the pressed picture until the next press on the map clears
    /// them.
    /// </summary>
    readonly HashSet<int> pointMarked = [];
    readonly ReturnPointBlink blink = new();
    Action<uint>? picked;
    Action? pickClosed;
    UiRect? choices;
    /// <summary>
    /// Time not yet spent on ticks of the blinking.
    /// </summary>
    float blinkClock;

    public bool Picking { get; private set; }
    public ReverseReturnMap Points { get; private set; }

    /// <param name="chosen">Gets the chosen point's id.</param>
    /// <param name="closed">The map was closed without a choice.</param>
    public void BeginPointPick(Action<uint>? chosen, Action? closed)
    {
        // A pick still running is ended first, so that its own closed callback is called before
        // the new one replaces it.
        EndPointPick(chosen: false);
        Open();
        (Picking, picked, pickClosed, blinkClock, following) = (true, chosen, closed, 0, Following.No);
        pointMarked.Clear();
        RefreshControls();
        ShowMap(WorldMapData.WorldMapId);
        if (Small)
            ToggleSize();
        foreach (var id in new[] { SizeButton, WorldButton, FloorSpinner, AutoButton })
            ShowControl(id, false);
        Centre();
        ClearMonsters();
        RefreshMonsters();
        monsterCheck?.SetWithoutNotify(false);
        ForgetGuide();
        HideChoices();
        RenderMarks();
    }

    void EndPointPick(bool chosen)
    {
        if (!Picking)
            return;
        // Kept aside because the fields are emptied before the call; the callback thus finds the
        // pick over and may begin another.
        var closed = pickClosed;
        (Picking, picked, pickClosed) = (false, null, null);
        foreach (var id in new[] { AutoButton, SizeButton })
            ShowControl(id, true);
        HideChoices();
        RefreshControls();
        // With Picking false this hides all markers.
        RenderPoints();
        if (!chosen)
            HudKit.Guard(closed);
    }

    void Blink()
    {
        if (!Picking)
            return;
        // After a long frame it doesn't catch up.
        blinkClock = Math.Min(blinkClock + Clock.UnscaledDelta, 2 * ReturnPointBlink.Seconds);
        // What is left carries over to the next frame. The cap allows two ticks at most: after a
        // frame of ten periods it ticks twice and leaves nothing.
        for (; blinkClock >= ReturnPointBlink.Seconds; blinkClock -= ReturnPointBlink.Seconds)
            blink.Tick();
    }

    void RenderPoints()
    {
        var used = 0;
        if (Picking && map != null && ZyrUiTextures.Get(ReverseReturnMap.IconDdj) is { } normal)
        {
            float fx = 0, fy = 0;
            // True until a marker is found under the pointer, so where markers overlap only the
            // first gets the focus picture.
            var free = touch.Pointed is { } at && PicturePoint(at, out fx, out fy);
            foreach (var point in Points.Markers)
            {
                WorldMapData.PixelOf(bounds, point.Region, point.X, point.Z, out var px, out var py);
                var hit = free && ReverseReturnMap.Hits(px, py, fx, fy);
                free &= !hit;
                // Focus goes before pressed. If the special picture is missing, state is null and
                // the blinking normal one is drawn.
                var state = hit ? ZyrUiTextures.Get(ReverseReturnMap.IconFocusDdj) : pointMarked.Contains(point.Id) ? ZyrUiTextures.Get(ReverseReturnMap.IconPressDdj) : null;
                var picture = PointSlot(used++);
                picture.Texture = state ?? normal;
                blink.Uv(out var u, out var v, out var width, out var height);
                // The normal picture holds several phases, of which blink names the part to show;
                // a width of 0 gives the left half. The focus and pressed pictures are shown
                // whole.
                picture.Part = state != null ? Area.One : width > 0 ? new(u, v, width, height) : new(0, 0, 0.5f, 1);
                Place(picture.Rect, px - PointShift, py - PointShift, WorldMapMonsters.IconSize, WorldMapMonsters.IconSize);
            }
        }
        for (var i = used; i < pointPool.Count; i++)
            pointPool[i].IsEnabled = false;
    }

    Picture PointSlot(int index)
    {
        if (index == pointPool.Count)
            pointPool.Add(ZyrUi.Rect(pointLayer, "Return point").Owner.Add<Picture>(static point => point.TakesTouches = false));
        pointPool[index].IsEnabled = true;
        return pointPool[index];
    }

    /// <summary>Opens the choices of the point under the pointer; false when there is none.</summary>
    bool ReleaseOnPoint(Vector2 screen)
    {
        // Takes the first marker hit, in the same order as RenderPoints, so the list belongs to
        // the marker drawn in focus.
        if (map != null && PicturePoint(screen, out var x, out var y))
            foreach (var point in Points.Markers)
            {
                WorldMapData.PixelOf(bounds, point.Region, point.X, point.Z, out var px, out var py);
                if (!ReverseReturnMap.Hits(px, py, x, y))
                    continue;
                pointMarked.Add(point.Id);
                ShowChoices(Points.Choices(point), px, py);
                return true;
            }
        HideChoices();
        return false;
    }

    void ShowChoices(List<OptionalTeleportRow> rows, float px, float py)
    {
        // Built anew each time, since its height and buttons depend on the rows.
        choices?.Owner.Destroy();
        choices = PcLayoutBuilder.Place(Root!, "Return choices", 0, 0, ReverseReturnMap.ChoiceWidth, ReverseReturnMap.ChoicesHeight(rows.Count), Scale);
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            var button = PcLayoutBuilder.PictureButton(choices, $"Choice {row.Id}", ReverseReturnMap.ChoiceDdj, 0, ReverseReturnMap.ChoiceY(i),
                ReverseReturnMap.ChoiceWidth, ReverseReturnMap.ChoiceHeight, Scale);
            PcLayoutBuilder.AddText((UiRect)button.Transform, Context.Say(row.NameKey, row.NameKey), 0, 0, ReverseReturnMap.ChoiceWidth, ReverseReturnMap.ChoiceHeight,
                Alignment.MiddleCenter, Vector4.One, Scale).RichText = false;
            // The row is declared inside the loop, so each button keeps its own id.
            button.Clicked += () => Choose((uint)row.Id);
        }
        ReverseReturnMap.ChoicesAt(px, py, out var x, out var y);
        // The list lies on the window, not on the picture, which is cut at the view's edges.
        choices.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(ViewX + ScrollX + x, -(ViewY + ScrollY + y)) * Scale);
    }

    void HideChoices() => choices?.Owner.ActiveSelf = false;

    void Choose(uint id)
    {
        // A click that comes after the pick has ended does nothing.
        if (!Picking)
            return;
        // Read first, as EndPointPick empties the field. Ending with chosen set keeps the closed
        // callback from being called as well.
        var chosen = picked;
        EndPointPick(chosen: true);
        HudKit.Guard(() => chosen?.Invoke(id));
        Close();
    }
}
