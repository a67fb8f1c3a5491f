using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Items that are used on other items.</summary>
public static class ItemTargetRules
{
    public const string WrongObjectKey = "UIIT_MSG_COSPETERR_CANT_USE_WRONGOBJECT", CantUseKey = "UIIT_MSG_COSPETERR_CANT_USEITEM";
    public const ushort GenderWornCode = 6274;

    /// <summary>State of a scroll whose pet is dead.</summary>
    public const byte DeadPet = 4;

    public const string WornSpiritKey = "UIIT_MSG_NASRUN_WEAR_EXTENSION_ITEM_NOT_USE";
    const int GrowthPet = 3, AbilityPet = 4;

    public static bool TakesClick(PickSlotKind kind, ZyrItem? target) => target is { IsEmpty: false } && Enum.IsDefined(kind);

    public static PickSource AtConfirm(ZyrItem? source) =>
        source is not { IsEmpty: false, Ref: { } row } ? PickSource.Nothing : MagicCubeRules.IsCube(row.Type) ? PickSource.Cube : PickSource.Check;

    /// <summary>Whether the source may be used on the target. An extension of a devil's spirit remembers it for the answer.</summary>
    public static PickCheck Check(ZyrItem? source, PickSlotKind kind, int targetSlot, ZyrItem? target, Func<uint, RefObject?>? objects)
    {
        if (source?.Ref is not { Type: { IsEtc: true } type } row || target?.Ref == null)
            return PickCheck.Nothing;
        var isScroll = kind == PickSlotKind.Bag && IsCosScroll(target.Ref.Type);
        var pet = isScroll ? Pet(target, objects) : null;
        return (type.T3, type.T4) switch
        {
            (1, 6) when isScroll && (pet == null || IsPet(pet.Type, GrowthPet)) =>
                pet == null || target.CosState == DeadPet ? PickCheck.Send : PickCheck.Message(CantUseKey),
            (13, 8) => kind switch
            {
                PickSlotKind.Bag => PickCheck.Send,
                PickSlotKind.Equipment => PickCheck.Refused(GenderWornCode),
                _ => PickCheck.Nothing,
            },
            (13, 11) => kind == PickSlotKind.Avatar ? PickCheck.Nothing : PickCheck.Send,
            (13, 12) when pet != null && IsPet(pet.Type, AbilityPet) => PickCheck.Send,
            (13, 15) when pet == null || TakesTime(row, pet.Type) => PickCheck.Send,
            (13, 16) => DevilSpirit.PickTarget(source, target, (int)kind, targetSlot) switch
            {
                0 => PickCheck.Send,
                1 => PickCheck.Message(WornSpiritKey),
                _ => PickCheck.Message(WrongObjectKey),
            },
            (1, 6) or (13, 12 or 15) => PickCheck.Message(WrongObjectKey),
            _ => PickCheck.Nothing,
        };
    }

    public static Packet UseOn(byte sourceSlot, TypeId typeId, PickSlotKind kind, byte targetSlot)
    {
        if (sourceSlot < InventoryProtocol.FirstBagSlot)
            throw new ArgumentException("the used item is a bag item", nameof(sourceSlot));
        var exists = kind switch
        {
            PickSlotKind.Bag => targetSlot >= InventoryProtocol.FirstBagSlot,
            PickSlotKind.Avatar => targetSlot < InventoryProtocol.AvatarSlotCount,
            PickSlotKind.Equipment => targetSlot < InventoryProtocol.FirstBagSlot,
            _ => false,
        };
        if (!exists)
            throw new ArgumentException($"no such {kind} slot", nameof(targetSlot));
        var packet = InventoryProtocol.Use(sourceSlot, typeId);
        packet.WriteUInt8(targetSlot);
        return packet;
    }

    /// <summary>The pet that a scroll summons.</summary>
    public static RefObject? Pet(ZyrItem? scroll, Func<uint, RefObject?>? objects) => scroll is { CosRefObjId: > 0 and var id } ? objects?.Invoke(id) : null;

    public static int Param(RefObject? row, int k) => InventoryProtocol.ItemParam(row, k);
    public static bool IsCosScroll(TypeId type) => type is { IsCosItem: true, T3: 1 };
    public static bool IsPet(TypeId type, int t4) => type is { Bionic: true, T1: 1, T2: 2, T3: 3 } && type.T4 == t4;

    // Item parameter 6 says which pets get more time.
    static bool TakesTime(RefObject row, TypeId pet) =>
        IsPet(pet, GrowthPet) && (Param(row, 6) & 1) != 0 || IsPet(pet, AbilityPet) && (Param(row, 6) & 2) != 0;
}

/// <summary>Where the item lies that another one is used on; numbered like quick places.</summary>
public enum PickSlotKind : byte
{
    Bag = HotkeyProtocol.KindInventory, Equipment = HotkeyProtocol.KindEquipment, Avatar = HotkeyProtocol.KindAvatar,
}

public enum PickVerdict : byte { Nothing, Send, Refused, Message }

/// <summary>What a confirmed pick begins with: opening a cube, or the check of the target.</summary>
public enum PickSource : byte { Nothing, Cube, Check }

/// <summary>Whether an item may be used on another one, and what the player is told if not.</summary>
/// <param name="Code">Of a refusal.</param>
/// <param name="Key">Of a message's text.</param>
public readonly record struct PickCheck(PickVerdict Verdict, ushort Code, string? Key)
{
    public static readonly PickCheck Nothing = default, Send = new(PickVerdict.Send, 0, null);

    public static PickCheck Refused(ushort code) => new(PickVerdict.Refused, code, null);
    public static PickCheck Message(string key) => new(PickVerdict.Message, 0, key);

    public override string ToString() => $"{Verdict}{(Code != 0 ? $" 0x{Code:X4}" : "")}{(Key != null ? " " + Key : "")}";
}
