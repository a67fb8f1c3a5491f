/*
 * Checks the event register: reading the list the server sends, choosing what the button does for
 * an event, and joining list rows with the names and fees of a text table. A row has only numbers;
 * the table's Entry adds the texts by id, and the button rules work on that joined entry.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

public sealed class EventRegisterTests
{
    [Fact]
    public void AListIsReadAsFarAsItIsWhole()
    {
        byte[] row = [1, 2, 0, 0, 1, 1, 4, 0, 0, 0, 9, 0, 0, 0];
        // The count says 3, but after two rows of 14 bytes only two bytes are left, so the whole
        // rows are kept and the rest dropped. The id 513 is 1 + 2 * 256.
        Assert.Equal([new EventRegisterRow(513, 1, 1, 4, 9), new(513, 1, 1, 4, 9)], EventRegisterPackets.ReadList(Received.Of(EventRegisterPackets.List, [3, .. row, .. row, 7, 7])));
        Assert.Empty(EventRegisterPackets.ReadList(Received.Of(EventRegisterPackets.List)));
        Assert.False(EventRegisterPackets.TryReadRegistered(Received.Of(EventRegisterPackets.Registered, 1, 0, 0, 0), out _, out _));
        Assert.Equal([5, 0, 0, 0, 0, 0], EventRegisterPackets.Register(5).GetBytes());
        Assert.Equal([5, 0, 0, 0], EventRegisterPackets.Deregister(5).GetBytes());
    }

    /// <summary>
    /// The status is what counts first. While it is 1, a registered player can only deregister;
    /// otherwise the sub-window decides, and a fee is asked about only when that is 0. An enabled
    /// button may still do nothing, as with status 3.
    /// </summary>
    [Theory]
    [InlineData(0, false, 0, 0, EventRegisterAction.None, EventRegisterPackets.RegisterKey, false)]
    [InlineData(1, false, 0, 0, EventRegisterAction.Register, EventRegisterPackets.RegisterKey, true)]
    [InlineData(1, false, 0, 5000, EventRegisterAction.AskFee, EventRegisterPackets.RegisterKey, true)]
    [InlineData(1, false, 2, 5000, EventRegisterAction.Register, EventRegisterPackets.RegisterKey, true)]
    [InlineData(1, false, 3, 0, EventRegisterAction.None, EventRegisterPackets.RegisterKey, true)]
    [InlineData(1, false, 4, 0, EventRegisterAction.WebInterface, EventRegisterPackets.RegisterKey, true)]
    [InlineData(1, true, 0, 0, EventRegisterAction.Deregister, EventRegisterPackets.DeregisterKey, true)]
    [InlineData(2, false, 0, 0, EventRegisterAction.Enter, EventRegisterPackets.EnterKey, true)]
    [InlineData(3, false, 0, 0, EventRegisterAction.None, null, true)]
    public void TheButtonFollowsTheEvent(byte status, bool registered, int subWindow, int fee, EventRegisterAction action, string? key, bool enabled)
    {
        var entry = new EventRegisterEntry(1, status, registered, subWindow, SubWindowRef: 1, GoldFee: fee);
        Assert.Equal((action, key, enabled), (EventRegisterPackets.ActionFor(entry), EventRegisterPackets.ButtonKey(entry, out var isEnabled), isEnabled));
        // For a null entry the button keeps a key but is disabled; the compared expression is
        // false only if both hold.
        Assert.Equal((EventRegisterAction.None, false), (EventRegisterPackets.ActionFor(entry with { Id = 0 }), EventRegisterPackets.ButtonKey(null, out isEnabled) == null || isEnabled));
    }

    [Fact]
    public void TheTableNamesTheEvents()
    {
        // The comment line and the row with a blank id are skipped, a row with only an id counts,
        // and the second 7 replaces the first.
        var table = EventRegisterTable.Parse(Encoding.ASCII.GetBytes("// id\tname\r\n7\tOLD\r\n  \tX\r\n8\r\n7\tNAME\tDESC\t5000\r\n"));
        Assert.Equal(2, table.Count);
        Assert.Equal(new EventRegisterEntry(7, 1, true, 2, 3, "NAME", "DESC", 5000), table.Entry(new(7, 1, 1, 2, 3)));
        Assert.Equal(new EventRegisterEntry(8), table.Entry(new(8, 0, 0, 0, 0)));
        // An event the table doesn't know gives null, so it can't be shown without a name.
        Assert.Null(table.Entry(new(9, 1, 1, 2, 3)));
        // The file begins with a good row but is over the size limit, so none of it is read.
        Assert.Equal(0, EventRegisterTable.Parse([.. "7\tNAME\n"u8, .. new byte[EventRegisterTable.MaxFileBytes]]).Count);
        Assert.Equal("Register fee is [1,234,567] gold. Are you sure you want to proceed?",
            EventRegisterPackets.FeeQuestion(EventRegisterPackets.English(EventRegisterPackets.FeeTextKey), 1234567));
    }
}
