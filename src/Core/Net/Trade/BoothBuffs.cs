using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player's paid items give him now. One kind of them turns his stall into a finer one.</summary>
public sealed class BoothBuffs
{
    public const ushort Added = 0x315C, Removed = 0x315E, UseRequest = 0x7160;

    const int MaxEntries = 64, AddedBytes = 12, RemovedBytes = 8;
    const int BoothT3 = 3, BoothT4 = 4;

    // The server's number for each by item, in the order in which they are used.
    readonly SortedDictionary<uint, uint> entries = [];

    public int Count => entries.Count;

    public static bool IsBoothItem(TypeId type) => type is { IsEtc: true, T3: BoothT3, T4: BoothT4 };

    /// <returns>False for a notice that was cut short.</returns>
    public bool OnAdded(Packet packet)
    {
        if (packet.RemainingRead() < AddedBytes)
            return false;
        var number = packet.ReadUInt32();
        packet.ReadUInt32();
        var item = packet.ReadUInt32();
        if (entries.Count < MaxEntries)
            entries.TryAdd(item, number);
        return true;
    }

    /// <returns>False for a notice that was cut short.</returns>
    public bool OnRemoved(Packet packet)
    {
        if (packet.RemainingRead() < RemovedBytes)
            return false;
        packet.ReadUInt32();
        entries.Remove(packet.ReadUInt32());
        return true;
    }

    public void Clear() => entries.Clear();

    public bool HasBoothItem(Func<uint, RefObject?>? items) => BoothItem(items) != 0;

    /// <summary>What turns his stall into a finer one; 0 without such an item.</summary>
    public uint BoothItem(Func<uint, RefObject?>? items) => entries.Keys.FirstOrDefault(id => items?.Invoke(id) is { } row && IsBoothItem(row.Type));

    /// <summary>Asks the server to use each of them.</summary>
    public IReadOnlyList<Packet> UsePackets() =>
    [
        .. entries.Select(static entry =>
        {
            var packet = new Packet(UseRequest);
            packet.WriteUInt32(entry.Value);
            packet.WriteUInt32(entry.Key);
            return packet;
        }),
    ];
}
