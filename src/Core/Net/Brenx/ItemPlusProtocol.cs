using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Tells the new plus of a thing in the bag.</summary>
public static class ItemPlusProtocol
{
    public const ushort Opcode = 0x5016;

    const byte Done = 0;

    /// <param name="total">With what advanced elixirs add.</param>
    public static bool TryRead(Packet packet, out byte slot, out byte plus, out byte total)
    {
        (slot, plus, total) = (0, 0, 0);
        if (packet.RemainingRead() < 4 || packet.ReadUInt8() != Done)
            return false;
        (slot, plus, total) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    /// <returns>False when nothing lies there.</returns>
    public static bool Apply(Inventory inventory, byte slot, byte plus, byte total)
    {
        if (inventory.Get(slot) is not { IsEmpty: false } item)
            return false;
        if (total >= plus)
        {
            item.Plus = plus;
            SetAdvancedElixir(item, (byte)(total - plus));
        }
        else
            // The total went down, the elixirs stay.
            item.Plus = (byte)Math.Max(0, total - Math.Max(0, item.DisplayPlus - item.Plus));
        item.StoreBlock = false;
        inventory.NotifyChanged();
        return true;
    }

    /// <summary>Only one of an item's elixirs keeps a value.</summary>
    static void SetAdvancedElixir(ZyrItem item, byte value)
    {
        var last = item.Bindings.FindLast(static binding => binding.Type == ItemBinding.AdvancedElixir);
        var had = item.Bindings.RemoveAll(static binding => binding.Type == ItemBinding.AdvancedElixir) > 0;
        if (had || value != 0)
            item.Bindings.Add(last with { Type = ItemBinding.AdvancedElixir, Value = value });
    }
}
