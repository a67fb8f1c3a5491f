using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Marks whoever is under the pointer and shows by the cursor what a tap would do. Without a mouse, the last touch is the
/// pointer.
/// </summary>
/// <param name="pick">Whom a point of the screen shows.</param>
/// <param name="rule">What the pointer does over him.</param>
public sealed class ZyrPointerHover(Func<Vector2, ZyrEntity?> pick, Func<ZyrEntity, HoverPick> rule)
{
    readonly HoverPointer pointer = new();
    ZyrEntity? at, hovered;
    int pressFrame = -1;

    /// <summary>Whoever is marked.</summary>
    public ZyrEntity? Hovered => hovered.Lives() ? hovered : null;

    /// <summary>Whoever is under the pointer, also what can't be marked.</summary>
    public ZyrEntity? At => at.Lives() ? at : null;

    /// <summary>The world was pressed.</summary>
    public void Pressed(Vector2 screen)
    {
        if (ZyrHardwareCursor.On)
            return;
        pressFrame = Clock.Frame;
        pointer.MoveTo(screen.X, screen.Y, Clock.UnscaledTime);
        LookWhenDue();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (ZyrHardwareCursor.On)
            pointer.Follow(Input.Mouse.X, Input.Mouse.Y, Clock.UnscaledTime);
        else if (pressFrame != Clock.Frame && TouchedWindow() is { } touch)
            pointer.MoveTo(touch.X, touch.Y, Clock.UnscaledTime);
        LookWhenDue();
    }

    /// <summary>Nobody is under the pointer any more.</summary>
    public void End()
    {
        Mark(null);
        at = null;
        ZyrDropItem.PointerOn(null);
    }

    // Where a window was touched in this frame; of several, the last.
    static Vector2? TouchedWindow()
    {
        Vector2? touched = null;
        foreach (ref readonly var done in Input.Events)
            if (done is { IsPress: true, IsUsed: true })
                touched = done.Point;
        return touched;
    }

    void LookWhenDue()
    {
        if (!pointer.Due(Clock.UnscaledTime))
            return;
        var screen = new Vector2(pointer.X, pointer.Y);
        var overWindow = UiInput.TopAt(screen) != null;
        var nothing = new HoverPick(HoverCursorRules.Keep, false);
        var found = nothing;
        at = null;
        try
        {
            at = overWindow ? null : pick(screen);
            found = at == null ? nothing : rule(at);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] what is under the pointer", failure);
        }
        Mark(at != null && found.Hovers && PointerHover.Hovers(at.Kind, at.Dead, structureBroken: false) ? at : null);
        ZyrDropItem.PointerOn(at);
        if (ZyrCursor.Current is { } cursor)
            cursor.SetHover(HoverCursorRules.AtPointer(!overWindow, at != null, found.Cursor, cursor.Hover), screen);
    }

    void Mark(ZyrEntity? entity)
    {
        if (entity == hovered)
            return;
        if (hovered.Lives())
            hovered.Hovered = false;
        hovered = entity;
        entity?.Hovered = true;
    }
}
