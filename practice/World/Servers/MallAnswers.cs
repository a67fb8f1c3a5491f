/*
 * Sells item mall packages that MallTables describes and keeps count of those with limited stock.
 * Change takes a purchase through its checks in turn, package, stock, funds and room, and alters
 * nothing until all have passed. It then pays, fills the bag, confirms, and sends the new balance
 * and, for limited packages, the new stock. The stock is shared by all buyers and lives as long as
 * this object.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Sells what stands in the item mall, as long as there is some.</summary>
sealed class MallAnswers : ISubject
{
    const byte Accepted = 1;
    const ushort InvalidTarget = 3, SoldOut = 0x18AA;

    /// <summary>
    /// A package without an entry is unlimited. One that is sold out keeps its entry with zero,
    /// which is how the two are told apart.
    /// </summary>
    readonly Dictionary<uint, ushort> left = MallTables.Packages.Where(static package => package.Stock != null).ToDictionary(static package => package.Id, static package => package.Stock!.Value);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(MallProtocol.StockRequest, (client, _, _) => client.Send(Stock()));
        server.OnPlayer(MallProtocol.MirelListRequest, List);
    }

    /// <summary>What he has bought. Nobody here has done so for longer than any period that one can ask for.</summary>
    static void List(ServerClient client, PracticeCharacter who, Packet request)
    {
        var kind = request.ReadUInt8();
        // Questions about cancelled purchases get no answer at all.
        if (request.ReadUInt8() == MallProtocol.PeriodCancel)
            return;
        var answer = new Packet(MallProtocol.MirelListResponse);
        answer.WriteUInt8Array([kind, 0, 0]);
        answer.WriteUInt16(who.MirelSpent.Count);
        foreach (var (mirel, date) in who.MirelSpent)
            answer.WriteUInt32Array([mirel, date]);
        client.Send(answer);
    }

    Packet Stock()
    {
        var answer = new Packet(MallProtocol.StockResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt16(MallTables.Group);
        answer.WriteUInt8(left.Count);
        foreach (var (package, count) in left)
        {
            answer.WriteUInt32(package);
            answer.WriteUInt16(count);
        }
        return answer;
    }

    /// <summary>Tells what he can pay with.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var packet = new Packet(MallProtocol.Mirel);
        packet.WriteUInt32Array<uint>([who.Belongings.Mirel.Mirel, who.Belongings.Mirel.GiftMirel, who.Belongings.Mirel.Point]);
        client.Send(packet);
    }

    /// <summary>
    /// False leaves the request to somebody else. True means that it was a purchase and has been
    /// answered, be it with a refusal.
    /// </summary>
    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.GetBytes()[0] != MallProtocol.OpBuy)
            return false;
        request.ReadUInt16(); // its group
        var (shop, tab, slot, code) = (request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt8(), request.ReadAscii());
        var (count, points) = (request.ReadUInt16(), request.ReadUInt64());
        var (belongings, balance) = (who.Belongings, who.Belongings.Mirel);
        // The id stands last in the packet and is read only when place and code have matched. The
        // place alone does not decide: code and id must name the same package.
        if (MallTables.Find(shop, tab, slot) is not { } package || package.Code != code || package.Id != request.ReadUInt32() || count == 0)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return true;
        }
        // Widened before multiplying: 100,000 times 50,000 is 5,000,000,000, more than 32 bits
        // hold.
        var cost = (ulong)package.Price * count;
        // A single piece with count zero takes the amount bought as its stack and needs one place.
        // Otherwise each piece is repeated: two pieces bought three times need six places.
        List<Goods> bought = package.Pieces is [(var item, 0)] ? [new(item, count)]
            : [.. package.Pieces.SelectMany(piece => Enumerable.Repeat(new Goods(piece.Item, piece.Count), count))];
        // May yield fewer places than needed; the comparison of lengths below catches that before
        // anything is paid.
        var free = belongings.Free.Take(bought.Count).ToArray();
        // For an unlimited package the lookup fails and leaves stock at zero, which the end of
        // this method relies on.
        if (left.TryGetValue(package.Id, out var stock) && stock < count)
            BagAnswers.Refuse(client, SoldOut);
        else if (points > Math.Min(balance.Point, cost) || cost - points > (ulong)balance.Mirel + balance.GiftMirel)
            BagAnswers.Refuse(client, MallRules.NotEnoughMirel);
        else if (bought.Exists(static goods => goods.Count > goods.Most) || free.Length < bought.Count)
            BagAnswers.Refuse(client, MallRules.BagFull);
        else
        {
            // What was given to him goes first.
            var gift = Math.Min(balance.GiftMirel, (uint)(cost - points));
            // With a cost of 100, 30 points and 50 gift Mirel, 70 remain after the points: 50 come
            // from the gift and 20 from his own. The checks above keep these unsigned subtractions
            // from wrapping.
            belongings.Mirel = new(balance.Mirel - ((uint)(cost - points) - gift), balance.GiftMirel - gift, balance.Point - (uint)points);
            foreach (var (place, goods) in free.Zip(bought))
                belongings.Put(place, goods);
            var answer = new Packet(InventoryProtocol.MoveResponse);
            answer.WriteUInt8Array([Accepted, MallProtocol.OpBuy]);
            answer.WriteUInt16(MallTables.Group);
            answer.WriteUInt8Array([shop, tab, slot, (byte)free.Length, .. free]);
            answer.WriteUInt16(count);
            foreach (var _ in free)
                answer.WriteUInt32(0); // for good, not rented
            client.Send(answer);
            Welcome(client, who);
            // Own and gift Mirel are recorded as one sum, without the points.
            who.MirelSpent.Add(new((uint)(cost - points), CharacterRecords.PackedNow()));
            // Zero can only mean unlimited here, since a limited package had at least count left
            // and count is not zero.
            if (stock > 0)
            {
                left[package.Id] = (ushort)(stock - count);
                client.Send(Stock());
            }
        }
        return true;
    }
}
