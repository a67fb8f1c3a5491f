/*
 * Checks the reading of a character's data block and of single items against a tiny set of game
 * data. Block writes a packet field by field, and CharacterDataReader must walk it in the same
 * order, since fields carry no names and one wrong size shifts those behind it. Item fields depend
 * on the type levels in the item's row, so MakeData gives one row for each case needed. Buffs
 * depend on skill rows in the same way, and where these are missing the reader looks for the
 * character's name to find its place again.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class CharacterDataTests
{
    const uint Sword = 1, Potion = 2, Scroll = 3, Pet = 4;

    static readonly GameData Data = MakeData();

    static GameData MakeData()
    {
        // In service, id, code name; then cash, bionic and the four type levels.
        static string Row(uint id, string type) => $"1\t{id}\tROW_{id}\t\t\t\t\t{type}";

        // Skills gets no rows, which makes the buffs in these tests unknown to the reader. A row
        // for skill 8 or 9 would take the point out of UnknownBuffsAreReadPast.
        var data = new GameData { Items = new(), Characters = new(), Skills = new() };
        data.Items.AddRow(Row(Sword, "0\t0\t3\t1\t6\t2"));
        data.Items.AddRow(Row(Potion, "0\t0\t3\t3\t1\t1"));
        data.Items.AddRow(Row(Scroll, "0\t0\t3\t2\t1\t1"));
        data.Characters.AddRow(Row(Pet, "0\t1\t1\t2\t3\t4"));
        return data;
    }

    static void Item(Packet packet, uint id, Action<Packet> write)
    {
        // The leading 0 says that the item isn't rented; another value brings rent fields before
        // the id, as in the rented item below.
        packet.WriteUInt32(0);
        packet.WriteUInt32(id);
        write(packet);
    }

    /// <summary>A block with one sword, and whatever buffs the test wants.</summary>
    static Packet Block(byte[] buffs, int collection = 0, string name = "Rowan") => Received.Of(0x3013, packet =>
    {
        // The order and width of these writes are the layout itself. Runs of zeros stand for
        // fields that no test looks at, but their lengths must stay right.
        packet.WriteUInt32(1);
        packet.WriteUInt32(1907);
        packet.WriteUInt8Array((byte[])[0x22, 5, 6]);
        packet.WriteUInt8Array(new byte[8 + 4]);
        packet.WriteUInt64(5000);
        packet.WriteUInt8Array(new byte[4 + 2 + 1 + 4]);
        packet.WriteUInt32Array<int>([200, 210]);
        packet.WriteUInt8Array(new byte[10]);
        packet.WriteUInt8Array((byte[])[45, 1, 6]);
        // Plus 3, eight bytes, durability 60, then one parameter (5, 7). The bindings come in
        // groups of kind and count: kind 1 holds one, (0, 9, 8), and kind 2 none.
        Item(packet, Sword, p => p.WriteUInt8Array((byte[])[3, .. new byte[8], 60, 0, 0, 0, 1, 5, 0, 0, 0, 7, 0, 0, 0, 1, 1, 0, 9, 0, 0, 0, 8, 0, 0, 0, 2, 0]));
        packet.WriteUInt8Array((byte[])[5, 0]);
        // Masteries and skills have no count: a 1 goes before each entry and a 2 ends the list.
        // The bytes 1, 1, 0, 0 are mastery 257, at level 20.
        packet.WriteUInt8Array((byte[])[0, 1, 1, 1, 0, 0, 20, 2]);
        packet.WriteUInt8Array((byte[])[0, 1, 9, 0, 0, 0, 0, 2]);
        packet.WriteUInt8Array((byte[])[1, 0, 77, 0, 0, 0, 1, 78, 0, 0, 0, 2, 0, 0x18, 3, 1, 1, 1, 1, 0, (byte)'q', 1, 6, 0, 0, 0, 0]);
        packet.WriteUInt32(collection);
        // Each row takes 12 bytes, left at zero.
        packet.WriteUInt8Array(new byte[collection * 12]);
        packet.WriteUInt32(4242);
        packet.WriteUInt16(25000);
        packet.WriteSingleArray<float>([960, 0, 1000]);
        packet.WriteUInt16(0x4000);
        // The target is region 0x6001, and 0xFB, 0xFF is -5 as a signed 16-bit number.
        packet.WriteUInt8Array((byte[])[1, 1, 0x01, 0x60, 0xFB, 0xFF, 0, 0, 5, 0]);
        packet.WriteUInt8Array((byte[])[1, 0, 0, 0]);
        packet.WriteSingleArray<float>([16, 50, 100]);
        packet.WriteUInt8Array(buffs);
        packet.WriteAscii(name);
        packet.WriteAscii("");
        packet.WriteUInt8Array(new byte[2 + 12 + 3 + 1 + 8]);
        packet.WriteUInt32(1);
        packet.WriteUInt8Array((byte[])[1, 7, 1, 2, 3, 9, 0, 0, 0]);
        packet.WriteUInt8Array(new byte[7]);
        // One blocked name, "x"; the next four bytes 1, 0, 1, 0 are the world id, 65537.
        packet.WriteUInt8Array((byte[])[1, 1, 0, (byte)'x', 1, 0, 1, 0, 0]);
    });

    [Fact]
    public void ReadsTheWholeBlock()
    {
        // 5000 rows are more than the reader keeps. The surplus must still be read past, or the
        // unique id and what follows would come out wrong.
        var me = CharacterDataReader.Read(Block([0], collection: 5000), Data, "Rowan");
        Assert.Equal((1907u, 5, 5000ul, 200u, 210u, 4242u, "Rowan"), (me.RefObjId, me.Level, me.Gold, me.Hp, me.Mp, me.UniqueId, me.Name));
        var sword = Assert.Single(me.Inventory);
        Assert.Equal((6, Sword, 3, 60u), (sword.Slot, sword.Item.RefItemId, sword.Item.Plus, sword.Item.Durability));
        Assert.Equal([new MagParam(5, 7)], sword.Item.MagParams);
        Assert.Equal([new ItemBinding(1, 0, 9, 8)], sword.Item.Bindings);
        Assert.Equal((20, 9u, 77u), (me.Masteries[257], Assert.Single(me.Skills), Assert.Single(me.CompletedQuests)));
        var quest = Assert.Single(me.ActiveQuests);
        Assert.Equal((78u, 3, "q", 6u), (quest.RefQuestId, quest.Status, quest.Tasks[0].TextKey, quest.Tasks[0].Values[0]));
        Assert.Equal(CharacterDataReader.CollectionBookMaxRows, me.CollectionSlots.Count);
        // The sector is the region split into bytes: 25000 is 0x61A8, so 0xA8 = 168 and 0x61 = 97.
        Assert.Equal("region 25000 (sector 168,97) x=960.0 y=0.0 z=1000.0", me.Position.ToString());
        Assert.Equal((0x6001, -5, 5), (me.Movement!.Value.DestRegion, me.Movement.Value.DestX, me.Movement.Value.DestZ));
        Assert.Equal((true, new Hotkey(2, 3, 9), "x", 65537u, 0), (me.IsGm, me.Hotkeys[0], me.BlockedWhispers[0], me.WorldId, me.TrailingBytes));
    }

    [Fact]
    public void UnknownBuffsAreReadPast()
    {
        // A count of 2, then the ids 9 and 8. Without their rows the reader can't tell how long
        // each buff is, so it keeps the bytes up to the name undivided.
        byte[] buffs = [2, 9, 0, 0, 0, 1, 1, 1, 1, 8, 0, 0, 0];
        var me = CharacterDataReader.Read(Block(buffs), Data, "Rowan");
        Assert.Equal((2, 0, "Rowan", 65537u), (me.BuffCount, me.Buffs.Count, me.Name, me.WorldId));
        Assert.Equal(buffs[1..], me.BuffBytes);
        Assert.Equal("Zoé", CharacterDataReader.Read(Block(buffs, name: "Zoé"), Data, "Zoé").Name);
        // With buffs present an empty name gives nothing to search for, and a wrong one isn't
        // found. Both throw, so no half-read character comes back.
        Assert.Equal("buffs present and no expected name to anchor on",
            Assert.Throws<FormatException>(() => CharacterDataReader.Read(Block(buffs), Data, "")).Message);
        Assert.Equal("could not find the character name after 2 buffs",
            Assert.Throws<FormatException>(() => CharacterDataReader.Read(Block(buffs), Data, "Linnet")).Message);
    }

    [Fact]
    public void AnItemsRowDecidesItsFields()
    {
        ZyrItem Read(Action<Packet> write)
        {
            var packet = Received.Of(1, write);
            var item = ItemReader.Read(packet, Data);
            // Nothing may be left over: a field of the wrong width fails here even if the values
            // checked look right.
            Assert.Equal(0, packet.RemainingRead());
            return item;
        }

        // Eight zero bytes are no rent and item id 0, which is an empty slot.
        Assert.True(Read(p => p.WriteUInt64(0)).IsEmpty);
        Assert.Equal(20, Read(p => Item(p, Potion, q => q.WriteUInt16(20))).Stack);
        // Rent type 3 brings 16 bytes of rent fields before the id. The meter is sent as 5 seconds
        // and kept as 5000 milliseconds.
        var rented = Read(p => p.WriteUInt8Array((byte[])[3, 0, 0, 0, 1, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 5, 0, 0, 0, 0, 0, 0, 0]));
        Assert.Equal((2u, 3u, 5000L), (rented.RentPeriodBegin, rented.RentPeriodEnd, rented.RentMeterMs));
        Assert.Equal(1, Read(p => Item(p, Scroll, q => q.WriteUInt8(1))).CosState);
        // State 1 above ends after its byte, while state 2 goes on with the pet's id, name, time
        // left and jobs.
        var pet = Read(p => Item(p, Scroll, q => q.WriteUInt8Array(
            (byte[])[2, (byte)Pet, 0, 0, 0, 2, 0, .. "Bo"u8, 60, 0, 0, 0, 1, 5, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4])));
        Assert.Equal(("Bo", 60_000L, true, new CosJob(5, 1, 2, 3, 4)), (pet.CosName, pet.UseTimeLeftMs, pet.UseTimeRunning, pet.CosJobs[0]));

        // An unknown id leaves the fields behind it without a known size, so reading stops with a
        // message meant for the user.
        Assert.Equal("The game files are older than the server (item 99 is unknown): update the game files",
            Assert.Throws<UnknownItemException>(() => Read(p => Item(p, 99, _ => { }))).Message);
    }
}
