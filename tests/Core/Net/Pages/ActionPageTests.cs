/*
 * Checks the table of actions and the small states behind its buttons: icons and tooltips, the
 * wait for the way back to the fortress, and the paid items for a booth. The states are driven by
 * plain calls with made-up times, packets and text lookups. Several of their calls return whether
 * anything changed, so the tests check that result along with the new state.
 */
namespace ZyrMobile.Tests.Core.Net.Pages;

/// <summary>What the page of actions reads and shows.</summary>
public sealed class ActionPageTests
{
    /// <summary>
    /// Left out are the comment, the empty line, the second 1000, the row out of service, the short
    /// one, and two whose group or place does not fit. The limit differs by group: place 17 is good
    /// in group 1, place 8 is not in group 2.
    /// </summary>
    static readonly ActionTable table = ActionTable.Parse(
    [
        "// id, in service, note, text, icon, group, place", "",
        "1000\t1\tsit\tUIIT_CTL_SIT\ticon\\sit.ddj\t1\t17", "1000\t1\tagain\tX\tx\t1\t1", "1017\t1\tcape\tCAPE\tcape.ddj\t2\t7",
        "4000\t0\toff\tX\tx\t4\t0", "4001\t1\tno room\tX\tx\t2\t8", "4002\t1\tno group\tX\tx\t5\t0", "4003\t1\tshort",
    ]);

    [Fact]
    public void OnlyRowsWithAPlaceOfTheirOwnCount()
    {
        Assert.Equal([1000u, 1017], table.Rows.Select(static row => row.Id));
        // Group 1 gives the bar group 100, and place 17 in it the slot 117. The later row with the
        // same id would have given 101, so the first one wins.
        Assert.Equal((117, 100), (table.Get(1000)!.SlotId, table.Get(1000)!.BarGroup));
        Assert.Empty(ActionTable.Load(null).Rows);
    }

    [Fact]
    public void ButtonsOfferTheOppositeOfWhatThePlayerDoes()
    {
        var (state, sit, cape) = (new ActionIconState(), table.Get(1000)!, table.Get(1017)!);
        Assert.False(state.Apply(0));
        Assert.EndsWith("sit.ddj", state.Icon(sit));
        Assert.True(state.Apply(4));
        Assert.Equal((@"icon\action\icon_cha_stand.ddj", "UIIT_CTL_STAND"), (state.Icon(sit), state.TooltipKey(sit)));
        Assert.Equal("cape.ddj", state.Icon(cape));
        Assert.True(state.Apply(FreePvpStep.Open) && state.PvpWindowShown);
        Assert.Equal(("UIIT_STT_FRPVP_OFF", false), (state.TooltipKey(cape), state.Apply(FreePvpStep.Open)));

        // After the options changed the button tells its key, until the player sits down or stands up.
        state.KeyNamesApplied();
        Assert.Equal("Stand (N)", state.Tooltip(sit, static key => key == "UIIT_STT_TOGGLE_CONTENTS_MENU_SITDOWN" ? "Stand (%s)" : null, static at => at == 12 ? 'N' : 0u));
        // The state was 4 already, yet this counts as a change, because it takes the key's text
        // away again.
        Assert.True(state.Apply(4));
        Assert.Equal("Up", state.Tooltip(sit, static key => key == "UIIT_CTL_STAND" ? "Up" : null, null));
    }

    [Fact]
    public void TheWayBackToTheFortressOpensAfterItsTime()
    {
        var clock = new FortressReturnClock();
        clock.Set(75, now: 10);
        Assert.Equal("Wait: 1 min 15 s", clock.ReuseLine(static key => key == "UIIT_STT_ITEM_FORMAT_COOLTIME" ? "Wait" : "%d min %d s"));
        Assert.False(clock.Tick(10.5));
        // Of the 1.5 seconds gone by, one whole second comes off: 75 becomes 74.
        Assert.True(clock.Tick(11.5) && clock.Seconds == 74);
        // Also when nobody looked for a while.
        Assert.True(clock.Tick(500) && clock is { Seconds: 0, Sweep: 0 });
        Assert.Null(clock.ReuseLine(static _ => "%d"));
        clock.Set(100_000, 0);
        // Longer waits are cut to a day, 86400 seconds, and the sweep starts full at 1.
        Assert.Equal((86400, 1f), (clock.Seconds, clock.Sweep));
    }

    [Fact]
    public void PaidItemsAreUsedInTheirOrder()
    {
        var buffs = new BoothBuffs();
        // Item 3 comes twice and is kept once. The packets follow in ascending order, whatever the
        // order of arrival.
        foreach (byte item in (byte[])[7, 3, 5, 3])
            Assert.True(buffs.OnAdded(Received.Of(BoothBuffs.Added, (byte)(item * 2), 0, 0, 0, 9, 9, 9, 9, item, 0, 0, 0)));
        Assert.False(buffs.OnAdded(Received.Of(BoothBuffs.Added, new byte[11])));
        // The first four bytes are 0, not the 10 that came with item 5, so it is the item that
        // decides what goes.
        Assert.True(buffs.OnRemoved(Received.Of(BoothBuffs.Removed, 0, 0, 0, 0, 5, 0, 0, 0)));
        Assert.Equal([[6, 0, 0, 0, 3, 0, 0, 0], [14, 0, 0, 0, 7, 0, 0, 0]], buffs.UsePackets().Select(static packet => packet.Bytes()));

        var booth = new TypeId(0, 0, 3, 3, 3, 4);
        Assert.Equal(7u, buffs.BoothItem(id => id == 7 ? new() { Type = booth } : null));
        Assert.False(buffs.HasBoothItem(static _ => null));
    }
}
