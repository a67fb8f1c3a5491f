/*
 * Checks what a state's bit is looked up as, and how the tracker merges two kinds of notice into a
 * list of changes. The tracker remembers, so calls within a test build on each other, while each
 * call refills the list. xUnit makes a new object for each test, so nothing carries over.
 */
namespace ZyrMobile.Tests.Core.Buffs;

/// <summary>The player's bad states.</summary>
public sealed class AbnormalStateTests
{
    const uint Freeze = 1, Shock = 4, Sleep = 0x40;

    readonly AbnormalStateTracker tracker = new();
    readonly List<AbnormalStateChange> changes = [];

    [Fact]
    public void OneBitIsOneState()
    {
        // Zero and masks of two bits have no index.
        Assert.Equal([-1, -1, -1, 24], new uint[] { 0, 3, 0x80000001, AbnormalStates.TimeBomb }.Select(AbnormalStates.IndexOf));
        Assert.Equal((null, @"icon\stateodd\s_blunting_icon.ddj", null), (AbnormalStates.Icon(0x1000), AbnormalStates.Icon(0x100), AbnormalStates.Icon(0x80000000)));
        Assert.Equal("PARAM_CURSIE_MP", AbnormalStates.NameKey(0x400000));
        // Each known state has a power or a level.
        for (var bit = 1u; bit != 0; bit <<= 1)
            Assert.Equal(((AbnormalStates.PowerMask | AbnormalStates.LevelMask) & bit) != 0, AbnormalStates.IsKnown(bit));
    }

    [Fact]
    public void BothNoticesTogetherTellAState()
    {
        // The mask decides: the row for 2 is dropped as its bit is not set, and Freeze, which has
        // no row, comes on with zeros.
        tracker.ApplyInfo(Freeze | Shock | Sleep, [new(2, 9, 0, 0, 0), new(Shock, 5000, 100, 7, 0), new(Sleep, 8000, 0, 0, 2)], changes);
        Assert.Equal([new(Freeze, true, false, new(Freeze, 0, 0, 0, 0), false), new(Shock, true, false, new(Shock, 5000, 100, 7, 0), false),
            new(Sleep, true, false, new(Sleep, 8000, 0, 0, 2), false)], changes);

        // Freeze is missing from the mask and goes off. Sleep's level rises from 2 to 3 while its
        // 8000 stays; Shock's 9 is ignored.
        tracker.ApplyVitals(Shock | Sleep, [new(Shock, 0, 0, 0, 9), new(Sleep, 0, 0, 0, 3)], changes);
        Assert.Equal([(false, true), (true, true), (true, true)], changes.Select(change => (change.On, change.WasOn)));
        Assert.Equal([new(Shock, 5000, 100, 7, 0), new(Sleep, 8000, 0, 0, 3)], changes.Skip(1).Select(change => change.State));

        tracker.Sync(AbnormalStates.TimeBomb, changes);
        Assert.False(changes[^1].Endless);
        // Endless turns true only when the same mask comes again.
        tracker.Sync(AbnormalStates.TimeBomb, changes);
        Assert.True(changes.Single().Endless);
    }

    [Fact]
    public void TipsTellNameKindAndTime()
    {
        var lines = new List<string>();
        // 30,000 is what remains; the 90,000 only makes minutes show, as 50,000 below gives
        // seconds alone.
        AbnormalStates.TooltipLines(new(Sleep, 90_000, 0, 0, 3), endless: false, 30_000, null, lines);
        Assert.Equal(["SLEEP 3 Level", " Abnormal status", "", "", "Remaining time 0Minute 30Second"], lines);
        AbnormalStates.TooltipLines(new(Shock, 50_000, 0, 7, 0), endless: true, 0, key => key == "PARAM_ES" ? "Shock" : null, lines);
        Assert.Equal(["Shock", " Abnormal status", "", "", "", "Effect 7"], lines);
        Assert.Equal("Remaining time 30Second", AbnormalStates.RemainingText(50_000, 30_000, null));
    }
}
