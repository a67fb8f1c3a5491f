namespace ZyrMobile.Stage.Game;

/// <summary>Takes the pointer for the view of a map. Points are those of the screen.</summary>
sealed class MapTouch : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IDrag, IRightTap
{
    PointerEvent? over;

    public Action<Vector2>? Pressed { get; set; }
    public Action<Vector2>? Dragged { get; set; }
    public Action<Vector2>? Released { get; set; }
    public Action<Vector2>? RightTapped { get; set; }
    public bool Down { get; private set; }
    public Vector2 LastScreen { get; private set; }

    /// <summary>Where the mouse rests on the map, or a finger holds it.</summary>
    public Vector2? Pointed => Down ? LastScreen : over?.Position;

    public void PointerEnter(PointerEvent e) => over = e.Id == Input.MousePointer ? e : null;
    public void PointerExit(PointerEvent e) => over = null;

    public void PointerDown(PointerEvent e)
    {
        (LastScreen, Down) = (e.Position, true);
        Pressed?.Invoke(e.Position);
    }

    public void Drag(PointerEvent e)
    {
        if (!Down)
            return;
        LastScreen = e.Position;
        Dragged?.Invoke(e.Delta);
    }

    public void PointerUp(PointerEvent e)
    {
        if (!Down)
            return;
        (LastScreen, Down) = (e.Position, false);
        // What the system took away taps nothing, nor does the second half of a double click on what lay above the map.
        if (e.CanTap)
            Released?.Invoke(e.Position);
    }

    public void RightTap(PointerEvent e) => RightTapped?.Invoke(e.Position);

    protected override void Disabled() => (Down, over) = (false, null);
}
