/*
 * Decodes one item from a packet into a ZyrItem. Read takes the rent fields and the item's id,
 * looks up its row in the game data, and lets the row's type choose between equipment, etc and COS
 * items. No length is stored, so a wrong branch would misplace all that follows in the packet. The
 * public helpers read single pieces of a record and, like the private ones, write into the item
 * they are given.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// The one reader of an item's record, which every message with whole items embeds. The item's row in the game files
/// decides which fields follow.
/// </summary>
public static class ItemReader
{
    /// <summary>
    /// These are bits, so a rent type of 3 has both parts.
    /// </summary>
    const uint PeriodRent = 1, MeterRent = 2;
    const uint TimerRuns = 0x80000000;
    const int MsPerSecond = 1000;
    const byte NotSummoned = 1, ExtendedJob = 5;

    /// <summary>Never null: an empty record gives an empty item.</summary>
    /// <param name="isLast">Nothing follows in the packet: then a thing that the game files lack at least keeps its place.</param>
    public static ZyrItem Read(Packet packet, GameData data, bool isLast = false)
    {
        var item = new ZyrItem();
        ReadRent(packet, item);
        item.RefItemId = packet.ReadUInt32();
        // An empty record ends after the rent and the id.
        if (item.IsEmpty)
            return item;
        item.Ref = data.Items?.Get(item.RefItemId);
        // Without the row the length of the rest is unknown, so nothing behind this item could be
        // found. Only the last item may be returned with its id and no Ref.
        if (item.Ref == null)
            return isLast ? item : throw new UnknownItemException(item.RefItemId);
        var type = item.Ref.Type;
        if (type.IsEquipment)
            ReadEquipment(packet, item, type);
        else if (type.IsEtc)
            ReadEtc(packet, item, type);
        else if (type.IsCosItem)
            ReadCosItem(packet, item, type, data);
        else
            throw new FormatException($"Item {item.RefItemId} has unsupported type {type}");
        return item;
    }

    public static void ReadRent(Packet packet, ZyrItem item)
    {
        item.RentType = packet.ReadUInt32();
        // This field comes once if either bit is set. With both bits the period's fields precede
        // the meter's.
        if ((item.RentType & (PeriodRent | MeterRent)) != 0)
            item.RentCanDelete = packet.ReadUInt16();
        if ((item.RentType & PeriodRent) != 0)
        {
            item.RentPeriodBegin = packet.ReadUInt32();
            item.RentPeriodEnd = packet.ReadUInt32();
        }
        if ((item.RentType & MeterRent) != 0)
        {
            item.RentCanRecharge = packet.ReadUInt16();
            item.RentMeterRate = packet.ReadUInt32();
            // Widened before multiplying, as a uint would overflow beyond 4,294,967 seconds.
            item.RentMeterMs = (long)item.RentMeterRate * MsPerSecond;
            item.RentMeterBase = double.NaN;
        }
    }

    public static void ReadMagParams(Packet packet, ZyrItem item)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
            item.MagParams.Add(new(packet.ReadUInt32(), packet.ReadUInt32()));
    }

    public static void ReadBindings(Packet packet, ZyrItem item)
    {
        for (var group = 0; group < 2; group++)
        {
            // Both groups are always present, each with its own type and count, even if the count
            // is 0.
            var type = packet.ReadUInt8();
            for (int left = packet.ReadUInt8(); left > 0; left--)
                item.Bindings.Add(new(type, packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32()));
        }
    }

    /// <summary>The pet that an item summons.</summary>
    public static void ReadCosSummon(Packet packet, ZyrItem item, GameData data)
    {
        item.CosState = packet.ReadUInt8();
        if (item.CosState == NotSummoned)
            return;
        item.CosRefObjId = packet.ReadUInt32();
        // For other types, or a character that the game data lack, the record is taken to end
        // after the id.
        if (data.Characters?.Get(item.CosRefObjId)?.Type is not { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 3 or 4 } pet)
            return;
        item.CosName = packet.ReadName();
        // Only T4 4 carries a rental time, between the name and the jobs.
        if (pet.T4 == 4)
        {
            item.CosRentSeconds = packet.ReadUInt32();
            SetUseTime(item, item.CosRentSeconds);
        }
        for (int left = packet.ReadUInt8(); left > 0; left--)
            item.CosJobs.Add(ReadJob(packet));
    }

    static CosJob ReadJob(Packet packet)
    {
        var job = new CosJob(packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32(), 0, 0);
        // The category decides the length: 9 bytes for 0, and 5 more for ExtendedJob. An unknown
        // one must throw, since the next job's start can't be told.
        return job.Category switch
        {
            0 => job,
            ExtendedJob => job with { Extra = packet.ReadUInt32(), ExtraFlag = packet.ReadUInt8() },
            _ => throw new FormatException($"Unknown COS job category {job.Category}"),
        };
    }

    static void ReadEquipment(Packet packet, ZyrItem item, TypeId type)
    {
        item.Plus = packet.ReadUInt8();
        item.Variance = packet.ReadUInt64();
        item.Durability = packet.ReadUInt32();
        // The devil's spirit wears out by time.
        if (type.T3 == 14)
        {
            // The top bit of the durability is a flag and the rest are seconds: 0x80000E10 gives
            // state 1 and 3600 seconds. Durability itself keeps the raw value.
            item.CosState = (byte)((item.Durability & TimerRuns) != 0 ? 1 : 0);
            SetUseTime(item, item.Durability & ~TimerRuns);
        }
        ReadMagParams(packet, item);
        ReadBindings(packet, item);
    }

    static void ReadEtc(Packet packet, ZyrItem item, TypeId type)
    {
        // These hold a 32-bit amount in place of the 16-bit stack, and nothing after it.
        if (type is { T3: 5, T4: not 1 })
        {
            item.Amount = packet.ReadUInt32();
            return;
        }
        item.Stack = packet.ReadUInt16();
        switch (type)
        {
            case { T3: 8 }:
                // For this type the number just read also serves as the id that belongs to the
                // name.
                item.NamedId = item.Stack;
                item.Name = packet.ReadName();
                break;
            case { T3: 11, T4: 1 or 2 }:
                item.Assimilation = packet.ReadUInt8();
                break;
            case { T3: 14, T4: 2 }:
                ReadMagParams(packet, item);
                break;
        }
    }

    static void ReadCosItem(Packet packet, ZyrItem item, TypeId type, GameData data)
    {
        // Types that match neither case have no further bytes.
        if (type.T3 == 1)
            ReadCosSummon(packet, item, data);
        else if (type is { T3: 2 } or { T3: 3, T4: 1 })
            item.Amount = packet.ReadUInt32();
    }

    static void SetUseTime(ZyrItem item, uint seconds)
    {
        // Widened to long before multiplying, so large times don't overflow. 0 seconds leave the
        // timer stopped.
        item.UseTimeLeftMs = (long)seconds * MsPerSecond;
        item.UseTimeRunning = seconds > 0;
    }
}
