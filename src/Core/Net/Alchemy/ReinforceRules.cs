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

    /// <summary>Whether an item may go into a place of the window.</summary>
    /// <returns>0 when it may, or else why not.</returns>
    public static int Validate(int slot, ZyrItem? item, IReadOnlyList<ZyrItem?>? slots, Context? context)
    {
        if (item?.Ref is not { } row || slots is not { Count: >= SlotCount })
            return 0;
        var parameters = context?.Params?.Invoke(item.RefItemId);
        return slot switch
        {
            EquipmentSlot when slots[EquipmentSlot] == null => Equipment(row.Type, parameters),
            MaterialSlot => slots[EquipmentSlot] is { Ref: { } target } equipment ? Material(item, row, parameters, equipment, target, context) : EquipmentFirst,
            PowderSlot => slots[EquipmentSlot]?.Ref is not { } target || slots[MaterialSlot]?.Ref?.Type is not { } material || !(IsElixir(material) || IsMagicCube(material)) ? NotIngredient
                : IsLuckyPowder(row.Type) && parameters?.Param(1) == Degree(target) ? 0 : NotPowder,
            _ => 0,
        };
    }

    /// <summary>Elixirs name the third type levels that they fit in the bytes of a parameter.</summary>
    public static bool NamesType(int parameter, int t3)
    {
        for (var shift = 0; shift < 32; shift += 8)
            if ((parameter >> shift & 0xFF) == t3)
                return true;
        return false;
    }

    public static List<string> SplitKinds(string? text) =>
        [.. (text ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Take(MaxKinds)];

    /// <summary>Whether the equipment counts honour, which has stones of its own.</summary>
    public static bool IsHonor(ZyrItem? equipment, Context? context)
    {
        if (equipment != null && context?.OptionName is { } name)
            foreach (var option in equipment.MagParams)
                if (name((ushort)option.Type) == Honor)
                    return true;
        return false;
    }

    public static bool Suits(TypeId equipment, IReadOnlyList<string> names) =>
        IsWeapon(equipment) ? names.Contains("weapon")
        : IsShield(equipment) ? names.Contains("shield")
        : IsArmor(equipment) ? names.Contains("armor") || NamesPart(ArmorKinds, equipment, names)
        : IsAccessory(equipment) && (names.Contains("accessory") || NamesPart(AccessoryKinds, equipment, names));

    static bool NamesPart(string?[] parts, TypeId equipment, IReadOnlyList<string> names) =>
        equipment.T4 < parts.Length && parts[equipment.T4] is { } part && names.Contains(part);

    static int Equipment(TypeId type, ItemParams? parameters) =>
        !type.IsEquipment || type.T3 is 7 or 13 || ItemSlotRules.IsFortressHammer(type) ? EquipmentFirst
        : IsDevilSpirit(type) && parameters?.Param(2) is null or 0 ? SpiritRefuses
        : 0;

    static int Material(ZyrItem item, RefObject row, ItemParams? parameters, ZyrItem equipment, RefObject target, Context? context)
    {
        var type = row.Type;
        var degree = Degree(target);
        if (IsMagicCube(type) && item.Amount is 0 or MagicCubeRules.Asking)
            return EmptyCube;
        if (IsAdvancedElixir(type) && ((row.Item?.ItemClass ?? 0) & 0xFF) < degree)
            return ClassTooLow;
        if (OpensPowderSlot(type))
        {
            var kind = target.Type.T3;
            if (parameters == null || kind == 0 || !NamesType(parameters.Param(1), kind) && !NamesType(parameters.Param(5), kind))
                return KindMismatch;
            return !IsAdvancedElixir(type) ? 0
                : equipment.AdvancedElixirPlus != 0 ? AlreadyAdvanced
                : (row.Item?.Sealed == true) != (target.Item?.Sealed == true) ? KindMismatch
                : 0;
        }
        if (!IsAttributeStone(type) && !IsMagicStone(type))
            return NotIngredient;
        if (parameters?.Param(1) != degree)
            return DegreeMismatch;
        IReadOnlyList<string> names;
        string special;
        if (IsAttributeStone(type))
            (names, special) = (SplitKinds(parameters.Desc(4)), "weapon");
        else
        {
            var option = parameters.Desc(1) ?? "";
            (names, special) = (option == Honor ? ["honor"] : context?.OptionGroups?.Invoke(option) ?? [], "honor");
            if (IsDevilSpirit(target.Type) && names.Contains(ItemSlotRules.BadgeLockGroup))
                return 0;
        }
        return Suits(target.Type, names) || IsHonor(equipment, context) && names.Contains(special) ? 0 : StoneMismatch;
    }
}
