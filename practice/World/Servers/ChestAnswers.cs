/*
 * Holds a chest for each character in his notes, with rows that wait to be fetched and a log of
 * those taken. Requests, presents and the welcome all reach it through ChestOf, which fills a new
 * chest with gifts first. Put adds a row and tells the client; Take moves a row to the log,
 * reports both changes and hands the goods to BagAnswers. Pages and reports of added rows share
 * Row.Write, so a row has one layout in both.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Keeps presents and prizes for everybody until he fetches them, and remembers what he took.</summary>
sealed class ChestAnswers : ISubject
{
    /// <summary>Rows that a page of the chest has.</summary>
    const int PageRows = 14;

    const ushort BagFull = 6151, NoSuchThing = 3;
    const string Present = "SN_CHEST_PRESENT";

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(ChestProtocol.PageRequest, (client, who, request) =>
        {
            var ofLogs = request.ReadUInt8() == ChestProtocol.KindLogs;
            client.Send(Page(ChestOf(who), ofLogs, request.ReadUInt32()));
        });
        server.OnPlayer(ChestProtocol.Take, Take);
    }

    /// <summary>Tells what lies there, so that the icon shows.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who) => client.Send(Page(ChestOf(who), ofLogs: false, 0));

    /// <param name="client">Null while he is away: he finds it when he is back.</param>
    public void Put(ServerClient? client, PracticeCharacter who, Goods goods, string why)
    {
        var row = ChestOf(who).Put(goods, why);
        var added = new Packet(ChestProtocol.ItemAdded);
        row.Write(added);
        client?.Send(added);
    }

    void Take(ServerClient client, PracticeCharacter who, Packet request)
    {
        var chest = ChestOf(who);
        var id = request.ReadUInt32();
        // One free place is asked for whatever the goods are, and a full bag is named first even
        // when the id is unknown too.
        if (chest.Rows.Find(row => row.Id == id) is not { } row || who.Belongings.FreePlaces == 0)
        {
            BagAnswers.Refuse(client, who.Belongings.FreePlaces == 0 ? BagFull : NoSuchThing);
            return;
        }
        chest.Rows.Remove(row);
        // The copy goes to the front, where it is read back for the log report; its Taker makes
        // Write begin with a name instead of the id.
        chest.Taken.Insert(0, row with { Date = Now, Taker = who.Name });
        var removed = new Packet(ChestProtocol.ItemRemoved);
        removed.WriteUInt32(id);
        client.Send(removed);
        var logged = new Packet(ChestProtocol.LogAdded);
        chest.Taken[0].Write(logged);
        client.Send(logged);
        BagAnswers.Give(client, who, row.Goods);
    }

    static string Now => $"{ServerTime.UtcNow:yyyy-MM-dd HH:mm}";

    Chest ChestOf(PracticeCharacter who)
    {
        var chest = who.Notes.Of<Chest>();
        // LastId only grows, so a chest that has been emptied isn't filled again.
        if (chest.LastId > 0)
            return chest;
        // Each Put goes to the front, so the arrows get id 1 and end up last, while the bow gets
        // id 5 and comes first.
        foreach (var (item, count) in new[]
        {
            (Names.Objects.Arrows, 250u), (Names.Objects.ManaPotion, 10u), (Names.Objects.Potion, 20u), (Names.Objects.ReturnScroll, 3u), (Names.Objects.Bow, 1u),
        })
            chest.Put(new(item, count), Present);
        return chest;
    }

    static Packet Page(Chest chest, bool ofLogs, uint page)
    {
        var rows = ofLogs ? chest.Taken : chest.Rows;
        // Pages count from 0, so page 1 skips 14 rows. The limit comes before the cast, as a huge
        // number would turn negative.
        var shown = rows.Skip((int)Math.Min(page, ChestProtocol.MaxPage) * PageRows).Take(PageRows).ToList();
        var packet = new Packet(ofLogs ? ChestProtocol.Logs : ChestProtocol.Items);
        packet.WriteUInt32(page);
        // Rounds up: 15 rows give 28 / 14 = 2 pages, and an empty list gives 0, raised to 1.
        packet.WriteUInt32(Math.Max(1, (rows.Count + PageRows - 1) / PageRows));
        packet.WriteUInt8(shown.Count);
        foreach (var row in shown)
            row.Write(packet);
        return packet;
    }

    sealed class Chest
    {
        // The newest come first.
        public List<Row> Rows { get; init; } = [];
        public List<Row> Taken { get; init; } = [];
        public uint LastId { get; set; }

        public Row Put(Goods goods, string why)
        {
            Rows.Insert(0, new(++LastId, goods, Now, why));
            return Rows[0];
        }
    }

    /// <param name="Taker">Null while it lies there.</param>
    sealed record Row(uint Id, Goods Goods, string Date, string Why, string? Taker = null)
    {
        public void Write(Packet packet)
        {
            if (Taker != null)
                packet.WriteAscii(Taker);
            else
                packet.WriteUInt32(Id);
            packet.WriteUInt32(Goods.Item);
            packet.WriteUInt32(Goods.Count);
            packet.WriteUInt8(Goods.Plus);
            packet.WriteAscii(Date);
            packet.WriteAscii(Why);
        }
    }
}
