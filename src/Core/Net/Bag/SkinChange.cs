using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// A scroll gives its player another body of his country, and another height and volume: the low and high half of one byte,
/// in steps from 0 to 4.
/// </summary>
public static class SkinChange
{
    public const ushort Changed = 0x3207;

    /// <summary>He must take his clothes off first.</summary>
    public const ushort DressedMessage = 0x1892;

    public const int Steps = 5;

    const int SpecialDress = 8, Weapon = 6, Shield = 7;

    /// <summary>The bodies to choose from.</summary>
    public sealed class Models
    {
        public List<uint> Women { get; } = [];
        public List<uint> Men { get; } = [];

        public List<uint> Of(int gender) => gender == 1 ? Men : Women;
    }

    /// <summary>Somebody has another body.</summary>
    /// <param name="Scale">Null for all but players.</param>
    public readonly record struct Change(uint UniqueId, uint RefObjId, byte? Scale, IReadOnlyList<uint> Items);

    /// <param name="bodies">Those of the player's country.</param>
    public static Models Sort(IEnumerable<uint>? bodies, Func<uint, RefObject?> objects)
    {
        var models = new Models();
        foreach (var id in bodies ?? [])
            if (objects(id) is { } row)
                models.Of(row.Gender != 0 ? 1 : 0).Add(id);
        return models;
    }

    /// <summary>The body at a slider's value, which begins at 1; 0 for none.</summary>
    public static uint ModelAt(List<uint> models, int value) => models.Count == 0 || value <= 0 ? 0 : models[Math.Min(value, models.Count) - 1];

    public static int HeightOf(byte scale) => scale & 0xF;
    public static int VolumeOf(byte scale) => scale >> 4;
    public static byte ScaleOf(int height, int volume) => (byte)(volume << 4 | height & 0xF);

    /// <summary>Something differs from what he is.</summary>
    public static bool CanConfirm(int myGender, uint myRef, byte myScale, int gender, uint refObjId, byte scale) =>
        (myGender, myRef, myScale) != (gender, refObjId, scale);

    /// <summary>Clothes fit his own gender only, weapons any.</summary>
    public static bool PreviewWears(int slot, bool sameGender) => slot is Weapon or Shield || sameGender && slot is >= 0 and <= SpecialDress;

    /// <summary>Whoever changes his gender must wear nothing but weapons. 0 when nothing speaks against it.</summary>
    /// <param name="worn">Whether something is worn in a place.</param>
    public static ushort Refusal(bool genderChanges, Func<int, bool> worn, bool wearsAvatar)
    {
        if (!genderChanges)
            return 0;
        for (var slot = 0; slot <= SpecialDress; slot++)
            if (slot is not (Weapon or Shield) && worn(slot))
                return DressedMessage;
        return wearsAvatar ? DressedMessage : (ushort)0;
    }

    public static Packet Request(byte slot, TypeId scroll, uint refObjId, byte scale)
    {
        var packet = InventoryProtocol.Use(slot, scroll);
        packet.WriteUInt32(refObjId);
        packet.WriteUInt8(scale);
        return packet;
    }

    public static Change Read(Packet packet, Func<uint, RefObject?> objects)
    {
        ArgumentNullException.ThrowIfNull(packet);
        Need(8, "0x3207: ");
        var (uid, refObjId) = (packet.ReadUInt32(), packet.ReadUInt32());
        if (objects(refObjId)?.Type is not { Bionic: true, T1: 1, T2: 1 })
            return new(uid, refObjId, null, []);
        Need(2, "0x3207 player: ");
        var (scale, count) = (packet.ReadUInt8(), packet.ReadUInt8());
        Need(count * sizeof(uint), $"0x3207: {count} items, ");
        var items = new uint[count];
        for (var i = 0; i < count; i++)
            items[i] = packet.ReadUInt32();
        return new(uid, refObjId, scale, items);

        void Need(int bytes, string what)
        {
            if (packet.RemainingRead() < bytes)
                throw new EndOfStreamException($"{what}{packet.RemainingRead()} bytes");
        }
    }
}
