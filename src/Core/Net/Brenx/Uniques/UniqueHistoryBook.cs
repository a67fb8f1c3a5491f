using KestravaSecurityApi;
using static ZyrMobile.Net.UniqueHistoryProtocol;

namespace ZyrMobile.Net;

/// <summary>What is known of one kind of great monsters.</summary>
public sealed class UniqueHistoryEntry(uint refObjId)
{
    public uint RefObjId => refObjId;

    /// <summary>0 until the server has told one.</summary>
    public byte Status { get; set; }

    /// <summary>When it came or died, in seconds of the clock that the book is told.</summary>
    public double At { get; set; }

    /// <summary>Who killed the last one; empty when nobody is known.</summary>
    public string Slayer { get; set; } = "";

    /// <summary>Where the last one died, from its region's corner.</summary>
    public ushort Region { get; set; }
    public float X { get; set; }
    public float Y { get; set; }
    public float Z { get; set; }

    /// <summary>Who has done most to the last one.</summary>
    public List<DamageCounterRow> Kill { get; } = new(DamageCounterProtocol.MaxRows);

    public bool Alive => Status == StatusAlive;
    public bool Dead => Status == StatusDead;

    /// <summary>It died in the open field, not in a dungeon or at an unknown place.</summary>
    public bool HasFieldPlace => (short)Region > 0;
}

/// <summary>Great monsters, when they came and who killed them.</summary>
public sealed class UniqueHistoryBook
{
    const int PlaceBytes = sizeof(ushort) + 3 * sizeof(float), ListedHead = 2 * sizeof(uint) + 1;
    const int LeastListed = ListedHead + sizeof(ushort) + PlaceBytes;

    readonly List<UniqueHistoryEntry> entries = [];
    readonly List<ListedRead> listRead = new(MaxEntries);
    readonly List<DamageCounterRow> killRead = new(DamageCounterProtocol.MaxRows);

    /// <summary>One line of a whole list.</summary>
    /// <param name="AgoMs">Since it came or died.</param>
    public readonly record struct ListedRead(uint RefObjId, uint AgoMs, byte Status, string Slayer, ushort Region, float X, float Y, float Z);

    /// <summary>Told the reference id of each one that comes, also when the book is full.</summary>
    public event Action<uint>? Spawned;

    /// <summary>In the order in which the book heard of them.</summary>
    public IReadOnlyList<UniqueHistoryEntry> Entries => entries;
    public int Count => entries.Count;

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public UniqueHistoryEntry? Find(uint refObjId) => entries.Find(entry => entry.RefObjId == refObjId);

    /// <summary>Null when the book is full.</summary>
    public UniqueHistoryEntry? FindOrAdd(uint refObjId, double now)
    {
        if (Find(refObjId) is { } known)
            return known;
        if (entries.Count >= MaxEntries)
            return null;
        var entry = new UniqueHistoryEntry(refObjId) { At = now };
        entries.Add(entry);
        return entry;
    }

    public void Clear()
    {
        if (entries.Count == 0)
            return;
        entries.Clear();
        Version++;
    }

    /// <summary>Takes over what the server tells; false for what can't be read, which changes nothing.</summary>
    /// <param name="now">In seconds.</param>
    public bool Read(Packet packet, double now)
    {
        if (packet.RemainingRead() == 0)
            return false;
        switch (packet.ReadUInt8())
        {
            case SubList:
                return ReadList(packet, now);
            case SubSpawned when packet.RemainingRead() >= sizeof(uint):
                var came = packet.ReadUInt32();
                if (FindOrAdd(came, now) is { } alive)
                {
                    (alive.At, alive.Status) = (now, StatusAlive);
                    alive.Kill.Clear();
                }
                Version++;
                Spawned?.Invoke(came);
                return true;
            case SubKilled when packet.RemainingRead() >= sizeof(uint):
                var died = packet.ReadUInt32();
                if (!DamageCounterProtocol.ReadName(packet, out var slayer) || !ReadPlace(packet, out var region, out var x, out var y, out var z))
                    return false;
                Write(new(died, 0, StatusDead, slayer, region, x, y, z), now);
                Version++;
                return true;
            case SubDamage when packet.RemainingRead() > sizeof(uint):
                return ReadDamage(packet);
            default:
                return false;
        }
    }

    /// <summary>Takes over a whole list. What it doesn't name stays.</summary>
    public bool ReadList(Packet packet, double now)
    {
        if (packet.RemainingRead() < sizeof(uint) || packet.ReadUInt32() is var count && (count > MaxEntries || packet.RemainingRead() < count * LeastListed))
            return false;
        listRead.Clear();
        for (var i = 0; i < count; i++)
        {
            if (packet.RemainingRead() < ListedHead)
                return false;
            var (refObjId, agoMs, status) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
            if (!DamageCounterProtocol.ReadName(packet, out var slayer) || !ReadPlace(packet, out var region, out var x, out var y, out var z))
                return false;
            listRead.Add(new(refObjId, agoMs, status, slayer, region, x, y, z));
        }
        foreach (var listed in listRead)
            Write(listed, now);
        Version++;
        return true;
    }

    public static bool ReadPlace(Packet packet, out ushort region, out float x, out float y, out float z)
    {
        (region, x, y, z) = (0, 0, 0, 0);
        if (packet.RemainingRead() < PlaceBytes)
            return false;
        (region, x, y, z) = (packet.ReadUInt16(), Finite(packet.ReadSingle()), Finite(packet.ReadSingle()), Finite(packet.ReadSingle()));
        return true;
    }

    public static float Finite(float value) => float.IsFinite(value) ? value : 0;

    /// <summary>Fills a list with those that a tab shows, the latest first.</summary>
    public void Filtered(int tab, List<UniqueHistoryEntry> into)
    {
        into.Clear();
        foreach (var entry in entries)
        {
            if (!entry.Alive && !entry.Dead || tab != TabAll && entry.Status != tab)
                continue;
            var at = into.Count;
            while (at > 0 && into[at - 1].At < entry.At)
                at--;
            into.Insert(at, entry);
        }
    }

    void Write(in ListedRead listed, double now)
    {
        if (FindOrAdd(listed.RefObjId, now) is not { } entry)
            return;
        (entry.Slayer, entry.Status, entry.At) = (listed.Slayer, listed.Status, now - listed.AgoMs / 1000.0);
        (entry.Region, entry.X, entry.Y, entry.Z) = (listed.Region, listed.X, listed.Y, listed.Z);
    }

    bool ReadDamage(Packet packet)
    {
        var (refObjId, count) = (packet.ReadUInt32(), packet.ReadUInt8());
        if (count > DamageCounterProtocol.MaxRows)
            return false;
        killRead.Clear();
        for (var i = 0; i < count; i++)
        {
            if (!DamageCounterProtocol.ReadRow(packet, out var row, wide: true))
                return false;
            killRead.Add(row);
        }
        if (Find(refObjId) is { } entry)
        {
            entry.Kill.Clear();
            entry.Kill.AddRange(killRead);
        }
        Version++;
        return true;
    }
}
