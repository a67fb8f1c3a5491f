using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// What may be fused into which equipment. The alchemy window has a place for the equipment, one for the elixir or stone,
/// and one for the powder that helps it.
/// </summary>
public static partial class ReinforceRules
{
    public const int EquipmentSlot = 0, MaterialSlot = 1, PowderSlot = 2, SlotCount = 3;

    /// <summary>Why an item isn't taken; 0 is taken. 2 to 7 belong to the tabs that take items apart or make them.</summary>
    public const int VoidRondoFirst = 2, NotMaterial = 3, DestroyerRondoFirst = 4, NotEquipment = 5, TabletFirst = 6, NotElement = 7,
        EquipmentFirst = 8, NotIngredient = 9, KindMismatch = 10, NotPowder = 11, DegreeMismatch = 12, StoneMismatch = 13, SpiritRefuses = 14,
        EmptyCube = 15, ClassTooLow = 16, AlreadyAdvanced = 17;

    const string Honor = "MATTR_REPAIR";
    const int MaxKinds = 16;

    static readonly string?[] ArmorKinds = [null, "helm", "shoulderguard", "mail", "pants", "gauntlet", "boots"];
    static readonly string?[] AccessoryKinds = [null, "earring", "necklace", "ring"];

    /// <summary>Looks things up in the game's tables; what isn't there yet gives null.</summary>
    public sealed class Context
    {
        public Func<uint, ItemParams?>? Params { get; set; }

        /// <summary>The code name of a magic option.</summary>
        public Func<uint, string?>? OptionName { get; set; }

        /// <summary>The kinds of items that take a magic option.</summary>
        public Func<string, IReadOnlyList<string>?>? OptionGroups { get; set; }
    }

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

    /// <summary>The game's text for a refusal; null for none.</summary>
    public static string? MessageKey(int code) => code switch
    {
        VoidRondoFirst => "UIIT_MSG_ENCHANT_LOAD_RONDO1_FIRST_2",
        NotMaterial => "UIIT_MSG_ENCHANT_NOT_LOAD_MATERIAL",
        DestroyerRondoFirst => "UIIT_MSG_ENCHANT_LOAD_RONDO2_FIRST_2",
        NotEquipment => "UIIT_MSG_ENCHANT_NOT_LOAD_EQUIP",
        TabletFirst => "UIIT_MSG_ENCHANT_LOAD_TABLET_FIRST",
        NotElement => "UIIT_MSG_ENCHANT_LOAD_ELEMENT_FIRST",
        EquipmentFirst => "UIIT_MSG_ENCHANT_LOAD_EQUIP_FIRST",
        NotIngredient => "UIIT_MSG_REINFORCE_NOT_LOAD_INGREDIENT",
        KindMismatch => "UIIT_MSG_REINFORCERR_RECIPE_MISMATCH",
        NotPowder => "UIIT_MSG_ENCHANT_NOT_LOAD_INGREDIENT2",
        DegreeMismatch => "UIIT_MSG_ENCHANT_EQUIPCLASS_MISMATCH",
        StoneMismatch => "UIIT_STRGERR_CANNOT_BE_USED_TO_TARGET",
        SpiritRefuses => "UIIT_STT_NASRUN_EVENTNASRUN_NOT_UPGRADE",
        EmptyCube => "UIIT_MSG_REINFORCERR_RECIPE_NOT_LOADED",
        ClassTooLow => "UIIT_MSG_REINFORCERR_RECIPE_LEVEL_MISMATCH",
        AlreadyAdvanced => "UIIT_MSG_REINFORCERR_ALREADY_DONE",
        _ => null,
    };
}
