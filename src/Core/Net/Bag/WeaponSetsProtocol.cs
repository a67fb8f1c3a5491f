using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Saves the weapon sets' places.</summary>
public static class WeaponSetsProtocol
{
    /// <summary>An item by its reference id (upper 24 bits) and its place in the bag.</summary>
    public const byte KindItem = 240;
    public const uint MaxRefItemId = 0xFFFFFF;
    public const int RefItemShift = 8;

    const byte SubVersion = 0, SubSlot = 1;

    /// <summary>Null for what such a place can't hold.</summary>
    public static Packet? Save(int slot, byte kind, uint data)
    {
        if (!CanSave(slot, kind, data))
            return null;
        var packet = new Packet(HotkeyProtocol.SaveRequest);
        packet.WriteUInt8(SubSlot);
        packet.WriteUInt8((byte)slot);
        packet.WriteUInt8(kind);
        packet.WriteUInt32(data);
        return packet;
    }

    /// <summary>Replaces an old layout of the places, which empties them.</summary>
    public static Packet VersionReset()
    {
        var packet = new Packet(HotkeyProtocol.SaveRequest);
        packet.WriteUInt8(SubVersion);
        packet.WriteUInt8(HotkeyProtocol.ListVersion);
        return packet;
    }

    /// <summary>Keeps the character's list of quick places in step.</summary>
    public static bool Apply(MyCharacter? me, int slot, byte kind, uint data)
    {
        if (me == null || !WeaponSetLayout.IsMobile(slot))
            return false;
        me.Hotkeys.RemoveAll(each => each.Slot == slot);
        if (kind != HotkeyProtocol.KindEmpty)
            me.Hotkeys.Add(new((byte)slot, kind, data));
        return true;
    }

    public static bool CanSave(int slot, byte kind, uint data) => WeaponSetLayout.RoleOf(slot) switch
    {
        WeaponSetLayout.Role.None => false,
        _ when kind == HotkeyProtocol.KindEmpty => data == 0,
        WeaponSetLayout.Role.Skill => data != 0 && kind == HotkeyProtocol.KindSkill || kind == HotkeyProtocol.KindAction && IsAction(data),
        _ => kind == KindItem && data > byte.MaxValue,
    };

    static bool IsAction(uint data) => (data & 0xFFFFFF) != 0 && data >> 24 is >= HotkeyProtocol.GroupControl and <= HotkeyProtocol.GroupEmotion;
}
