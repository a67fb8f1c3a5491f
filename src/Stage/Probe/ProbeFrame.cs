using System.Globalization;

namespace ZyrMobile.Stage;

/// <summary>What one frame was spent on.</summary>
sealed class ProbeFrame(int parts)
{
    const double LeastItemMs = 0.5;

    double slowestPacketMs, slowestItemMs;
    ushort slowestPacket;
    string? slowestItem;

    public double[] Ms { get; } = new double[parts];
    public int[] Counts { get; } = new int[parts];
    public bool BehindLoadingScreen { get; set; }

    /// <param name="opcode">Of the packet that was handled; 0 for other work.</param>
    public void Add(int part, double ms, ushort opcode)
    {
        Ms[part] += ms;
        Counts[part]++;
        if (opcode != 0 && ms > slowestPacketMs)
            (slowestPacket, slowestPacketMs) = (opcode, ms);
    }

    public void AddItem(object owner, double ms)
    {
        if (ms > slowestItemMs)
            (slowestItem, slowestItemMs) = (owner.GetType().Name, ms);
    }

    public void Clear()
    {
        Array.Clear(Ms);
        Array.Clear(Counts);
        (slowestPacket, slowestPacketMs, slowestItem, slowestItemMs) = (0, 0, null, 0);
    }

    public void CopyFrom(ProbeFrame other)
    {
        other.Ms.CopyTo(Ms, 0);
        other.Counts.CopyTo(Counts, 0);
        (slowestPacket, slowestPacketMs) = (other.slowestPacket, other.slowestPacketMs);
        (slowestItem, slowestItemMs) = (other.slowestItem, other.slowestItemMs);
    }

    public string DescribeSlowestPacket() =>
        slowestPacket == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"; slowest packet 0x{slowestPacket:X4} {slowestPacketMs:0} ms");

    public string DescribeSlowestFeature() =>
        slowestItemMs < LeastItemMs ? "" : string.Create(CultureInfo.InvariantCulture, $"; slowest feature {slowestItem} {slowestItemMs:0} ms");
}
