using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>In which currencies a shop's package can be paid, and its cost in each.</summary>
public sealed class PackagePayment
{
    /// <summary>Kinds of payment; 6 to 9 are four kinds of tokens.</summary>
    public const int Bits = 11, GoldBit = 0, MirelBit = 1, GiftMirelBit = 2, GuildPointBit = 3, PointBit = 4, HonorPointBit = 5, ArenaCoinBit = 10;

    /// <summary>Points that a guild or honour gives, of which a package takes only one kind.</summary>
    const int EarnedPoints = 3;

    /// <summary>Which currency each kind of payment belongs to.</summary>
    public static readonly IReadOnlyList<int> DeviceTypes = [1, 2, 2, EarnedPoints, 2, EarnedPoints, 4, 4, 4, 4, 4];

    /// <summary>Accepted kinds, one bit each.</summary>
    public int Devices { get; set; }
    public ulong[] Cost { get; } = new ulong[Bits];

    /// <summary>The lowest accepted kind, -1 for none.</summary>
    public int FirstBit => BitIndex(Devices);
    public int FirstDevice => FirstBit < 0 ? 0 : 1 << FirstBit;

    public ulong TypeThreeCost
    {
        get
        {
            for (var bit = 0; bit < Bits; bit++)
                if (Has(bit) && DeviceTypes[bit] == EarnedPoints)
                    return Cost[bit];
            return 0;
        }
    }

    public static int BitIndex(int device) => (device & (1 << Bits) - 1) is not 0 and var known ? BitOperations.TrailingZeroCount(known) : -1;

    public static int DeviceType(int bit) => (uint)bit < Bits ? DeviceTypes[bit] : 0;

    /// <summary>Reads a row of the price table.</summary>
    public static bool TryParseRow(IReadOnlyList<string>? cells, out int device, out ulong cost)
    {
        (device, cost) = (0, 0);
        if (cells is not { Count: > 5 } || !SpanNumber.TryParse(cells[3], out int kinds))
            return false;
        // Some costs are written as signed numbers of the same 64 bits.
        if (!SpanNumber.TryParse(cells[5], out cost))
        {
            if (!SpanNumber.TryParse(cells[5], out long signed))
                return false;
            cost = (ulong)signed;
        }
        device = kinds;
        return true;
    }

    public bool Has(int bit) => (uint)bit < Bits && (Devices & 1 << bit) != 0;
    public ulong CostAt(int bit) => (uint)bit < Bits ? Cost[bit] : 0;

    /// <summary>Accepts one more kind of payment, or changes its cost.</summary>
    public bool Add(int device, ulong cost)
    {
        var bit = BitIndex(device);
        if (bit < 0 || DeviceTypes[bit] == EarnedPoints && TypeThreeCost != 0)
            return false;
        Devices |= 1 << bit;
        Cost[bit] = cost;
        return true;
    }

    public void CopyFrom(PackagePayment? other)
    {
        if (other is null)
            return;
        Devices = other.Devices;
        other.Cost.CopyTo(Cost, 0);
    }
}
