using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Choices that the server keeps for each character: it tells all of them, and gets them back one by one.</summary>
public static class ClientConfigProtocol
{
    public const ushort ListOpcode = 0xAA77, SaveOpcode = 0x7467;

    /// <summary>Types of rows.</summary>
    public const byte FirstType = 1, LastType = 11, TypeSkillBar = 1, TypeGameSettings = 6;

    /// <summary>Pages of <see cref="TypeGameSettings"/>.</summary>
    public const byte PageSettings = 1, PageAlerts = 2;

    public const int MaxRowsPerPacket = 500, RowBytes = 3 + sizeof(uint);

    /// <summary>Most rows of other types that anybody remembers.</summary>
    public const int MaxKeptRows = 1024;

    /// <param name="Slot">Number of the choice on its page.</param>
    public readonly record struct Row(byte Type, byte Slot, byte Page, uint Value);

    /// <summary>Of a list that is cut short, the whole rows count.</summary>
    /// <returns>False for a packet without a list.</returns>
    public static bool Read(Packet packet, List<Row> into)
    {
        into.Clear();
        if (packet.RemainingRead() < sizeof(uint))
            return false;
        for (var left = Math.Min(packet.ReadUInt32(), MaxRowsPerPacket); left > 0 && packet.RemainingRead() >= RowBytes; left--)
            if (new Row(packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32()) is { Type: >= FirstType and <= LastType } row)
                into.Add(row);
        return true;
    }

    /// <summary>Null for a type that the server doesn't know.</summary>
    public static Packet? Save(byte type, byte slot, byte page, uint value)
    {
        if (type is < FirstType or > LastType)
            return null;
        var packet = new Packet(SaveOpcode);
        packet.WriteUInt8Array([type, slot, page]);
        packet.WriteUInt32(value);
        return packet;
    }
}
