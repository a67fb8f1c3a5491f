using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Commands to the player's pets and vehicles.</summary>
public static partial class CosProtocol
{
    public const ushort TerminateRequest = 0x70C6, RideRequest = 0x70CB, UnsummonRequest = 0x7116, RenameRequest = 0x7117,
        SettingsRequest = 0x7420, MercenaryLeaveRequest = 0x725A;

    /// <summary>What a pet is told; 3 and 4 belong to <see cref="KeyWalkProtocol"/>.</summary>
    public const byte MoveCommand = 1, AttackCommand = 2, PickupCommand = 8, FollowCommand = 9;

    /// <summary>Kinds of settings: whether a pet attacks or defends, and what it picks up.</summary>
    public const byte ModeSetting = 1, PickupSetting = 2;

    // Third and fourth level of the food for fighting pets.
    const int Medicine = 1, Food = 9;

    /// <summary>Whether an item is used on a pet: food, medicine and what brings one back.</summary>
    public static bool ItemNeedsCos(TypeId type) => type.IsEtc && (type.T3, type.T4) is (Medicine, 4 or 5 or 7 or Food) or (2, 7);

    public static bool IsFood(TypeId type) => type is { IsEtc: true, T3: Medicine, T4: Food };

    /// <summary>Whether putting on the cape of free fights sends the fighting pet away.</summary>
    /// <param name="itemGender">2 fits everybody.</param>
    /// <param name="gender">The player's; negative when unknown.</param>
    public static bool CapeUnsummonsPet(TypeId item, int itemGender, int gender, bool growthPetOut, bool mercenaryOut, bool capeSlotEmpty)
    {
        const int everybody = 2;

        return item is { Bionic: false, T1: 3, T2: 1, T3: 7, T4: 5 } && growthPetOut && !mercenaryOut && capeSlotEmpty
            && (itemGender == gender || itemGender == everybody || gender < 0);
    }

    public static Packet Follow(uint cosUid) => Command(cosUid, FollowCommand);

    public static Packet Attack(uint cosUid, uint targetUid) => Command(cosUid, AttackCommand, targetUid);

    public static Packet Pickup(uint cosUid, uint itemUid) => Command(cosUid, PickupCommand, itemUid);

    /// <summary>Has the ridden vehicle walk where the player would.</summary>
    public static Packet RideMove(uint cosUid, Packet move)
    {
        ArgumentNullException.ThrowIfNull(move);
        if (move.Opcode != MovementProtocol.MoveRequest)
            throw new ArgumentException($"not a 0x{MovementProtocol.MoveRequest:X4}", nameof(move));
        var packet = Command(cosUid, MoveCommand);
        packet.WriteUInt8Array(move.GetBytes());
        return packet;
    }

    /// <summary>Sends a horse or transport away for good.</summary>
    public static Packet Terminate(uint cosUid) => To(TerminateRequest, cosUid);

    public static Packet MercenaryLeave() => new(MercenaryLeaveRequest);

    public static Packet Ride(uint cosUid, bool mount)
    {
        var packet = new Packet(RideRequest);
        packet.WriteUInt8(mount ? (byte)1 : (byte)0);
        packet.WriteUInt32(cosUid);
        return packet;
    }

    /// <summary>Sends a pet back into its scroll.</summary>
    public static Packet Unsummon(uint cosUid) => To(UnsummonRequest, cosUid);

    public static Packet Rename(uint cosUid, string name)
    {
        if (!IsValidName(name))
            throw new ArgumentException("that pet name is not allowed (0x440E)", nameof(name));
        var packet = To(RenameRequest, cosUid);
        packet.WriteAscii(name);
        return packet;
    }

    public static Packet Settings(uint cosUid, byte type, uint value)
    {
        var packet = To(SettingsRequest, cosUid);
        packet.WriteUInt8(type);
        packet.WriteUInt32(value);
        return packet;
    }

    /// <param name="count">0 for all.</param>
    public static Packet MoveInCos(uint cosUid, byte from, byte to, ushort count)
    {
        var packet = ItemMove(InventoryProtocol.OpMoveInCos, cosUid, from, to);
        packet.WriteUInt16(count);
        return packet;
    }

    public static Packet CosToBag(uint cosUid, byte petSlot, byte bagSlot) => ItemMove(InventoryProtocol.OpPetGives, cosUid, petSlot, bagSlot);

    public static Packet BagToCos(uint cosUid, byte bagSlot, byte petSlot) => ItemMove(InventoryProtocol.OpPetTakes, cosUid, bagSlot, petSlot);

    public static Packet UseItemOn(byte bagSlot, TypeId type, uint cosUid)
    {
        var packet = InventoryProtocol.Use(bagSlot, type);
        packet.WriteUInt32(cosUid);
        return packet;
    }

    static Packet To(ushort opcode, uint cosUid)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(cosUid);
        return packet;
    }

    static Packet Command(uint cosUid, byte command, uint? about = null)
    {
        var packet = To(ActionProtocol.PetCommand, cosUid);
        packet.WriteUInt8(command);
        if (about is { } uid)
            packet.WriteUInt32(uid);
        return packet;
    }

    static Packet ItemMove(byte operation, uint cosUid, byte from, byte to)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(operation);
        packet.WriteUInt32(cosUid);
        packet.WriteUInt8Array([from, to]);
        return packet;
    }
}
