/*
 * Plays a client against a practice server and checks that both agree on what the player owns. An
 * Owner, kept in me, sends the requests; me.Bag and me.Storage are what the client believes,
 * me.Books is what the server keeps, and me.Differences tells where they part, so it has to be
 * empty. A test that uses the field must set it with Owner.Enter before anything asks through it.
 * The long test draws its requests from Ways, while the others go through fixed steps.
 */
using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Tests.Core.Files;
using Some = ZyrMobile.Practice.Servers.Goods;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the game believes to own against the books of the practice village.</summary>
public sealed class PracticeBagTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    const int Operations = 10_000, Visits = 20;
    const uint Keeper = 1;

    /// <summary>
    /// The seed is fixed, so every run draws the same numbers and a failing step can be looked for
    /// again.
    /// </summary>
    readonly Random random = new(11);
    /// <summary>
    /// Null until Owner.Enter. Ways reads it only when a request is made, so it follows the change
    /// of owner at each visit.
    /// </summary>
    Owner me = null!;

    /// <summary>All that players do with their things, and how often.</summary>
    (int Weight, Func<Task> Do)[] Ways =>
    [
        (20, () => AskAbout((from, item) => InventoryProtocol.WholeMove(from, AnyPlace, item))),
        (20, () => AskAbout((from, item) => InventoryProtocol.BagDrag(from, AnyPlace, item, null, me.Bag.BagEnd))),
        (15, () => AskAbout((from, item) => InventoryProtocol.Split(from, AnyPlace, item, (ushort)random.Next(1, 9)))),
        (15, () => AskAbout(static (from, item) => item == null ? null : InventoryProtocol.Move(from, (byte)InventoryProtocol.EquipSlotFor(item.Ref!.Type), 0))),
        (5, () => me.Ask(InventoryProtocol.Move((byte)random.Next(InventoryProtocol.FirstBagSlot), AnyPlace, 0))),
        (5, () => AskAbout(static (from, _) => InventoryProtocol.PutOnAvatar(from, 1))),
        (5, () => me.Ask(InventoryProtocol.TakeOffAvatar(1, AnyPlace))),
        (10, () => AskAbout((from, _) => me.Storage.PutPacket(from, AnyShelf, Keeper))),
        (10, () => me.Ask(me.Storage.TakePacket(InStorage, AnyPlace, Keeper))),
        (10, () => me.Ask(me.Storage.MovePacket(InStorage, AnyShelf, (ushort)random.Next(1, 30), Keeper))),
        (5, () => me.Ask(StorageProtocol.Gold(into: random.Next(2) == 0, (ulong)random.Next(900)))),
        (10, () => AskAbout(Use)),
        (3, () => AskAbout(static (from, _) => InventoryProtocol.Drop(from))),
        (2, () => me.Ask(InventoryProtocol.DropGold((ulong)random.Next(60)))),
        (5, PickUp),
        (3, HearNonsense),
    ];

    [Fact]
    public async Task AVillageThatRemembersGivesEverybodyHisThingsBack()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory().FullName, "accounts.json");
        Belongings before;
        // This server is disposed before the second one opens the same file, so what the second
        // knows of the changes below must come from there.
        using (var servers = new PracticeServers())
        {
            servers.Remember(file, goOn: true);
            me = await Owner.Enter(servers, practice, "a");
            before = me.Books;
            before.Gold += 77;
            // Plus, make, options and sockets are all set, with a gap between two sockets, so that
            // a part lost in the file shows up.
            before.Add(new(Practice.Names.Objects.Bow, Plus: 3) { Make = 5, Options = new Dictionary<uint, uint> { [9] = 2 }, Sockets = [0, null, 4] });
            Assert.True(before.Store(InventoryProtocol.FirstBagSlot, 7));
        }
        using (var servers = new PracticeServers())
        {
            servers.Remember(file, goOn: true);
            me = await Owner.Enter(servers, practice, "a");
            Assert.Equal(before.Gold, me.Books.Gold);
            Assert.Equivalent(before.Places, me.Books.Places, strict: true);
            Assert.Equivalent(before.Stored, me.Books.Stored, strict: true);
        }
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    [Fact]
    public async Task HandsHoldOnlyWhatGoesTogether()
    {
        using var servers = new PracticeServers();
        me = await Owner.Enter(servers, practice, "a");
        var (sword, shield, bow) = (await Get(new(Practice.Names.Objects.Sword, Plus: 8)), await Get(new(Practice.Names.Objects.Shield)), await Get(new(Practice.Names.Objects.Bow)));

        await me.Ask(InventoryProtocol.Move(sword, WeaponSetRules.WeaponSlot, 0), CombatProtocol.Stats);
        await me.Ask(InventoryProtocol.Move(shield, WeaponSetRules.SecondSlot, 0));
        // The bow leaves no hand for the shield, so the shield goes back to the bag, and the
        // client must follow.
        await me.Ask(InventoryProtocol.Move(bow, WeaponSetRules.WeaponSlot, 0));
        Assert.Equal("", me.Differences());
        Assert.Null(me.Bag.Get(WeaponSetRules.SecondSlot));
        // The shield now lies in a place the test wasn't told, so it is looked up again. This time
        // it is the bow that has to go.
        await me.Ask(InventoryProtocol.Move(Find(Practice.Names.Objects.Shield), WeaponSetRules.SecondSlot, 0));
        Assert.Equal("", me.Differences());
        Assert.Null(me.Bag.Get(WeaponSetRules.WeaponSlot));

        // A crossbow sends the arrows away, and takes none.
        var (crossbow, arrows) = (await Get(new(Practice.Names.Objects.WestBow)), await Get(new(Practice.Names.Objects.Arrows, 50)));
        await me.Ask(InventoryProtocol.Move(Find(Practice.Names.Objects.Bow), WeaponSetRules.WeaponSlot, 0));
        await me.Ask(InventoryProtocol.Move(arrows, WeaponSetRules.SecondSlot, 0));
        Assert.True(me.Bag.Get(WeaponSetRules.SecondSlot) is { Stack: 50 });
        await me.Ask(InventoryProtocol.Move(crossbow, WeaponSetRules.WeaponSlot, 0));
        Assert.Equal("", me.Differences());
        Assert.Null(me.Bag.Get(WeaponSetRules.SecondSlot));
        // Counts from here, so that the three moves below must all be refused: arrows beside a
        // crossbow, the last of Armoury.All, and women's clothes.
        var refused = me.Refused;
        await me.Ask(InventoryProtocol.Move(Find(Practice.Names.Objects.Arrows), WeaponSetRules.SecondSlot, 0));
        // Nor does he wear what is for later, or for women.
        await me.Ask(InventoryProtocol.Move(await Get(new(Armoury.All[^1].Item)), WeaponSetRules.WeaponSlot, 0));
        await me.Ask(InventoryProtocol.Move(await Get(new(Practice.Names.Objects.ClothesOf(west: false, woman: true))), 1, 0));
        Assert.Equal(refused + 3, me.Refused);

        byte Find(uint item) => me.Bag.BagSlots.First(slot => me.Bag.Get(slot)?.RefItemId == item);

        // Gives him something on both sides: first in the server's books, then to the client by a
        // hand-written move answer. With only one of the two, the sides would differ. Hear is
        // awaited so that the client knows the thing before its place is used.
        async Task<byte> Get(Some goods)
        {
            const byte done = 1, received = 14;

            var place = me.Books.Add(goods)!.Value;
            var news = new Packet(InventoryProtocol.MoveResponse);
            news.WriteUInt8Array([done, received, place, 0]);
            CharacterRecords.WriteGoods(news, goods);
            me.Client.Send(news);
            await me.Hear();
            return place;
        }
    }

    [Fact]
    public async Task TheGameOwnsWhatTheServerSaysAfterEachOperation()
    {
        using var servers = new PracticeServers();
        me = await Owner.Enter(servers, practice, "a");
        // Each way is repeated as often as its weight says, 143 entries in all, so an even draw
        // gives a way of weight 20 in 20 of 143 cases.
        var ways = Ways.SelectMany(static way => Enumerable.Repeat(way.Do, way.Weight)).ToArray();
        var (done, refused) = (0, 0);
        for (var visit = 0; visit < Visits; visit++)
        {
            for (var step = 0; step < Operations / Visits; step++)
            {
                // Now and then a request never arrives.
                servers.Switches.Silence = random.Next(50) == 0 ? InventoryProtocol.MoveRequest : (ushort)0;
                await ways[random.Next(ways.Length)]();
                // Visit and step are compared along with the differences only so that a failure
                // shows where it happened.
                Assert.Equal((visit, step, ""), (visit, step, me.Differences()));
            }
            (done, refused) = (done + me.Done, refused + me.Refused);
            // The last answer is lost with the line, and meanwhile he has got something.
            var books = me.Books;
            me.AskAndLeave(InventoryProtocol.Move(InBag, AnyPlace, 0));
            // He must be gone before the books change, so that he learns of the new things only by
            // entering again.
            await Visitor.AllGone(servers);
            foreach (var item in (uint[])[Practice.Names.Objects.Potion, Practice.Names.Objects.Arrows, Practice.Names.Objects.Horn, Practice.Names.Objects.Bow, Practice.Names.Objects.Cape])
                books.Add(new Some(item, new Some(item).Most));
            me = await Owner.Enter(servers, practice, "a");
            Assert.Equal((visit, ""), (visit, me.Differences()));
        }
        me.AskAndLeave(null);
        // Equal books prove little if nothing happened, so more than 3,333 requests must have been
        // done and more than 500 refused.
        Assert.True(done > Operations / 3 && refused > Operations / 20, $"{done} done, {refused} refused");
    }

    /// <summary>Mostly a place that holds something.</summary>
    byte InBag => Filled(me.Bag.Slots.Keys, 47);
    byte InStorage => Filled(me.Storage.Items.Keys, 152);
    /// <summary>
    /// From 10 to 46, as the upper end is left out. Whether the place is free isn't looked at.
    /// </summary>
    byte AnyPlace => (byte)random.Next(10, 47);
    byte AnyShelf => (byte)random.Next(40);

    /// <summary>
    /// Nine times in ten one of the filled places, otherwise any below end, so that empty places
    /// are asked about too. With nothing filled it is the latter every time.
    /// </summary>
    byte Filled(ICollection<byte> filled, int end) =>
        filled.Count > 0 && random.Next(10) > 0 ? filled.ElementAt(random.Next(filled.Count)) : (byte)random.Next(end);

    /// <summary>
    /// InBag draws a new place each time it is read, so it is read once, and slot and item belong
    /// together. An empty slot gives a null item, and the request may then be null as well.
    /// </summary>
    Task AskAbout(Func<byte, ZyrItem?, Packet?> request)
    {
        var from = InBag;
        return me.Ask(request(from, me.Bag.Get(from)));
    }

    static Packet? Use(byte from, ZyrItem? item)
    {
        if (item?.Ref == null)
            return null;
        var request = InventoryProtocol.Use(from, item.Ref.Type);
        request.WritePlayerText("Hoy!", 20); // what a horn calls
        return request;
    }

    async Task PickUp()
    {
        if (me.Around.FirstOrDefault(static one => one.Kind == SpawnKind.Item) is not { } drop)
            return;
        // One answer when he sets out for it, and one when he is done.
        await me.Ask(CombatProtocol.Pickup(drop.UniqueId), CombatProtocol.ActionAnswer);
        await me.Until(CombatProtocol.ActionAnswer);
        // Lets the client take in what the pickup brought before the books are compared.
        await me.Hear();
    }

    /// <summary>Kinds and results that don't exist, refusals of what nobody asked for, and moves of what isn't there.</summary>
    Task HearNonsense()
    {
        // Only the client hears these while the books stay as they are, so anything it believed
        // would show up as a difference.
        byte[][] nonsense = [[1, (byte)random.Next(50, 250), 13, 14, 1, 0], [3, 0, 13, 14, 1, 0], [2, 7, 24], [1, 0, 250, 13, 1, 0, 0], [1, 2, 251, 0], [1, 9, 250, 1, 0, 0, 0, 0, 0]];
        me.Client.Send(InventoryProtocol.MoveResponse, nonsense[random.Next(nonsense.Length)]);
        return me.Hear();
    }

    [Fact]
    public async Task SomebodyElseShowsWhatSheWears()
    {
        using var servers = new PracticeServers();
        // This me is a Visitor and hides the field. An unknown name gets an answer too, which Read
        // turns into null.
        using var me = await Visitor.Enter(servers, practice, "a");
        me.Send(InspectProtocol.Request(Practice.Names.People.Neighbour));
        var sorrel = InspectProtocol.Read(await me.Receive(InspectProtocol.Answer), me.Data)!;
        Assert.Equal((Practice.Names.People.Neighbour, 4), (sorrel.Name, sorrel.Slots.Count));
        me.Send(InspectProtocol.Request("Nobody"));
        Assert.Null(InspectProtocol.Read(await me.Receive(InspectProtocol.Answer), me.Data));
    }
}
