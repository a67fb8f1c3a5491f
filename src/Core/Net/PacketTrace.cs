/*
 * Keeps the newest packets of a connection in a ring and turns them into report lines. Recording
 * overwrites the oldest slot once the ring is full; a snapshot copies the ring and formats the
 * copy, and the writer prints that under a heading. The running total alone tells which slots are
 * valid and which comes next. One lock guards the total and both arrays, so packets can be
 * recorded while another thread reports.
 */
using System.Globalization;
using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The last packets of a connection in both directions, for close and crash reports.</summary>
public sealed class PacketTrace
{
    public const int Capacity = 64;
    public const int MaxBytes = 256;

    readonly Lock gate = new();
    readonly Entry[] entries = new Entry[Capacity];
    /// <summary>
    /// Slot n owns the MaxBytes bytes from n * MaxBytes. Only the first Kept of them belong to its
    /// entry; the rest may be left from an earlier packet.
    /// </summary>
    readonly byte[] kept = new byte[Capacity * MaxBytes];
    long total;

    public enum Direction : byte { In, Out }

    /// <summary>Packets since the beginning or the last <see cref="Clear"/>.</summary>
    public long Total
    {
        get
        {
            lock (gate)
                return total;
        }
    }

    public int Count => (int)Math.Min(Total, Capacity);

    /// <summary>Whether a packet's bytes are never kept, as <see cref="Opcodes"/> says.</summary>
    public static bool IsSensitive(ushort opcode) => Opcodes.IsSecret(opcode);

    public void Record(Direction direction, Packet packet, bool encrypted) =>
        Record(direction, packet.Opcode, encrypted, packet.Massive, packet.GetBytes());

    public void Record(Direction direction, ushort opcode, bool encrypted, bool massive, ReadOnlySpan<byte> payload)
    {
        // The entry still gets the full length: of 300 bytes 256 are kept, and Format marks the
        // cut.
        var bytes = IsSensitive(opcode) ? [] : payload[..Math.Min(payload.Length, MaxBytes)];
        var entry = new Entry(DateTime.UtcNow, direction, opcode, encrypted, massive, payload.Length, bytes.Length);
        lock (gate)
        {
            // Uses the total before it grows: at 64 the slot is 0, the oldest.
            var slot = (int)(total++ % Capacity);
            entries[slot] = entry;
            bytes.CopyTo(kept.AsSpan(slot * MaxBytes));
        }
    }

    public void Clear()
    {
        // Old entries stay in the arrays but are out of reach, as Snapshot reads only below the
        // total.
        lock (gate)
            total = 0;
    }

    /// <summary>One line a packet, the oldest first.</summary>
    public List<string> Snapshot()
    {
        Entry[] held;
        byte[] bytes;
        long end;
        // All three are copied together so that they match; formatting then runs without holding
        // up Record.
        lock (gate)
            (held, bytes, end) = ([.. entries], [.. kept], total);

        var lines = new List<string>();
        var line = new StringBuilder();
        // With a total of 70 this runs from 6 to 69: slots 6 to 63, then 0 to 5.
        for (var i = Math.Max(0, end - Capacity); i < end; i++)
        {
            var slot = (int)(i % Capacity);
            lines.Add(Format(line.Clear(), held[slot], bytes.AsSpan(slot * MaxBytes, held[slot].Kept)));
        }
        return lines;
    }

    public void WriteTo(TextWriter writer)
    {
        ArgumentNullException.ThrowIfNull(writer);
        var count = Total;
        var lines = Snapshot();
        writer.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"last {lines.Count} of {count} packets (oldest first, UTC, first {MaxBytes} bytes):"));
        foreach (var line in lines)
            writer.WriteLine(line);
    }

    static string Format(StringBuilder line, Entry entry, ReadOnlySpan<byte> bytes)
    {
        line.Append(CultureInfo.InvariantCulture, $"{entry.Time:yyyy-MM-dd HH:mm:ss.fff}Z {(entry.Direction == Direction.Out ? "OUT" : "IN ")} ");
        line.Append(CultureInfo.InvariantCulture, $"0x{entry.Opcode:X4}{(entry.Encrypted ? " enc" : "    ")}{(entry.Massive ? " massive" : "")} {entry.Length,5} B");
        // Without this, a secret packet would look merely cut short.
        if (IsSensitive(entry.Opcode))
            return line.Append(": [not kept]").ToString();
        if (!bytes.IsEmpty)
            line.Append(':');
        foreach (var value in bytes)
            line.Append(CultureInfo.InvariantCulture, $" {value:X2}");
        return line.Append(bytes.Length < entry.Length ? " …" : "").ToString();
    }

    readonly record struct Entry(DateTime Time, Direction Direction, ushort Opcode, bool Encrypted, bool Massive, int Length, int Kept);
}
