using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum CosSaleCheck
{
    Offer, NotStable, Riding, CannotSell, HasItems,

    /// <summary>Nothing to offer and nothing to say.</summary>
    Silent,
}

/// <summary>Selling a pet or vehicle to a stable.</summary>
public static class CosSaleRules
{
    /// <summary>What an NPC offers who buys pets.</summary>
    public const byte StableMode = 11;

    public const ushort SellRequest = 0x70C7, SellResponse = 0xB0C7;
    public const byte SellOperation = 3;

    /// <summary>Desktop pixels of the box that offers the sale.</summary>
    public const int BoxWidth = 308, BoxHeight = 148;
    public const ushort NotStableCode = 0x1845, RidingCode = 0x4409, CannotSellCode = 0x440A, HasItemsCode = 0x440B;

    /// <summary>Kinds of the server's messages: about items and about pets.</summary>
    public const byte ItemMessages = ServerMessages.Item, CosMessages = ServerMessages.Cos;

    public static Packet Sell(uint npcUid)
    {
        var packet = new Packet(SellRequest);
        packet.WriteUInt32(npcUid);
        packet.WriteUInt8(SellOperation);
        return packet;
    }

    /// <returns>True only for a refusal with its reason.</returns>
    public static bool TryReadRefusal(Packet? packet, out ushort error)
    {
        const byte refused = 2;

        error = 0;
        if (packet is null || packet.RemainingRead() < 3 || packet.ReadUInt8() != refused)
            return false;
        error = packet.ReadUInt16();
        return true;
    }

    /// <param name="statusWindow">The pet is shown to the player.</param>
    public static CosSaleCheck Check(bool stableNpc, bool riding, CosInfo? cos, bool statusWindow) => cos switch
    {
        _ when !stableNpc => CosSaleCheck.NotStable,
        _ when riding => CosSaleCheck.Riding,
        null => CosSaleCheck.CannotSell,
        _ when HasItems(cos) => CosSaleCheck.HasItems,
        _ when !statusWindow => CosSaleCheck.Silent,
        _ => cos.Ref is { CanSell: true } ? CosSaleCheck.Offer : CosSaleCheck.CannotSell,
    };

    public static bool HasItems(CosInfo? cos) => cos?.Items.Values.Any(static item => !item.IsEmpty) == true;

    /// <summary>What the player is told.</summary>
    public static bool Refusal(CosSaleCheck check, out byte type, out ushort code)
    {
        (type, code) = check switch
        {
            CosSaleCheck.NotStable => (ItemMessages, NotStableCode),
            CosSaleCheck.Riding => (CosMessages, RidingCode),
            CosSaleCheck.CannotSell => (CosMessages, CannotSellCode),
            CosSaleCheck.HasItems => (CosMessages, HasItemsCode),
            _ => (CosMessages, (ushort)0),
        };
        return code != 0;
    }

    public static string PriceText(RefObject? row) => (row?.SellPrice ?? 0).ToString(CultureInfo.InvariantCulture);
    public static string? IconPath(RefObject? row) => IconFile.Of(row?.IconPath);
}
