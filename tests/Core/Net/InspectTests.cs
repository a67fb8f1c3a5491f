/*
 * Checks looking at another player's equipment: the request by name, the reading of the answer
 * against the game data, and the turning of the figure by a drag.
 */
namespace ZyrMobile.Tests.Core.Net;

public class InspectTests
{
    [Fact]
    public void ReadsWhatSomebodyWears()
    {
        Assert.Equal([255, 0, 2, 0, (byte)'B', (byte)'o'], InspectProtocol.Request("Bo").Bytes());
        // A name, item points, a sword in place 6, and an item that these game files lack.
        byte[] answer =
        [
            0, 2, 0, (byte)'B', (byte)'o', 0x2C, 1, 0, 0,
            6, 9, 9, 9, 9, 0, 0, 0, 0, (byte)Goods.Sword, 0, 0, 0, 3, 1, 0, 0, 0, 0, 0, 0, 0, 50, 0, 0, 0, 0, 1, 0, 2, 0,
            7, 0, 0, 0, 0, 0, 0, 0, 0, 0x77, 0x77, 0, 0, 1, 0,
        ];
        var read = InspectProtocol.Read(Received.Of(InspectProtocol.Answer, answer), Goods.Data)!;
        // The bytes 0x2C, 1 are little-endian: 0x012C = 300.
        Assert.Equal(("Bo", 300), (read.Name, read.ItemPoints));
        // The item in place 7 has an id unknown to the game data. It is skipped without failing
        // the rest of the answer.
        var worn = Assert.Single(read.Slots);
        Assert.Equal((6, Goods.Sword, 3), (worn.Slot, worn.Item.RefItemId, worn.Item.Plus));

        // A first byte other than 0 refuses the answer, although the rest is unchanged.
        answer[0] = 1;
        Assert.Null(InspectProtocol.Read(Received.Of(InspectProtocol.Answer, answer), Goods.Data));
        Assert.Null(InspectProtocol.Read(Received.Of(InspectProtocol.Answer, 0, 1, 0, (byte)'B', 1, 2), Goods.Data));
    }

    [Fact]
    public void ADragOverTheWholeWidthTurnsThePersonOnce()
    {
        Assert.Equal(MathF.PI, InspectProtocol.DragYaw(0, 50, 100), 0.001f);
        // The result is wrapped to one turn, so 4π plus the drag's π gives π again. The width of
        // 0.5 below is too small to divide by, and the yaw comes back unchanged.
        Assert.Equal(MathF.PI, InspectProtocol.DragYaw(4 * MathF.PI, 50, 100), 0.001f);
        Assert.Equal(1, InspectProtocol.DragYaw(1, 10, 0.5f));
    }
}
