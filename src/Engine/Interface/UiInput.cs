using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Brings pointers to interface objects and knows the one that is selected for input.</summary>
public static class UiInput
{
    /// <summary>Seconds within which a second press makes a double click.</summary>
    public const double TapPause = 0.5;

    /// <summary>Whoever has clicked on one thing for so many seconds, without anything coming of it, means what he sees by now.</summary>
    const double LongestHold = 1;

    static readonly List<PointerEvent> pointers = [];
    static readonly List<UiHit> hits = [];
    static SceneObject? selected;
    static (Vector2 Point, long Changes) lastHover;

    static readonly object world = new(), another = new();

    /// <summary>
    /// The last press that counted, and what it was on: a window, null for the rest of the interface, the world, or what
    /// has become another thing since; and the control in there, if any.
    /// </summary>
    static (Vector2 Point, object? On, SceneObject? Control) lastPress;

    /// <summary>What the presses since then were on, which didn't count, and when the first of them came; never, where only a pause will do.</summary>
    static (object? On, double Since) ignored = (another, 0);

    /// <summary>When the interface had the last press, whether that counted or not.</summary>
    static double clickedAt = double.MinValue;

    /// <summary>The player's last click was so short ago that the next one belongs to it.</summary>
    public static bool IsClickingOn => Input.Now - clickedAt < TapPause;

    /// <summary>Screen pixels that a pressed pointer may move before it drags.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>The one object selected for input.</summary>
    public static SceneObject? Selected => selected is { Gone: false } ? selected : null;

    public static void Select(SceneObject? next)
    {
        if (next is { Gone: true } or { IsActive: false })
            next = null;
        if (selected == next)
            return;
        var last = selected;
        selected = next;
        if (last is { Gone: false })
            Send<ISelection>(last, null, static (handler, _) => handler.Deselected());
        if (next != null && selected == next)
            Send<ISelection>(next, null, static (handler, _) => handler.Selected());
    }

    /// <summary>All elements under a point that take touches, topmost first, added to the caller's list.</summary>
    public static void HitsAt(Vector2 point, List<UiHit> into)
    {
        var running = Canvas.Running;
        for (var i = running.Count - 1; i >= 0; i--)
            if (running[i].IsDrawnApart)
                running[i].Mesh.HitsAt(point, into);
    }

    public static UiHit? TopAt(Vector2 point)
    {
        hits.Clear();
        HitsAt(point, hits);
        return hits.Count > 0 ? hits[0] : null;
    }

    /// <summary>The nearest object, from one upwards, with a running component of a kind.</summary>
    public static SceneObject? HandlerAbove<T>(SceneObject? from) where T : class
    {
        for (var node = from; node != null; node = node.Parent)
        {
            var components = node.Components;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is T && components[i].Runs)
                    return node;
        }
        return null;
    }

    /// <summary>Hands an event to the running components of a kind on one object; false when it has none.</summary>
    public static bool Send<T>(SceneObject? target, PointerEvent? e, Action<T, PointerEvent> call) where T : class
    {
        if (target is not { Gone: false })
            return false;
        var heard = false;
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
        {
            // Those who leave are told even when they are already switched off.
            if (components[i] is not T handler || !components[i].Runs && typeof(T) != typeof(ISelection))
                continue;
            heard = true;
            try
            {
                call(handler, e!);
            }
            catch (Exception failure)
            {
                Log.Error($"{handler.GetType().Name} on \"{target.Name}\" failed in an interface event", failure);
            }
        }
        return heard;
    }

    /// <param name="counts">False for a press that taps nothing: it ends no typing and raises no window, but a drag may begin with it.</param>
    public static void Press(int id, Vector2 point, int button = 0, bool counts = true)
    {
        var pointer = Of(id, button);
        MoveTo(pointer, point);
        pointer.Delta = default;
        var isSamePlace = Vector2.Distance(point, pointer.PressPosition) < DragThreshold;
        pointer.PressPosition = point;
        (pointer.IsDown, pointer.CanTap, pointer.UsesDragThreshold, pointer.IsDragging) = (true, counts, true, false);
        var under = pointer.Under;
        if (!LeavesTyping(pointer) && HandlerAbove<ISelection>(under) is var next && next != Selected && !(next?.Get<Control>() is not { IsUsable: true } && TypingGoesOn(under)))
            Select(null);
        if (button != Input.LeftButton)
        {
            pointer.Tapped = button == Input.RightButton ? HandlerAbove<IRightTap>(under) : null;
            return;
        }
        pointer.Tapped = HandlerAbove<ITap>(under);
        pointer.Pressed = HandlerAbove<IPointerDown>(under);
        var pressed = pointer.Pressed ?? pointer.Tapped;
        var now = Input.Now;
        pointer.TapCount = isSamePlace && pressed != null && pressed == pointer.LastPressed && now - pointer.LastPress < TapPause ? pointer.TapCount + 1 : 1;
        (pointer.LastPressed, pointer.LastPress) = (pressed, now);
        pointer.DragReceiver = HandlerAbove<IDrag>(under);
        Send<IPointerDown>(pointer.Pressed, pointer, static (handler, e) => handler.PointerDown(e));
        pointer.Pressed ??= pointer.Tapped;
        Send<IDragReady>(pointer.DragReceiver, pointer, static (handler, e) => handler.DragReady(e));
    }

    public static void Move(int id, Vector2 point)
    {
        var moved = false;
        for (var i = 0; i < pointers.Count; i++)
            if (pointers[i].Id == id)
            {
                Move(pointers[i], point);
                moved = true;
            }
        if (!moved)
            Move(Of(id, 0), point);
    }

    /// <param name="taken">The release is not the user's (focus lost, or the system took the touch): nothing counts as tapped.</param>
    public static void Release(int id, Vector2 point, int button = 0, bool taken = false)
    {
        var pointer = Of(id, button);
        if (!pointer.IsDown)
            return;
        Move(pointer, point);
        (pointer.IsDown, pointer.IsTaken) = (false, taken);
        pointer.CanTap &= !taken;
        if (button == Input.RightButton && pointer.CanTap && pointer.Tapped.Lives() && HandlerAbove<IRightTap>(pointer.Under) == pointer.Tapped)
            Send<IRightTap>(pointer.Tapped, pointer, static (handler, e) => handler.RightTap(e));
        if (button != Input.LeftButton)
        {
            pointer.Tapped = null;
            return;
        }
        Send<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.PointerUp(e));
        if (pointer.CanTap && pointer.Tapped.Lives() && HandlerAbove<ITap>(pointer.Under) == pointer.Tapped)
            Send<ITap>(pointer.Tapped, pointer, static (handler, e) => handler.Tap(e));
        if (pointer.IsDragging)
            Send<IDragEnd>(pointer.DragReceiver, pointer, static (handler, e) => handler.DragEnd(e));
        (pointer.Pressed, pointer.Tapped, pointer.DragReceiver, pointer.IsDragging) = (null, null, null, false);
        if (id == Input.MousePointer)
            return;
        Hover(pointer, null);
        pointers.Remove(pointer);
    }

    /// <summary>
    /// Something in there means another thing now: a press that began on the one before taps nothing, nor does the second
    /// half of a double click.
    /// </summary>
    public static void DropTaps(SceneObject within)
    {
        // Only a pause tells that he has read what he clicks on now.
        if (lastPress.Control?.IsBelow(within) == true)
        {
            if (lastPress.On != another)
                (ignored, lastPress.On) = ((lastPress.On, double.PositiveInfinity), another);
        }
        else if (ignored.On == another && HandlerAbove<IFieldGroup>(within) == within)
            ignored = (within, double.PositiveInfinity); // A window that may just have come under the pointer.
        DropPresses(within);
    }

    /// <summary>
    /// What was pressed lay unseen over other controls and has closed: whoever clicks on means what he saw below. Of the world
    /// he means nothing, as after anything else that closed.
    /// </summary>
    public static void Uncovered()
    {
        if (MeantAt(lastPress.Point) is { } below)
            (lastPress.On, lastPress.Control) = (HandlerAbove<IFieldGroup>(below), HandlerAbove<ITap>(below));
    }

    /// <summary>Presses that began in there tap nothing. The next ones do.</summary>
    public static void DropPresses(SceneObject within)
    {
        foreach (var pointer in pointers)
            if (pointer.IsDown && pointer.Tapped?.IsBelow(within) == true)
                pointer.CanTap = false;
    }

    public static void Turn(Vector2 point, Vector2 wheel)
    {
        var pointer = Of(Input.MousePointer, 0);
        MoveTo(pointer, point);
        pointer.Wheel = wheel;
        Send<IWheel>(HandlerAbove<IWheel>(pointer.Under), pointer, static (handler, e) => handler.Wheel(e));
        pointer.Wheel = default;
    }

    /// <summary>Hands on what the player did, in its order.</summary>
    /// <returns>Whether the interface had it, so that it means nothing to the world.</returns>
    internal static bool Take(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.PointerDown:
                var under = MeantAt(happened.Point);
                var on = under == null ? world : HandlerAbove<IFieldGroup>(under);
                // Whoever clicks on means what his first click was on, whatever has opened, closed, moved or changed there since.
                var isMeant = !IsSecond(happened.Point) || on == lastPress.On && IsStillThere() || on == ignored.On && Input.Now - ignored.Since >= LongestHold;
                if (isMeant)
                    (lastPress, ignored) = ((happened.Point, on, HandlerAbove<ITap>(under)), (another, 0));
                else if (on != ignored.On)
                    ignored = (on, Input.Now);
                if (isMeant || under != null)
                    clickedAt = Input.Now;
                Press(happened.Pointer, happened.Point, happened.Button, isMeant);
                return under != null || !isMeant;
            case InputKind.PointerMove:
                Move(happened.Pointer, happened.Point);
                break;
            case InputKind.PointerUp:
                Release(happened.Pointer, happened.Point, happened.Button, happened.IsTaken);
                break;
            case InputKind.Wheel:
                var mouse = Of(Input.MousePointer, 0);
                Turn(mouse.Position, happened.Point);
                return mouse.Under != null;
            default:
                return TextInput.Take(happened);
        }
        return false;
    }

    /// <summary>Once a frame: finds anew what a resting mouse is over, where something moved below it.</summary>
    internal static void Step()
    {
        if (selected is { Gone: true })
            selected = null;
        else if (selected is { IsActive: false })
            Select(null);
        foreach (var pointer in pointers)
            if (pointer.Id == Input.MousePointer && pointer.Button == 0 && !pointer.IsDown && lastHover != (pointer.Position, CanvasMesh.Made))
            {
                (lastHover, pointer.Delta) = ((pointer.Position, CanvasMesh.Made), default);
                MoveTo(pointer, pointer.Position);
                break;
            }
    }

    /// <summary>Forgets all pointers and the selection, for a new scene.</summary>
    internal static void Forget()
    {
        pointers.Clear();
        selected = null;
        lastPress = default;
        ignored = (another, 0);
        clickedAt = double.MinValue;
    }

    /// <summary>What lies over a thing and lets taps through isn't what he means; buttons on that are.</summary>
    static SceneObject? MeantAt(Vector2 point)
    {
        var top = TopAt(point)?.Object;
        return hits.Find(static hit => HandlerAbove<ITap>(hit.Object)?.Get<ILetsTapsThrough>() == null).Object ?? top;
    }

    /// <summary>The control of the last press hasn't made room for another. Its neighbour, just beside the place, was there before.</summary>
    static bool IsStillThere() => lastPress.Control == null || HandlerAbove<ITap>(MeantAt(lastPress.Point)) == lastPress.Control;

    static bool IsSecond(Vector2 point) => IsClickingOn && Vector2.Distance(point, lastPress.Point) < DragThreshold;

    /// <summary>A press that taps nothing while the player types, or answers what has come over his field: he goes on.</summary>
    internal static bool LeavesTyping(PointerEvent e) =>
        Selected is { } owner && owner.Get<InputField>() is { } field && (!e.CanTap && field.ExpectsText || Interrupts(e.Under, owner));

    static bool Interrupts(SceneObject? under, SceneObject field) => !EngineHost.Options.Phone && HandlerAbove<IFieldGroup>(under) is { } window &&
        window.Get<IFieldGroup>()!.Interrupts && !field.IsBelow(window) && HandlerAbove<ISelection>(under)?.Get<InputField>() == null;

    // On a phone such a tap puts the keyboard away. A press may come in the frame that opened the field, before typing begins.
    static bool TypingGoesOn(SceneObject? under) => !EngineHost.Options.Phone &&
        Selected is { } field && field.Get<InputField>() is { ExpectsText: true } && HandlerAbove<IKeepsTyping>(under) is { } keeper && field.IsBelow(keeper);

    static PointerEvent Of(int id, int button)
    {
        foreach (var pointer in pointers)
            if (pointer.Id == id && pointer.Button == button)
                return pointer;
        var added = new PointerEvent { Id = id, Button = button };
        pointers.Add(added);
        return added;
    }

    static void Move(PointerEvent pointer, Vector2 point)
    {
        pointer.Delta = point - pointer.Position;
        if (pointer.Delta == default)
            return;
        MoveTo(pointer, point);
        if (!pointer.IsDown || !pointer.DragReceiver.Lives())
            return;
        if (!pointer.IsDragging)
        {
            if (pointer.UsesDragThreshold && Vector2.Distance(point, pointer.PressPosition) < DragThreshold)
                return;
            pointer.IsDragging = true;
            Send<IDragBegin>(pointer.DragReceiver, pointer, static (handler, e) => handler.DragBegin(e));
        }
        if (pointer.Pressed != pointer.DragReceiver)
        {
            // A list that scrolls takes the press away from the button it began on.
            Send<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.PointerUp(e));
            (pointer.Pressed, pointer.CanTap) = (null, false);
        }
        Send<IDrag>(pointer.DragReceiver, pointer, static (handler, e) => handler.Drag(e));
    }

    static void MoveTo(PointerEvent pointer, Vector2 point)
    {
        pointer.Position = point;
        Hover(pointer, TopAt(point)?.Object);
    }

    /// <summary>Tells the objects that the pointer left and those it came to.</summary>
    static void Hover(PointerEvent pointer, SceneObject? now)
    {
        var last = pointer.Under;
        if (last == now)
            return;
        pointer.Under = now;
        if (pointer.Button != 0)
            return;
        for (var node = last; node != null; node = node.Parent)
            if (now?.IsBelow(node) != true)
                Send<IPointerExit>(node, pointer, static (handler, e) => handler.PointerExit(e));
        for (var node = now; node != null; node = node.Parent)
            if (last?.IsBelow(node) != true)
                Send<IPointerEnter>(node, pointer, static (handler, e) => handler.PointerEnter(e));
    }
}
