/*
 * Checks that a skin change notice is read according to the object it names, since a player's
 * carries a scale and a counted item list after the two ids and a creature's ends there.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class SkinChangeTests
{
    static readonly RefObject man = new() { Id = 7, Type = new(0, 1, 1, 1, 0, 0) }, wolf = new() { Id = 8, Type = new(0, 1, 1, 2, 1, 0) };

    [Fact]
    public void OnlyPlayersHaveAScaleAndItemsInTheNotice()
    {
        var change = Read([1, 0, 0, 0, 7, 0, 0, 0, 0x31, 2, 5, 0, 0, 0, 6, 1, 0, 0]);
        Assert.Equal((1u, 7u, (byte?)0x31), (change.UniqueId, change.RefObjId, change.Scale));
        Assert.Equal([5u, 0x106u], change.Items);
        Assert.Null(Read([1, 0, 0, 0, 8, 0, 0, 0]).Scale);
        // The count promises two items, but the body ends after the first.
        Assert.Throws<EndOfStreamException>(() => Read([1, 0, 0, 0, 7, 0, 0, 0, 0x31, 2, 5, 0, 0, 0]));
    }

    static SkinChange.Change Read(byte[] body)
    {
        var packet = new Packet(SkinChange.Changed, encrypted: false, massive: false, body);
        packet.Lock();
        return SkinChange.Read(packet, static id => id == 7 ? man : id == 8 ? wolf : null);
    }
}
