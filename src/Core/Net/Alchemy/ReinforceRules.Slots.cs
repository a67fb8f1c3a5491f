using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What an item is to the alchemy window, and into which of its places a tap puts it.
public static partial class ReinforceRules
{
    public static bool IsElixir(TypeId type) => type is { IsEtc: true, T3: 10, T4: 1 };
    public static bool IsLuckyPowder(TypeId type) => type is { IsEtc: true, T3: 10, T4: 2 };
    public static bool IsAdvancedElixir(TypeId type) => type is { IsEtc: true, T3: 10, T4: 4 };
    public static bool IsMagicCube(TypeId type) => MagicCubeRules.IsCube(type);
    public static bool IsAttributeStone(TypeId type) => type is { IsEtc: true, T3: 11, T4: 2 };
    public static bool IsMagicStone(TypeId type) => type is { IsEtc: true, T3: 11, T4: 1 or 7 };
    public static bool IsWeapon(TypeId type) => type is { IsEquipment: true, T3: 6 };
    public static bool IsShield(TypeId type) => type is { IsEquipment: true, T3: 4, T4: 1 or 2 };
    public static bool IsArmor(TypeId type) => ItemSlotRules.IsArmourKind(type);
    public static bool IsAccessory(TypeId type) => type.IsAccessory;
    public static bool IsDevilSpirit(TypeId type) => ItemSlotRules.IsDevilSpirit(type);

    /// <summary>Three classes make a degree.</summary>
    public static int Degree(RefObject? row) => row?.Item is { } item ? ((item.ItemClass & 0xFF) - 1) / 3 + 1 : 1;

    /// <summary>The request that fuses a material; false when nothing does.</summary>
    public static bool RequestOf(TypeId material, out ushort opcode, out byte kind)
    {
        (opcode, kind) = IsElixir(material) || IsMagicCube(material) ? (AlchemyProtocol.ElixirRequest, AlchemyProtocol.KindElixir)
            : IsAdvancedElixir(material) ? (AlchemyProtocol.ElixirRequest, AlchemyProtocol.KindAdvancedElixir)
            : IsAttributeStone(material) ? (AlchemyProtocol.StoneRequest, AlchemyProtocol.KindAttributeStone)
            : IsMagicStone(material) ? (AlchemyProtocol.StoneRequest, AlchemyProtocol.KindMagicStone)
            : default;
        return opcode != 0;
    }

    public static bool OpensPowderSlot(TypeId material) => IsElixir(material) || IsMagicCube(material) || IsAdvancedElixir(material);

    public static bool CanFuse(IReadOnlyList<ZyrItem?>? slots) => slots is { Count: >= SlotCount } && slots[EquipmentSlot] != null && slots[MaterialSlot] != null;

    /// <summary>Where an item of the bag goes when it is tapped; −1 for nowhere.</summary>
    public static int Route(TypeId type, IReadOnlyList<ZyrItem?>? slots)
    {
        if (slots is not { Count: >= SlotCount })
            return -1;
        if (type is { IsEquipment: true, T3: not (7 or 13) })
            return EquipmentSlot;
        if (slots[EquipmentSlot] != null && RequestOf(type, out _, out _))
            return MaterialSlot;
        if (slots[EquipmentSlot] != null && slots[MaterialSlot] != null && IsLuckyPowder(type))
            return PowderSlot;
        for (var slot = 0; slot < SlotCount; slot++)
            if (slots[slot] == null)
                return slot;
        return -1;
    }
}
