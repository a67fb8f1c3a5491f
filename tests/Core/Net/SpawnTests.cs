/*
 * Feeds hand-built packet bodies to the spawn reader and checks the objects that come out:
 * players, creatures, pets, drops, gates and skill traces, singly and in groups. MakeData supplies
 * the reference rows whose type levels decide how a record is laid out, and Place and Stands are
 * byte blocks shared by many records. The Read helper also insists that a record is used up to its
 * last byte, so a wrong field length fails even where the values look right. Groups are first
 * joined by the collector, then read entry by entry.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class SpawnTests
{
    const uint Sword = 1, Suit = 2, Ring = 3, Gold = 4, Dress = 5, Letter = 6;
    /// <summary>
    /// Horse is the second of eight pet rows with consecutive ids, 19 to 26, which MakeData adds in
    /// a loop; Captive is the last of them.
    /// </summary>
    const uint Man = 10, Wolf = 11, Smith = 12, Horse = 20, Captive = 26, Guard = 30, Castle = 31, Gate = 40, EventGate = 41;

    static readonly GameData Data = MakeData();

    // Place 0x60A8 (1, 2, 3), facing 0x4000; it stands, alive, at speeds 16, 50 and 100 %, without buffs.
    static readonly byte[] Place = [0xA8, 0x60, 0, 0, 0x80, 0x3F, 0, 0, 0, 0x40, 0, 0, 0x40, 0x40, 0, 0x40];
    /// <summary>
    /// The pair 0, 0x20 is the movement angle 0x2000 in little-endian order. Life state 1, motion
    /// state 3 and body state 7 come before the three speeds, and the last 0 is the number of
    /// buffs.
    /// </summary>
    static readonly byte[] Stands = [0, 1, 1, 0, 0x20, 1, 0, 3, 7, 0, 0, 0x80, 0x41, 0, 0, 0x48, 0x42, 0, 0, 0xC8, 0x42, 0];

    static GameData MakeData()
    {
        // In service, id, code name; then cash, bionic and the four type levels.
        static string Row(uint id, string type) => $"1\t{id}\tROW_{id}\t\t\t\t\t{type.Replace(' ', '\t')}";

        var data = new GameData { Items = new(), Characters = new(), Structures = new(), Skills = new() };
        foreach (var (id, type) in new[] { (Sword, "0 0 3 1 6 2"), (Suit, "0 0 3 1 7 2"), (Ring, "0 0 3 1 5 3"), (Gold, "0 0 3 3 5 0"), (Dress, "0 0 3 1 13 1"), (Letter, "0 0 3 3 8 1") })
            data.Items.AddRow(Row(id, type));
        foreach (var (id, type) in new[] { (Man, "0 1 1 1 0 0"), (Wolf, "0 1 1 2 1 2"), (Smith, "0 1 1 2 2 0"), (Guard, "0 1 1 2 4 0"), (Castle, "0 1 1 2 5 5") })
            data.Characters.AddRow(Row(id, type));
        // The last type level is the kind of pet, so kind k has id Horse - 1 + k. The pet test
        // below relies on this.
        for (var kind = 0u; kind < 8; kind++)
            data.Characters.AddRow(Row(Horse - 1 + kind, $"0 1 1 2 3 {kind}"));
        data.Structures.AddRow(Row(Gate, "0 0 4 1 1 0"));
        data.Structures.AddRow(Row(EventGate, "0 0 4 2 1 0"));
        return data;
    }

    static byte[] Id(uint id) => BitConverter.GetBytes(id);

    /// <summary>
    /// Set single for a record that came in a packet of its own: it has extra bytes at the end that
    /// a record in a group lacks.
    /// </summary>
    static SpawnedObject Read(bool single, params byte[] record)
    {
        var packet = Received.Of(SpawnReader.SingleSpawn, record);
        var spawn = SpawnReader.Read(packet, Data, single);
        // Without this check, a field read too short at the end of a record would go unnoticed.
        Assert.Equal(0, packet.RemainingRead());
        return spawn;
    }

    [Fact]
    public void APlayerIsReadWhole()
    {
        // The leading 1 says that a changed model follows. It is a player again, so it brings a
        // scale and an item list.
        byte[] changedIntoAWoman = [1, .. Id(Man), 0x44, 1, .. Id(Sword)];
        // The sword and the ring have a plus byte after their id, the Gold row has none. Reading
        // one there would shift everything behind it.
        var trader = Read(true, [.. Id(Man), 0x22, 1, 5, 2, 45,
            3, .. Id(Sword), 7, .. Id(Ring), 9, .. Id(Gold), 5, 1, .. Id(Dress), 0, .. changedIntoAWoman,
            .. Id(77), .. Place, .. Stands,
            2, 0, (byte)'B', 0xE9, 1, 6, 2, 1, 0, .. Id(88), 0, 4, 0, 1, 0, (byte)'G',
            .. Id(99), 1, 0, (byte)'h', .. new byte[12], 0, 3,
            1, 0, (byte)'s', .. Id(123), 8, 255, 4]);
        // The name's length counts bytes, and 0xE9 alone stands for é, so the text is in a
        // single-byte code page and not in UTF-8.
        Assert.Equal((SpawnKind.Player, Man, 77u, "ROW_10", "Bé"), (trader.Kind, trader.RefObjId, trader.UniqueId, trader.CodeName, trader.Name));
        Assert.Equal((new Position(0x60A8, 1, 2, 3), 0x4000, 0x2000), (trader.Position, trader.Angle, trader.Movement!.Value.Angle));
        Assert.Equal((1, 3, 7, 16f, 50f, 100f), (trader.LifeState, trader.MotionState, trader.BodyState, trader.WalkSpeed, trader.RunSpeed, trader.SkillSpeedPercent));
        Assert.Equal([Sword, Ring, Gold], trader.Equipment);
        Assert.Equal([KeyValuePair.Create(Sword, (byte)7)], trader.EquipmentPlus); // a ring shows none
        Assert.Equal((Dress, 0x44, Sword), (Assert.Single(trader.Avatars), trader.ModelChange!.Scale, Assert.Single(trader.ModelChange.Items)));
        Assert.Equal((5, 2, 2, 88u, "G", "h", 99u, 0, 3), (trader.PvpCape, trader.MarkFlags, trader.PvpState, trader.RideUniqueId,
            trader.GuildName, trader.GuildGrantName, trader.GuildId, trader.GuildWarFlag, trader.SiegePost));
        Assert.Equal(("s", 123u, 8, 255), (trader.StallName, trader.StallDecoration, trader.ChangeSeconds, trader.PkFlag));

        // Whoever is at work tells of his guild no more than its name.
        var thief = Read(false, [.. Id(Man), 0x22, 0, 0, 0, 45, 1, .. Id(Suit), 0, 5, 0, 0, .. Id(77), .. Place, .. Stands,
            1, 0, (byte)'T', 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 255]);
        // The guild name is empty here and no guild id follows it, so GuildId stays 0. The record
        // also lacks the trader's last byte, because it is read as part of a group.
        Assert.Equal((JobSuitRules.Thief, 255, 0u), (thief.JobState, thief.PkFlag, thief.GuildId));
    }

    [Fact]
    public void CreaturesTellWhatTheirKindHas()
    {
        // A name, two bytes of no use here, and a form.
        byte[] talks = [7, 1, 0, (byte)'n', 2, 9, 9, 2, 6, 0, 0, 0];
        // The leading 7 in talks sets three bits, one for each part that follows. 0x53 holds two
        // values: rarity 3 in the low half and mark 5 in the high half.
        var wolf = Read(true, [.. Id(Wolf), .. Id(1), .. Place, .. Stands, .. talks, 0x53, 4, 0]);
        Assert.Equal((SpawnKind.Monster, "n", 2, 3, 5, 4), (wolf.Kind, wolf.Name, wolf.Form, wolf.Rarity, wolf.MonsterMark, wolf.Appearance));
        // Here 4 announces the last part alone. Its first byte is 1, so the number behind it is
        // the shown HP and Form stays 0; the wolf has a 2 there, which becomes its form.
        var smith = Read(false, [.. Id(Smith), .. Id(1), .. Place, .. Stands, 4, 1, 50, 0, 0, 0]);
        Assert.Equal((SpawnKind.Npc, 50u, 0), (smith.Kind, smith.ShownHp, smith.Form));
        // A guard has no owner name of its own in the record; the guild's name serves as both.
        var guard = Read(false, [.. Id(Guard), .. Id(1), .. Place, .. Stands, 0, .. Id(5), 1, 0, (byte)'g']);
        Assert.Equal((SpawnKind.Guard, 5u, "g", "g"), (guard.Kind, guard.GuildId, guard.GuildName, guard.OwnerName));
        // A structure has its HP, zone and state before the unique id, where the others have
        // nothing.
        var castle = Read(false, [.. Id(Castle), .. Id(900), .. Id(3), 1, 0, .. Id(1), .. Place, .. Stands, 0, 0, 0, 0, 0]);
        Assert.Equal((SpawnKind.Structure, 900u, 3u, 1), (castle.Kind, castle.ShownHp, castle.StructureZone, castle.StructureState));
    }

    /// <summary>
    /// The columns after the bytes are the expected name, owner name, owner id, owner's job and PvP
    /// state. In the bytes, 110 is n and 111 is o, each after a two-byte length. Kinds 0, 1 and 6
    /// carry no job byte, and the owner's job then reads as 4.
    /// </summary>
    [Theory]
    [InlineData(0, new byte[] { 9, 0, 0, 0 }, null, null, 9, 4, 0)]
    [InlineData(1, new byte[0], null, null, 0, 4, 0)] // a horse
    [InlineData(2, new byte[] { 1, 0, 111, 1, 2, 9, 0, 0, 0 }, null, "o", 9, 1, 2)]
    [InlineData(3, new byte[] { 1, 0, 110, 1, 0, 111, 1, 2, 9, 0, 0, 0 }, "n", "o", 9, 1, 2)]
    [InlineData(4, new byte[] { 1, 0, 110, 1, 0, 111, 1, 9, 0, 0, 0 }, "n", "o", 9, 1, 0)]
    [InlineData(5, new byte[] { 1, 0, 111, 1, 2, 0, 0, 0, 0, 9, 0, 0, 0 }, null, "o", 9, 1, 2)]
    [InlineData(6, new byte[] { 1, 0, 111, 9, 0, 0, 0 }, null, "o", 9, 4, 0)]
    public void EachKindOfPetTellsOfItsOwner(uint kind, byte[] rest, string? name, string? owner, uint ownerId, byte ownerJob, byte pvp)
    {
        // The 0 before rest says that none of the optional parts seen in talks follow.
        var pet = Read(false, [.. Id(Horse - 1 + kind), .. Id(1), .. Place, .. Stands, 0, .. rest]);
        Assert.Equal((SpawnKind.Cos, name, owner, ownerId, ownerJob, pvp),
            (pet.Kind, pet.Name, pet.OwnerName, pet.OwnerUniqueId, pet.OwnerJobState, pet.PvpState));
    }

    [Fact]
    public void DropsGatesAndTracesOfSkills()
    {
        byte[] coins = [.. Id(Gold), 50, 0, 0, 0, .. Id(1), .. Place, 1, 8, 0, 0, 0, 2];
        // The byte after the coins tells how the drop came about. With 5 the id behind it is kept
        // as the dropper; with 6 an id follows too and must be read, but DropperUid stays 0; with
        // 4 there is no id.
        var dropped = Read(true, [.. coins, 5, 6, 0, 0, 0]);
        Assert.Equal((SpawnKind.Item, 50u, 8u, 2, 6u), (dropped.Kind, dropped.Amount, dropped.OwnerJid, dropped.Rarity, dropped.DropperUid));
        Assert.Equal(0u, Read(true, [.. coins, 6, 6, 0, 0, 0]).DropperUid);
        Assert.Equal(0u, Read(true, [.. coins, 4]).DropperUid);
        Assert.False(Read(false, coins).Single);
        Assert.Equal(3, Read(false, [.. Id(Sword), 3, .. Id(1), .. Place, 0, 0]).Plus);
        // Some items have a name where others have an amount or a plus, so the item's type has to
        // be looked up before the unique id can be found.
        Assert.Equal("q", Read(false, [.. Id(Letter), 1, 0, (byte)'q', .. Id(1), .. Place, 0, 0]).Name);

        // After the place, the 6 is followed by an owner name and an item id, while the 3 in the
        // next record is followed by three numbers.
        var gate = Read(true, [.. Id(Gate), .. Id(1), .. Place, 0, 1, 2, 6, 1, 0, (byte)'o', .. Id(7), 0]);
        Assert.Equal((SpawnKind.Portal, 1, 2, "o", 7u), (gate.Kind, gate.RuntimeState, gate.RuntimeRestricted, gate.RuntimeOwnerName, gate.RuntimeItemId));
        var wall = Read(false, [.. Id(EventGate), .. Id(1), .. Place, 0, 1, 2, 3, .. Id(12), .. Id(7), .. Id(33), 0]);
        Assert.Equal((SpawnKind.EventObject, 12u, 33u), (wall.Kind, wall.RuntimeOwnerParty, wall.EventZoneId));
        // The id uint.MaxValue marks the trace of a skill, and the skill's own id comes later and
        // takes its place in RefObjId. No skill rows were loaded, so the code name falls back to
        // #500.
        var trace = Read(true, [.. Id(uint.MaxValue), 0, 0, .. Id(500), .. Id(1), .. Place, 0]);
        Assert.Equal((SpawnKind.SkillObject, 500u, 1u, "#500"), (trace.Kind, trace.RefObjId, trace.UniqueId, trace.CodeName));
    }

    [Fact]
    public void AnEventsGateIsWalledUntilItOpens()
    {
        Assert.True(SpawnReader.ReadRuntimeState(Received.Of(SpawnReader.RuntimeStateChange, 9, 0, 0, 0, 16, 1), out var uid, out var type, out var state));
        Assert.Equal((9u, SpawnReader.RuntimeStateEventObject, EventObjectWall.Step.Hide), (uid, type, EventObjectWall.For(state)));
        // With the state byte missing the method returns false instead of throwing.
        Assert.False(SpawnReader.ReadRuntimeState(Received.Of(SpawnReader.RuntimeStateChange, 9, 0, 0, 0, 16), out _, out _, out _));

        static RefObject? Wall(string name) => name == "WALL" ? new() { ModelPath = "wall.bsr" } : name == "BARE" ? new() : null;
        Assert.NotNull(EventObjectWall.WallObject(1, static _ => "WALL", Wall));
        // A wall needs a name, an object known by that name and a model path; when one of them is
        // missing the result is null.
        Assert.All(["BARE", "OTHER", "", null], name => Assert.Null(EventObjectWall.WallObject(1, _ => name, Wall)));
    }

    [Fact]
    public void AGroupKeepsWhatCameBeforeABadRecord()
    {
        var (spawned, despawned) = (new List<SpawnedObject>(), new List<uint>());
        string Refusal(params byte[] body) =>
            Assert.Throws<FormatException>(() => SpawnReader.ReadGroup(body, Data, spawned, despawned)).Message;

        byte[] sword = [.. Id(Sword), 3, .. Id(1), .. Place, 0, 0];
        // A group body starts with 1 for spawns or 2 for despawns and a two-byte count. The first
        // sword is added to the list before the second entry fails, and the third isn't reached.
        Assert.Equal("group entry 2/3: Unknown RefObjID 999", Refusal([1, 3, 0, .. sword, .. Id(999), .. sword]));
        Assert.Single(spawned);
        Assert.StartsWith("group entry 1/1: Packet 0x3019 ends", Refusal([1, 1, 0, .. sword[..^1]]));
        // The count says three but four ids follow. The three are taken over before the 4 bytes
        // left raise the error.
        Assert.Equal("group spawn left 4 bytes unread", Refusal([2, 3, 0, .. Id(5), .. Id(6), .. Id(7), .. Id(8)]));
        Assert.Equal([5u, 6, 7], despawned);
    }

    [Fact]
    public void AGroupIsJoinedUpToItsLimit()
    {
        var collector = new SpawnGroupCollector();
        byte[]? Feed(int tooMuch)
        {
            Assert.Null(collector.Feed(Received.Of(SpawnReader.GroupBegin, 1, 2, 0, 99)));
            Assert.Null(collector.Feed(Received.Of(SpawnReader.GroupData, 7)));
            // The joined body already has 4 bytes, three from the begin packet and the 7, so this
            // fills it to exactly MaxGroupBytes + tooMuch.
            Assert.Null(collector.Feed(Received.Of(SpawnReader.GroupData, new byte[SpawnGroupCollector.MaxGroupBytes - 4 + tooMuch])));
            return collector.Feed(Received.Of(SpawnReader.GroupEnd));
        }

        // Data without a begin packet is ignored and doesn't count as dropped.
        Assert.Null(collector.Feed(Received.Of(SpawnReader.GroupData, 1)));
        // The 99 from the begin packet isn't passed on: type and count are followed directly by
        // the data.
        Assert.Equal([1, 2, 0, 7, 0], Feed(0)![..5]);
        Assert.Null(Feed(1));
        Assert.Equal(1, collector.Dropped);
        // The dropped group leaves nothing behind that a later end packet could deliver.
        Assert.Null(collector.Feed(Received.Of(SpawnReader.GroupEnd)));
    }
}
