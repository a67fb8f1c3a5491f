/*
 * Covers map pings from the bytes on the wire to the markers that remain on the map. A press moves
 * `WorldMapPingTool` on to a mode, a tap turns that mode into a request, and pings told by the
 * server go into `WorldMapPingBook`. The book's clock counts seconds, while waiting time and
 * lifetime are given in milliseconds.
 */
using static ZyrMobile.Net.WorldMapPingProtocol;

namespace ZyrMobile.Tests.Core.Net;

public sealed class MapPingTests
{
    static readonly WorldMapPingSettings both = new(true, true, false, 60000, 30000);

    // Party, region 0x5A6B, 100.5, 1 and 200.25, "Ann".
    static readonly byte[] told = [1, 0x6B, 0x5A, 0, 0, 0xC9, 0x42, 0, 0, 0x80, 0x3F, 0, 0x40, 0x48, 0x43, 3, 0, .. "Ann"u8];

    readonly WorldMapPingBook book = new();

    [Fact]
    public void PingsTravelByteByByte()
    {
        // The second coordinate goes out twice. An answer has a value of its own in the middle
        // place, the 1 in `told`.
        Assert.Equal([1, 0x6B, 0x5A, 0, 0, 0xC9, 0x42, 0, 0x40, 0x48, 0x43, 0, 0x40, 0x48, 0x43], Request(TypeParty, 0x5A6B, 100.5f, 200.25f).Bytes());
        Assert.NotNull(Request(TypeGuild, 1, LocalMax, 0));
        // Refused are an unknown type, region 0, a region with its top bit set, a coordinate
        // beyond `LocalMax` and one that is not a number.
        Assert.All([Request(3, 1, 0, 0), Request(1, 0, 0, 0), Request(1, 0x8001, 0, 0), Request(1, 1, 1920.5f, 0), Request(1, 1, 0, float.NaN)], Assert.Null);

        Assert.True(TryRead(Received.Of(PingOpcode, told), out var ping));
        Assert.Equal(new WorldMapPing(TypeParty, 0x5A6B, 100.5f, 1, 200.25f, "Ann"), ping);
        Assert.False(TryRead(Received.Of(PingOpcode, told[..^1]), out _));
    }

    [Fact]
    public void APressGoesOnToWhatThePlayerMayPing()
    {
        // Without the first flag nothing is allowed. The second or the third gives bit 1, and the
        // fourth gives bit 2.
        Assert.Equal((0, 1, 1, 2, 3), (Allowed(false, true, true, false), Allowed(true, true, false, false), Allowed(true, false, true, false),
            Allowed(true, false, false, true), Allowed(true, true, false, true)));
        // Party, guild, off. A mode that is not allowed, or is switched off in the settings, is
        // skipped.
        Assert.Equal([1, 2, 0], Presses(MayParty | MayGuild, both));
        Assert.Equal([2, 0, 2], Presses(MayGuild, both));
        Assert.Equal([1, 0, 1], Presses(MayParty | MayGuild, both with { Guild = false }));
        Assert.Equal([0, 0, 0], Presses(0, both));

        static IEnumerable<int> Presses(int allowed, WorldMapPingSettings settings)
        {
            var tool = new WorldMapPingTool();
            return Enumerable.Range(0, 3).Select(_ =>
            {
                tool.Press((byte)allowed, settings);
                // The array matters: presses change the tool, so reading a lazy sequence twice
                // would press again.
                return (int)tool.Mode;
            }).ToArray();
        }
    }

    [Fact]
    public void OneTapIsThePings()
    {
        var tool = new WorldMapPingTool();
        Assert.False(tool.Tap(1, 2, 3, both, out _));
        tool.Press(MayParty, both);
        // A tap that the settings do not permit is left to others and keeps the tool armed.
        Assert.False(tool.Tap(1, 2, 3, WorldMapPingSettings.Defaults, out _));
        Assert.True(tool.Armed);
        // Beside the land nothing is sent, but the tap was meant for it.
        Assert.True(tool.Tap(0, 2, 3, both, out var request) && !tool.Armed);
        Assert.Null(request);
    }

    [Fact]
    public void TheBookForgetsOldPingsAndKnowsHowLongToWait()
    {
        // One more than fits, so the ping with region 0 drops out. The names differ in case, hence
        // the pings are not the player's own and cause no wait.
        for (var i = 0; i <= MaxPings; i++)
            Assert.True(book.Add(new(TypeParty, (ushort)i, 0, 0, 0, "ann"), "Ann", i));
        Assert.False(book.Add(new(3, 1, 0, 0, 0, "Ann"), "Ann", 0));
        Assert.Equal((MaxPings, 1, false), (book.Pings.Count, book.Pings[0].Ping.Region, book.Pings[0].Mine));
        Assert.Equal(0, book.WaitSeconds(TypeParty, 64, 60000));

        book.Add(new(TypeParty, 1, 0, 0, 0, "Ann"), "Ann", 100);
        // The wait ends at 160. Shown are the whole seconds left plus one, so exactly 1 second at
        // 159 reads as 2.
        Assert.Equal([60, 2, 1, 0], new[] { 100.5, 159, 159.5, 160 }.Select(now => book.WaitSeconds(TypeParty, now, 60000)));
        Assert.Equal(0, book.WaitSeconds(TypeGuild, 101, 60000));
        book.Prune(130, 30000);
        // At 130 the ping is exactly 30 seconds old and stays; it goes just after that.
        Assert.True(Assert.Single(book.Pings).Mine);
        book.Prune(130.1, 30000);
        Assert.Empty(book.Pings);
        // Negative time gives the first frame, 1150 gives frame 11, and at 1250 the count is back
        // at 0.
        Assert.Equal((0, 11, 0), (Frame(-5), Frame(1150), Frame(1250)));
    }
}
