using System.Buffers.Binary;
using System.IO.Compression;
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The server from which changed game files come, one packed file a row of the gateway's update list.</summary>
public sealed class DownloadServer : IDisposable
{
    const int PieceSize = 32_767;

    readonly Dictionary<uint, byte[]> packed = [];

    public DownloadServer() => Server.On(PatchProtocol.FileRequest, Answer);

    public PacketServer Server { get; } = new(PatchProtocol.DownloadServerName);

    /// <summary>The list that the gateway hands out.</summary>
    public PatchUpdate Update { get; } = new() { Host = PacketServer.Host };

    /// <summary>Hangs up after so many files.</summary>
    public int CutAfterFiles { get; set; } = int.MaxValue;
    public int Served { get; private set; }
    /// <summary>Waits between two pieces.</summary>
    public TimeSpan Pause { get; set; }

    public void Dispose() => Server.Dispose();

    /// <summary>Adds a changed file, such as "textdata\a.txt" of the archive Data.</summary>
    public void Add(string archive, string path, byte[] content)
    {
        var id = (uint)packed.Count + 1;
        packed[id] = Pack(content);
        var cut = path.LastIndexOf('\\');
        Update.Port = (ushort)Server.Port;
        Update.Files.Add(new(id, path[(cut + 1)..], cut < 0 ? archive : $"{archive}\\{path[..cut]}", (uint)packed[id].Length, ToPk2: true));
    }

    public static byte[] Pack(byte[] content)
    {
        var file = new MemoryStream();
        var size = new byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(size, content.Length);
        file.Write(size);
        // Of nothing .NET makes no stream at all.
        if (content.Length == 0)
            file.Write([0x78, 0x9C, 3, 0, 0, 0, 0, 1]);
        using (var zlib = new ZLibStream(file, CompressionLevel.Optimal, leaveOpen: true))
            zlib.Write(content);
        return file.ToArray();
    }

    void Answer(ServerClient client, Packet request)
    {
        var result = new Packet(PatchProtocol.FileResult);
        if (!packed.TryGetValue(request.ReadUInt32(), out var file))
        {
            result.WriteUInt8(2);
            client.Send(result);
            return;
        }
        if (Served == CutAfterFiles)
        {
            client.HangUp();
            return;
        }
        Served++;
        for (var at = 0; at < file.Length; at += PieceSize)
        {
            if (Pause > TimeSpan.Zero)
                Thread.Sleep(Pause);
            client.Send(new Packet(PatchProtocol.FileData, false, false, file, at, Math.Min(PieceSize, file.Length - at)));
        }
        result.WriteUInt8(1);
        client.Send(result);
    }
}
