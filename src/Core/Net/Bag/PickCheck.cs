namespace ZyrMobile.Net;

/// <summary>Where the item lies that another one is used on; numbered like quick places.</summary>
public enum PickSlotKind : byte
{
    Bag = HotkeyProtocol.KindInventory, Equipment = HotkeyProtocol.KindEquipment, Avatar = HotkeyProtocol.KindAvatar,
}

public enum PickVerdict : byte { Nothing, Send, Refused, Message }

/// <summary>What a confirmed pick begins with: opening a cube, or the check of the target.</summary>
public enum PickSource : byte { Nothing, Cube, Check }

/// <summary>What may happen while the player picks a target.</summary>
public enum PickEvent : byte
{
    SlotRightClick, RightButtonAnywhere, Esc, StoreRepair, StoreHidden, TargetClicked, InterfaceMade,
    EmptySlotClicked, OtherWindowSlotClicked, WorldClicked, InventoryClosed, PageChanged, SourceMoved, SourceUsedUp, Teleport, Death, OtherWindowOpened,
}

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
