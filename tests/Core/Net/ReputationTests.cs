/*
 * Checks the reading of the shrine answers, the text of their period and the split of the bar
 * between two sides. Rows and points come without a count, so their number follows from the length
 * of the payload.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ReputationTests
{
    [Fact]
    public void TheShrinesAreToldWholeOrNotAtAll()
    {
        // Union, start and end as month, day, hour and minute, then two numbers of four bytes:
        // 0x2C + 256 = 300 and 100.
        byte[] row = [2, 3, 15, 20, 0, 4, 1, 8, 30, 0x2C, 1, 0, 0, 100, 0, 0, 0];
        Assert.True(ReputationProtocol.ReadInfo(Received.Of(0xB4DF, [0, .. row, .. row]), out var answer));
        Assert.Equal(2, answer.Rows.Length);
        Assert.Equal((2, 300u, 100u), (answer.Rows[1].Union, answer.Rows[1].LeftPoints, answer.Rows[1].RightPoints));
        Assert.Equal("03-15 20:00 ~ 04-01 08:30", ReputationProtocol.Period("", answer.Rows[0]));
        // The first row is whole, but the short second one spoils the answer.
        Assert.False(ReputationProtocol.ReadInfo(Received.Of(0xB4DF, [0, .. row, .. row[1..]]), out _));
        // A first byte of 1 is a refusal, which still reads successfully.
        Assert.True(ReputationProtocol.ReadInfo(Received.Of(0xB4DF, 1, 1), out var refused));
        Assert.True(refused.WritesMessage);
        Assert.True(ReputationProtocol.ReadPoints(Received.Of(0xB4E0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0), out var points));
        Assert.Equal([(1u, 2u), (3u, 4u)], points);
    }

    [Theory]
    [InlineData(300, 100, 0.75f)]
    [InlineData(1000, 0, 0.9f)]
    [InlineData(0, 0, 0.5f)]
    [InlineData(uint.MaxValue, uint.MaxValue - 1, 0.5f)]
    public void BothSidesKeepAPieceOfTheBar(uint left, uint right, float split) => Assert.Equal(split, ReputationProtocol.Split(left, right), 0.001f);
}
