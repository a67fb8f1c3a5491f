using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What answers of the server do to the bag.
public sealed partial class Inventory
{
    /// <summary>Does what the server did; refused and unknown operations change nothing.</summary>
    public void Apply(ItemAction action)
    {
    }

    /// <returns>Whether a devil's spirit was renewed.</returns>
    public bool Apply(ItemUse use) => false;

    /// <summary>The server tells how long a devil's spirit still works.</summary>
    public bool ApplySpiritTime(byte slot, long ms)
    {
        var spirit = Avatar(slot) is { } worn && DevilSpirit.IsSpirit(worn) ? worn : slot >= InventoryProtocol.FirstBagSlot ? Get(slot) : null;
        if (spirit == null || !DevilSpirit.IsSpirit(spirit))
            return false;
        var stopped = DevilSpirit.SetTime(spirit, ms);
        spirit.UseTimeBase = double.NaN;
        NotifyChanged();
        if (stopped)
            RaiseSpiritTimedOut(spirit);
        return true;
    }

    /// <summary>The server counts the worn arrows or bolts.</summary>
    public void ApplyAmmo(ushort count)
    {
        if (Get(InventoryProtocol.AmmoSlot) is not { } ammo)
            return;
        if (count > 0)
            ammo.Stack = count;
        else
            Slots.Remove(InventoryProtocol.AmmoSlot);
        NotifyChanged();
        if (count == 0)
            RaiseEquipmentChanged();
    }

    /// <returns>Whether something worn changed.</returns>
    public bool Move(byte from, byte to, ushort count) => false;

    /// <param name="op">Within the bag, or an avatar on or off.</param>
    /// <returns>Whether something worn changed.</returns>
    public bool MoveBy(byte op, byte from, byte to, ushort count) => false;
}
