using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Finds what the village's stalls sell, and sells it from afar.</summary>
sealed class StallNetworkAnswers(StallAnswers stalls) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort Gone = 0x3C4F, NothingFound = 0x3C46;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(StallNetworkProtocol.SearchRequest, Search);
        server.OnPlayer(StallNetworkProtocol.BuyRequest, Sell);
        server.OnPlayer(StallNetworkProtocol.CloseRequest, static (client, _, _) => client.Send(StallNetworkProtocol.CloseResponse, Accepted));
    }

    // A lot's number names its stall and its place there.
    IEnumerable<(uint Id, PracticeStall Stall, PracticeStall.Lot Lot, Goods Goods)> Lots(PracticeCharacter buyer) =>
        from stall in stalls.All
        where stall.IsInNetwork && stall.Owner != buyer
        from lot in stall.Lots
        select (stall.Owner.Id << 8 | lot.Key, stall, lot.Value, stall.Owner.Belongings.Places[lot.Value.Place] with { Count = lot.Value.Count });

    void Search(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt8();
        var (page, group, degree) = (request.ReadUInt8(), request.ReadUInt32(), request.ReadUInt8());
        var found = Lots(who).Where(lot => lot.Goods.IsOf(group, degree)).ToList();
        if (found.Count == 0)
        {
            client.Send(StallNetworkProtocol.SearchResponse, Refused, NothingFound & 0xFF, NothingFound >> 8);
            return;
        }
        var rows = found.Skip(page * StallNetworkRules.RowsPerPage).Take(StallNetworkRules.RowsPerPage).ToList();
        var answer = new Packet(StallNetworkProtocol.SearchResponse);
        answer.WriteUInt8Array([Accepted, (byte)rows.Count, (byte)((found.Count + StallNetworkRules.RowsPerPage - 1) / StallNetworkRules.RowsPerPage)]);
        foreach (var (id, stall, lot, goods) in rows)
        {
            CharacterRecords.WriteGoods(answer, goods);
            answer.WriteUInt32(id);
            answer.WriteAscii(stall.Owner.Name);
            answer.WriteUInt8(0);
            answer.WriteUInt16(lot.Count);
            answer.WriteUInt8(1);
            answer.WriteUInt64((ulong)lot.Cost);
            answer.WriteUInt64(0);
        }
        client.Send(answer);
    }

    void Sell(ServerClient client, PracticeCharacter who, Packet request)
    {
        var id = request.ReadUInt32();
        request.ReadUInt8();
        var (price, count) = (request.ReadUInt64(), request.ReadUInt16());
        // Only what he saw, for the price that he saw.
        var (_, stall, _, _) = Lots(who).FirstOrDefault(each => each.Id == id && each.Lot.Cost == price && each.Lot.Count == count);
        var refusal = stall == null ? Gone : stalls.Sell(stall, (byte)id, who, isAfar: true);
        if (refusal != 0)
        {
            client.Send(StallNetworkProtocol.BuyResponse, Refused, (byte)refusal, (byte)(refusal >> 8));
            return;
        }
        client.Send(StallNetworkProtocol.BuyResponse, Accepted);
        client.Send(Notices.Gold(who));
    }
}
