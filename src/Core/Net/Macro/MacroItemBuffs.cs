/*
 * Keeps the ids of item effects that are on the player, in order of arrival and without repeats.
 * Read turns a server message into an Add or a Remove, and MacroScrollTimers goes through the ids
 * by index to see whether a scroll still works.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Items whose effect the player has on him, as the server tells.</summary>
public sealed class MacroItemBuffs
{
    public const ushort Opcode = BuffProtocol.RemainTime;
    public const int MaxEntries = 64;

    const byte OfItem = 1;

    readonly List<uint> ids = new(8);

    public int Count => ids.Count;
    public uint this[int index] => ids[index];

    public bool Has(uint id) => ids.Contains(id);
    public void Clear() => ids.Clear();

    public bool Add(uint id)
    {
        // When the list is full a new id is dropped; those already held stay.
        if (ids.Count >= MaxEntries || Has(id))
            return false;
        ids.Add(id);
        return true;
    }

    public bool Remove(uint id) => ids.Remove(id);

    /// <returns>False when the message is about something else.</returns>
    public bool Read(Packet? packet)
    {
        // Two bytes and three uints make 14 bytes, checked before anything is read. A message
        // refused for its first or second byte has already been read that far.
        if (packet == null || packet.RemainingRead() < 2 + 3 * sizeof(uint) || packet.ReadUInt8() is not (3 or 9) || packet.ReadUInt8() != OfItem)
            return false;
        var (id, left, total) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        // Only zero in both times ends the effect. A repeated message for a running one changes
        // nothing, as Add refuses known ids.
        if (left != 0 || total != 0)
            Add(id);
        else
            Remove(id);
        return true;
    }
}
