/*
 * Carries a change to an item that the player already has from the server's packet into the
 * inventory. ReadItemUpdate turns the packet into an ItemUpdate, whose flags tell which parts were
 * sent, and ApplyItemUpdate writes just those parts to the item in the named slot. The inventory's
 * listeners are told only after the item has all its new values.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The server changes an item that the player has, whatever the reason.
public static partial class AlchemyProtocol
{
    public const ushort ItemUpdateOpcode = 0x3040;

    const int MaxOptions = 64, MsPerSecond = 1000;
    const byte ScrollRuns = 3, ScrollExpired = 4;

    /// <summary>
    /// The parts carry no marks of their own, so they have to be read in just this order, each only
    /// with its flag; one read out of place shifts all that follow. Flags of 0x0A, for instance,
    /// bring one byte of plus and then two of stack.
    /// </summary>
    public static ItemUpdate ReadItemUpdate(Packet p)
    {
        ArgumentNullException.ThrowIfNull(p);
        var update = new ItemUpdate { Slot = p.ReadUInt8(), Flags = p.ReadUInt8() };
        if (update.Has(ItemUpdate.FlagRefId))
            update.RefItemId = p.ReadUInt32();
        if (update.Has(ItemUpdate.FlagPlus))
            update.Plus = p.ReadUInt8();
        if (update.Has(ItemUpdate.FlagVariance))
            update.Variance = p.ReadUInt64();
        if (update.Has(ItemUpdate.FlagStack))
            update.Stack = p.ReadUInt16();
        if (update.Has(ItemUpdate.FlagDurability))
            update.Durability = p.ReadUInt32();
        if (update.Has(ItemUpdate.FlagMagParams))
        {
            int count = p.ReadUInt8();
            if (count > MaxOptions)
                throw new FormatException($"0x{p.Opcode:X4} with {count} magic options");
            for (; count > 0; count--)
                update.MagParams.Add(new(p.ReadUInt32(), p.ReadUInt32()));
        }
        if (update.Has(ItemUpdate.FlagState))
            update.State = p.ReadUInt8();
        if (update.Has(ItemUpdate.FlagTime))
            update.Seconds = p.ReadUInt32();
        return update;
    }

    /// <returns>False when there is no such item.</returns>
    public static bool ApplyItemUpdate(Inventory? inventory, ItemUpdate? update, GameData? data)
    {
        if (update == null || inventory?.Get(update.Slot) is not { } item)
            return false;
        if (update.Has(ItemUpdate.FlagRefId) && data?.Items?.Get(update.RefItemId) is { } row)
            (item.Ref, item.RefItemId) = (row, row.Id);
        // The update's plus counts advanced elixirs and the stored one doesn't, so the item's
        // present surplus is taken off: for an item shown as 7 with a stored 5, an update to 8
        // stores 6. The floor of 0 keeps the byte from wrapping round.
        if (update.Has(ItemUpdate.FlagPlus))
            item.Plus = (byte)Math.Max(0, update.Plus - Math.Max(0, item.DisplayPlus - item.Plus));
        if (update.Has(ItemUpdate.FlagVariance))
            item.Variance = update.Variance;
        if (update.Has(ItemUpdate.FlagDurability))
            item.Durability = update.Durability;
        if (update.Has(ItemUpdate.FlagMagParams))
        {
            item.MagParams.Clear();
            item.MagParams.AddRange(update.MagParams);
        }
        // One of the three flags is enough, as Has looks for any shared bit.
        if (update.Has(ItemUpdate.FlagPlus | ItemUpdate.FlagVariance | ItemUpdate.FlagMagParams))
            item.StoreBlock = false;
        if (update.Has(ItemUpdate.FlagStack))
        {
            if (update.Stack == 0)
                inventory.Slots.Remove(update.Slot);
            else
                item.Stack = update.Stack;
        }

        bool revived = false, stopped = false;
        // State and time are passed over for slots before the bag.
        if (update.Slot >= InventoryProtocol.FirstBagSlot)
        {
            if (update.Has(ItemUpdate.FlagState) && !DevilSpirit.IsSpirit(item))
            {
                // This needs the old state, so it comes before the new one is written.
                revived = item.CosState == ScrollExpired && update.State == ScrollRuns;
                item.CosState = update.State;
            }
            if (update.Has(ItemUpdate.FlagTime))
            {
                // The seconds are taken as signed, so 0xFFFFFFFF gives -1000 ms. They are widened
                // before multiplying, since 3,000,000 seconds in milliseconds no longer fit an
                // int.
                var time = (long)(int)update.Seconds * MsPerSecond;
                // Time that was still running and has grown counts as a revival, too.
                revived |= item.UseTimeLeftMs > 0 && item.UseTimeLeftMs < time;
                stopped = DevilSpirit.SetTime(item, time);
                item.UseTimeBase = double.NaN;
            }
        }
        inventory.NotifyChanged();
        if (update.Has(ItemUpdate.FlagRefId))
            inventory.RaiseEffect(update.Slot, ItemSlotEffect.Transgender);
        if (revived)
            inventory.RaiseEffect(update.Slot, ItemSlotEffect.Revive);
        if (stopped)
            inventory.RaiseSpiritTimedOut(item);
        return true;
    }
}

/// <summary>The server changes parts of an item that the player has; each part counts only with its flag.</summary>
public sealed class ItemUpdate
{
    public const byte FlagRefId = 0x01, FlagPlus = 0x02, FlagVariance = 0x04, FlagStack = 0x08, FlagDurability = 0x10, FlagMagParams = 0x20, FlagState = 0x40, FlagTime = 0x80;

    public byte Slot { get; init; }
    public byte Flags { get; init; }
    public uint RefItemId { get; set; }

    /// <summary>As names show it, with advanced elixirs.</summary>
    public byte Plus { get; set; }
    public ulong Variance { get; set; }
    public ushort Stack { get; set; }
    public uint Durability { get; set; }
    public List<MagParam> MagParams { get; } = [];

    /// <summary>Of a pet's scroll.</summary>
    public byte State { get; set; }

    /// <summary>How long it can still be used.</summary>
    public uint Seconds { get; set; }

    public bool Has(byte flag) => (Flags & flag) != 0;
}
