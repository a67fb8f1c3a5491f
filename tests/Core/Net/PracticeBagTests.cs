using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the game believes to own against the books of the practice village.</summary>
public sealed class PracticeBagTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    const uint Keeper = 1;

    readonly Random random = new(11);

    [Fact]
    public async Task BagAndStorageHoldWhatTheServerHas()
    {
        using var servers = new PracticeServers();
        var me = await Visitor.Enter(servers, practice, "a");
        var (bag, storage) = (new Inventory(me.Me), new Storage());
        await ReadStorage(me, storage);
        Assert.Equal((1200UL, 12), (storage.Gold, storage.Get(0)!.Stack));
        var (done, refused) = (0, 0);
        for (var visit = 0; visit < 5; visit++)
        {
            for (var step = 0; step < 400; step++)
            {
                me.Send(Request(bag, storage));
                var answer = InventoryProtocol.ReadMove(await me.Receive(InventoryProtocol.MoveResponse), me.Data);
                bag.Apply(answer);
                storage.Apply(answer, bag);
                (done, refused) = answer.Success ? (done + 1, refused) : (done, refused + 1);
            }
            // The last answer is lost with the line.
            me.Send(Request(bag, storage));
            me.Dispose();
            await Task.Delay(50);
            me = await Visitor.Enter(servers, practice, "a");
            var (seenBag, seenStorage) = (new Inventory(me.Me), new Storage());
            await ReadStorage(me, seenStorage);
            Assert.True(Differences(bag, seenBag, storage, seenStorage) <= 2, $"visit {visit}");
            (bag, storage) = (seenBag, seenStorage);
        }
        me.Dispose();
        Assert.True(done > 500 && refused > 100, $"{done} done, {refused} refused");
    }

    [Fact]
    public async Task SomebodyElseShowsWhatSheWears()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        me.Send(InspectProtocol.Request(Practice.Names.People.Neighbour));
        var sorrel = InspectProtocol.Read(await me.Receive(InspectProtocol.Answer), me.Data)!;
        Assert.Equal((Practice.Names.People.Neighbour, 4), (sorrel.Name, sorrel.Slots.Count));
        me.Send(InspectProtocol.Request("Nobody"));
        Assert.Null(InspectProtocol.Read(await me.Receive(InspectProtocol.Answer), me.Data));
    }

    KestravaSecurityApi.Packet Request(Inventory bag, Storage storage)
    {
        byte from = Place(bag.Slots.Keys, 0, 47), to = (byte)random.Next(10, 47), shelf = Place(storage.Items.Keys, 0, 152), free = (byte)random.Next(0, 40);
        return random.Next(7) switch
        {
            0 => InventoryProtocol.WholeMove(from, to, bag.Get(from)),
            1 => InventoryProtocol.Split(from, to, bag.Get(from), (ushort)random.Next(1, 5)) ?? InventoryProtocol.Drop(46),
            2 => storage.PutPacket(from, free, Keeper),
            3 => storage.TakePacket(shelf, to, Keeper),
            4 => storage.MovePacket(shelf, free, storage.Get(shelf)?.Stack ?? 1, Keeper),
            5 => StorageProtocol.Gold(into: true, (ulong)random.Next(0, 900)),
            _ => StorageProtocol.Gold(into: false, (ulong)random.Next(0, 900)),
        };
    }

    // Mostly one that holds something.
    byte Place(ICollection<byte> filled, int from, int end) =>
        filled.Count > 0 && random.Next(5) > 0 ? filled.ElementAt(random.Next(filled.Count)) : (byte)random.Next(from, end);

    static async Task ReadStorage(Visitor me, Storage storage)
    {
        me.Send(StorageProtocol.RequestData(Keeper, 0));
        storage.Gold = (await me.Receive(StorageProtocol.Begin)).ReadUInt64();
        StorageProtocol.ReadContents(await me.Receive(StorageProtocol.Data), me.Data, storage);
    }

    static int Differences(Inventory bag, Inventory seen, Storage storage, Storage seenStorage) =>
        Differences(bag.Slots, seen.Slots) + Differences(storage.Items, seenStorage.Items);

    static int Differences(Dictionary<byte, ZyrItem> known, Dictionary<byte, ZyrItem> seen) => known.Keys.Union(seen.Keys).Count(slot =>
        known.GetValueOrDefault(slot) is var a && seen.GetValueOrDefault(slot) is var b && (a?.RefItemId, a?.Stack) != (b?.RefItemId, b?.Stack));
}
