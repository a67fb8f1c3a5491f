using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Shows what a click will do: in a mode that some feature began (repairing, picking a target), else for what lies
/// under the pointer.
/// </summary>
public sealed class ZyrCursor : IDisposable
{
    /// <summary>No mode, or nothing under the pointer.</summary>
    public const int Off = -1;

    const float Still = 1e-10f; // squared pixels

    static int backEndedFrame = -1;

    readonly UiRect? layer;
    readonly float scale;
    readonly Dictionary<int, ZyrCursorPicture> pictures = [];
    ZyrCursorPicture? shown;
    Vector2 modeAt, hoverAt;

    public ZyrCursor(UiRect? layer, float scale)
    {
        (this.layer, this.scale) = (layer, scale);
        Current = this;
        OpenWindows.HoldsEscape = static () => BackTaken;
        PcWindowFront.ShownOrHidden += ClearHover;
    }

    /// <summary>The world's cursor.</summary>
    public static ZyrCursor? Current { get; private set; }

    /// <summary>Whether the Back key is the cursor's in this frame: one press never ends a mode and closes a window, too.</summary>
    public static bool BackTaken => Current is { ModeOn: true } || backEndedFrame == Clock.Frame;

    public int Mode { get; private set; } = Off;
    public bool ModeOn => Mode >= 0;
    public int Hover { get; private set; } = Off;

    public static bool IsMode(int id) => Current?.Mode == id;
    public static bool EndAnyMode() => Current?.EndMode() ?? false;

    public void SetMode(int id) => SetMode(id, Input.Mouse);

    public void SetMode(int id, Vector2 at)
    {
        if (id < 0)
        {
            EndMode();
            return;
        }
        (Mode, modeAt) = (id, at);
        Show();
    }

    public bool EndMode()
    {
        if (!ModeOn)
            return false;
        Mode = Off;
        Show();
        return true;
    }

    public void SocketTargetTaken() => EndMode();

    public void SetHover(int id, Vector2 at)
    {
        if (id == Hover && (id < 0 || Vector2.DistanceSquared(at, hoverAt) < Still))
            return;
        (Hover, hoverAt) = (id, at);
        Show();
    }

    public void ClearHover() => SetHover(ClientCursors.DefaultId, hoverAt);

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (ModeOn && Input.Pressed(Key.Escape))
        {
            backEndedFrame = Clock.Frame;
            EndMode();
            return;
        }
        if (ModeOn && Pointer() is { } at && Vector2.DistanceSquared(at, modeAt) >= Still)
        {
            modeAt = at;
            Show();
        }
        if (shown != null)
            shown.KeepOnTop();
    }

    public void Dispose()
    {
        PcWindowFront.ShownOrHidden -= ClearHover;
        (Mode, Hover) = (Off, Off);
        Show();
        ZyrHardwareCursor.ShowDefault();
        if (Current == this)
            Current = null;
    }

    /// <summary>Where the screen is touched or the mouse is held.</summary>
    static Vector2? Pointer() => Input.Touches is [var touch, ..] ? touch.Position : Input.ButtonHeld(Input.LeftButton) ? Input.Mouse : null;

    void Show()
    {
        var (id, at) = ModeOn ? (Mode, modeAt) : (Hover, hoverAt);
        if (ZyrHardwareCursor.On)
        {
            ZyrHardwareCursor.Show(id);
            return;
        }
        var wanted = ClientCursors.Drawn(id) ? PictureOf(id) : null;
        if (shown != wanted)
            shown?.Hide();
        shown = wanted;
        shown?.Place(at);
    }

    ZyrCursorPicture? PictureOf(int id)
    {
        if (layer == null)
            return null;
        if (!pictures.TryGetValue(id, out var picture))
            pictures[id] = picture = new(layer, id, () => ClientCursors.Decode(id), $"Cursor {id}", scale);
        return picture;
    }
}
