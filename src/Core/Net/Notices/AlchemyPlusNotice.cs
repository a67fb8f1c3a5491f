using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Tells everybody that a player has raised an item's plus.</summary>
public static class AlchemyPlusNotice
{
    public const ushort Opcode = 0xAA26;
    public const int MaxName = 127, MaxText = 511;
    public const string TextKey = "BRENX_ALCHEMY_PLUS_NOTIFICATION", TextFallback = "[%s] has succeeded in augmenting [%s]'s [%d] level.";

    const int MaxRecord = 512;

    /// <param name="ChatBoxType">Of the line of chat that repeats it; 0 for none.</param>
    /// <param name="Record">The item, as links in the chat carry it.</param>
    public readonly record struct Notice(string Name, byte Plus, byte AlertType, byte ChatBoxType, bool SystemBox, uint Color, byte[] Record);

    public static bool TryRead(Packet packet, out Notice notice)
    {
        const int head = 4 + sizeof(uint);

        notice = default;
        if (!packet.TryReadPlayerText(MaxName, out var name) || packet.RemainingRead() - head is < 1 or > MaxRecord)
            return false;
        notice = new(name, packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8() == 1, packet.ReadUInt32(),
            packet.ReadUInt8Array(packet.RemainingRead()));
        return true;
    }

    public static string Text(in Notice notice, string? itemName, Func<string, string?>? lookup) =>
        BrenxText.Printf(BrenxText.Row(lookup, TextKey, TextFallback), [notice.Name, itemName, BrenxText.Number(notice.Plus)], MaxText);
}
