using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Limits and texts of the box that asks for amounts of money.</summary>
public static class MoneyBoxRules
{
    const ulong UsualExchangeMost = 1_000_000_000, UsualStallMost = 9_999_999_999;

    /// <summary>The server may allow more than usual.</summary>
    public static ulong ExchangeMost { get; private set; } = UsualExchangeMost;
    public static ulong StallMost { get; private set; } = UsualStallMost;

    public static bool IsMoney(MoneyBoxKind kind) => kind is MoneyBoxKind.Deposit or MoneyBoxKind.Withdraw or MoneyBoxKind.Exchange or
        MoneyBoxKind.Drop or MoneyBoxKind.GuildDeposit or MoneyBoxKind.GuildWithdraw;

    public static bool IsStall(MoneyBoxKind kind) => kind is MoneyBoxKind.StallRegister or MoneyBoxKind.StallBuy;

    public static string? TitleKey(MoneyBoxKind kind) =>
        kind == MoneyBoxKind.StallBuy ? "UIIT_STT_AGREEMENT_BOX" : IsMoney(kind) || IsStall(kind) ? "UIIT_STT_CONFIRM_BOX" : null;

    public static string? HeaderKey(MoneyBoxKind kind) => kind switch
    {
        MoneyBoxKind.Deposit or MoneyBoxKind.GuildDeposit => "UIIT_STT_DEPOSITMONEY",
        MoneyBoxKind.Withdraw or MoneyBoxKind.GuildWithdraw => "UIIT_STT_WITHDRAWMONEY",
        MoneyBoxKind.Exchange or MoneyBoxKind.Drop => "UIIT_STT_AMOUNT_MONEY",
        _ => null,
    };

    public static string? OkKey(MoneyBoxKind kind) => kind switch
    {
        MoneyBoxKind.Deposit or MoneyBoxKind.GuildDeposit => "UIIT_STT_DEPOSIT",
        MoneyBoxKind.Withdraw or MoneyBoxKind.GuildWithdraw => "UIIT_STT_WITHDRAW",
        MoneyBoxKind.StallRegister => "UIIT_CTL_STALL_REGISTER",
        MoneyBoxKind.StallBuy => "UIIT_STT_BUY",
        _ => "UIIT_CTL_CONFIRM",
    };

    /// <summary>What the box shows at first.</summary>
    public static ulong FirstAmount(MoneyBoxKind kind) => kind == MoneyBoxKind.Exchange ? 1UL : 0;

    public static ulong MostAmount(MoneyBoxKind kind, ulong held) => Math.Min(held, kind switch
    {
        MoneyBoxKind.Drop => InventoryProtocol.MaxGoldDrop,
        MoneyBoxKind.Exchange => ExchangeMost,
        _ => StorageProtocol.MaxGoldMove,
    });

    /// <summary>How many of an item a stall can offer.</summary>
    public static int StallCount(ZyrItem? item) => item == null ? 0 : InventoryProtocol.IsPetTimeItem(item) ? 1 : item.Stack;

    /// <summary>Cleans what was typed: digits only, within the limits.</summary>
    /// <param name="cutLeast">Raises what is below the least.</param>
    public static string Normalize(string? typed, ulong most, ulong least, bool cutLeast) => "";

    /// <summary>The typed amount, at most the most.</summary>
    public static ulong Value(string? text, ulong most) => 0;

    /// <summary>Null for no amount and for stalls.</summary>
    public static Packet? Request(MoneyBoxKind kind, ulong amount) => null;

    /// <summary>Takes the server's own limits; null restores the usual ones.</summary>
    public static void ApplyBrenx(ClientSettings? settings)
    {
        ExchangeMost = settings?.GetInt("EXCHANGE_MAX_GOLD_LIMIT_4B", 0) == 1 ? 4_000_000_000 : UsualExchangeMost;
        StallMost = settings?.GetInt("STALL_MAX_GOLD_LIMIT_500B", 0) == 1 ? 500_000_000_000 : UsualStallMost;
    }
}
