using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The bag or the storage got more places.</summary>
public static class ExpansionProtocol
{
    public const ushort SizeChanged = 0x3092;
    public const byte KindInventory = 1, KindStorage = 2;
    public const int MaxBag = 99;

    public readonly record struct Change(byte Kind, byte Size);

    public static Change Read(Packet p)
    {
        ArgumentNullException.ThrowIfNull(p);
        return p.RemainingRead() >= 2 ? new(p.ReadUInt8(), p.ReadUInt8()) : throw new EndOfStreamException($"0x3092: {p.RemainingRead()} bytes");
    }

    /// <summary>A bag never shrinks. The caller tells of the change.</summary>
    /// <param name="size">With the places for worn items.</param>
    public static bool ApplyInventory(Inventory inventory, byte size)
    {
        var bag = size - InventoryProtocol.FirstBagSlot;
        if (bag > MaxBag || bag <= inventory.BagSize)
            return false;
        inventory.Size = size;
        return true;
    }

    public static bool ApplyStorage(Storage storage, byte size)
    {
        if (size == 0 || size == storage.Capacity)
            return false;
        storage.Capacity = size;
        return true;
    }
}
