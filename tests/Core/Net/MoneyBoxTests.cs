using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Tests.Core.Net;

public class MoneyBoxTests
{
    [Theory]
    [InlineData("12a3", 100, 0, false, "100")]
    [InlineData("1,000", 5000, 0, false, "1000")]
    [InlineData("007", 100, 0, false, "7")]
    [InlineData("gold", 100, 1, true, "")]
    [InlineData(null, 100, 1, true, "")]
    [InlineData("0", 100, 1, true, "1")]
    [InlineData("0", 100, 1, false, "0")]
    [InlineData("9999999999999999999", ulong.MaxValue, 0, false, "999999999999999999")]
    public void CleansWhatIsTyped(string? typed, ulong most, ulong least, bool cutLeast, string cleaned) =>
        Assert.Equal(cleaned, MoneyBoxRules.Normalize(typed, most, least, cutLeast));

    [Theory]
    [InlineData("5,000", 1000, 1000)]
    [InlineData("5,000", 9000, 5000)]
    [InlineData("99999999999999999999999999", 77, 77)]
    [InlineData("99999999999999999999999999", ulong.MaxValue, MoneyBoxRules.EditMost)]
    [InlineData("", 77, 0)]
    public void ReadsAnAmount(string typed, ulong most, ulong amount) => Assert.Equal(amount, MoneyBoxRules.Value(typed, most));

    [Theory]
    [InlineData(MoneyBoxKind.Deposit, 12, 1_000_000_000)]
    [InlineData(MoneyBoxKind.Withdraw, 11, 1_000_000_000)]
    [InlineData(MoneyBoxKind.Exchange, 13, 1_000_000_000)]
    [InlineData(MoneyBoxKind.Drop, 10, 100_000_000)]
    [InlineData(MoneyBoxKind.GuildDeposit, 32, 1_000_000_000)]
    [InlineData(MoneyBoxKind.GuildWithdraw, 33, 1_000_000_000)]
    public void AsksForNoMoreGoldThanMayMove(MoneyBoxKind kind, byte operation, ulong most)
    {
        Assert.Equal([operation, 0x02, 0x01, 0, 0, 0, 0, 0, 0], MoneyBoxRules.Request(kind, 0x0102).Bytes());
        Assert.Equal([operation, .. BitConverter.GetBytes(most)], MoneyBoxRules.Request(kind, ulong.MaxValue).Bytes());
        Assert.Equal((most, 5UL), (MoneyBoxRules.MostAmount(kind, ulong.MaxValue), MoneyBoxRules.MostAmount(kind, 5)));
        Assert.Null(MoneyBoxRules.Request(kind, 0));
    }

    [Fact]
    public void TheServerMayAllowLargerExchanges()
    {
        try
        {
            MoneyBoxRules.ApplyBrenx(new([new("EXCHANGE_MAX_GOLD_LIMIT_4B", "1")]));
            Assert.Equal((4_000_000_000UL, 9_999_999_999UL), (MoneyBoxRules.MostAmount(MoneyBoxKind.Exchange, ulong.MaxValue), MoneyBoxRules.StallMost));
        }
        finally
        {
            MoneyBoxRules.ApplyBrenx(null);
        }
        Assert.Equal(1_000_000_000UL, MoneyBoxRules.ExchangeMost);
    }
}
