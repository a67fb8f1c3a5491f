/*
 * Checks what a player learns about dungeon gates that are closed to him for a time.
 * TryReadReentry takes the group and the seconds from the server's packet, GroupWorldConfig
 * supplies the full length and the title, and DimensionGate turns them into a tooltip or item
 * lines. Texts without a translation fall back to English.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Data;

public sealed class DimensionReentryTests
{
    [Fact]
    public void TheServersNoticeNamesAGroupThatIsClosed()
    {
        Assert.Equal((true, 44u, 90), Read(12, 44, 0, 0, 0, 90, 0, 0, 0));
        Assert.False(Read(11, 44, 0, 0, 0, 90, 0, 0, 0).Known); // another waiting time
        // A wait of 0 seconds is no notice, and neither is a packet that ends one byte early.
        Assert.False(Read(12, 44, 0, 0, 0, 0, 0, 0, 0).Known);
        Assert.False(Read(12, 44, 0, 0, 0, 90, 0, 0).Known);

        var config = GroupWorldConfig.Parse(["300\tTIMEDJOB_COOL_TIME_FORCLIENT\t20\r", "300\tTIMEDJOB_SUBJECT_FORCLIENT\tSUBJECT", "x\tTIMEDJOB_ICONURL_FORCLIENT\ta", "1\t2"]);
        // The rows say 300, but the group is found under 44, its low byte. The 20 minutes become
        // 1200 seconds, and the two broken rows are skipped.
        var group = config.Get(44)!;
        Assert.Equal((1, 1200, "SUBJECT"), (config.Count, group.TotalSeconds, group.SubjectKey));
        // Hours are not turned into days: 90,061 seconds are 25 hours, 1 minute and 1 second.
        Assert.Equal("Ruins\n \n\n \nRemain time: 25Hour 1Minute 1Second", DimensionGate.ReentryTooltip(group, 90_061_000, static key => key == "SUBJECT" ? "Ruins" : null));

        static (bool Known, uint Group, int Seconds) Read(params byte[] bytes)
        {
            var packet = new Packet(DimensionGate.StateOpcode, false, false, bytes);
            packet.Lock();
            return (DimensionGate.TryReadReentry(packet, out var group, out var seconds), group, seconds);
        }
    }

    /// <summary>
    /// The cooldown line appears only with time left, and 5500 ms counts as 5 full seconds.
    /// </summary>
    [Theory]
    [InlineData(3, 0, "Level : 20 - 60|Grade : ☆☆☆|Number of Players Allowed: 1-4")]
    [InlineData(0, 5500, "Level : 20 - 60|Grade : 20 - 60|Number of Players Allowed: 1-4|Cooldown Time 5Second")]
    public void ItemsSayWhomTheirGateIsFor(int grade, long left, string lines)
    {
        var item = new ItemInfo { Params = [grade, 0, 20, 60, 4] };
        Assert.Equal(lines, string.Join('|', DimensionGate.ItemLines(item, null, left)));
    }
}
