using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of the player's pets.
public static partial class CosProtocol
{
    public const ushort Information = 0x30C8, Update = 0x30C9;

    const int LongestName = 64;

    public static CosKind KindOf(TypeId type) => IsCos(type) ? type.T4 switch
    {
        2 => CosKind.Transport,
        3 => CosKind.AttackPet,
        4 => CosKind.PickPet,
        5 => CosKind.Mercenary,
        _ => CosKind.Horse,
    } : CosKind.Horse;

    static bool IsCos(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3 };

    /// <summary>Reads a pet that has come; throws when it is cut short or makes no sense.</summary>
    public static CosInfo ReadInfo(Packet packet, GameData data)
    {
        var (uid, id) = (packet.ReadUInt32(), packet.ReadUInt32());
        var row = data.Characters?.Get(id) ?? throw new FormatException($"The pet {id} is not in the game files");
        var pet = new CosInfo { UniqueId = uid, Ref = row, Kind = KindOf(row.Type), Hp = packet.ReadUInt32() };
        packet.ReadUInt32(); // mana
        if (pet.Kind == CosKind.AttackPet)
        {
            packet.ReadInt64(); // experience
            packet.ReadUInt8(); // level
            packet.ReadUInt16(); // hunger
        }
        if (pet.Kind is CosKind.AttackPet or CosKind.PickPet)
        {
            packet.ReadUInt32(); // settings
            pet.Name = ReadName(packet);
        }
        pet.InventorySize = packet.ReadUInt8();
        if (pet.InventorySize > 0)
            ReadItems(packet, data, pet.InventorySize, pet.Items);
        return pet;
    }

    /// <summary>Reads what has become of a pet. Of changes that concern nobody yet only the kind is read.</summary>
    public static CosUpdate ReadUpdate(Packet packet, GameData data)
    {
        var (uid, kind) = (packet.ReadUInt32(), (CosChange)packet.ReadUInt8());
        if (kind != CosChange.Inventory)
            return new(uid, kind, 0, []);
        var items = new Dictionary<byte, ZyrItem>();
        var size = packet.ReadUInt8();
        ReadItems(packet, data, size, items);
        return new(uid, kind, size, items);
    }

    /// <param name="count">0 for all.</param>
    public static Packet MoveInCos(uint cosUid, byte from, byte to, ushort count)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(InventoryProtocol.OpMoveInCos);
        packet.WriteUInt32(cosUid);
        packet.WriteUInt8(from);
        packet.WriteUInt8(to);
        packet.WriteUInt16(count);
        return packet;
    }

    static void ReadItems(Packet packet, GameData data, byte size, Dictionary<byte, ZyrItem> into)
    {
        int count = packet.ReadUInt8();
        if (count > size)
            throw new FormatException($"A pet's bag lists {count} items for {size} places");
        var seen = new HashSet<byte>();
        for (; count > 0; count--)
        {
            var place = packet.ReadUInt8();
            if (place >= size || !seen.Add(place))
                throw new FormatException($"A pet's bag of {size} places lists place {place}, which it lacks or has listed before");
            if (ItemReader.Read(packet, data) is { IsEmpty: false } item)
                into[place] = item;
        }
    }

    static string ReadName(Packet packet) =>
        packet.TryReadText(LongestName, out var name) ? name : throw new FormatException("A pet's name is too long or cut short");
}
