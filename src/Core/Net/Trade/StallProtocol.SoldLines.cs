/*
 * Adds the chat lines of one stall sale to the caller's list; ReadEvent calls it with the good as
 * it stood before the new goods replace it.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the owner and his visitors read when something was sold.
public static partial class StallProtocol
{
    public const string SoldKey = "UIIT_MSG_STREET_STORE_SELL_COMMODITY", NetworkSoldKey = "UIIT_MSG_WARENETWORK_BUY_SUCCESS", CommissionKey = "UIIT_MSG_WARENETWORK_CHARGE";

    static void TellSale(StallGood good, string buyer, bool byNetwork, bool isMine, GameData data, List<string> lines, int feePercent)
    {
        var item = data.DisplayName(good.Item.Ref) ?? "an item";
        lines.Add(byNetwork
            ? Line(NetworkSoldKey, "[%s] has purchased [%s] through stall network.", buyer, item)
            : Line(SoldKey, "[%s]bought item [%s].", buyer, item));
        // Only the owner reads the fee: for a price of 12345 at 5 percent, 123 * 5 + 45 * 5 / 100
        // gives 617.
        if (byNetwork && isMine)
            lines.Add(Line(CommissionKey, "[%s]gold has been paid as commission.", GoldText.Format(Commission(good.Price, feePercent))));

        string Line(string key, string fallback, params object?[] values) =>
            GameTextFormat.Fill(data.Names?.Get(key) is { Length: > 0 } text ? text : fallback, values);
    }
}
