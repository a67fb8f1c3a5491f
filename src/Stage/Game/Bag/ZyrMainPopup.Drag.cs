using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Things are carried from place to place, to other windows, to the bars and out into the world. Over a tab the bag turns its
// page; let go there, the icon stays at the pointer for one more tap.
public sealed partial class ZyrMainPopup
{
    const ushort CantSellWorn = 6207;

    // Roots of the bars. What is let go there is not meant for the ground.
    static readonly string[] bars = ["SkillBar", "Combat", "WeaponSets"];

    Carry? carried;

    /// <summary>The layer on which an icon waits for a tap.</summary>
    IconDrag? heldBy;

    /// <summary>The bag place below a point; −1 for none.</summary>
    public int BagSlotAt(Vector2 screen) =>
        ShowsBag && IconDrag.IsOver(Root, screen) && Array.Find(places, slot => !slot.Blocked && slot.Rect.Contains(screen)) is { } found ? found.Slot : -1;

    public bool OverBag(Vector2 screen) => ShowsBag && IconDrag.IsOver(Root, screen) && bag.Root.Contains(screen);

    static Picture? IconOf(PcSlot slot) => slot.Rect.Owner.Find("Icon")?.Get<Picture>();

    void MakeDraggable(PcSlot slot)
    {
        if (IconOf(slot) is not { } icon || IconDragHandle.On(slot.Rect) is not { } handle)
            return;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) =>
        {
            var canPick = IconDragHandle.PickOf(icon, out dimmed, out texture, out uv) && ShowsBag && !slot.Blocked && ItemOf(slot) != null;
            // By the time it is let go, a bag place may show another page's item, which isn't away.
            if (KindOf(slot) == PickSlotKind.Bag)
                dimmed = null;
            return canPick;
        };
        handle.Began = () =>
        {
            ClearSelection();
            SetCarried(new(KindOf(slot), slot.Slot, ItemOf(slot)));
        };
        handle.Carried = () => carried is { } carry ? BarEntry(carry) : null;
        handle.Moved = screen =>
        {
            if (BagCarryRules.PageOnHover(TabAt(screen), bagPage) is >= 0 and var page)
                TurnTo(page);
        };
        handle.DroppedOn = (layer, e) => LetGo(layer, e.Position, e.Under);
        handle.Ended = () =>
        {
            if (heldBy == null)
                SetCarried(null);
        };
    }

    void SetCarried(Carry? carry)
    {
        carried = carry;
        Refresh();
    }

    /// <summary>The carried item, if it is still where it was taken from.</summary>
    ZyrItem? ItemCarried() => carried is { } carry && ItemAt(carry.Kind, carry.Slot) is { } item && item.IsStill(carry.Item) ? item : null;

    /// <summary>What a bar keeps of an item: bag places count from the first; of worn things only the weapons go there.</summary>
    static (byte Kind, uint Data)? BarEntry(Carry carry) => carry switch
    {
        { Kind: PickSlotKind.Bag } => (HotkeyProtocol.KindInventory, (uint)(carry.Slot - FirstBag)),
        { Kind: PickSlotKind.Equipment, Slot: 6 or 7 } => (HotkeyProtocol.KindEquipment, carry.Slot),
        _ => null,
    };

    /// <summary>The page whose tab lies below a point; −1 for none.</summary>
    int TabAt(Vector2 screen) => ShowsBag && IconDrag.IsOver(Root, screen)
        ? BagCarryRules.PageOfTab(Array.FindIndex(tabs, tab => tab.Button.Owner.IsActive && ((UiRect)tab.Button.Transform).Contains(screen)), BagPages)
        : -1;

    void LetGo(IconDrag layer, Vector2 screen, SceneObject? under)
    {
        if (!ShowsBag || carried is not { } carry || ItemCarried() is not { } item)
            return;
        var tab = TabAt(screen);
        if (tab < 0)
        {
            DropAt(carry, item, layer, screen, under);
            return;
        }
        TurnTo(tab);
        if (layer.Hold(this, null, (screen, under) => HeldTap(layer, screen, under)))
            heldBy = layer;
    }

    /// <returns>Whether the icon waits on.</returns>
    bool HeldTap(IconDrag layer, Vector2 screen, SceneObject? under)
    {
        var tab = TabAt(screen);
        if (tab >= 0 && ItemCarried() != null)
        {
            TurnTo(tab);
            return true;
        }
        heldBy = null;
        LetGo(layer, screen, under);
        SetCarried(null);
        return false;
    }

    void EndHold()
    {
        if (heldBy == null)
            return;
        heldBy.EndHold(this);
        heldBy = null;
        SetCarried(null);
    }

    void DropAt(Carry carry, ZyrItem item, IconDrag layer, Vector2 screen, SceneObject? under)
    {
        var isFromBag = carry.Kind == PickSlotKind.Bag;
        if (IconDrag.IsOver(Root, screen))
            DropHere(carry, item, screen);
        else if (isFromBag && (Asks(ExchangeDrop) || DropOnPartner(carry.Slot, item, screen)) ||
            carry.Kind == PickSlotKind.Equipment && DropWornOnPartner(carry.Slot, item, screen))
        {
            // Another window has it now.
        }
        else if (isFromBag && Asks(StoreDrop) || BarEntry(carry) is var (kind, data) && layer.DropOnBar(screen, kind, data))
        {
            // The same; the store may lie over the bar.
        }
        else if (!isFromBag && OverStore != null && Handlers.Ask(OverStore, screen, false, "to tell where the store lies"))
            ItemMessage?.Invoke(CantSellWorn);
        else if (isFromBag && BagToCos is { } toPet && Handlers.Ask(CosSlotAt, screen, -1, "to tell where the pet's bag lies") is >= 0 and var petPlace)
            toPet(carry.Slot, (byte)petPlace);
        else if (under == null || !Root.Contains(screen) && !IsOnBar(under))
            AskDrop(carry, item);

        bool Asks(Func<ZyrItem, byte, Vector2, bool>? hook) =>
            Handlers.Ask(() => hook?.Invoke(item, carry.Slot, screen) == true, false, "to take an item");
    }

    void DropHere(Carry carry, ZyrItem item, Vector2 screen)
    {
        if (BagSlotAt(screen) is >= FirstBag and var place)
            DropOnBag(carry, item, (byte)place);
        else if (Is(EquipLocked))
            return;
        else if (carry.Kind != PickSlotKind.Bag)
        {
            if (bag.Root.Contains(screen))
                TakeOff(carry.Kind, carry.Slot);
        }
        else if (equipment.Root.Contains(screen))
            PutOn(carry.Slot, item, wornPlaces[InventoryProtocol.SecondRing]?.Rect.Contains(screen) == true);
    }

    static bool IsOnBar(SceneObject under)
    {
        for (var node = under; node != null; node = node.Parent)
            if (Array.IndexOf(bars, node.Name) >= 0)
                return true;
        return false;
    }

    void DropOnBag(Carry carry, ZyrItem item, byte to)
    {
        if (carry.Kind == PickSlotKind.Avatar)
            context.Send(InventoryProtocol.TakeOffAvatar(carry.Slot, to));
        else if (carry.Kind == PickSlotKind.Bag)
            SendIf(InventoryProtocol.BagDrag(carry.Slot, to, item, inventory.Get(to), inventory.BagEnd));
        else if (!Is(EquipLocked))
            context.Send(InventoryProtocol.Move(carry.Slot, to, 0));
    }

    /// <param name="onSecondRing">Of two worn rings, the second one gives way.</param>
    void PutOn(byte from, ZyrItem item, bool onSecondRing = false)
    {
        if (item.Ref is not { Type: var type })
            return;
        if (InventoryProtocol.EquipSlotFor(type, slot => inventory.Get(slot) != null && !(onSecondRing && slot == InventoryProtocol.SecondRing)) is >= 0 and var place)
        {
            PuttingOn?.Invoke(item);
            context.Send(InventoryProtocol.Move(from, (byte)place, 0));
        }
        else if (InventoryProtocol.AvatarSlotFor(type) is >= 0 and var avatarPlace)
        {
            if (AvatarDropLines.Refusal(type, kind => inventory.Avatar(kind - 1) != null) is { } refusal)
            {
                Tell(context.Say(refusal, refusal), AvatarDropLines.LineType);
                return;
            }
            context.Send(InventoryProtocol.PutOnAvatar(from, (byte)avatarPlace));
            ShowAvatars(true);
        }
    }

    void TakeOff(PickSlotKind kind, byte slot)
    {
        if (inventory.FirstFreeBagSlot is not { } free)
        {
            notice(context.Say(ServerMessages.BagFullKey, ServerMessages.BagFull));
            return;
        }
        context.Send(kind == PickSlotKind.Avatar ? InventoryProtocol.TakeOffAvatar(slot, free) : InventoryProtocol.Move(slot, free, 0));
        ClearSelection();
    }

    /// <summary>An item on its way.</summary>
    readonly record struct Carry(PickSlotKind Kind, byte Slot, ZyrItem? Item);
}
