using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Joins what the server sends in parts. What gets too long is dropped whole, up to the next beginning.</summary>
/// <param name="opcode">Of the joined packet.</param>
public sealed class PartedPacket(ushort opcode, int mostBytes)
{
    MemoryStream? bytes;
    bool isTooLong;

    /// <summary>Some of it may be here already.</summary>
    public bool IsBegun => bytes != null;

    public void Begin() => (bytes, isTooLong) = (new(), false);

    /// <returns>False for the part that made it too long.</returns>
    public bool Add(Packet part)
    {
        if (isTooLong)
            return true;
        bytes ??= new();
        var count = part.RemainingRead();
        if (bytes.Length + count > mostBytes)
        {
            (bytes, isTooLong) = (null, true);
            return false;
        }
        bytes.Write(part.ReadUInt8Array(count));
        return true;
    }

    /// <summary>The whole; null when nothing came, or too much.</summary>
    public Packet? End()
    {
        var joined = bytes?.ToArray();
        Drop();
        if (joined == null)
            return null;
        var packet = new Packet(opcode, encrypted: false, massive: false, joined);
        packet.Lock();
        return packet;
    }

    public void Drop() => (bytes, isTooLong) = (null, false);
}
