/*
 * Decodes the body of an update packet into a PatchUpdate. The host, port and version come first,
 * then file rows, each led by a marker byte. ReadUpdate runs the loop, HasRow consumes the marker
 * and ReadFile the fields after it, so the reads must keep the order of the bytes.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Messages of the path on which changed game files reach the client.</summary>
public static class PatchProtocol
{
    public const int MaxNameChars = 259, MaxFiles = 200_000;
    public const uint MaxFileBytes = 0x40000000;

    const int MaxHostChars = 255;

    /// <summary>Reads the list behind a refusal; a bad one ends in an <see cref="InvalidDataException"/> that says why.</summary>
    public static PatchUpdate ReadUpdate(Packet packet)
    {
        try
        {
            var update = new PatchUpdate { Host = packet.ReadAscii(), Port = packet.ReadUInt16(), Version = packet.ReadUInt32() };
            if (string.IsNullOrWhiteSpace(update.Host) || update.Host.Length > MaxHostChars)
                throw new InvalidDataException("the update has no download server");
            while (HasRow(packet))
            {
                // Checked after the marker but before the row is read: 200,000 files pass, and a
                // marker for one more throws.
                if (update.Files.Count == MaxFiles)
                    throw new InvalidDataException($"the file list is longer than {MaxFiles}");
                update.Files.Add(ReadFile(packet));
            }
            return update;
        }
        catch (EndOfStreamException end)
        {
            throw new InvalidDataException("the update list is cut short", end);
        }
    }

    /// <summary>
    /// Only a 0 marker ends the list; running out of bytes is an error. The bytes 1, row, 0 give
    /// one file, while a marker of 2 throws.
    /// </summary>
    static bool HasRow(Packet packet)
    {
        if (packet.RemainingRead() == 0)
            throw new InvalidDataException("the file list does not end");
        var marker = packet.ReadUInt8();
        return marker <= 1 ? marker == 1 : throw new InvalidDataException($"the file list has a bad marker {marker}");
    }

    static PatchFile ReadFile(Packet packet)
    {
        var id = packet.ReadUInt32();
        var name = packet.ReadAscii();
        var path = packet.ReadAscii();
        var size = packet.ReadUInt32();
        if (packet.RemainingRead() == 0)
            throw new InvalidDataException("a file row is cut short");
        var archived = packet.ReadUInt8() != 0;
        if (name.Length > MaxNameChars || path.Length > MaxNameChars)
            throw new InvalidDataException($"a file name is longer than {MaxNameChars}");
        // The limit is inclusive: exactly 0x40000000 bytes, 1 GiB, still passes.
        if (size > MaxFileBytes)
            throw new InvalidDataException($"{name} is larger than {MaxFileBytes} bytes");
        return new(id, name, path, size, archived);
    }
}
