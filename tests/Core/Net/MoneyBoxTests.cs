/*
 * Checks how typed gold amounts are cleaned, capped and turned into requests, and how package
 * prices are worded and laid out. Most cases are pure calls with literal results. The exchange
 * limit is the exception: ApplyBrenx changes it for the whole process, so the test that raises it
 * must put it back before another test reads the default.
 */
namespace ZyrMobile.Tests.Core.Net;

public class MoneyBoxTests
{
    /// <summary>
    /// Non-digits are dropped before the cap applies, so "12a3" becomes 123 and then 100. The lower
    /// limit is forced only when cutLeast is set, and a box without digits stays empty even then,
    /// so that the user can clear it.
    /// </summary>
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

    /// <summary>
    /// Too many digits must not overflow: the amount ends at the given limit, or at EditMost when
    /// that is lower.
    /// </summary>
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
        // The amount follows the operation as eight little-endian bytes, so 0x0102 goes out as 02
        // 01 and six zeros.
        Assert.Equal([operation, 0x02, 0x01, 0, 0, 0, 0, 0, 0], MoneyBoxRules.Request(kind, 0x0102).Bytes());
        Assert.Equal([operation, .. BitConverter.GetBytes(most)], MoneyBoxRules.Request(kind, ulong.MaxValue).Bytes());
        // The result is the smaller of the kind's limit and the gold at hand.
        Assert.Equal((most, 5UL), (MoneyBoxRules.MostAmount(kind, ulong.MaxValue), MoneyBoxRules.MostAmount(kind, 5)));
        Assert.Null(MoneyBoxRules.Request(kind, 0));
    }

    [Fact]
    public void TheServerMayAllowLargerExchanges()
    {
        // The limit is static, so finally restores it even when the assertion fails; otherwise the
        // Exchange case above could see four billion.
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

    /// <summary>
    /// Unlike the gold box, this parser refuses instead of capping: 1001 against 1000 gives
    /// nothing. The fifth row is one more than a ulong holds, and the last is refused for its
    /// length although its value is 1.
    /// </summary>
    [Theory]
    [InlineData("1, 000", 1000UL, 1000UL)]
    [InlineData("1001", 1000UL, null)]
    [InlineData("0", 1000UL, null)]
    [InlineData("12x", 1000UL, null)]
    [InlineData("18446744073709551616", ulong.MaxValue, null)]
    [InlineData("000000000000000000001", 1000UL, null)]
    public void TakesOnlyWholeNumbersInTheirLimit(string typed, ulong max, ulong? expected) =>
        Assert.Equal(expected, TradeInput.TryParse(typed, max, out var value) ? value : null);

    /// <summary>
    /// In the closing box values, a count of 70,000 is held at 65,535 before it is multiplied, and
    /// 30 × 2 less 99 points stops at 0 instead of wrapping around.
    /// </summary>
    [Fact]
    public void APriceHasALineForEachCurrency()
    {
        var payment = new PackagePayment();
        // Add takes a mask, while BoxValue takes the bit's index, hence the shift here only.
        foreach (var (bit, cost) in new[] { (PackagePayment.GoldBit, 1200UL), (PackagePayment.MirelBit, 30UL), (PackagePayment.GiftMirelBit, 7UL), (PackagePayment.ArenaCoinBit, 2UL) })
            payment.Add(1 << bit, cost);
        // The last function adjusts gold alone: 1200 × 11 / 10 gives 1320, while the 30 Mirel stay
        // as they are.
        Assert.Equal(["Price : 1320Gold", "Mirel : 30 rolls"], PackagePrice.Lines(payment, static key => key switch
        {
            "UIIT_STT_PRICE" => "Price",
            "UIIT_STT_GOLD" => "Gold",
            "UIIT_STT_MIRELMALL_MIREL" => "Mirel",
            "UIIT_STT_ROLL_OF_CLOTH" => "rolls",
            _ => null,
        }, static gold => gold * 11 / 10).Take(2));
        Assert.Equal([100, 122, 144, 166], PackagePrice.BoxRows(payment, out var growth).Select(static row => row.Y));
        Assert.Equal(86, growth);

        // Points that pay more than the price leave nothing to pay.
        Assert.Equal((65_535UL * 1320, 60UL, 0UL), (PackagePrice.BoxValue(payment, PackagePayment.GoldBit, 1320, 70_000, false),
            PackagePrice.BoxValue(payment, PackagePayment.MirelBit, 0, 2, true), PackagePrice.BoxValue(payment, PackagePayment.MirelBit, 0, 2, false, 99)));
    }
}
