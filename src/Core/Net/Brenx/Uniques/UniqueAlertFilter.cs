using System.Buffers.Binary;
using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>Which great monsters the player wants to hear of when they come. As long as he has chosen none, he hears of all.</summary>
public sealed class UniqueAlertFilter
{
    public const int MaxFilter = 1024, MaxSeen = 256;

    /// <summary>A count and the reference ids, below the folder that the program may write to.</summary>
    public const string FileName = "ZYRUniqueAlerts.dat", Folder = "Setting";

    /// <summary>No whole file is longer.</summary>
    public const int MaxFileBytes = sizeof(ushort) + MaxFilter * sizeof(uint);

    readonly List<uint> filter = new(16), seen = new(64);

    /// <summary>The reference ids that he has chosen.</summary>
    public IReadOnlyList<uint> Filter => filter;

    /// <summary>All that were heard of since the program began, the first one first.</summary>
    public IReadOnlyList<uint> Seen => seen;

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public bool In(uint id) => filter.Contains(id);
    public bool Passes(uint id) => filter.Count == 0 || In(id);

    /// <returns>Whether something changed.</returns>
    public bool Set(uint id, bool on)
    {
        if (on ? In(id) || filter.Count >= MaxFilter : filter.RemoveAll(each => each == id) == 0)
            return false;
        if (on)
            filter.Add(id);
        Version++;
        return true;
    }

    /// <returns>Whether it is a new one.</returns>
    public bool AddSeen(uint id)
    {
        if (id == 0 || seen.Count >= MaxSeen || seen.Contains(id))
            return false;
        seen.Add(id);
        Version++;
        return true;
    }

    /// <summary>Takes over what a file has; one that can't be read chooses nothing.</summary>
    public void Load(ReadOnlySpan<byte> file)
    {
        Read(file, filter);
        Version++;
    }

    public byte[] Save() => Write(filter);

    /// <summary>Of a file that is cut short, the whole ids count.</summary>
    /// <returns>Whether there were any.</returns>
    public static bool Read(ReadOnlySpan<byte> file, List<uint> ids)
    {
        ids.Clear();
        if (file.Length < sizeof(ushort) || BinaryPrimitives.ReadUInt16LittleEndian(file) is var count && count > MaxFilter)
            return false;
        for (file = file[sizeof(ushort)..]; ids.Count < count && file.Length >= sizeof(uint); file = file[sizeof(uint)..])
            ids.Add(BinaryPrimitives.ReadUInt32LittleEndian(file));
        return ids.Count > 0;
    }

    public static byte[] Write(IReadOnlyList<uint> ids)
    {
        var count = Math.Min(ids.Count, MaxFilter);
        var file = new byte[sizeof(ushort) + count * sizeof(uint)];
        BinaryPrimitives.WriteUInt16LittleEndian(file, (ushort)count);
        for (var i = 0; i < count; i++)
            BinaryPrimitives.WriteUInt32LittleEndian(file.AsSpan(sizeof(ushort) + i * sizeof(uint)), ids[i]);
        return file;
    }

    /// <summary>For one that the game files don't name.</summary>
    public static string FallbackName(uint id) => string.Create(CultureInfo.InvariantCulture, $"Unique {id}");
}
