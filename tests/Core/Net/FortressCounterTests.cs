/*
 * Checks that the kill and heart counters of a fortress war are read whole, and how their names
 * and damage are shown.
 */
using static ZyrMobile.Net.FortressCounterPackets;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Who kills most in a fortress war.</summary>
public sealed class FortressCounterTests
{
    /// <summary>
    /// A name is a ushort length and its letters; counts are 3 kills and 2 deaths, and own puts
    /// rank 9 before them.
    /// </summary>
    static readonly byte[] name = [1, 0, (byte)'A'], counts = [3, 0, 0, 0, 2, 0, 0, 0], own = [9, 0, 0, 0, .. counts];

    [Fact]
    public void ThreeTabsKeepFiveRowsEach()
    {
        byte[] player = [.. name, .. name, .. counts], tooLong = [70, 0, .. Enumerable.Repeat((byte)'x', 70), .. counts];
        // Of seven players five are kept, but all seven must be read past or the guilds would
        // start at the wrong byte. The name of 70 letters becomes empty and its row stays.
        byte[] packet = [7, .. Enumerable.Repeat(player, 7).SelectMany(static each => each), .. own, 2, .. tooLong, .. name, .. counts, .. own, 0, .. own];
        Assert.True(TryReadKillCounter(Received.Of(KillCounter, packet), out var tabs));
        Assert.Equal([5, 2, 0], tabs.Select(static tab => tab.Rows.Count));
        Assert.Equal((new("A", "A", 3, 2), new("", "", 3, 2), new FortressCountRow("A", "", 3, 2)), (tabs[Players].Rows[4], tabs[Guilds].Rows[0], tabs[Guilds].Rows[1]));
        Assert.Equal((9u, 3u, 2u), (tabs[Unions].Rank, tabs[Unions].Kills, tabs[Unions].Deaths));
        Assert.False(TryReadKillCounter(Received.Of(KillCounter, packet[..^1]), out _));

        Assert.True(TryReadHeart(Received.Of(HeartCounter, [8, .. Enumerable.Repeat<byte[]>([.. name, 7, 0, 0, 0], 8).SelectMany(static each => each)]), out var rows));
        Assert.Equal((5, ("A", 7u)), (rows.Count, rows[0]));
        Assert.False(TryReadHeart(Received.Of(HeartCounter, [1, .. name, 7]), out _));
    }

    /// <summary>
    /// Three digits are kept and the rest is cut: 4,294,967,295 gives 4.29B.
    /// </summary>
    [Theory]
    [InlineData(0, "0.00")]
    [InlineData(999, "999")]
    [InlineData(1500, "1.50k")]
    [InlineData(25_000, "25.0k")]
    [InlineData(150_000, "150k")]
    [InlineData(1_234_567, "1.23M")]
    [InlineData(uint.MaxValue, "4.29B")]
    public void DamageIsShort(uint damage, string text) => Assert.Equal(text, FormatDamage(damage));

    [Fact]
    public void OnlyPlayersNameTheirGuild() =>
        Assert.Equal(["A / G", "A", "A", ""], new[] { LineName("A", "G", true), LineName("A", "", true), LineName("A", "G", false), LineName(null, "G", false) });
}
