/*
 * Checks the cooldowns that SkillCoolTimes keeps by key, so that skills with one key block each
 * other. A cast, a saved rest or a bare key starts a cooldown, and Find then reads the time left
 * at a given clock. Clocks are in seconds and lengths in milliseconds. The test class holds one
 * tracker, which xUnit makes anew for each test.
 */
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Combat;

/// <summary>How long the player's skills cool down.</summary>
public sealed class SkillCoolTimesTests
{
    static readonly SkillInfo Slash = new() { Id = 9, ReuseDelayMs = 10_000, CoolTimeKey = 3 }, Whirl = new() { Id = 10, ReuseDelayMs = 60_000, CoolTimeKey = 3 };

    readonly SkillCoolTimes times = new();

    static SkillInfo? Lookup(uint id) => id == Slash.Id ? Slash : id == Whirl.Id ? Whirl : null;

    (int Left, int Total)? Find(SkillInfo skill, double now) => times.Find(skill, Lookup, now, out var left, out var total) ? (left, total) : null;

    [Fact]
    public void SkillsOfOneKeyCoolDownTogether()
    {
        times.OnCast(Slash, 100);
        Assert.Equal((6000, 10_000), Find(Slash, 104));
        // Whirl shows the 10 seconds of the skill that was cast, not its own 60.
        Assert.Equal((6000, 10_000), Find(Whirl, 104));
        Assert.Equal(0.6f, times.Fraction(Slash, Lookup, 104));
        Assert.Equal((10_000, 10_000), Find(Slash, 99)); // the clock went back
        // A finished cooldown is still found with 0 left for a moment: at 0.3 seconds past its
        // end, but not at 0.6.
        Assert.Equal((0, 10_000), Find(Slash, 110.3));
        Assert.Null(Find(Slash, 110.6));
    }

    [Fact]
    public void ANewCastCountsAtOnce()
    {
        times.OnCast(Slash, 100);
        // Each start here comes 0.1 seconds after the last cooldown ended, while its entry
        // lingers, and must replace that entry instead of adding a second.
        times.OnCast(Slash, 110.1);
        Assert.Equal((1, (10_000, 10_000)), (times.Count, Find(Slash, 110.1)));
        times.OnSaved(Whirl, 3000, 120.2);
        Assert.Equal((3000, 60_000), Find(Slash, 120.2));
        times.StartKey(3, 9000, 9000, 123.3);
        Assert.Equal((9000, 9000), Find(Slash, 123.3));
    }

    [Fact]
    public void OnlyMyOwnCastsCoolDown()
    {
        static uint Read(params byte[] bytes) => SkillCoolTimes.ReadMyCast(Received.Of(0xB070, bytes), 7, out var skill) ? skill : 0;

        Assert.Equal(9u, Read(1, 0, 0x30, 9, 0, 0, 0, 7, 0, 0, 0));
        // Refused in turn: another caster, a different second byte, a first byte that is not 1,
        // and a packet one byte short.
        Assert.Equal([0u, 0, 0, 0], new[] { Read(1, 0, 0x30, 9, 0, 0, 0, 8, 0, 0, 0), Read(1, 1, 0x30, 9, 0, 0, 0, 7, 0, 0, 0), Read(2, 0, 0x30, 9, 0, 0, 0, 7, 0, 0, 0), Read(1, 0, 0x30, 9, 0, 0, 0, 7, 0, 0) });
    }
}
