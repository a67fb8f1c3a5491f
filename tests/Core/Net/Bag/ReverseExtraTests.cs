/*
 * Checks the messages about saved places for return scrolls, the requests that use them, and the
 * box that offers them. ReadList and ReadSaved fill a Spots object from server bytes, the request
 * builders turn a choice into bytes or null, and SavedPlaceBox lays out the buttons.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ReverseExtraTests
{
    [Fact]
    public void TheServerSaysWhichScrollsLeadWhere()
    {
        var spots = new ReverseExtraProtocol.Spots();
        // Five two-byte regions fill these ten bytes, so the count of scrolls that should follow
        // is missing.
        Assert.False(ReverseExtraProtocol.ReadList(Received.Of(0xAA2B, new byte[10]), spots));
        // It promises three scrolls and names two.
        Assert.True(ReverseExtraProtocol.ReadList(Received.Of(0xAA2B, 0xA8, 0x61, 0, 0, 0, 0, 0, 0, 7, 0, 3, 9, 0, 0, 0, 3, 8, 1, 0, 0, 2, 4), spots));
        Assert.Equal([25000, 0, 0, 0, 7], spots.Regions);
        // Each scroll is a four-byte id and a kind: 9 has 3, and 0x108 has 2. The stray 4 is too
        // short for a third, yet the list is accepted; unknown ids give 0.
        Assert.Equal((3, 2, 0), (spots.KindOf(9), spots.KindOf(0x108), spots.KindOf(1)));
        // Places run from 0 to 4, so 5 is refused. The region 2, 1 reads as 0x0102.
        Assert.False(ReverseExtraProtocol.ReadSaved(Received.Of(0xAA2C, 5, 1, 0), spots));
        Assert.True(ReverseExtraProtocol.ReadSaved(Received.Of(0xAA2C, 1, 2, 1), spots));
        Assert.Equal(0x102, spots.Regions[1]);
        spots.Clear();
        Assert.Equal(0, spots.KindOf(9));
    }

    [Fact]
    public void RequestsNameThePlaceOrTheMember()
    {
        Assert.Equal([2, 4], ReverseExtraProtocol.SaveSpot(4).Bytes());
        Assert.Equal([13, 0xEC, 0x19, 31, 2], ReverseExtraProtocol.MoveToSpot(13, new(0x19EC), 2).Bytes());
        Assert.Equal([13, 0xEC, 0x19, 15, 3, 0, (byte)'A', (byte)'d', (byte)'a'], ReverseExtraProtocol.MoveToMember(13, new(0x19EC), "Ada").Bytes());
        // Each breaks one limit: place 5, item slot 12 and a name of 65 letters give null in place
        // of a request.
        Assert.All([ReverseExtraProtocol.SaveSpot(5), ReverseExtraProtocol.MoveToSpot(12, new(0x19EC), 2), ReverseExtraProtocol.MoveToMember(13, new(0x19EC), new('x', 65))], Assert.Null);
    }

    [Fact]
    public void FurtherWaysComeBeforeCancel()
    {
        Assert.Equal([1, 2, 3, 0], SavedPlaceBox.ScrollButtons(0).Select(static button => button.Answer));
        var all = SavedPlaceBox.ScrollButtons(3);
        Assert.Equal([(1, 76), (2, 107), (3, 138), (8, 169), (9, 200), (0, 231)], all.Select(static button => (button.Answer, button.Y)));
        // Each button adds 31 to the height: 117 + 2 × 31 = 179, and 117 + 5 × 31 = 272.
        Assert.Equal((179, 272), (SavedPlaceBox.Height(2), SavedPlaceBox.Height(5)));
        Assert.Equal(["25000", "Empty Slot", "Cancel"], SavedPlaceBox.Buttons(SavedPlaceBox.Go, [25000, 0]).Select(static button => button.Fallback));
    }
}
