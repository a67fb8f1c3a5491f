using System.Buffers.Binary;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Places that a game master has given names, and their file.</summary>
public sealed class GmWaypoints
{
    public const int MaxNameBytes = 255, MaxCount = 4096;

    // Without the name: its length, region, three coordinates and world, with two unused words.
    const int RecordBytes = 24;

    readonly List<(string Name, GmPlace Place)> list = [];
    readonly VcHashShape shape = new();
    List<(string Name, GmPlace Place)>? ordered;

    public int Count => list.Count;

    /// <summary>In the order in which they are shown and stored.</summary>
    public IReadOnlyList<(string Name, GmPlace Place)> All =>
        ordered ??= [.. shape.Order([.. list.Select(static each => each.Name)]).Select(i => list[i])];

    public int IndexOf(string? name) => list.FindIndex(each => each.Name == name);

    public bool TryGet(string? name, out GmPlace place)
    {
        var index = IndexOf(name);
        place = index < 0 ? default : list[index].Place;
        return index >= 0;
    }

    /// <returns>False when the name is taken or too long for the file, or there are too many.</returns>
    public bool Add(string? name, GmPlace place)
    {
        if (name == null || list.Count >= MaxCount || ZyrText.EncodeKept(name).Length > MaxNameBytes)
            return false;
        // Names that are there already count, too: the order depends on it.
        shape.BeforeInsert(list.Count);
        if (IndexOf(name) >= 0)
            return false;
        list.Add((name, place));
        ordered = null;
        return true;
    }

    public bool Remove(string? name)
    {
        if (IndexOf(name) is not (>= 0 and var index))
            return false;
        list.RemoveAt(index);
        ordered = null;
        return true;
    }

    /// <summary>Adds the places of a file, up to the first that is damaged.</summary>
    public void Load(byte[]? file)
    {
        if (file is not { Length: >= sizeof(uint) })
            return;
        var rest = file.AsSpan(sizeof(uint));
        for (var left = BinaryPrimitives.ReadUInt32LittleEndian(file); left > 0 && list.Count < MaxCount && rest.Length >= RecordBytes; left--)
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(rest);
            if (length > MaxNameBytes || rest.Length < RecordBytes + length)
                return;
            var name = ZyrText.DecodeKept(rest.Slice(sizeof(uint), (int)length)).Split('\0')[0];
            var place = rest[(sizeof(uint) + (int)length)..];
            Add(name, new(Word(place, 0), Number(place, 4), Number(place, 8), Number(place, 12), Word(place, 16), Word(place, 2), Word(place, 18)));
            rest = rest[(RecordBytes + (int)length)..];
        }

        static ushort Word(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16LittleEndian(bytes[at..]);
        static float Number(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadSingleLittleEndian(bytes[at..]);
    }

    public byte[] Save()
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(list.Count);
        foreach (var (name, place) in All)
        {
            var bytes = ZyrText.EncodeKept(name);
            writer.Write(bytes.Length);
            writer.Write(bytes);
            writer.Write(place.Region);
            writer.Write(place.Pad1);
            writer.Write(place.X);
            writer.Write(place.Y);
            writer.Write(place.Z);
            writer.Write(place.WorldId);
            writer.Write(place.Pad2);
        }
        return file.ToArray();
    }
}
