/*
 * Turns the server's packets about pets into CosInfo, CosUpdate and small result records, and some
 * refusal codes into text for the player. Fields carry no tags, so the order of the reads is the
 * format, and a read moved or left out shifts all that follow. ReadInfo looks up the pet's row
 * first, since its type decides which optional fields come. ReadUpdate only reports a change;
 * putting it into a CosInfo is left to the caller. The readers share nothing but the packet's read
 * position.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of the player's pets. Readers throw when a packet is cut short or makes no sense.
public static partial class CosProtocol
{
    public const ushort Information = 0x30C8, Update = 0x30C9, TooFar = 0x30E7, CommandResponse = 0xB0C5, TerminateResponse = 0xB0C6,
        RideResponse = 0xB0CB, UnsummonResponse = 0xB116, RenameResponse = 0xB117, SettingsResponse = 0xB420;

    /// <summary>
    /// Any other first byte counts as a refusal.
    /// </summary>
    const byte Succeeded = 1;
    const int LongestNameBytes = 64;

    /// <summary>
    /// Horse is also the answer for T4 values not listed and for types that aren't COS at all, so
    /// it doesn't prove a type to be a COS; IsCos does.
    /// </summary>
    public static CosKind KindOf(TypeId type) => IsCos(type) ? type.T4 switch
    {
        2 => CosKind.Transport,
        3 => CosKind.AttackPet,
        4 => CosKind.PickPet,
        5 => CosKind.Mercenary,
        _ => CosKind.Horse,
    } : CosKind.Horse;

    public static bool IsCos(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3 };

    /// <summary>
    /// The T4 values that KindOf turns into AttackPet and PickPet. ReadInfo reads four more bytes
    /// for them, so both methods must agree.
    /// </summary>
    public static bool HasSettingsWord(TypeId type) => IsCos(type) && type.T4 is 3 or 4;

    /// <summary>Reads a pet that has come.</summary>
    public static CosInfo ReadInfo(Packet packet, GameData data)
    {
        var (uid, id) = (packet.ReadUInt32(), packet.ReadUInt32());
        // Without the row the kind is unknown, and with it the layout of the rest, so reading
        // can't go on.
        var row = data.Characters?.Get(id) ?? throw new FormatException($"COS RefObjID {id} is not in the game files");
        // Initializers run in written order: Hp is read before Mp, and swapping them here would
        // swap the values.
        var pet = new CosInfo { UniqueId = uid, RefObjId = id, Ref = row, Kind = KindOf(row.Type), Hp = packet.ReadUInt32(), Mp = packet.ReadUInt32() };
        if (pet.Kind == CosKind.AttackPet)
        {
            (pet.Exp, pet.Level, pet.Hgp) = (packet.ReadInt64(), packet.ReadUInt8(), packet.ReadUInt16());
            pet.ExpToNext = data.Levels.ExpToNext(pet.Level);
        }
        if (HasSettingsWord(row.Type))
            (pet.Settings, pet.HasSettings) = (packet.ReadUInt32(), true);
        if (pet.IsPet)
            pet.Name = ReadName(packet);
        // This byte comes for every kind; an item list follows only when it isn't 0.
        pet.InventorySize = packet.ReadUInt8();
        if (pet.InventorySize > 0)
            ReadItems(packet, data, pet.InventorySize, pet.Items);
        // Transports, fighting and gathering pets have this word, even when their bag size is 0.
        if (pet.Kind is not (CosKind.Horse or CosKind.Mercenary))
            pet.Tail = packet.ReadUInt32();
        if (pet.IsPet)
            (pet.SummonSlot, pet.HasSummonSlot) = (packet.ReadUInt8(), true);
        Compute(pet, data);
        return pet;
    }

    /// <summary>Reads what has become of a pet.</summary>
    public static CosUpdate ReadUpdate(Packet packet, GameData data)
    {
        // The cast takes any byte; numbers without a name end in the default branch below.
        var update = new CosUpdate { UniqueId = packet.ReadUInt32(), Type = (CosChange)packet.ReadUInt8(), Understood = true };
        switch (update.Type)
        {
            case CosChange.Gone:
                break;
            case CosChange.Inventory:
                update.InventorySize = packet.ReadUInt8();
                ReadItems(packet, data, update.InventorySize, update.Items);
                break;
            case CosChange.Exp:
                (update.ExpChange, update.SourceUid) = (packet.ReadInt64(), packet.ReadUInt32());
                break;
            case CosChange.Hgp:
                update.Hgp = packet.ReadUInt16();
                break;
            case CosChange.Name:
                update.Name = ReadName(packet);
                break;
            case CosChange.Value:
                update.Value = packet.ReadUInt32();
                break;
            case CosChange.Reference:
                update.RefObjId = packet.ReadUInt32();
                break;
            default:
                // No exception here: the caller still gets the pet's id and the raw kind, while
                // the rest of the packet stays unread.
                update.Understood = false;
                break;
        }
        return update;
    }

    /// <summary>Reads the answer to a request to send a pet away or to name it.</summary>
    /// <returns>The reason of a refusal, 0 when the server gives none.</returns>
    public static (bool Success, ushort ErrorCode) ReadResult(Packet packet) =>
        packet.ReadUInt8() == Succeeded ? (true, (ushort)0) : (false, ReadError(packet));

    public static CosCommandResult ReadCommandResult(Packet packet)
    {
        // The command follows in refusals too, so it is read before success is looked at.
        var (success, command) = (packet.ReadUInt8() == Succeeded, packet.ReadUInt8());
        var error = success ? (ushort)0 : packet.ReadUInt16();
        // A refusal without a reason ends here, with both ids 0 and whatever follows unread.
        if (!success && error == 0)
            return new(false, 0, command, 0, 0);
        // Both ids may be missing and are then 0. With four bytes left after a pickup, the pet
        // takes them and the item stays 0.
        var pet = packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0;
        var item = command == PickupCommand && packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0;
        return new(success, error, command, pet, item);
    }

    /// <summary>
    /// Arguments are evaluated from left to right, which gives the wire order: rider, mounted, pet.
    /// </summary>
    public static CosRideResult ReadRideResult(Packet packet) => packet.ReadUInt8() == Succeeded
        ? new(true, 0, packet.ReadUInt32(), packet.ReadUInt8() == 1, packet.ReadUInt32())
        : new(false, ReadError(packet), 0, false, 0);

    public static CosSettingsResult ReadSettingsResult(Packet packet) => packet.ReadUInt8() == Succeeded
        ? new(true, 0, packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt32())
        : new(false, ReadError(packet), 0, 0, 0);

    /// <summary>Why the player can't mount or dismount; null for codes without a text.</summary>
    public static string? RideRefusal(ushort code, Func<string, string?>? text)
    {
        var key = code switch
        {
            4 => "UIIT_MSG_CMSERR_TOO_FAR",
            6 => "UIIT_MSG_CMSERR_CANT_GETOFF_FROM_RUNNING_HORSE",
            7 => "UIIT_MSG_CMSERR_ITS_NOT_MY_COS_OBJ",
            8 => "UIIT_MSG_CMSERR_CANT_RIDE_ON_IT",
            10 => "UIIT_MSG_CMSERR_HUNTER_CANT_RIDE_CART",
            11 => "UIIT_MSG_COS_CAN_NOT_RIDE_BATTLE",
            12 => "UIIT_MSG_COSERR_CANT_RIDE",
            _ => null,
        };
        // Null as well when there is no lookup or the finished text is empty, so callers never get
        // an empty string.
        return key != null && ServerMessages.Finish(text?.Invoke(key)) is { Length: > 0 } told ? told : null;
    }

    /// <summary>Reads from what the player is too far away.</summary>
    public static bool TryReadTooFar(Packet packet, out byte kind)
    {
        // An empty packet leaves 0 here, for which TooFarText has no text.
        kind = 0;
        if (packet.RemainingRead() == 0)
            return false;
        kind = packet.ReadUInt8();
        return true;
    }

    /// <summary>What the player reads then; null for nothing.</summary>
    public static string? TooFarText(byte kind, Func<string, string?>? text)
    {
        const int monsterDistance = 30;

        var (key, distance) = kind switch
        {
            1 => ("UIIT_MSG_COSERR_TOO_FAR_FROM_TRADECART", ServerMessages.TradeCartDistance),
            2 => ("UIIT_MSG_QUEST_ERR_TOO_FAR_FROM_MONSTER", monsterDistance),
            _ => (null, 0),
        };
        return key != null && GameTextFormat.Fill(text?.Invoke(key), [distance]) is { Length: > 0 } filled ? filled : null;
    }

    /// <summary>
    /// A refusal may end without its code; 0 then stands for no reason instead of a failed read.
    /// </summary>
    static ushort ReadError(Packet packet) => packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;

    static void ReadItems(Packet packet, GameData data, byte size, Dictionary<byte, ZyrItem> into)
    {
        // One byte of count, then for each entry its place and the item.
        int count = packet.ReadUInt8();
        if (count > size)
            throw new FormatException($"COS inventory lists {count} items for {size} slots");
        // The dictionary can't tell duplicates, since empty items never get into it and an
        // update's places may be listed as empty.
        var seen = new HashSet<byte>();
        for (; count > 0; count--)
        {
            var place = packet.ReadUInt8();
            // Places count from 0: a bag of 5 takes 0 to 4.
            if (place >= size)
                throw new FormatException($"COS inventory slot {place} is past its size {size}");
            if (!seen.Add(place))
                throw new FormatException($"COS inventory slot {place} listed twice");
            // The item is read even when it turns out empty, as the next entry begins after it; an
            // empty one just adds nothing.
            if (ItemReader.Read(packet, data) is { IsEmpty: false } item)
                into[place] = item;
        }
    }

    static string ReadName(Packet packet)
    {
        // The length counts bytes: 64 passes, 65 throws before any of the text is read.
        int length = packet.ReadUInt16();
        if (length > LongestNameBytes)
            throw new FormatException($"COS name of {length} bytes");
        return length <= packet.RemainingRead() ? packet.ReadText(length) : throw new FormatException("COS name runs past the packet");
    }
}

/// <param name="ErrorCode">0 when the server names none.</param>
/// <param name="Command">What the pet was told, see <see cref="CosProtocol"/>.</param>
/// <param name="ItemUid">What it was sent to pick up.</param>
public readonly record struct CosCommandResult(bool Success, ushort ErrorCode, byte Command, uint CosUid, uint ItemUid);

/// <summary>Somebody mounted or dismounted.</summary>
public readonly record struct CosRideResult(bool Success, ushort ErrorCode, uint RiderUid, bool Mounted, uint CosUid);

public readonly record struct CosSettingsResult(bool Success, ushort ErrorCode, uint CosUid, byte Type, uint Value);

/// <summary>
/// Numbered on from 1 as the server sends them, so Reference is 7. A new name in the middle would
/// shift those after it.
/// </summary>
public enum CosChange : byte { Gone = 1, Inventory, Exp, Hgp, Name, Value, Reference }

/// <summary>What has become of one of the player's pets. Which fields are filled follows from the kind of change.</summary>
public sealed class CosUpdate
{
    public uint UniqueId { get; init; }
    public CosChange Type { get; init; }

    /// <summary>False for kinds of changes that nobody knows.</summary>
    public bool Understood { get; set; }
    /// <summary>
    /// Filled for Inventory only. Other changes leave it 0, so look at Type before using it.
    /// </summary>
    public byte InventorySize { get; set; }

    /// <summary>Places of its bag; those that aren't named keep what they hold.</summary>
    public Dictionary<byte, ZyrItem> Items { get; } = [];

    /// <summary>Negative for a loss.</summary>
    public long ExpChange { get; set; }

    /// <summary>Whom it got the experience from.</summary>
    public uint SourceUid { get; set; }
    public ushort Hgp { get; set; }
    public string Name { get; set; } = "";
    public uint Value { get; set; }
    public uint RefObjId { get; set; }
}
