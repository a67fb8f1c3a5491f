using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What quick places hold, and how they are saved.</summary>
public static class HotkeyProtocol
{
    public const ushort SaveRequest = 0x7158;

    /// <summary>Places of the bars; those of the weapon sets follow.</summary>
    public const int MaxSlots = 51;
    public const byte ListVersion = 7;
    public const int BarKeys = 11;

    /// <summary>
    /// Kinds of entries. An item of the bag is known by its place from the first of the bag on, a worn one by its place,
    /// anything else by its id.
    /// </summary>
    public const byte KindEmpty = 0, KindInventory = 70, KindEquipment = 71, KindSkill = 73, KindAction = 74, KindAvatar = 78;

    /// <summary>The top 8 bits of an action; its id is in the others.</summary>
    public const byte GroupControl = 100, GroupCreated = 101, GroupSummoned = 102, GroupEmotion = 103;

    // The server takes these, too; no window makes any.
    const byte KindOther = 25, KindAnother = 37;

    const byte SetPlace = 1;
    const uint LastWorn = 12, LastAvatar = 4, IdBits = 0xFFFFFF;
    const int GroupBits = 24;

    public static uint ActionData(byte group, uint actionId) => (uint)group << GroupBits | actionId & IdBits;
    public static uint ActionIdOf(uint data) => data & IdBits;
    public static byte ActionGroupOf(uint data) => (byte)(data >> GroupBits);
    public static bool IsActionData(uint data) => ActionIdOf(data) != 0 && ActionGroupOf(data) is >= GroupControl and <= GroupEmotion;

    public static bool CanSave(int slot, byte kind) => slot is >= 0 and < MaxSlots &&
        kind is KindEmpty or KindOther or KindAnother or KindInventory or KindEquipment or KindSkill or KindAction or KindAvatar;

    /// <summary>The data as the server takes it: 0 for a place that doesn't exist.</summary>
    public static uint SaveData(byte kind, uint data, int bagSize) => kind switch
    {
        KindEmpty => 0,
        KindInventory when data >= Math.Max(0, bagSize) => 0,
        KindEquipment when data > LastWorn => 0,
        KindAvatar when data > LastAvatar => 0,
        _ => data,
    };

    /// <summary>Null for what a bar can't hold.</summary>
    public static Packet? Save(int slot, byte kind, uint data, int bagSize)
    {
        if (!CanSave(slot, kind))
            return null;
        var packet = new Packet(SaveRequest);
        packet.WriteUInt8Array([SetPlace, (byte)slot, kind]);
        packet.WriteUInt32(SaveData(kind, data, bagSize));
        return packet;
    }

    /// <summary>Keeps the character's list of quick places in step.</summary>
    public static bool Apply(MyCharacter? me, int slot, byte kind, uint data)
    {
        if (me == null || slot is < 0 or >= MaxSlots)
            return false;
        me.Hotkeys.RemoveAll(each => each.Slot == slot);
        if (kind != KindEmpty)
            me.Hotkeys.Add(new((byte)slot, kind, data));
        return true;
    }

    /// <summary>The server's number of a bar's place, or −1.</summary>
    public static int DropSlot(int key, int page) => key is >= 0 and < BarKeys ? SkillBar.SlotOfIndex(key, page) : -1;
}
