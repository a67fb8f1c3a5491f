using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player wears and carries. Only answers of the server change it; it outlives teleports.</summary>
public sealed partial class Inventory
{
    /// <summary>How long an unanswered request about items holds back the next one.</summary>
    public const double RequestLockSeconds = 3;

    double lockedUntil = double.MinValue;

    public Inventory(MyCharacter me) => Reset(me);

    /// <summary>Anything changed; once for each answer.</summary>
    public event Action? Changed;

    /// <summary>Something worn changed.</summary>
    public event Action? EquipmentChanged;
    public event Action? Reloaded;

    /// <summary>A bag place received an item.</summary>
    public event Action<byte, ZyrItem>? SlotWritten;
    public event Action<byte, ItemSlotEffect>? Effect;
    public event Action<ZyrItem>? SpiritTimedOut;

    /// <summary>Worn items up to 12, then the bag. Whoever writes into it calls <see cref="NotifyChanged"/>.</summary>
    public Dictionary<byte, ZyrItem> Slots { get; } = [];
    public Dictionary<byte, ZyrItem> Avatars { get; } = [];

    /// <summary>Places for worn items and the bag's together.</summary>
    public byte Size { get; set; }
    public ulong Gold { get; set; }

    /// <summary>Rises with each change.</summary>
    public int Changes { get; private set; }

    public int BagSize => Math.Max(0, Size - InventoryProtocol.FirstBagSlot);

    /// <summary>The first place past the bag.</summary>
    public int BagEnd => Math.Max(Size, InventoryProtocol.FirstBagSlot);

    public IEnumerable<byte> BagSlots
    {
        get
        {
            for (int slot = InventoryProtocol.FirstBagSlot; slot < BagEnd; slot++)
                yield return (byte)slot;
        }
    }

    public byte? FirstFreeBagSlot
    {
        get
        {
            for (int slot = InventoryProtocol.FirstBagSlot; slot < BagEnd; slot++)
                if (!Slots.ContainsKey((byte)slot))
                    return (byte)slot;
            return null;
        }
    }

    public int FreeBagSlotCount
    {
        get
        {
            var free = 0;
            for (int slot = InventoryProtocol.FirstBagSlot; slot < BagEnd; slot++)
                if (!Slots.ContainsKey((byte)slot))
                    free++;
            return free;
        }
    }

    public IEnumerable<uint> EquippedItemIds => Slots.Where(static each => each.Key < InventoryProtocol.FirstBagSlot).Select(static each => each.Value.RefItemId);
    public IEnumerable<uint> WornAvatarIds => Avatars.Values.Select(static item => item.RefItemId);

    public ZyrItem? Get(int slot) => slot is >= 0 and <= byte.MaxValue ? Slots.GetValueOrDefault((byte)slot) : null;
    public ZyrItem? Avatar(int slot) => slot is >= 0 and <= byte.MaxValue ? Avatars.GetValueOrDefault((byte)slot) : null;
    public bool IsBagSlot(int slot) => slot >= InventoryProtocol.FirstBagSlot && slot < BagEnd;
    public bool IsFreeBagSlot(int slot) => IsBagSlot(slot) && Get(slot) == null;

    /// <summary>Fills it with what the server sent at entry or after a teleport.</summary>
    public void Reset(MyCharacter me)
    {
        Slots.Clear();
        foreach (var (slot, item) in me.Inventory)
            if (!item.IsEmpty)
                Slots[slot] = item;
        Avatars.Clear();
        foreach (var (slot, item) in me.Avatars)
            if (!item.IsEmpty && slot < InventoryProtocol.AvatarSlotCount)
                Avatars[slot] = item;
        (Size, Gold) = (me.InventorySize, me.Gold);
        Reloaded?.Invoke();
        NotifyChanged();
        if (SlotWritten != null)
            foreach (var slot in BagSlots)
                RaiseSlotWritten(slot);
    }

    /// <summary>The first place in the bag that holds such an item; −1 for none.</summary>
    public int FindInBag(uint refItemId)
    {
        for (int slot = InventoryProtocol.FirstBagSlot; refItemId != 0 && slot < BagEnd; slot++)
            if (Get(slot)?.RefItemId == refItemId)
                return slot;
        return -1;
    }

    /// <summary>The scroll of a summoned pet.</summary>
    public ZyrItem? FindCosScroll(uint cosUid)
    {
        for (int slot = InventoryProtocol.FirstBagSlot; cosUid != 0 && slot < BagEnd; slot++)
            if (Get(slot) is { } item && item.CosUid == cosUid)
                return item;
        return null;
    }

    /// <param name="now">Seconds of the real clock.</param>
    public bool IsLocked(double now) => now < lockedUntil;
    public void Lock(double now) => lockedUntil = now + RequestLockSeconds;
    public void Unlock() => lockedUntil = double.MinValue;

    /// <summary>The last request about items may still arrive, though it no longer holds back the next one.</summary>
    /// <param name="now">Seconds of the real clock.</param>
    public bool AwaitsAnswer(double now) => now < lockedUntil - RequestLockSeconds + ZyrConnection.AnswerSeconds;

    public void NotifyChanged()
    {
        Changes++;
        Changed?.Invoke();
    }

    public void RaiseSlotWritten(byte slot)
    {
        if (slot >= InventoryProtocol.FirstBagSlot && Get(slot) is { IsEmpty: false } item)
            SlotWritten?.Invoke(slot, item);
    }

    public void RaiseEffect(byte slot, ItemSlotEffect effect) => Effect?.Invoke(slot, effect);

    public void RaiseSpiritTimedOut(ZyrItem? item)
    {
        if (item != null)
            SpiritTimedOut?.Invoke(item);
    }

    void RaiseEquipmentChanged() => EquipmentChanged?.Invoke();
}

/// <summary>Flashes over a slot whose item was changed.</summary>
public enum ItemSlotEffect { Repair, Transgender, Revive }
