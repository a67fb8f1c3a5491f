using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a press or a drag on a member of the party does.
public sealed partial class ZyrPartyPanel
{
    void AddSlot(PartyPanelMember slot)
    {
        slots.Add(slot);
        slot.Input.CanDrag = () => unlocked && slot.Member != null;
        slot.Input.Pressed = () =>
        {
            if (slot.Member is not { } member)
                return;
            tapped(member);
            ZyrAudio.PlayUi(PressSound);
        };
        slot.Input.Dragging = point => Drag(slot, point);
        slot.Input.Dropped = point => Drop(slot, point);
    }
}

/// <summary>Touches on a member's place: a press chooses him, a drag moves him while the board's lock is open.</summary>
public sealed class QuickPartySlotInput : Component, IPointerDown, IDragBegin, IDrag, IDragEnd
{
    bool isDragging;

    public Action? Pressed { get; set; }
    public Func<bool>? CanDrag { get; set; }
    public Action<Vector2>? Dragging { get; set; }
    public Action<Vector2>? Dropped { get; set; }

    public void PointerDown(PointerEvent e) => HudKit.Guard(Pressed);

    public void DragBegin(PointerEvent e)
    {
        isDragging = CanDrag?.Invoke() == true;
        Drag(e);
    }

    public void Drag(PointerEvent e)
    {
        if (isDragging)
            Dragging?.Invoke(e.Position);
    }

    public void DragEnd(PointerEvent e)
    {
        if (!isDragging)
            return;
        isDragging = false;
        Handlers.Run(Dropped, e.Position, "to put a party member elsewhere");
    }
}
