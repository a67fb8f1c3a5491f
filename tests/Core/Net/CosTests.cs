/*
 * Checks the pet code from packet to roster: reading a pet by its kind, applying moves and updates
 * to it, choosing the selected pet, and writing requests and reading their answers. Most tests
 * build a pet or a cart from raw bytes, put it in a roster, and feed further packets through local
 * helpers that add the common head. The steps inside such a test build on each other, so their
 * order matters. The game data is a small hand-made table that all tests share.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>The player's pets and what they carry.</summary>
public sealed class CosTests
{
    /// <summary>
    /// These ids are cast to a byte in the packets below, so they must stay under 256.
    /// </summary>
    const uint Horse = 21, Cart = 22, Growing = 23, Grown = 24;

    /// <summary>
    /// Made once and used by each test, so a test may change its own pets but not these tables.
    /// </summary>
    static readonly GameData data = Make();

    [Fact]
    public void APetIsReadByItsKind()
    {
        var horse = CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, 7, 0, 0, 0, (byte)Horse, 0, 0, 0, 90, 0, 0, 0, 0, 0, 0, 0, 0), data);
        Assert.Equal((7u, CosKind.Horse, 90u, false), (horse.UniqueId, horse.Kind, horse.Hp, horse.HasInventory));

        // Two arrows in place 1 of 3.
        var cart = CosProtocol.ReadInfo(CartWith(3, 1), data);
        Assert.Equal((CosKind.Transport, 3, 2), (cart.Kind, cart.InventorySize, cart.Items[1].Stack));
        // Places count from 0, so a cart of size 1 has no place 1.
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(CartWith(1, 1), data));
        // Place 1 is filled twice, which is refused rather than overwritten.
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(CartWith(3, 1, 2, 1), data));

        var pet = Pet();
        Assert.Equal((CosKind.AttackPet, "Po", 0, 9u, 13), (pet.Kind, pet.Name, pet.InventorySize, pet.Tail, pet.SummonSlot));
        Assert.Equal((7L, 3, 10_000, 1u, 100L), (pet.Exp, pet.Level, pet.Hgp, pet.Settings, pet.ExpToNext));
        // No character has id 99, and without one the kind of pet, and so the rest of the layout,
        // is unknown.
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, [8, 0, 0, 0, 99, .. new byte[12]]), data));
    }

    [Fact]
    public void ACartIsLoadedAndUnloadedAsTheServerSays()
    {
        var (roster, bag) = (new CosRoster(), new Inventory(new() { InventorySize = 20 }));
        roster.Add(new() { UniqueId = 1, Kind = CosKind.Horse });
        Assert.True(roster.Add(CosProtocol.ReadInfo(CartWith(3, 1), data)));
        var cart = roster.First(CosKind.Transport)!;
        // The pet added last becomes the selected one, so the cart takes over from the horse.
        Assert.Equal((cart, cart), (roster.Selected, roster.Get(9)));
        var good = new ShopGood { Item = data.Items!.Get(Goods.Arrows) };

        Do(0x13, 9, 0, 0, 0, 0, 4, 1, 0, 30, 0); // bought: 30 into place 0
        // 30 + 2 = 32 arrows in place 0, and place 1 is emptied; selling 12 then leaves 20.
        Do(0x10, 9, 0, 0, 0, 1, 0, 2, 0); // the two join them
        Do(0x14, 9, 0, 0, 0, 0, 12, 0, 5, 0, 0, 0); // 12 sold
        Assert.Equal((20, 1), (cart.Items[0].Stack, cart.Items.Count));
        // Pet 1 is the horse, so the cart keeps its 20 although the place and amount would fit.
        Do(0x14, 1, 0, 0, 0, 0, 12, 0, 5, 0, 0, 0); // of another's bag
        // The cart has places 0 to 2, so place 3 is ignored without an exception.
        Do(0x13, 9, 0, 0, 0, 0, 4, 1, 3, 1, 0); // into a place that there isn't
        Assert.Single(cart.Items);

        // Into the player's own bag and back, where they join the rest.
        Do(0x1A, 9, 0, 0, 0, 0, 13);
        Assert.Equal((0, 20), (cart.Items.Count, bag.Get(13)!.Stack));
        Do(0x11, 9, 0, 0, 0, 2, 0, 0, 0, 0, (byte)Goods.Arrows, 0, 0, 0, 3, 0); // it picks up 3
        // The whole stack of 20 goes from slot 13 onto the 3 in place 2, making 23 and clearing
        // the slot.
        Do(0x1B, 9, 0, 0, 0, 13, 2);
        Assert.Equal((23, null), (cart.Items[2].Stack, bag.Get(13)));

        // A smaller bag loses what lay past its end.
        roster.Apply(CosProtocol.ReadUpdate(Received.Of(CosProtocol.Update, 9, 0, 0, 0, 2, 0, 0), data), data);
        Assert.Equal((0, 0), (cart.InventorySize, cart.Items.Count));
        // Kind 1 takes the pet out of the roster, and the selection passes to the horse that is
        // left.
        roster.Apply(CosProtocol.ReadUpdate(Received.Of(CosProtocol.Update, 9, 0, 0, 0, 1), data), data);
        Assert.Equal((1, 1u), (roster.Count, roster.Selected!.UniqueId));

        // The leading 1 marks success. Only shop place 4 yields a good, so a purchase from another
        // place would have no item to load.
        void Do(params byte[] answer) => roster.Apply(InventoryProtocol.ReadMove(Received.Of(InventoryProtocol.MoveResponse, [1, .. answer]), data), bag, (_, place) => place == 4 ? good : null);
    }

    [Fact]
    public void OneOfAFewPetsIsSelected()
    {
        var roster = new CosRoster();
        for (uint id = 1; id <= CosRoster.Most; id++)
            Assert.True(roster.Add(new() { UniqueId = id }));
        Assert.False(roster.Add(new() { UniqueId = 99 }) || roster.Add(new()) || roster.Select(99));
        // The last one added was selected, so the next one wraps round to the first.
        Assert.True(roster.SelectNext() && roster.SelectedUid == 1);
        // One who comes again takes his old place.
        Assert.True(roster.Add(new() { UniqueId = 2, Hp = 5 }) && roster.All[1].Hp == 5 && roster.SelectedUid == 2);
        Assert.True(roster.Remove(2) && roster.SelectedUid == CosRoster.Most);
        roster.Clear();
        Assert.Equal((0u, false), (roster.SelectedUid, roster.SelectNext()));
    }

    [Fact]
    public void APetLearnsAndGetsHungry()
    {
        var (roster, pet) = (new CosRoster(), Pet());
        roster.Add(pet);
        // 100 for level 3, 200 for level 4, and nobody gets past level 5.
        Learn(-500);
        Assert.Equal((0L, 3), (pet.Exp, pet.Level));
        // 350 - 100 reaches level 4, and 250 - 200 reaches level 5 with 50 left over. Level 5 has
        // no row, so there is nothing more to reach.
        Learn(350);
        Assert.Equal((50L, 5, 0L), (pet.Exp, pet.Level, pet.ExpToNext));

        // Its claws do 10 to 21, its breath 30 to 40.
        Assert.Equal(new CosStats(10, 21, 30, 40, 7, 8, 9, 11), pet.Stats);
        Change(4, 0xB8, 0x0B); // 3000 hunger points
        // At 3000 or less from the server each stat is halved and rounded down: 21 gives 10, 7
        // gives 3, 11 gives 5.
        var weak = new CosStats(5, 10, 15, 20, 3, 4, 4, 5);
        Assert.Equal(weak, pet.Stats);
        Assert.Equal(100 / 60f, pet.HgpPerSecond, 5);
        pet.HgpPerSecond = 0.1f;
        // Nine seconds at 0.1 make 0.9 of a point, so nothing changes yet. The fraction is
        // carried: another 1.5 seconds bring it to 1.05, and one whole point goes.
        Assert.False(CosProtocol.TickHgp(pet, 9, data, out _));
        Assert.True(CosProtocol.TickHgp(pet, 1.5f, data, out var hungry) && hungry && pet.Hgp == 2999);
        Assert.True(CosProtocol.ApplyVitals(pet, new(8, 0, null, null, 3001, null), data) && pet.Stats.PhyAtkMin == 10);
        // Time brings it to the limit, and the server below it.
        Assert.True(CosProtocol.TickHgp(pet, 0.7f, data, out hungry) && !hungry && pet is { Hgp: 3000, Stats.PhyAtkMin: 10 });
        Assert.True(CosProtocol.ApplyVitals(pet, new(8, 0, null, null, 2990, null), data) && pet.Stats.PhyAtkMin == 5);

        // Growing up swaps the character the pet refers to and fills its hunger points again.
        Change(7, (byte)Grown, 0, 0, 0);
        Assert.Equal(((uint)Grown, 10_000), (pet.Ref!.Id, pet.Hgp));
        Assert.False(Change(6, 1, 0, 0, 0) || Change(8));

        // The gain is a signed 64-bit number followed by four more bytes.
        void Learn(long exp) => Change([3, .. BitConverter.GetBytes(exp), 0, 0, 0, 0]);
        bool Change(params byte[] what) => roster.Apply(CosProtocol.ReadUpdate(Received.Of(CosProtocol.Update, [8, 0, 0, 0, .. what]), data), data);
    }

    [Fact]
    public void AttackersJoinTheirOwnersFight()
    {
        // Only 5 and 3 may be sent: 4 has its attack setting off, 6 already remembers a target, 7
        // is out of view and 8 is no attack pet. The senders come back ordered by id, not in the
        // order given here.
        CosInfo[] pets =
        [
            Fighter(5), Fighter(3), Fighter(4, settings: 0), Fighter(6, busyWith: 1), Fighter(7), new() { UniqueId = 8, Kind = CosKind.PickPet, HasSettings = true, Settings = 1 },
        ];
        Assert.Equal([3u, 5u], CosAssist.Senders(pets, true, 9, true, static id => id == 7 ? CosAssist.OutOfView : MotionBits.Moving).Select(static pet => pet.UniqueId));
        Assert.Empty(CosAssist.Senders(pets, isAttack: false, 9, true, static _ => 0));
        Assert.True(CosAssist.Forgets(true, true, true, targetDead: true));
        Assert.False(CosAssist.Forgets(petInView: false, false, false, false));

        static CosInfo Fighter(uint id, uint settings = 1, uint busyWith = 0) =>
            new() { UniqueId = id, Kind = CosKind.AttackPet, HasSettings = true, Settings = settings, RememberedTarget = busyWith };
    }

    [Fact]
    public void RequestsAreWrittenAsTheServerReadsThem()
    {
        var move = KeyWalkProtocol.Forward(0);
        Is(CosProtocol.Follow(9), 0x70C5, 9, 0, 0, 0, 9);
        Is(CosProtocol.Pickup(9, 7), 0x70C5, 9, 0, 0, 0, 8, 7, 0, 0, 0);
        // The walk packet's own bytes are carried whole behind the pet's id and a 1, so a change
        // to the walk layout changes this request too.
        Is(CosProtocol.RideMove(9, move), 0x70C5, [9, 0, 0, 0, 1, .. move.GetBytes()]);
        Is(CosProtocol.Ride(9, true), 0x70CB, 1, 9, 0, 0, 0);
        Is(CosProtocol.Terminate(9), 0x70C6, 9, 0, 0, 0);
        Is(CosProtocol.Unsummon(9), 0x7116, 9, 0, 0, 0);
        Is(CosProtocol.Rename(9, "Bo_1"), 0x7117, 9, 0, 0, 0, 4, 0, (byte)'B', (byte)'o', (byte)'_', (byte)'1');
        Is(CosProtocol.Settings(9, 1, 1), 0x7420, 9, 0, 0, 0, 1, 1, 0, 0, 0);
        Is(CosProtocol.MercenaryLeave(), 0x725A);
        // 26 and 27 are the same move types, 0x1A and 0x1B, that the cart test above applies from
        // the server's answers.
        Is(CosProtocol.CosToBag(9, 1, 13), 0x7034, 26, 9, 0, 0, 0, 1, 13);
        Is(CosProtocol.BagToCos(9, 13, 1), 0x7034, 27, 9, 0, 0, 0, 13, 1);
        Is(CosProtocol.UseItemOn(13, new(0x1234), 9), 0x704C, 13, 0x34, 0x12, 9, 0, 0, 0);
        // Only a walking move can be ridden; a stop is refused before a packet is made.
        Assert.Throws<ArgumentException>(static () => CosProtocol.RideMove(9, KeyWalkProtocol.Stop(0)));
        // Too short, with a space, 13 characters long, with a letter outside ASCII, and null.
        Assert.All(["B", "B o", "Thirteen_long", "Bö", null], static name => Assert.False(CosProtocol.IsValidName(name)));

        // Comparing hex text makes a failing test show both packets byte by byte.
        static void Is(KestravaSecurityApi.Packet packet, ushort opcode, params byte[] bytes) => Assert.Equal((opcode, Convert.ToHexString(bytes)), (packet.Opcode, Convert.ToHexString(packet.GetBytes())));
    }

    [Fact]
    public void AnswersTellWhatBecameOfAnOrder()
    {
        Assert.Equal(new(true, 0, 7, true, 9), CosProtocol.ReadRideResult(Received.Of(0xB0CB, 1, 7, 0, 0, 0, 1, 9, 0, 0, 0)));
        // A first byte of 2 means refusal, and then an error code follows in place of the ids.
        Assert.Equal(6, CosProtocol.ReadRideResult(Received.Of(0xB0CB, 2, 6, 0)).ErrorCode);
        Assert.Equal(new(true, 0, 8, 9, 7), CosProtocol.ReadCommandResult(Received.Of(0xB0C5, 1, 8, 9, 0, 0, 0, 7, 0, 0, 0)));
        Assert.Equal(new(false, 0x4407, 2, 9, 0), CosProtocol.ReadCommandResult(Received.Of(0xB0C5, 2, 2, 7, 0x44, 9, 0, 0, 0)));
        // With an error code of 0 the pet's id is not taken over, though the bytes hold a 9.
        Assert.Equal(new(false, 0, 2, 0, 0), CosProtocol.ReadCommandResult(Received.Of(0xB0C5, 2, 2, 0, 0, 9, 0, 0, 0)));
        Assert.Equal(new(true, 0, 9, 1, 1), CosProtocol.ReadSettingsResult(Received.Of(0xB420, 1, 9, 0, 0, 0, 1, 1, 0, 0, 0)));
        Assert.Equal((false, 0x4411), CosProtocol.ReadResult(Received.Of(0xB116, 2, 0x11, 0x44)));
        // 300 is 44 + 256. Gold is no item, so the move has an amount and a null item.
        Assert.Equal((9u, 254, 300u, null), InventoryProtocol.ReadMove(Received.Of(0xB034, 1, 28, 9, 0, 0, 0, 254, 44, 1, 0, 0), data) is var gold ? (gold.CosUid, gold.To, gold.GoldPicked, gold.Item) : default);
        Assert.Equal("Stay within 100 m", CosProtocol.TooFarText(1, static _ => "Stay within %d m"));
        Assert.Null(CosProtocol.TooFarText(3, static _ => "?"));
        // The lookup knows just one key, so this passes only if error 6 leads to the one about a
        // running horse.
        Assert.Equal("Slow down", CosProtocol.RideRefusal(6, static key => key.EndsWith("RUNNING_HORSE") ? "Slow down" : null));
    }

    /// <summary>
    /// In order: id 8, character, health, experience 7 in eight bytes, level 3, hunger 0x2710 =
    /// 10,000, settings 1, the name with its length, an empty bag, the tail 9 and the summoning
    /// slot 13.
    /// </summary>
    static CosInfo Pet() => CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, [8, 0, 0, 0, (byte)Growing, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 7, .. new byte[7], 3, 0x10, 0x27,
        1, 0, 0, 0, 2, 0, (byte)'P', (byte)'o', 0, 9, 0, 0, 0, 13]), data);

    /// <summary>A cart with two arrows in each of some places.</summary>
    static KestravaSecurityApi.Packet CartWith(byte size, params byte[] places) => Received.Of(CosProtocol.Information, [9, 0, 0, 0, (byte)Cart, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, size,
        (byte)places.Length, .. places.SelectMany(static place => new byte[] { place, 0, 0, 0, 0, (byte)Goods.Arrows, 0, 0, 0, 2, 0 }), 0, 0, 0, 0]);

    static GameData Make()
    {
        var made = new GameData { Items = Goods.Data.Items, Characters = new() };
        foreach (var (id, kind) in new[] { (Horse, 1), (Cart, 2), (Growing, 3), (Grown, 3) })
            made.Characters.AddRow($"1\t{id}\tCOS_{id}\t\t\t\t\t0\t1\t1\t2\t3\t{kind}");
        var pet = made.Characters.Get(Growing)!;
        (pet.PhyDef, pet.MagDef, pet.HitRatio, pet.ParryRatio, pet.DefaultSkills, pet.HgpMinutes) = (7, 8, 9, 11, [1, 2, 0, 3], 1);
        made.Skills = SkillTable.Parse([Skill(1, SkillParams.PhysicalAttack, 10, 21), Skill(2, SkillParams.MagicalAttack, 30, 40)]);
        // Rows for levels 3 and 4 only, which makes 5 the highest level that can be reached.
        made.Levels = LevelTable.Parse(["3\t100", "4\t200"]);
        return made;
    }

    static string Skill(int id, int flags, int least, int most)
    {
        // The table is read by column, so unused cells must still be there; the id is in column 1
        // and the attack effect starts at 68.
        var cells = Enumerable.Repeat("0", 118).ToArray();
        (cells[0], cells[1], cells[3]) = ("1", $"{id}", $"S{id}");
        (cells[68], cells[69], cells[71], cells[72]) = (SkillParams.Code("att").ToString(), $"{flags}", $"{least}", $"{most}");
        return string.Join('\t', cells);
    }
}
