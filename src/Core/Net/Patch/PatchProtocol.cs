using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Messages of the path on which changed game files reach the client.</summary>
public static class PatchProtocol
{
    public const ushort FileRequest = 0x6004, FileResult = 0xA004, FileData = 0x1001;
    public const string DownloadServerName = "DownloadServer";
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

    public static Packet RequestFile(uint id, uint offset)
    {
        var packet = new Packet(FileRequest);
        packet.WriteUInt32(id);
        packet.WriteUInt32(offset);
        return packet;
    }

    /// <summary>Whether the server says that it sent the file completely.</summary>
    public static bool ReadFileResult(Packet packet) => packet.RemainingRead() > 0 && packet.ReadUInt8() == 1;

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
        if (size > MaxFileBytes)
            throw new InvalidDataException($"{name} is larger than {MaxFileBytes} bytes");
        return new(id, name, path, size, archived);
    }
}
