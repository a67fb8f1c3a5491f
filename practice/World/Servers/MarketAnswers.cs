/*
 * Runs a consignment market on one list of lots, filled with the neighbour's goods at construction
 * and with players' goods by Register. A purchase through Sell, or by the neighbour after a short
 * wait, ends in Leave, which marks the lot sold; its seller then collects the gold through Pay,
 * while GiveBack returns unsold lots. Each player's lots are also noted in his Booth, from which
 * Welcome restores them when the list holds none of his. Whatever adds or removes a player's lots
 * has to call Keep for that to work.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The innkeeper's market: players put things up, the neighbour sells some of hers and buys what is cheap.</summary>
sealed class MarketAnswers : ISubject
{
    const byte Accepted = 1, Refused = 2, OnSale = 0, Sold = 1;
    const int RowsPerPage = ConsignmentRules.RowsPerPage;
    /// <summary>
    /// The highest price of a whole lot, not of a single piece, at which the neighbour buys.
    /// </summary>
    const ulong Cheap = 500;
    /// <summary>How long a ticket gives more room.</summary>
    public const int TicketSeconds = 7 * 24 * 3600;

    const int SoldBefore = 13;
    const ushort NoGold = 0x700D, BagFull = 0x700E, Gone = 0x7019, NotYours = 0x701F;

    readonly Village village;
    /// <summary>
    /// New lots go to the end, and Search cuts its pages in this order.
    /// </summary>
    readonly List<Lot> lots = [];
    readonly ServerSwitches switches;
    /// <summary>
    /// Raised before use, so the first lot is 1. It starts over with each new market, which is why
    /// restored lots get new ids.
    /// </summary>
    uint lastLot;

    public MarketAnswers(Village village, ServerSwitches switches)
    {
        const int forTheStrong = 25; // the level from which the smith's weapons are dear

        (this.village, this.switches) = (village, switches);
        // The potions come in thirteen stacks of 3, 6 and so on up to 39.
        Goods[] hers =
        [
            new(Names.Objects.Sword, Plus: 3), new(Names.Objects.Bow), new(Names.Objects.Staff, Plus: 1), new(Names.Objects.WestSword),
            .. Enumerable.Range(1, 13).Select(static count => new Goods(Names.Objects.Potion, (uint)count * 3)), new(Names.Objects.Arrows, 250),
            .. Armoury.All.Where(static arm => arm.Level >= forTheStrong).Select(static arm => new Goods(arm.Item, Plus: 2)),
        ];
        // Three times their worth, but at least 1, so goods without worth still have a price.
        foreach (var goods in hers)
            Add(Names.People.Neighbour, goods, Math.Max(1, goods.Worth * 3));
    }

    /// <summary>For how many days goods are on sale, and how long their seller's gold waits for him.</summary>
    const int DaysOnSale = 1, DaysToFetch = 30;

    sealed record Lot(uint Id, string Seller, Goods Goods, ulong Price, uint Time)
    {
        /// <summary>
        /// Shadows the constructor's value to make it settable: it is the end of the sale first,
        /// and the end of the time to fetch the gold once sold.
        /// </summary>
        public uint Time { get; set; } = Time;
        public byte State { get; set; }
        /// <summary>
        /// Whole numbers only: a price of 1,000,000 asks for 10,000, while 999,999 asks for
        /// nothing. Pay gives it back.
        /// </summary>
        public ulong Deposit => Price >= 1_000_000 ? Price / 100 : 0;
        /// <summary>
        /// One twentieth, rounded down: 100 gives 5, and 19 gives 0.
        /// </summary>
        public ulong Commission => Price / 20;
    }

    /// <summary>What somebody has to do with the market, also after the village has begun anew.</summary>
    sealed class Booth
    {
        /// <summary>
        /// Holds the same Lot objects as the market, so a lot that is marked sold is marked here
        /// too without another Keep.
        /// </summary>
        public List<Lot> Lots { get; set; } = [];
        /// <summary>
        /// Without a ticket this is the earliest date there is, which TellTicket takes as long
        /// over.
        /// </summary>
        public DateTime TicketEnds { get; set; }
    }

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(ConsignmentProtocol.SearchRequest, Search);
        server.OnPlayer(ConsignmentProtocol.ItemDetailRequest, Describe);
        server.OnPlayer(ConsignmentProtocol.BuyRequest, Sell);
        server.OnPlayer(ConsignmentProtocol.RegisterRequest, Register);
        server.OnPlayer(ConsignmentProtocol.CancelRequest, GiveBack);
        server.OnPlayer(ConsignmentProtocol.SettleRequest, Pay);
        server.OnPlayer(ConsignmentProtocol.CloseRequest, static (client, _, _) => client.Send(ConsignmentProtocol.CloseResponse, Accepted));
    }

    /// <summary>Tells somebody who has come what became of his goods.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // Lots that are still in the list must not be added a second time from his notes.
        if (!lots.Exists(lot => lot.Seller == who.Name))
        {
            // The copies keep state and time and change only the id. Keep then has to follow, so
            // that his notes hold these copies and not the old objects.
            lots.AddRange(who.Notes.Of<Booth>().Lots.Select(lot => lot with { Id = ++lastLot }));
            Keep(who);
        }
        // Gives a seller without lots something to fetch: each pelt pays 95, its price of 100 less
        // a commission of 5.
        if (switches.Seller && !lots.Exists(lot => lot.Seller == who.Name))
            for (var i = 0; i < SoldBefore; i++)
                MarkSold(Add(who.Name, new(Names.Objects.Pelt), 100));
        if (!client.HasArrived)
            client.Send(GoodsOf(who));
        TellTicket(client, who);
    }

    /// <summary>Has a ticket stamped.</summary>
    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item != Names.Objects.MarketTicket)
            return false;
        client.Used(place, who.Belongings.UseOne(place), goods.Type);
        // Counted from now, so a second ticket replaces what is left of the first and does not add
        // to it.
        who.Notes.Of<Booth>().TicketEnds = ServerTime.UtcNow.AddSeconds(TicketSeconds);
        TellTicket(client, who);
        return true;
    }

    static void TellTicket(ServerClient client, PracticeCharacter who)
    {
        // A ticket that has run out, or was never stamped, gives no positive span, and nothing is
        // sent.
        if (who.Notes.Of<Booth>().TicketEnds - ServerTime.UtcNow is not { Ticks: > 0 } left)
            return;
        var begins = new Packet(ConsignmentProtocol.TicketStart);
        begins.WriteUInt32Array<uint>([Names.Objects.MarketTicket, (uint)left.TotalSeconds]);
        client.Send(begins);
    }

    /// <summary>
    /// Sold lots are listed too, as their owner needs their ids to fetch the gold.
    /// </summary>
    Packet GoodsOf(PracticeCharacter who) => Answer(ConsignmentProtocol.MyItems, packet => WriteAll(packet, lots.Where(lot => lot.Seller == who.Name), lot =>
    {
        packet.WriteUInt32(lot.Id);
        packet.WriteUInt8(lot.State);
        packet.WriteUInt32Array([lot.Goods.Item, lot.Goods.Count]);
        packet.WriteUInt64(lot.Price);
        packet.WriteUInt64(lot.Deposit);
        packet.WriteUInt64(lot.Commission);
        packet.WriteUInt32(lot.Time);
    }));

    void Search(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt8();
        var (page, group, degree) = (request.ReadUInt8(), request.ReadUInt32(), request.ReadUInt8());
        // His own goods are left out; they reach him through GoodsOf.
        var found = lots.Where(lot => lot.State == OnSale && lot.Seller != who.Name && lot.Goods.IsOf(group, degree)).ToList();
        client.Send(Answer(ConsignmentProtocol.SearchResponse, packet =>
        {
            var rows = found.Skip(page * RowsPerPage).Take(RowsPerPage).ToList();
            // Pages are rounded up: RowsPerPage + 1 lots make two, and none make zero. The
            // requested page counts from zero, and one beyond the end gives no rows.
            packet.WriteUInt8Array([(byte)rows.Count, (byte)((found.Count + RowsPerPage - 1) / RowsPerPage)]);
            foreach (var lot in rows)
            {
                packet.WriteUInt32(lot.Id);
                packet.WriteAscii(lot.Seller);
                packet.WriteUInt8(lot.State);
                packet.WriteUInt32Array([lot.Goods.Item, lot.Goods.Count]);
                packet.WriteUInt64(lot.Price);
                packet.WriteUInt32(lot.Time);
            }
        }));
    }

    void Describe(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (kind, seller, id) = (request.ReadUInt8(), request.ReadAscii(), request.ReadUInt32());
        // Looks by id alone, whatever the lot's state. Kind and seller are only echoed from the
        // request.
        if (lots.Find(lot => lot.Id == id) is not { } lot)
            Refuse(client, ConsignmentProtocol.ItemDetailResponse, Gone);
        else
            client.Send(Answer(ConsignmentProtocol.ItemDetailResponse, packet =>
            {
                packet.WriteUInt8(kind);
                packet.WriteAscii(seller);
                packet.WriteUInt32(id);
                CharacterRecords.WriteGoods(packet, lot.Goods);
            }));
    }

    void Sell(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (seller, id) = (request.ReadAscii(), request.ReadUInt32());
        // The order of the conditions matters. Adding the goods comes last because it already
        // changes the bag: a check after it could refuse the purchase and still leave him the
        // goods.
        if (lots.Find(lot => lot.Id == id && lot.Seller == seller && lot.State == OnSale) is not { } lot)
            Refuse(client, ConsignmentProtocol.BuyResponse, Gone);
        else if (who.Belongings.Gold < lot.Price)
            Refuse(client, ConsignmentProtocol.BuyResponse, NoGold);
        else if (who.Belongings.Add(lot.Goods) is not { } place)
            Refuse(client, ConsignmentProtocol.BuyResponse, BagFull);
        else
        {
            who.Belongings.Gold -= lot.Price;
            client.Send(Answer(ConsignmentProtocol.BuyResponse, packet =>
            {
                packet.WriteUInt32(id);
                packet.WriteUInt8(place);
                CharacterRecords.WriteGoods(packet, lot.Goods);
            }));
            client.Send(Notices.Gold(who));
            Leave(lot);
        }
    }

    void Register(ServerClient client, PracticeCharacter who, Packet request)
    {
        var rows = new List<(byte Place, uint Count, ulong Price)>();
        for (int left = request.ReadUInt8(); left > 0; left--)
        {
            var (place, count) = (request.ReadUInt8(), request.ReadUInt32());
            // Two values of each row are skipped, but they must be read for the price to be found.
            request.ReadUInt32();
            request.ReadUInt32();
            rows.Add((place, count, request.ReadUInt64()));
        }
        // Repeats the rule of Lot.Deposit, since the sum is needed before any lot exists. Both
        // have to change together, or Pay returns something other than was taken.
        var deposit = rows.Aggregate(0ul, static (sum, row) => sum + (row.Price >= 1_000_000 ? row.Price / 100 : 0));
        // All rows are checked before anything is taken. The count must equal the whole stack, so
        // part of one cannot be offered; that too is answered with NoGold.
        if (rows.Exists(row => who.Belongings.Places.GetValueOrDefault(row.Place).Count != row.Count) || who.Belongings.Gold < deposit)
        {
            Refuse(client, ConsignmentProtocol.RegisterResponse, NoGold);
            return;
        }
        who.Belongings.Gold -= deposit;
        // The list is made at once because the query takes goods and adds lots. Left lazy, it
        // would do so again for the answer and for the timer.
        var taken = rows.Select(row => (row.Place, Lot: Add(who.Name, who.Belongings.Take(row.Place)!.Value, row.Price))).ToList();
        client.Send(Answer(ConsignmentProtocol.RegisterResponse, packet => WriteAll(packet, taken, each =>
        {
            packet.WriteUInt8Array([each.Place, OnSale]);
            packet.WriteUInt32Array([each.Lot.Id, each.Lot.Goods.Item]);
            packet.WriteUInt64(each.Lot.Deposit);
            packet.WriteUInt64(each.Lot.Commission);
            packet.WriteUInt32(each.Lot.Time);
        })));
        client.Send(Notices.Gold(who));
        Keep(who);
        village.After(TimeSpan.FromSeconds(3), client, () =>
        {
            // In the meantime a lot may have been taken back or sold, hence the last two
            // conditions. The price of one piece is rounded down: 100 for 30 pieces counts as 3.
            foreach (var (_, lot) in taken)
                if (lot.Price <= Cheap && StallAnswers.IsFair(lot.Price / lot.Goods.Count, lot.Goods) && lots.Contains(lot) && lot.State == OnSale)
                    Leave(lot);
        });
    }

    void GiveBack(ServerClient client, PracticeCharacter who, Packet request)
    {
        // Any other kind carries no id and asks for all his unsold lots.
        uint? only = request.ReadUInt8() == ConsignmentProtocol.CancelOneKind ? request.ReadUInt32() : null;
        var mine = lots.Where(lot => lot.Seller == who.Name && lot.State != Sold && (only == null || only == lot.Id)).ToList();
        // Either every lot fits or none is touched; the check counts one free place for each.
        if (mine.Count == 0 || who.Belongings.Free.Count() < mine.Count)
        {
            Refuse(client, ConsignmentProtocol.CancelResponse, mine.Count == 0 ? NotYours : BagFull);
            return;
        }
        // The lots change hands while the answer is written. That works because mine is a list of
        // its own, which removing from lots does not disturb.
        client.Send(Answer(ConsignmentProtocol.CancelResponse, packet => WriteAll(packet, mine, lot =>
        {
            lots.Remove(lot);
            packet.WriteUInt32(lot.Id);
            packet.WriteUInt8(who.Belongings.Add(lot.Goods)!.Value);
            CharacterRecords.WriteGoods(packet, lot.Goods);
        })));
        Keep(who);
    }

    void Pay(ServerClient client, PracticeCharacter who, Packet request)
    {
        // Read into a list right away. A lazy query would read on in the packet with each lot that
        // is compared.
        var ids = Enumerable.Range(0, request.ReadUInt8()).Select(_ => request.ReadUInt32()).ToList();
        // Ids that are unknown, unsold or somebody else's are passed over without a refusal; the
        // answer names those that were paid.
        var paid = lots.Where(lot => lot.Seller == who.Name && lot.State == Sold && ids.Contains(lot.Id)).ToList();
        foreach (var lot in paid)
        {
            lots.Remove(lot);
            // For a price of 1,000,000 he gets 960,000: the deposit of 10,000 comes back and
            // 50,000 is kept.
            who.Belongings.Gold += lot.Price + lot.Deposit - lot.Commission;
        }
        Keep(who);
        client.Send(Answer(ConsignmentProtocol.SettleResponse, packet => WriteAll(packet, paid, lot => packet.WriteUInt32(lot.Id))));
        client.Send(Notices.Gold(who));
    }

    /// <summary>
    /// A new list around the same lots: it must be made anew when lots come or go, but not when one
    /// changes its state.
    /// </summary>
    void Keep(PracticeCharacter who) => who.Notes.Of<Booth>().Lots = [.. lots.Where(lot => lot.Seller == who.Name)];

    Lot Add(string seller, Goods goods, ulong price)
    {
        var lot = new Lot(++lastLot, seller, goods, price, In(DaysOnSale));
        lots.Add(lot);
        return lot;
    }

    /// <summary>
    /// A point in time, not a duration.
    /// </summary>
    static uint In(int days) => (uint)ServerClock.LocalMkTime(DateTime.Now.AddDays(days));

    static void MarkSold(Lot lot) => (lot.State, lot.Time) = (Sold, In(DaysToFetch));

    /// <summary>Somebody bought it: its seller hears of it and can fetch his gold. The neighbour needs none.</summary>
    void Leave(Lot lot)
    {
        // Comes first, because the notice below tells the new time. A player's lot stays in the
        // list until Pay removes it.
        MarkSold(lot);
        if (lot.Seller == Names.People.Neighbour)
            lots.Remove(lot);
        // A seller who is not in the village gets no notice; the lot's state tells him once he
        // asks for his goods.
        if (village.Players().FirstOrDefault(client => client.Character!.Name == lot.Seller) is not { } seller)
            return;
        var notice = new Packet(ConsignmentProtocol.Notice);
        notice.WriteUInt8(1);
        notice.WriteUInt32Array([lot.Id, lot.Goods.Item]);
        notice.WriteUInt8(Sold);
        notice.WriteUInt32(lot.Time);
        seller.Send(notice);
    }

    /// <summary>
    /// Runs the writer before it returns, so whatever the writer does besides writing is done
    /// before the packet is sent.
    /// </summary>
    static Packet Answer(ushort opcode, Action<Packet> write)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8(Accepted);
        write(packet);
        return packet;
    }

    static void WriteAll<T>(Packet packet, IEnumerable<T> all, Action<T> write)
    {
        // Settled first, so that the count in front and the rows behind it agree, even if writing
        // a row changes the source.
        var listed = all.ToList();
        packet.WriteUInt8(listed.Count);
        listed.ForEach(write);
    }

    /// <summary>
    /// The reason goes out low byte first: 0x7019 as 19 70.
    /// </summary>
    static void Refuse(ServerClient client, ushort opcode, ushort reason) => client.Send(opcode, Refused, (byte)reason, (byte)(reason >> 8));
}
