/*
 * Plays a small server against the client's Inventory and Storage for 20,000 random steps. Answer
 * and Use pick an event, book it in the dictionaries and gold fields, and write the matching
 * bytes; these are then parsed and applied, and both sides must agree after each step. PickUp,
 * MoveSome, Move and Keep hold the server's own rules for stacks, written apart from the client's
 * so that they can contradict it. As the books change while a packet is being written, anything to
 * be compared with the state before must be read first.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Whatever the server answers, bag and storage say what stands in its books.</summary>
public sealed class ServerBooksTests
{
    /// <summary>
    /// The ends are exclusive. Places below BagStart are worn slots, which share the bag's
    /// dictionary; the bag proper is 13 to 28 and the storage 0 to 11.
    /// </summary>
    const byte BagStart = 13, BagEnd = 29, StorageEnd = 12;

    // What the server notes of a place: the end of a rent keeps otherwise equal things apart.
    readonly record struct Entry(uint Id, int Count, uint RentEnd)
    {
        public bool Stacks => Id is Goods.Arrows or Goods.Potion or Goods.Scroll;
        /// <summary>
        /// Equal arrows whose rents end at different times don't join; they swap places like
        /// different things.
        /// </summary>
        public bool Joins(Entry other) => Stacks && (Id, RentEnd) == (other.Id, other.RentEnd);
    }

    /// <summary>
    /// The fixed seed makes a failing step repeatable. One more or one fewer draw anywhere shifts
    /// all steps after it.
    /// </summary>
    readonly Random random = new(7);
    readonly Dictionary<byte, Entry> bag = [], stored = [];
    ulong gold = 1000, storedGold;

    [Fact]
    public void BagAndStorageFollowTheServer()
    {
        var inventory = new Inventory(new() { InventorySize = BagEnd, Gold = gold });
        var storage = new Storage { Capacity = StorageEnd };
        var wornChanges = 0;
        inventory.EquipmentChanged += () => wornChanges++;

        for (var step = 0; step < 20_000; step++)
        {
            // Worn returns a string, so this snapshot stays as it is while the answer below
            // changes the dictionary.
            var (worn, seen) = (Worn(bag), wornChanges);
            if (random.Next(8) == 0)
                inventory.Apply(InventoryProtocol.ReadUse(Received.Of(0xB04C, Use)));
            else
            {
                var answer = InventoryProtocol.ReadMove(Received.Of(0xB034, Answer), Goods.Data);
                inventory.Apply(answer);
                storage.Apply(answer, inventory);
            }
            Assert.True(Same(bag, inventory.Slots) && Same(stored, storage.Items), $"step {step}");
            Assert.Equal((gold, storedGold), (inventory.Gold, storage.Gold));
            // Exactly one event is demanded when something worn has changed. Steps that leave it
            // alone may raise events freely.
            Assert.True(worn == Worn(bag) || wornChanges == seen + 1, $"step {step}: nobody heard that something else is worn");
        }
        // Guards against a run that agrees only because little has happened.
        Assert.True(wornChanges > 100 && stored.Count > 0 && bag.Count > 0);
    }

    /// <summary>
    /// Sorted because a dictionary promises no order; the text includes counts and rents, so a
    /// changed stack of worn arrows shows too.
    /// </summary>
    static string Worn(Dictionary<byte, Entry> books) => string.Join(' ', books.Where(each => each.Key < BagStart).OrderBy(each => each.Key));

    /// <summary>
    /// Equal counts plus a match for each booked place also rule out extra items on the client's
    /// side.
    /// </summary>
    static bool Same(Dictionary<byte, Entry> books, Dictionary<byte, ZyrItem> items) => books.Count == items.Count &&
        books.All(each => items.TryGetValue(each.Key, out var item) && each.Value == new Entry(item.RefItemId, item.Stack, item.RentPeriodEnd));

    byte BagPlace() => (byte)random.Next(BagStart, BagEnd);
    byte StoragePlace() => (byte)random.Next(StorageEnd);

    void Use(Packet packet)
    {
        var place = BagPlace();
        // An empty place or anything but a potion is refused, and the books stay as they are.
        if (!bag.TryGetValue(place, out var used) || used.Id != Goods.Potion)
        {
            packet.WriteUInt8Array((byte[])[2, 0x35, 0x18]);
            return;
        }
        Keep(bag, place, used with { Count = used.Count - 1 });
        // The client gets the count that is left, not the count used: the last potion of a stack
        // sends 0 and its place must become empty.
        packet.WriteUInt8Array((byte[])[1, place, (byte)(used.Count - 1), 0, 0xEC, 0x08]);
    }

    void Answer(Packet packet)
    {
        var (from, to) = (BagPlace(), BagPlace());
        // 13 has no case, and a case whose condition fails lands in default too. These extra
        // pick-ups refill what the others take away.
        switch (random.Next(14))
        {
            case 0: // refused
                packet.WriteUInt8Array((byte[])[2, 0x07, 0x18]);
                return;
            case 1: // kinds that nobody knows, and results that don't exist
                // Nothing is booked, so the client must leave its state untouched.
                packet.WriteUInt8Array((byte[])[(byte)random.Next(1, 4), (byte)random.Next(44, 250), from, to, 1, 0]);
                return;
            // The condition itself removes the entry; on an empty place it changes nothing and the
            // step becomes a pick-up.
            case 2 when bag.Remove(from): // dropped, or its time is over
                packet.WriteUInt8Array(random.Next(2) == 0 ? [1, 7, from] : [1, 15, from, 1]);
                return;
            case 3 when bag.TryGetValue(from, out var sold):
                var count = sold.Stacks ? random.Next(1, sold.Count + 1) : 1;
                // Only the items are booked. A sale brings no gold here, so the client mustn't add
                // any by itself.
                Keep(bag, from, sold with { Count = sold.Count - count });
                packet.WriteUInt8Array((byte[])[1, 9, from, (byte)count, 0, 9, 0, 0, 0, 1]);
                return;
            case 4:
                gold += 70;
                packet.WriteUInt8Array((byte[])[1, 6, 254, 70, 0, 0, 0]);
                return;
            case 5:
                var amount = (ulong)random.Next(50);
                // Gold goes in when the storage holds less than the amount, as the unsigned
                // subtraction would wrap otherwise. The gold carried is left alone in both
                // directions.
                var into = storedGold < amount || random.Next(2) == 0;
                storedGold = into ? storedGold + amount : storedGold - amount;
                packet.WriteUInt8Array((byte[])[1, (byte)(into ? 12 : 11), (byte)amount, 0, 0, 0, 0, 0, 0, 0]);
                return;
            case 6 when bag.ContainsKey(from):
                // A count of 0 moves the whole stack. The target is drawn within the call, so the
                // packet below can name it.
                Move(bag, from, stored, to = StoragePlace(), 0);
                packet.WriteUInt8Array((byte[])[1, 2, from, to]);
                return;
            // The condition overwrites from even when it fails, which is harmless since default
            // uses only to.
            case 7 when stored.ContainsKey(from = StoragePlace()):
                Move(stored, from, bag, to, 0);
                packet.WriteUInt8Array((byte[])[1, 3, from, to]);
                return;
            case 8:
                (from, to) = (StoragePlace(), StoragePlace());
                // The move is booked while the bytes are being collected. An empty source is sent
                // as well, with count 1, and must change nothing.
                packet.WriteUInt8Array((byte[])[1, 1, from, to, (byte)MoveSome(stored, from, to), 0]);
                return;
            case 9 when bag.TryGetValue(from, out var item) && item.Id is Goods.Sword or Goods.Arrows: // put on
                to = item.Id == Goods.Sword ? (byte)6 : (byte)7;
                (bag[to], var off) = (item, bag.GetValueOrDefault(to));
                // What was worn goes to the place that the new item has left. With nothing worn
                // before, off has count 0 and Keep clears the place.
                Keep(bag, from, off);
                packet.WriteUInt8Array((byte[])[1, 0, from, to, 0, 0, 0]);
                return;
            case 10 when bag.ContainsKey(from = (byte)random.Next(6, 8)) && !bag.ContainsKey(to): // taken off
                Move(bag, from, bag, to, 0);
                packet.WriteUInt8Array((byte[])[1, 0, from, to, 0, 0, 0]);
                return;
            case 11 or 12: // one move brings another with it
                // The closing 1 announces a second move, which starts with its kind 0 and has no
                // result byte. It is drawn from books that already contain the first, so the
                // client must apply both in order.
                packet.WriteUInt8Array((byte[])[1, 0, from, to, (byte)MoveSome(bag, from, to), 0, 1]);
                (from, to) = (BagPlace(), BagPlace());
                packet.WriteUInt8Array((byte[])[0, from, to, (byte)MoveSome(bag, from, to), 0]);
                return;
            default:
                PickUp(packet, to);
                return;
        }
    }

    void PickUp(Packet packet, byte to)
    {
        // The game files lack the last one.
        var id = (uint)random.Next(1, 5) is var known && random.Next(40) > 0 ? known : 99;
        var picked = new Entry(id, 1, 0);
        // The first entry serves to ask whether the id stacks. Only stacks get a random count and
        // a rent end of 0, 100 or 200.
        if (picked.Stacks)
            picked = new(id, random.Next(1, Goods.MaxStack + 1), (uint)random.Next(3) * 100);
        // Whatever stood there is overwritten, without joining.
        bag[to] = picked;
        packet.WriteUInt8Array((byte[])[1, 6, to]);
        // The flag decides whether ten bytes about the rent stand before the id.
        packet.WriteUInt32(picked.RentEnd > 0 ? 1 : 0);
        if (picked.RentEnd > 0)
        {
            packet.WriteUInt16(0);
            packet.WriteUInt32(5);
            packet.WriteUInt32(picked.RentEnd);
        }
        packet.WriteUInt32(id);
        if (picked.Stacks)
            packet.WriteUInt16(picked.Count);
        else
            packet.WriteUInt8Array(new byte[1 + 8 + 4 + 1 + 4]);
    }

    /// <summary>Moves a part of a stack to a free place, else all.</summary>
    int MoveSome(Dictionary<byte, Entry> books, byte from, byte to)
    {
        // Nothing is booked for an empty source or a move onto itself, but the packet still needs
        // a count.
        if (!books.TryGetValue(from, out var moved) || from == to)
            return 1;
        var count = books.ContainsKey(to) ? moved.Count : random.Next(1, moved.Count + 1);
        Move(books, from, books, to, count);
        // This is the count asked for. On a nearly full stack Move books fewer, so the client has
        // to cap it as well.
        return count;
    }

    /// <summary>
    /// The source must be occupied, and within one dictionary the two places must differ, since the
    /// target is written before the source. With room for 2, a stack of 5 leaves 3 behind; a full
    /// or different target is swapped.
    /// </summary>
    static void Move(Dictionary<byte, Entry> books, byte from, Dictionary<byte, Entry> others, byte to, int count)
    {
        var (moved, there) = (books[from], others.GetValueOrDefault(to));
        if (count == 0)
            count = moved.Count;
        if (there.Count == 0)
            (others[to], moved) = (moved with { Count = count }, moved with { Count = moved.Count - count });
        else if (moved.Joins(there) && there.Count < Goods.MaxStack)
        {
            count = Math.Min(count, Goods.MaxStack - there.Count);
            (others[to], moved) = (there with { Count = there.Count + count }, moved with { Count = moved.Count - count });
        }
        else
            (others[to], moved) = (moved, there);
        Keep(books, from, moved);
    }

    /// <summary>
    /// No entry with count 0 is stored through here, so Move can take a count of 0 as a free place.
    /// </summary>
    static void Keep(Dictionary<byte, Entry> books, byte place, Entry entry)
    {
        if (entry.Count > 0)
            books[place] = entry;
        else
            books.Remove(place);
    }
}
