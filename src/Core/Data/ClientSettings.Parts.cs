/*
 * Collects the rows of a settings answer over several packets and makes one ClientSettings of
 * them. Read takes each packet and ReadRows adds its rows to a shared dictionary, which part 0
 * empties first. The last part yields the settings; a damaged one clears what was gathered.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

public sealed partial class ClientSettings
{
    internal const ushort RequestOpcode = 0x1238, AnswerOpcode = 0x1239;
    const int MaxTextBytes = 4000;

    /// <summary>Gathers an answer, which comes in numbered parts. A damaged part discards the whole answer.</summary>
    public sealed class Parts
    {
        const int HeaderBytes = 4, LeastRowBytes = 4;

        readonly Dictionary<string, string> rows = new(StringComparer.Ordinal);

        /// <summary>The finished settings when this packet completes an answer, else null.</summary>
        public ClientSettings? Read(Packet? packet)
        {
            if (packet is not { Opcode: AnswerOpcode })
                return null;
            if (!ReadRows(packet, out var last))
            {
                Reset();
                return null;
            }
            if (!last)
                return null;
            // The constructor copies the rows into its own dictionary, so the Reset that follows
            // leaves the finished settings whole.
            var settings = new ClientSettings(rows!);
            Reset();
            return settings;
        }

        public void Reset() => rows.Clear();

        bool ReadRows(Packet packet, out bool last)
        {
            last = false;
            if (packet.RemainingRead() < HeaderBytes)
                return false;
            var index = packet.ReadUInt8();
            // The index counts from 0: index 2 of 3 parts is the last.
            last = index + 1 == packet.ReadUInt8();
            var count = packet.ReadUInt16();
            if (index == 0)
                Reset();
            // Each row needs at least 4 bytes, so a count of 100 with under 400 bytes left fails
            // before any row is stored.
            if (packet.RemainingRead() < count * LeastRowBytes)
                return false;
            for (var i = 0; i < count; i++)
            {
                if (!packet.TryReadText(MaxTextBytes, out var key) || !packet.TryReadText(MaxTextBytes, out var value, lines: true))
                    return false;
                Store(rows, key, value);
            }
            return true;
        }
    }
}
