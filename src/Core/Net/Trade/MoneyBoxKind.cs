namespace ZyrMobile.Net;

/// <summary>What an amount of money is asked for.</summary>
public enum MoneyBoxKind : byte
{
    Deposit = 3, Withdraw = 4, Exchange = 8, Drop = 9, StallRegister = 10, StallBuy = 11, GuildDeposit = 18, GuildWithdraw = 19,
}
