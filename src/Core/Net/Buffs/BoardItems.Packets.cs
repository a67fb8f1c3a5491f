using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells of the items. Readers answer false for notices that are cut short.
public static partial class BoardItems
{
    public const ushort LinkedAdded = 0x3159, LinkedRemoved = 0x315B, LinkedRefilled = 0x3161, LinkedUsed = 0xB15F;
    public const ushort TicketAdded = 0x3209, TicketAdded2 = 0x320A, TicketRemoved = 0x320B, PauseOpcode = 0x34BF;

    /// <summary>Modes of <see cref="BoardItemInfo"/>.</summary>
    public const byte PutMode = 1, UnlockMode = 2;

    const byte Accepted = 1, Refused = 2;
    const int Word = sizeof(uint);

    /// <summary>
    /// Reads a notice about a timed item, which shares its opcode with the time of buffs: false for those, which can then be
    /// read from their start. One that is cut short is nothing (mode 0).
    /// </summary>
    public static bool TryReadBoardInfo(Packet? packet, out BoardItemInfo info)
    {
        info = default;
        if (packet == null || packet.RemainingRead() < 1)
            return false;
        var category = packet.ReadUInt8();
        if (category is not (3 or 9))
        {
            packet.SeekRead(-1, SeekOrigin.Current);
            return false;
        }
        info = info with { Category = category };
        var mode = packet.RemainingRead() < 1 ? (byte)0 : packet.ReadUInt8();
        if (mode == UnlockMode && packet.RemainingRead() >= sizeof(ushort) + Word)
            info = info with { Mode = mode, Message = packet.ReadUInt16(), ItemId = packet.ReadUInt32() };
        else if (mode == PutMode && packet.RemainingRead() >= 3 * Word)
        {
            var put = info with { Mode = mode, ItemId = packet.ReadUInt32(), SecondsLeft = packet.ReadUInt32(), PlaySeconds = packet.ReadUInt32() };
            if (!put.Adds)
                info = put;
            else if (packet.RemainingRead() >= 1)
                info = put with { Off = packet.ReadUInt8() };
        }
        return true;
    }

    public static bool TryReadLinkedAdded(Packet? packet, out uint item, out uint secondsLeft, out uint linked, out byte count)
    {
        (item, secondsLeft, linked, count) = (0, 0, 0, 0);
        if (!Has(packet, 3 * Word + 1))
            return false;
        (item, secondsLeft, linked, count) = (packet!.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    public static bool TryReadLinkedRemoved(Packet? packet, out uint item, out uint linked)
    {
        (item, linked) = (0, 0);
        if (!Has(packet, 2 * Word))
            return false;
        (item, linked) = (packet!.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    public static bool TryReadLinkedRefilled(Packet? packet, out uint item, out uint linked) => TryReadLinkedRemoved(packet, out item, out linked);

    /// <param name="error">Why it was refused; 0 when one was used.</param>
    public static bool TryReadLinkedUsed(Packet? packet, out uint linked, out ushort error)
    {
        (linked, error) = (0, 0);
        if (!Has(packet, 1))
            return false;
        switch (packet!.ReadUInt8())
        {
            case Accepted when Has(packet, 2 * Word):
                packet.ReadUInt32();
                linked = packet.ReadUInt32();
                return true;
            case Refused when Has(packet, sizeof(ushort)):
                error = packet.ReadUInt16();
                return true;
            default:
                return false;
        }
    }

    public static bool TryReadTicketAdded(Packet? packet, out uint secondsLeft, out uint item)
    {
        (secondsLeft, item) = (0, 0);
        if (!Has(packet, 3 * Word))
            return false;
        packet!.ReadUInt32();
        (secondsLeft, item) = (packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    public static bool TryReadTicketRemoved(Packet? packet, out uint item)
    {
        item = 0;
        if (!Has(packet, 2 * Word))
            return false;
        packet!.ReadUInt32();
        item = packet.ReadUInt32();
        return true;
    }

    /// <param name="state">See <see cref="ActiveState"/>.</param>
    public static Packet PauseRequest(byte category, byte state)
    {
        var packet = new Packet(PauseOpcode);
        packet.WriteUInt8Array([category, state]);
        return packet;
    }

    static bool Has(Packet? packet, int bytes) => packet?.RemainingRead() >= bytes;
}

/// <summary>A timed item of the player changed.</summary>
/// <param name="Mode">1 puts it on the board or takes it off, 2 unlocks it, 0 is nothing.</param>
public readonly record struct BoardItemInfo(byte Category, byte Mode, uint ItemId, uint SecondsLeft, uint PlaySeconds, byte Off, ushort Message)
{
    /// <summary>It is put on the board.</summary>
    public bool Adds => SecondsLeft != 0 || PlaySeconds != 0;
}
