/*
 * Plays out the two steps of a card machine: Draw turns a fair card in a bag place into a won card
 * or into nothing, and Exchange turns the won cards into their prizes. The prize travels between
 * the two inside the won card's Options, so both methods must agree on the order of the entries
 * there. Each changes Belongings first and then tells the client of the changed place through a
 * packet that Update begins, with the response last.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The juggler's machine. It has no dice, so that it can be tried: every second card wins, beginning with the first.</summary>
sealed class GachaAnswers : ISubject
{
    const byte Played = 1, Refused = 2, Won = 1, Lost = 0, InvalidTarget = 3;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(GachaProtocol.DrawRequest, Draw);
        server.OnPlayer(GachaProtocol.ExchangeRequest, Exchange);
    }

    static void Draw(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the machine
        var (row, place) = (request.ReadUInt32(), request.ReadUInt8());
        // A row that the table doesn't have gives the default prize, whose Count is 0, and an
        // empty place gives goods with Item 0; both are refused before the card is taken.
        var prize = GachaTables.Prizes.FirstOrDefault(prize => prize.RowId == row);
        if (prize.Count == 0 || who.Belongings.Places.GetValueOrDefault(place).Item != Names.Objects.FairCard)
        {
            client.Send(GachaProtocol.DrawResponse, Refused, InvalidTarget);
            return;
        }
        who.Belongings.Take(place);
        // The count is read before it goes up: 0 wins, 1 loses, 2 wins. A refused draw doesn't get
        // here and so doesn't shift the turn.
        var wins = who.CardsPlayed++ % 2 == 0;
        if (wins)
        {
            // In this order: what it has won, and how many.
            var card = new Goods(Names.Objects.WonCard) { Options = new OrderedDictionary<uint, uint> { [prize.ItemId] = 0, [prize.Count] = 0 } };
            who.Belongings.Put(place, card);
            var update = Update(place, ItemUpdate.FlagRefId | ItemUpdate.FlagMagParams, card.Item);
            CharacterRecords.WriteOptions(update, card);
            client.Send(update);
        }
        else
            client.Send(AlchemyProtocol.ItemUpdateOpcode, place, ItemUpdate.FlagStack, 0, 0);
        client.Send(GachaProtocol.DrawResponse, Played, wins ? Won : Lost);
    }

    static void Exchange(ServerClient client, PracticeCharacter who, Packet request)
    {
        // A list of its own, because Put changes Places while the loop runs.
        var cards = who.Belongings.Places.Where(static each => each.Value.Item == Names.Objects.WonCard).ToList();
        foreach (var (place, card) in cards)
        {
            // Item and count are both keys, as Draw laid them: first the item, last the count.
            var (item, count) = (card.Options!.First().Key, card.Options!.Last().Key);
            var prize = new Goods(item, count);
            who.Belongings.Put(place, prize);
            // The flag tells the client which field follows the item: four bytes of durability for
            // equipment, two bytes of count for other goods.
            var update = Update(place, ItemUpdate.FlagRefId | (prize.Type.IsEquipment ? ItemUpdate.FlagDurability : ItemUpdate.FlagStack), item);
            if (prize.Type.IsEquipment)
                update.WriteUInt32(prize.Durability);
            else
                update.WriteUInt16(count);
            client.Send(update);
        }
        client.Send(GachaProtocol.ExchangeResponse, cards.Count > 0 ? Played : Refused);
    }

    /// <summary>
    /// Only begins the packet; the caller must append the fields that its flags promise, in their
    /// order.
    /// </summary>
    static Packet Update(byte place, int flags, uint item)
    {
        var update = new Packet(AlchemyProtocol.ItemUpdateOpcode);
        update.WriteUInt8Array([place, (byte)flags]);
        update.WriteUInt32(item);
        return update;
    }
}
