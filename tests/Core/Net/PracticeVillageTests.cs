/*
 * Checks the practice world from two sides: through a Visitor, who talks to running practice
 * servers in the game's own packets, and through Walk objects moved without any server. A server
 * test starts its own PracticeServers, enters as "a" or "b", sends a request and reads packets
 * until the awaited one comes or Around shows the change. Several tests also reach into
 * servers.Agent.Clients to prepare or examine the character as the server has him. Walks take real
 * time, so the pauses decide how far somebody has come when he is examined.
 */
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;
using ZyrMobile.Tests.Core.Movement;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>The practice village, as the game's readers see it.</summary>
public sealed class PracticeVillageTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    [Fact]
    public async Task PeopleBeastsAndThingsAppearAndThePlayerWalks()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        Assert.Equal((0, 255, Names.Regions.Village, 960f), (me.Me.TrailingBytes, me.Me.PkFlag, me.Me.Position.Region, me.Me.Position.X));
        Assert.Equal(me.Me.UniqueId, me.Uid);

        var sorrel = await me.Meet(one => one.Name == Names.People.Neighbour);
        Assert.Equal((SpawnKind.Player, 4, 255, 900f), (sorrel.Kind, sorrel.Equipment.Count, sorrel.PkFlag, sorrel.Position.X));
        Assert.Equal(3, (await me.Meet(one => one.RefObjId == Names.Objects.Sword)).Plus);
        // Order sorts by the enum's numbers, so the expected kinds stand in that order, and
        // Distinct lets each count once however many objects are around.
        Assert.Equal([SpawnKind.Player, SpawnKind.Monster, SpawnKind.Npc, SpawnKind.Cos, SpawnKind.Guard, SpawnKind.Structure, SpawnKind.Item, SpawnKind.Portal, SpawnKind.EventObject],
            me.Around.Values.Select(one => one.Kind).Distinct().Order());

        me.Send(MovementProtocol.MoveTo(Names.Regions.Village, 900, 0, 1000));
        var walk = await me.Walks(me.Uid);
        Assert.Equal((900, 1000, false), (walk.Movement.DestX, walk.Movement.DestZ, walk.HasSource));
        // Gives him time to get under way, so that the key walk starts in the middle of the first
        // one.
        await Task.Delay(200);
        me.Send(KeyWalkProtocol.Forward(0));
        walk = await me.Walks(me.Uid);
        // He set out from 960 towards 900: at most 955 shows that he has moved, at least 900 that
        // he has not passed his goal.
        Assert.InRange(walk.SourceX, 900, 955);
        await Task.Delay(200);
        me.Send(KeyWalkProtocol.Stop(0));
        var stop = await me.Stops(me.Uid);
        Assert.True(stop.Z < walk.SourceZ - 5, "Yaw 0 leads against z");
        // A walk straight along z leaves x as it was, but for rounding.
        Assert.Equal(walk.SourceX, stop.X, 0.2f);
    }

    [Fact]
    public async Task WhomOnlyHisOwnGameHadStoppedIsSoonWhereTheServerHasHim()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        // For his game he still stands behind the house: the way from there ends at its wall.
        var him = new Walker(GroundMesh.WorldOf(new Vale()), new(560, 0, 1000)) { IsSteered = true };
        me.Send(MovementProtocol.MoveTo(Names.Regions.Village, 900, 0, 1000));
        // Hands on the placings and walks of his own player in the order in which they come, and
        // drops all other packets. A walk begun from the old place would end at the wall, so the
        // placing has to reach him for the goal to be met.
        while (!him.Walk.IsMoving)
        {
            var packet = await me.Receive();
            if (packet.Opcode == MovementNav.PlacedOpcode && MovementNav.ReadPlaced(packet, out var uid, out _, out var x, out var y, out var z) && uid == me.Uid)
                him.Walk.ServerSource(new(x, y, z), fromWalk: false);
            else if (packet.Opcode == MovementProtocol.MoveUpdate && MovementProtocol.Read(packet, myRegionIsDungeon: false) is var walk && walk.UniqueId == me.Uid)
                him.Walk.MoveTo(new(walk.Movement.DestX, walk.Movement.DestY, walk.Movement.DestZ));
        }
        him.Run(10);
        // Measured over the ground from x and z; the height does not count.
        Assert.InRange(Vector2.Distance(new(him.Position.X, him.Position.Z), new(900, 1000)), 0, 1);
    }

    [Fact]
    public async Task WhoeverUsesASkillOnHisWayDoesSoAtOnce()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        // The server's own character, so that his place can be read without waiting for a packet.
        var him = servers.Agent.Clients.Single(client => client.Character?.Id == me.Uid).Character!;
        // The skill follows the walk without a pause, so he is still on his way when the server
        // gets it.
        me.Send(MovementProtocol.MoveTo(Names.Regions.Village, 560, 0, 1000));
        me.Send(SkillUseRules.PointRequest(Names.Skills.Stride, Names.Regions.Village, 560, 0, 1000));
        Assert.True(CombatProtocol.ReadSkillBegin(await me.Receive(CombatProtocol.SkillBegin), null).Success);
        // From 960 he has leapt 60 at most, and not walked to the house before.
        Assert.InRange(him.Walk.Place.X, 800, 950);
    }

    [Fact]
    public async Task HousesStopWhoeverWalksIntoThem()
    {
        var walk = new Walk(960, 1000) { RunSpeed = 1000 };
        walk.To(Walk.OnLand(560, 1000));
        await Task.Delay(500);
        // Free ground would have let him come to 560. He has to end at the wall and also to have
        // stopped, not to go on pushing against it.
        Assert.InRange(walk.Place.X, 740, 780);
        Assert.False(walk.Moves);
    }

    [Fact]
    public void WhoeverStandsAtABoulderCanWalkAwayBesideIt()
    {
        // Here a walk against it has ended, by rounding a little within its edge.
        var guest = new Walk(0, 0) { RunSpeed = 200 };
        // The constructor puts him on the land; the leap sets him down in the cellar, at the
        // boulder, without a walk.
        guest.Leap(Walk.InCellar(new(25.498f, 0, 396.22714f)));
        // About 29.5 lower in x and 29.8 higher in z, a slanting way of some 42.
        var goal = Walk.InCellar(new(-4, 0, 426));
        guest.To(goal);
        // Whoever looks all the time sees him make the shortest of steps.
        while (guest.Moves)
        {
        }
        // The loop ends on arrival and also if he gets stuck; the distance tells the two apart.
        Assert.InRange(Walk.Distance(goal, guest.Place), 0, 1);
    }

    [Fact]
    public async Task WhoeverTurnsAtACornerTooEarlyStillGetsRoundTheHouse()
    {
        const float beside = 800, behind = 600;
        // Tries z from 1000 in steps of 10 and takes the first from which a straight way from x
        // 800 gets to 600, give or take 1. That is just past the corner of the house, with less
        // than one step to spare.
        var corner = Enumerable.Range(0, 40).Select(static step => 1000f + step * 10).First(static z => Walk.OnMap(new Walk(beside, z).Aside(new(behind - beside, 0))).X < behind + 1);
        // At least 1010 means that the way at 1000 was blocked; otherwise there would be no corner
        // to go round.
        Assert.InRange(corner, 1010, 1300);
        var guest = new Walk(beside, corner - 60) { RunSpeed = 1000 };
        guest.To(Walk.OnLand(beside, corner));
        // The second leg is added while the first still runs, so the turn falls at the corner
        // itself. Turned a little too soon, it would meet the wall.
        guest.GoOn(Walk.OnLand(behind, corner));
        await Task.Delay(400);
        // Stopped by the house he would still have an x well above 600.
        Assert.Equal(behind, Walk.OnMap(guest.Place).X, 0.5f);
    }

    [Fact]
    public async Task WhoeverComesToSomebodyAtTheWellDoesNotStandInIt()
    {
        var guest = new Walk(0, 0) { RunSpeed = 1000 };
        // Aside gives the place where a shift by 30 ends. Unhindered that would be 870, so the
        // range below shows that something stopped him earlier.
        guest.Leap(new Walk(900, 1050).Aside(new(-30, 0)));
        Assert.InRange(guest.Place.X, 885, 899);
        guest.To(Walk.OnLand(960, 1000));
        await Task.Delay(300);
        // From the edge he must also get away again, all the way to 960.
        Assert.Equal(960, guest.Place.X, 0.5f);
    }

    [Fact]
    public async Task TheGateLeadsAwayAndBack()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        // She has to be seen before the journey, or her absence after it would prove nothing.
        await me.Meet(one => one.Name == Names.People.Neighbour);

        await Teleport(Names.Objects.Gate, Names.Gates.FarHill, Names.Regions.FarHill);
        // Waiting for the wolf lets the new surroundings arrive before the neighbour is looked for
        // among them.
        await me.Meet(static one => one.RefObjId == Names.Objects.Wolf);
        Assert.DoesNotContain(me.Around.Values, static one => one.Name == Names.People.Neighbour);
        await Teleport(Names.Objects.HillGate, Names.Gates.Village, Names.Regions.Village);
        await me.Meet(one => one.Name == Names.People.Neighbour);

        // The gate is sought by its kind among what is around now, since the request needs its
        // unique id. It returns after the arrival, so the next Meet looks at the new region.
        async Task Teleport(uint gate, uint goal, ushort region)
        {
            me.Send(NpcProtocol.Teleport((await me.Meet(one => one.RefObjId == gate)).UniqueId, goal));
            Assert.Equal(region, await me.Arrives());
        }
    }

    [Fact]
    public async Task APetThatFindsNoWayIsWithItsOwnerAgain()
    {
        using var servers = new PracticeServers("Pets");
        using var me = await Visitor.Enter(servers, practice, "a");
        var he = servers.Agent.Clients.Single().Character!;
        // The request to use a thing needs both its slot and its type, so the pair is kept.
        var (place, collar) = he.Belongings.Places.First(static each => each.Value.Item == Names.Objects.Collar);
        me.Send(InventoryProtocol.Use(place, collar.Type));
        // The pet has to be out before its owner is summoned away.
        await me.Meet(static one => one.RefObjId == Names.Objects.TameWolf);
        servers.Summon(he.Name, Names.Gates.Deep);
        await me.Arrives();
        // Met anew after the arrival, because the loop below compares placings with this unique
        // id.
        var wolf = await me.Meet(static one => one.RefObjId == Names.Objects.TameWolf);

        // The wall beside the stairs is between them.
        he.Walk.Leap(Walk.InCellar(Cellar.Upstairs));
        float z;
        do
        {
            var packet = await me.Receive(MovementNav.PlacedOpcode);
            // Placings of others count as float.MaxValue and keep the loop going; it ends when the
            // wolf itself is placed at a z of CellarHalfDepth or less.
            z = MovementNav.ReadPlaced(packet, out var who, out _, out _, out _, out var at) && who == wolf.UniqueId ? at : float.MaxValue;
        }
        while (z > Floors.CellarHalfDepth);
    }

    [Fact]
    public void WhoeverWalksInTheCellarAppearsThere()
    {
        // At a speed of 1 he is still on his way when the packet is written, so it carries a
        // movement; the same 1 is expected from the reader.
        var wolf = new Creature(7, Names.Objects.PaleWolf) { Rarity = MonsterRarity.Normal, Walk = new(0, 0) { Runs = false, WalkSpeed = 1 } };
        wolf.Walk.Leap(Walk.InCellar(Practice.Land.Cellar.Upstairs));
        wolf.Walk.To(Walk.InCellar(Practice.Land.Cellar.Upstairs with { Z = 0 }));
        var packet = SpawnRecords.Single(wolf);
        // Ends the writing; the reader needs the packet locked.
        packet.Lock();
        var seen = SpawnReader.Read(packet, GameData.Load(practice.Files), single: true);
        // The goal differs from the start only in its z of 0, and the region must be the cellar's,
        // not that of the land above.
        Assert.Equal((7u, Names.Regions.Cellar, 0, 1f), (seen.UniqueId, seen.Movement!.Value.DestRegion, seen.Movement.Value.DestZ, seen.WalkSpeed));
    }

    [Fact]
    public async Task TwoPlayersSeeEachOtherComeWalkTalkAndGo()
    {
        using var servers = new PracticeServers();
        using var one = await Visitor.Enter(servers, practice, "a");
        var other = await Visitor.Enter(servers, practice, "b");
        using (other)
        {
            // Both have to know each other first, since the walk, the words and the sitting down
            // are looked for by unique id.
            await one.Meet(who => who.UniqueId == other.Uid);
            await other.Meet(who => who.UniqueId == one.Uid);

            other.Send(MovementProtocol.MoveTo(Names.Regions.Village, 940, 0, 1010));
            Assert.Equal(940, (await one.Walks(other.Uid)).Movement.DestX);
            other.Send(ChatProtocol.Say(ChatType.All, 1, "Good morning"));
            Assert.Equal("Good morning", await one.Hears(other.Uid));
            other.Send(ActionProtocol.State(ActionProtocol.StateSitStand)!);
            // The new motion is the last byte of the state packet.
            Assert.Equal(MotionRules.MotionSit, (await one.Receive(PkRules.State, other.Uid)).GetBytes()[^1]);
        }
        // The other's line ended with the block above, and the server's word of it takes him out
        // of Around.
        while (one.Around.ContainsKey(other.Uid))
            await one.Receive();
    }

    [Fact]
    public async Task WhoeverLosesHisLineStandsWhereHeWas()
    {
        using var servers = new PracticeServers();
        var me = await Visitor.Enter(servers, practice, "a");
        me.Send(KeyWalkProtocol.Forward(0));
        await me.Walks(me.Uid);
        await Task.Delay(200);
        // He drops out in the middle of a walk, without a Stop.
        me.Dispose();
        await Task.Delay(1000);
        float stood;
        using (var back = await Visitor.Enter(servers, practice, "a"))
            stood = back.Me.Position.Z;
        // Forward at yaw 0 lowers z from about 1000, so less than 999 shows that the steps before
        // the loss were kept.
        Assert.InRange(stood, 0, 999);
        await Task.Delay(1000);
        using var again = await Visitor.Enter(servers, practice, "a");
        // A second passed between the two entries; had he walked on without a player, z would be
        // lower now.
        Assert.Equal(stood, again.Me.Position.Z);

        // Back to the characters, after the seconds that the server counts, and in again.
        again.Send(LogoutProtocol.Leave(LogoutProtocol.KindRestart));
        Assert.True(LogoutProtocol.ReadResponse(await again.Receive(LogoutProtocol.Response), out var seconds, out var kind, out _));
        Assert.Equal((5, LogoutProtocol.KindRestart), (seconds, kind));
        // The first answer only announces the five seconds. Characters can be chosen after Done,
        // so the selection waits for it.
        await again.Receive(LogoutProtocol.Done);
        again.Send(WorldProtocol.SelectCharacter(Names.Account.Woman));
        Assert.Equal(1, (await again.Receive(WorldProtocol.SelectCharacterResponse)).ReadUInt8());
    }

    [Fact]
    public async Task WhoeverRisesALevelWhereHeFellStillLiesThere()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        var he = servers.Agent.Clients.Single().Character!;
        // He has to lie there before the boar king is slain, since the level must come to a dead
        // man.
        servers.StrikeDown();
        servers.Slay(he, Names.Objects.BoarKing);
        // Waiting for the level makes sure that the next line looks at him after the rise and not
        // before it.
        await me.Receive(CombatProtocol.LevelUp);
        Assert.True(he.IsDead);
    }

    [Fact]
    public async Task TheSmithTellsWhoeverIsTooPoorForHisWork()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        // Set on the server's side after the entry, so the refusal comes from the server's own
        // books.
        servers.Agent.Clients.Single().Character!.Belongings.Gold = 0;
        me.Send(StoreProtocol.RepairAll((await me.Meet(static one => one.RefObjId == Names.Objects.Smith)).UniqueId));
        Assert.True(StoreProtocol.TryReadRepairResult(await me.Receive(StoreProtocol.RepairResponse), out var ok, out var error));
        Assert.Equal((false, "UIIT_MSG_INTERACTION_FAIL_NOT_ENOUGH_MONEY"), (ok, TradeMessages.Key(TradeMessages.Npc, error)));
    }

    [Fact]
    public async Task TheNeighbourAnswersRefusesAndVanishes()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        var sorrel = await me.Meet(one => one.Name == Names.People.Neighbour);
        Assert.Equal(0, await Whisper("How are you?"));
        Assert.NotEqual("", await me.Hears(null));

        // What is whispered to others is not for her.
        me.Send(ChatProtocol.Say(ChatType.Private, 1, "Sorrel, vanish", Names.People.Strollers[0]));
        Assert.Equal(0, await Whisper("Please refuse"));
        // Looked at after a later whisper was answered, so the server has already dealt with the
        // one to the stroller.
        Assert.False(servers.Switches.NeighbourAway);
        // The request to refuse was itself accepted with 0; it is the next whisper that meets the
        // refusal.
        Assert.Equal(0x2006, await Whisper("Really?"));
        me.Send(ChatProtocol.Say(ChatType.All, 1, "Sorrel, vanish"));
        while (me.Around.ContainsKey(sorrel.UniqueId))
            await me.Receive();
        await Task.Delay(100);
        Assert.Equal(3, await Whisper("Where are you?"));

        // Returns the error of its own message, 0 when it was accepted. Its index 7 sets it apart
        // from the other messages here, which use 1 and whose answers are passed over.
        async Task<int> Whisper(string text)
        {
            me.Send(ChatProtocol.Say(ChatType.Private, 7, text, Names.People.Neighbour));
            while (true)
            {
                ChatProtocol.ReadSendResult(await me.Receive(ChatProtocol.SendResponse), out _, out var index, out var error);
                if (index == 7)
                    return error;
            }
        }
    }

    [Fact]
    public async Task OnlyAYesToAWarBeginsOneAndTakesItsStake()
    {
        using var servers = new PracticeServers();
        servers.Switches.Guild = true;
        using var me = await Visitor.Enter(servers, practice, "a");
        var his = servers.Agent.Clients.Single().Character!.Belongings;
        var gold = his.Gold;

        // What this answers is over.
        me.Send(GuildWarProtocol.BuildAnswer(true));
        // The answer to this greeting comes after the server has handled the stray yes, so the
        // gold can be compared without a pause.
        me.Send(ChatProtocol.Say(ChatType.All, 1, "Hello"));
        await me.Receive(ChatProtocol.SendResponse);
        Assert.Equal(gold, his.Gold);

        // The stake is 500: with 499 he is refused, and of 501 he keeps 1.
        his.Gold = 499;
        await Agree();
        Assert.Equal([2, 0x0C, 0x4C], (await me.Receive(GuildWarProtocol.RequestResponse)).GetBytes());
        his.Gold = 501;
        await Agree();
        // The notice of points comes with the payment; the gold is read after it.
        await me.Receive(StateProtocol.Points);
        Assert.Equal(1ul, his.Gold);

        async Task Agree()
        {
            // The request has to arrive before the yes is sent, or the yes would answer nothing,
            // as above.
            servers.DeclareWar();
            await me.Receive(GuildWarProtocol.Request);
            me.Send(GuildWarProtocol.BuildAnswer(true));
        }
    }

    [Fact]
    public async Task WhoeverIsSelectedShowsWhatHeOffers()
    {
        using var servers = new PracticeServers();
        using var me = await Visitor.Enter(servers, practice, "a");
        foreach (var (kind, health, offers) in new[] { (Names.Objects.Smith, 900u, new byte[] { 4, 1, 2, 4, 10, 0 }), (Names.Objects.Wolf, 80u, [1, 5, 0]) })
        {
            var target = await me.Meet(one => one.RefObjId == kind);
            me.Send(CombatProtocol.Select(target.UniqueId));
            var answer = await me.Receive(CombatProtocol.SelectAnswer);
            Assert.Equal(new(true, 0, target.UniqueId, health), CombatProtocol.ReadSelect(answer, targetIsPlayer: false));
            // ReadSelect stops after the health, and what is left in the packet is the list of
            // offers. The two reads must stay in this order.
            Assert.Equal(offers, answer.ReadUInt8Array(answer.RemainingRead()));
        }
        // An id that nobody around has is answered with a refusal, not with silence.
        me.Send(CombatProtocol.Select(9));
        Assert.False(CombatProtocol.ReadSelect(await me.Receive(CombatProtocol.SelectAnswer), targetIsPlayer: false).Success);
    }

    [Fact]
    public async Task ThingsChangeHandsOverTheGround()
    {
        using var servers = new PracticeServers();
        using var one = await Visitor.Enter(servers, practice, "a");
        using var other = await Visitor.Enter(servers, practice, "b");
        await one.Meet(who => who.UniqueId == other.Uid);

        one.Send(InventoryProtocol.Move(PracticeServers.SlotWeapon, InventoryProtocol.FirstBagSlot + 5, 0));
        var off = InventoryProtocol.ReadEquipChange(await other.Receive(InventoryProtocol.EquipRemoved), added: false);
        Assert.Equal((one.Uid, PracticeServers.SlotWeapon, Names.Objects.Sword), (off.UniqueId, off.Slot, off.RefItemId));

        // He is well, and drinks one of twenty all the same.
        var potion = new TypeId(0, 0, 3, 3, 1, 1);
        one.Send(InventoryProtocol.Use(InventoryProtocol.FirstBagSlot, potion));
        // Numbers come low byte first: 19, 0 is what is left of the twenty, followed by the two
        // bytes of the type.
        Assert.Equal([1, InventoryProtocol.FirstBagSlot, 19, 0, (byte)potion.Value, (byte)(potion.Value >> 8)], (await one.Receive(InventoryProtocol.UseResponse)).GetBytes());
        Assert.Equal(200u, CombatProtocol.ReadVitals(await other.Receive(CombatProtocol.Vitals)).Hp);

        one.Send(InventoryProtocol.DropGold(700));
        // The amount of 700 tells this heap from other things on the ground.
        var gold = await other.Meet(static thing => thing.Amount == 700);
        other.Send(CombatProtocol.Pickup(gold.UniqueId));
        // 700 is 2 × 256 + 188, so the four bytes of the amount are 188, 2, 0, 0.
        Assert.Equal([1, 6, InventoryProtocol.GoldSlot, 700 & 255, 700 >> 8, 0, 0], (await other.Receive(InventoryProtocol.MoveResponse)).GetBytes());
        while (one.Around.ContainsKey(gold.UniqueId))
            await one.Receive();

        // Both books have it after the next entry.
        one.Dispose();
        other.Dispose();
        using var again = await Visitor.Enter(servers, practice, "a");
        using var richer = await Visitor.Enter(servers, practice, "b");
        // Both began with 5000; the 700 left one and reached the other, and the sum is still
        // 10000.
        Assert.Equal((4300u, 5700u), (again.Me.Gold, richer.Me.Gold));
        Assert.Equal(Names.Objects.Sword, again.Me.Inventory.Single(item => item.Slot == InventoryProtocol.FirstBagSlot + 5).Item.RefItemId);
    }

    [Fact]
    public async Task ACrowdOfHundredsWalks()
    {
        using var servers = new PracticeServers("Crowd=300, AllMove");
        using var me = await Visitor.Enter(servers, practice, "a");
        while (me.Around.Count < 300)
            await me.Receive();
        var walkers = new HashSet<uint>();
        // The set counts a walker once however often he sets out. 250 of 300 are enough, so the
        // test need not wait for the last ones.
        while (walkers.Count < 250)
            walkers.Add((await me.Receive(MovementProtocol.MoveUpdate)).ReadUInt32());
    }
}
