using System.Buffers.Binary;
using ZyrMobile.Crypto;
using ZyrMobile.Net;

namespace KestravaSecurityApi;

/// <summary>
/// The packet security of one connection, for either of its ends: turns packets into frames and received bytes into
/// packets, once both ends have agreed on keys. A failure in here ends the connection; nothing is rolled back.
/// </summary>
/// <remarks>
/// A frame is a size word (15 bits of payload length, the top bit for "enciphered"), the opcode, a count byte,
/// a check byte and the payload. All but the size word is enciphered, padded with zeros to whole blocks.
/// </remarks>
/// <param name="enciphered">Opcodes that always travel enciphered; those that this program knows without it.</param>
public sealed partial class Security(IEnumerable<ushort>? enciphered = null) : IDisposable
{
    /// <summary>The longest payload that is put together from several frames.</summary>
    public const int MaxMassiveBytes = Packet.MaxMassiveBytes;

    const int SizeLength = 2, HeaderLength = 6;
    internal const ushort SetupOpcode = 0x5000, AcceptOpcode = 0x9000;
    const ushort EncipheredBit = 0x8000;
    const ushort MassiveOpcode = 0x600D;
    const int MassiveHeaderLength = 5, MassiveChunk = 4089;
    const int BufferSize = 1 << 16; // more than the longest frame

    readonly Lock gate = new();
    readonly Blowfish cipher = new();
    readonly HashSet<ushort> encipheredOpcodes = [.. enciphered ?? Opcodes.AlwaysEnciphered];
    readonly Queue<Packet> handshakePackets = []; // these leave before all others
    readonly Queue<Packet> outgoing = [];
    readonly List<Packet> incoming = [];

    readonly byte[] buffer = new byte[BufferSize]; // received bytes that are no whole frame yet, at the front
    int buffered;
    Packet? massive;
    int massiveFramesLeft;

    /// <summary>Queues a packet; it is framed when the connection takes it.</summary>
    public void Send(Packet packet)
    {
        if (packet.Opcode is SetupOpcode or AcceptOpcode)
            throw new ArgumentException("[SecurityAPI::Send] Handshake packets cannot be sent through this function.");
        lock (gate)
            outgoing.Enqueue(packet);
    }

    /// <summary>Packets of this opcode leave a client enciphered, whatever they say themselves.</summary>
    public void AddEncryptedOpcode(ushort opcode)
    {
        lock (gate)
            encipheredOpcodes.Add(opcode);
    }

    /// <summary>Until both ends agree, only the handshake's own packets may leave.</summary>
    public bool HasPacketToSend
    {
        get
        {
            lock (gate)
                return handshakePackets.Count > 0 || accepted && outgoing.Count > 0;
        }
    }

    /// <summary>Frames every packet that may leave by now, in order; null for none.</summary>
    public List<(byte[] Frame, Packet Packet)>? TransferOutgoing()
    {
        lock (gate)
        {
            List<(byte[], Packet)>? frames = null;
            while (handshakePackets.TryDequeue(out var packet) || accepted && outgoing.TryDequeue(out packet))
                (frames ??= []).Add((Frame(packet), packet));
            return frames;
        }
    }

    /// <summary>Whether a frame from <see cref="TransferOutgoing"/> travels enciphered.</summary>
    public static bool IsEnciphered(ReadOnlySpan<byte> frame) => (frame[1] & EncipheredBit >> 8) != 0;

    /// <summary>Moves the packets that have arrived to the end of the list; false for none.</summary>
    public bool TransferIncoming(List<Packet> packets)
    {
        lock (gate)
        {
            var any = incoming.Count > 0;
            packets.AddRange(incoming);
            incoming.Clear();
            return any;
        }
    }

    /// <summary>Takes received bytes, which may begin and end anywhere in a frame.</summary>
    public void Recv(ReadOnlySpan<byte> received)
    {
        lock (gate)
            while (!received.IsEmpty)
            {
                var count = Math.Min(received.Length, BufferSize - buffered);
                received[..count].CopyTo(buffer.AsSpan(buffered));
                received = received[count..];
                buffered += count;
                TakeFrames();
            }
    }

    /// <summary>Drops every packet that waits.</summary>
    public void Dispose()
    {
        lock (gate)
        {
            handshakePackets.Clear();
            outgoing.Clear();
            incoming.Clear();
            massive = null;
        }
    }

    byte[] Frame(Packet packet)
    {
        packet.Lock();
        var payload = packet.GetBytes();
        if (packet.Massive)
            return FrameMassive(packet.Opcode, payload);

        if (payload.Length > Packet.MaxPayload)
            throw TooLarge();
        var encrypted = packet.Encrypted || !isServer && LeavesEnciphered(packet.Opcode);
        var frame = new byte[FrameLength(payload.Length, encrypted && options.HasFlag(SecurityFlags.Blowfish))];
        payload.CopyTo(frame, HeaderLength);
        Seal(frame, packet.Opcode, payload.Length, encrypted);
        return frame;
    }

    bool LeavesEnciphered(ushort opcode) =>
        encipheredOpcodes.Contains(opcode) || options.HasFlag(SecurityFlags.Blowfish) && Opcodes.IsPassword(opcode);

    byte[] FrameMassive(ushort opcode, byte[] payload)
    {
        var chunks = (payload.Length + MassiveChunk - 1) / MassiveChunk;
        if (chunks > ushort.MaxValue)
            throw TooLarge();
        var frames = new byte[HeaderLength + MassiveHeaderLength + chunks * (HeaderLength + 1) + payload.Length];

        var head = frames.AsSpan(0, HeaderLength + MassiveHeaderLength);
        head[HeaderLength] = 1;
        BinaryPrimitives.WriteUInt16LittleEndian(head[(HeaderLength + 1)..], (ushort)chunks);
        BinaryPrimitives.WriteUInt16LittleEndian(head[(HeaderLength + 3)..], opcode);
        Seal(head, MassiveOpcode, MassiveHeaderLength, false);

        var rest = frames.AsSpan(head.Length);
        for (var start = 0; start < payload.Length; start += MassiveChunk)
        {
            var chunk = payload.AsSpan(start, Math.Min(MassiveChunk, payload.Length - start));
            var frame = rest[..(HeaderLength + 1 + chunk.Length)];
            chunk.CopyTo(frame[(HeaderLength + 1)..]);
            Seal(frame, MassiveOpcode, 1 + chunk.Length, false);
            rest = rest[frame.Length..];
        }
        return frames;
    }

    // Writes the header before the payload that stands in its place, sums the frame and enciphers it.
    void Seal(Span<byte> frame, ushort opcode, int length, bool encrypted)
    {
        var enciphers = encrypted && options.HasFlag(SecurityFlags.Blowfish);
        BinaryPrimitives.WriteUInt16LittleEndian(frame[SizeLength..], opcode);
        if (!isServer && checks is not null)
        {
            // The sum counts the bit even where no cipher is in use and the frame goes out plain.
            WriteSizeWord(frame, length, encrypted);
            frame[4] = checks.NextCount();
            frame[5] = checks.CheckOf(frame[..(HeaderLength + length)]);
        }
        WriteSizeWord(frame, length, enciphers);
        if (enciphers)
            cipher.Encipher(frame[SizeLength..]);
    }

    void TakeFrames()
    {
        var start = 0;
        try
        {
            while (buffered - start >= SizeLength)
            {
                var sizeWord = BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(start));
                var enciphered = (sizeWord & EncipheredBit) != 0;
                if (enciphered && !options.HasFlag(SecurityFlags.Blowfish))
                    throw new InvalidDataException("[SecurityAPI::Recv] An enciphered frame arrived, but no cipher was agreed on.");
                var length = sizeWord & Packet.MaxPayload;
                var frame = FrameLength(length, enciphered);
                if (frame > buffered - start)
                    break;
                start += frame;
                TakeFrame(buffer.AsSpan(start - frame, frame), length, enciphered);
            }
        }
        finally
        {
            buffer.AsSpan(start, buffered - start).CopyTo(buffer);
            buffered -= start;
        }
    }

    void TakeFrame(Span<byte> frame, int length, bool enciphered)
    {
        if (enciphered)
            cipher.Decipher(frame[SizeLength..]);
        frame = frame[..(HeaderLength + length)];
        var opcode = BinaryPrimitives.ReadUInt16LittleEndian(frame[SizeLength..]);
        if (isServer && checks is not null)
            Verify(frame, opcode, enciphered);

        var payload = frame[HeaderLength..];
        if (opcode is SetupOpcode or AcceptOpcode)
        {
            var packet = Packet.Received(opcode, enciphered, false, payload.ToArray());
            Handshake(packet);
            packet.SeekRead(0, SeekOrigin.Begin);
            incoming.Add(packet);
        }
        else if (isServer && !accepted)
            throw new InvalidDataException("[SecurityAPI::Recv] The client has not accepted the handshake.");
        else if (opcode == MassiveOpcode)
            TakeMassive(payload, enciphered);
        else
            incoming.Add(Packet.Received(opcode, enciphered, false, payload.ToArray()));
    }

    void Verify(Span<byte> frame, ushort opcode, bool enciphered)
    {
        if (frame[4] != checks!.NextCount())
            throw new InvalidDataException("[SecurityAPI::Recv] Count byte mismatch.");
        var summedAsEnciphered = enciphered || !options.HasFlag(SecurityFlags.Blowfish) && encipheredOpcodes.Contains(opcode);
        WriteSizeWord(frame, frame.Length - HeaderLength, summedAsEnciphered);
        var check = frame[5];
        frame[5] = 0;
        if (check != checks.CheckOf(frame))
            throw new InvalidDataException("[SecurityAPI::Recv] CRC byte mismatch.");
    }

    // The first frame tells the opcode and the number of frames that follow with the payload.
    void TakeMassive(ReadOnlySpan<byte> payload, bool enciphered)
    {
        if (payload.IsEmpty || payload[0] == 1 && payload.Length < MassiveHeaderLength)
            throw new EndOfStreamException("[SecurityAPI::Recv] A 0x600D packet ends too early.");
        if (payload[0] == 1)
        {
            massiveFramesLeft = BinaryPrimitives.ReadUInt16LittleEndian(payload[1..]);
            massive = new(BinaryPrimitives.ReadUInt16LittleEndian(payload[3..]), enciphered, massive: true);
        }
        else
        {
            if (massive is null)
                throw new InvalidDataException("[SecurityAPI::Recv] A malformed 0x600D packet was received.");
            if (massive.Length + payload.Length - 1 > MaxMassiveBytes)
                throw new InvalidDataException($"[SecurityAPI::Recv] A 0x600D message is larger than {MaxMassiveBytes} bytes.");
            massive.WriteUInt8Array(payload[1..]);
            massiveFramesLeft--;
        }
        if (massiveFramesLeft > 0)
            return;
        massive.Lock();
        incoming.Add(massive);
        massive = null;
    }

    static int FrameLength(int payload, bool enciphered) =>
        enciphered ? SizeLength + BlowfishKey.PaddedLength(HeaderLength - SizeLength + payload) : HeaderLength + payload;

    static void WriteSizeWord(Span<byte> frame, int length, bool enciphered) =>
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)(length | (enciphered ? EncipheredBit : 0)));

    static ArgumentException TooLarge() => new("[SecurityAPI::FormatPacket] Payload is too large!");
}
