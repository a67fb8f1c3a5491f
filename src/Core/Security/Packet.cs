namespace KestravaSecurityApi;

/// <summary>
/// One message: an opcode and a payload that is written field by field and, once locked, read from the start.
/// All numbers are little-endian. A locked payload never changes, so the connection may frame and trace it
/// while its reader works; writing and reading belong to one thread at a time.
/// </summary>
public sealed partial class Packet
{
    byte[] bytes; // longer than the payload while it is written
    int length;
    int position;
    volatile bool locked; // set after the payload's last change, which other threads then see

    public Packet(ushort opcode, bool encrypted = false, bool massive = false) : this(opcode, encrypted, massive, [], 0, 0)
    {
    }

    public Packet(ushort opcode, bool encrypted, bool massive, byte[] bytes) : this(opcode, encrypted, massive, bytes, 0, bytes.Length)
    {
    }

    public Packet(ushort opcode, bool encrypted, bool massive, byte[] bytes, int offset, int length)
        : this(opcode, encrypted, massive, bytes.AsSpan(offset, length).ToArray(), locked: false)
    {
        position = length;
    }

    /// <summary>A copy: of a locked packet one that reads from the start, else one that writes on by itself.</summary>
    public Packet(Packet rhs) : this(rhs.Opcode, rhs.Encrypted, rhs.Massive, rhs.GetBytes(), rhs.locked)
    {
        position = locked ? 0 : length;
    }

    Packet(ushort opcode, bool encrypted, bool massive, byte[] payload, bool locked)
    {
        if (encrypted && massive)
            throw new ArgumentException("[Packet::Packet] Packets cannot both be massive and encrypted!");
        Opcode = opcode;
        Encrypted = encrypted;
        Massive = massive;
        bytes = payload;
        length = payload.Length;
        this.locked = locked;
    }

    public ushort Opcode { get; }

    /// <summary>To be sent enciphered, or arrived so.</summary>
    public bool Encrypted { get; }

    /// <summary>Sent as a row of frames, so that its payload may have any length.</summary>
    public bool Massive { get; }

    internal int Length => length;

    /// <summary>A locked packet that takes the payload over instead of copying it.</summary>
    internal static Packet Received(ushort opcode, bool encrypted, bool massive, byte[] payload) =>
        new(opcode, encrypted, massive, payload, locked: true);

    /// <summary>Ends writing for good; reading begins at the start.</summary>
    public void Lock()
    {
        if (locked)
            return;
        if (bytes.Length != length)
            bytes = GetBytes();
        position = 0;
        locked = true;
    }

    /// <summary>The payload: a copy while it is written, later the very array, which is not to be changed.</summary>
    public byte[] GetBytes() => locked ? bytes : bytes.AsSpan(0, length).ToArray();

    public long SeekRead(long offset, SeekOrigin origin)
    {
        RequireSeekableRead();
        return Seek(offset, origin);
    }

    public int RemainingRead()
    {
        RequireSeekableRead();
        return length - position;
    }

    public long SeekWrite(long offset, SeekOrigin origin)
    {
        if (locked)
            throw new InvalidOperationException("Cannot SeekWrite on a locked Packet.");
        return Seek(offset, origin);
    }

    void RequireSeekableRead()
    {
        if (!locked)
            throw new InvalidOperationException("Cannot SeekRead on an unlocked Packet.");
    }

    // Past the end is allowed, as in a stream: reads fail there, and writes fill the gap with zeros.
    long Seek(long offset, SeekOrigin origin)
    {
        var start = origin switch { SeekOrigin.Begin => 0, SeekOrigin.Current => position, _ => length };
        if (offset < -start || offset > int.MaxValue - start)
            throw new ArgumentOutOfRangeException(nameof(offset));
        return position = start + (int)offset;
    }
}
