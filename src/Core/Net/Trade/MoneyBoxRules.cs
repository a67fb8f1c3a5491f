using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Texts of the box that asks for amounts of money.</summary>
public static partial class MoneyBoxRules
{
    /// <summary>The layout of the box: its file, its section, and the desktop pixels of the box and of its field for gold.</summary>
    public const string Layout = "ifmessagebox.txt", Section = "MsgBoxStoreMoney", GoldIcon = @"icon\mini_gold_icon.ddj";
    public const int Width = 308, Height = 148, AmountX = 121, AmountY = 66, AmountWidth = 121, AmountHeight = 24;

    /// <summary>The largest number that can be typed.</summary>
    public const ulong EditMost = NumPadInput.MaxValue;
    public const int MaxDigits = NumPadInput.MaxDigits;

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

    /// <summary>How many of an item a stall can offer.</summary>
    public static int StallCount(ZyrItem? item) => item == null ? 0 : InventoryProtocol.IsPetTimeItem(item) ? 1 : item.Stack;

    /// <summary>Cleans what was typed: digits only, within the limits. What has no digit is empty.</summary>
    /// <param name="cutLeast">Raises what is below the least.</param>
    public static string Normalize(string? typed, ulong most, ulong least, bool cutLeast)
    {
        var (value, digits) = Read(typed);
        if (digits == 0)
            return "";
        var cap = Math.Min(most, EditMost);
        if (digits > MaxDigits || value > cap)
            value = cap;
        else if (cutLeast && value < least)
            value = least;
        return value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The typed amount, at most the most.</summary>
    public static ulong Value(string? text, ulong most) => Math.Min(Read(text).Value, Math.Min(most, EditMost));

    /// <summary>Null for no amount and for stalls.</summary>
    public static Packet? Request(MoneyBoxKind kind, ulong amount) => amount == 0 ? null : kind switch
    {
        MoneyBoxKind.Deposit => StorageProtocol.Gold(into: true, amount),
        MoneyBoxKind.Withdraw => StorageProtocol.Gold(into: false, amount),
        MoneyBoxKind.GuildDeposit => StorageProtocol.GuildGold(into: true, amount),
        MoneyBoxKind.GuildWithdraw => StorageProtocol.GuildGold(into: false, amount),
        MoneyBoxKind.Exchange => ExchangeProtocol.OfferGold(amount),
        MoneyBoxKind.Drop => InventoryProtocol.DropGold(amount),
        _ => null,
    };

    // Reads the digits alone. A value that grew past what can be typed stays there.
    static (ulong Value, int Digits) Read(string? text)
    {
        var (value, digits) = (0UL, 0);
        foreach (var c in text ?? "")
            if (char.IsAsciiDigit(c))
            {
                value = Math.Min(value * 10 + (ulong)(c - '0'), EditMost + 1);
                digits++;
            }
        return (value, digits);
    }
}

/// <summary>What an amount of money is asked for.</summary>
public enum MoneyBoxKind : byte
{
    Deposit = 3, Withdraw = 4, Exchange = 8, Drop = 9, StallRegister = 10, StallBuy = 11, GuildDeposit = 18, GuildWithdraw = 19,
}
