using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Lets people exchange things. Villagers agree to everything, unless they keep a stall; the neighbour can be told to change her mind first.</summary>
sealed class ExchangeAnswers(Village village, Offers offers, ServerSwitches switches) : ISubject
{
    const byte Question = 1, Accepted = 1, Refused = 2;
    const byte GoldChange = 2;
    const ushort InvalidTarget = 3, BagFull = 6151, NotEnoughGold = 6159, Declined = 6178;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(1);

    readonly List<Exchange> open = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(ExchangeProtocol.Request, Ask);
        server.OnPlayer(ExchangeProtocol.ConfirmRequest, (client, who, _) => Confirm(client, who));
        server.OnPlayer(ExchangeProtocol.AcceptRequest, (client, who, _) => Accept(client, who));
        server.OnPlayer(ExchangeProtocol.CancelRequest, (client, who, _) =>
        {
            client.Send(ExchangeProtocol.CancelResponse, Accepted);
            if (Of(who) is { } exchange)
                End(exchange, exchange.Against(who).Who);
        });
    }

    public void Leave(ServerClient client, PracticeCharacter who)
    {
        if (Of(who) is { } exchange)
            End(exchange, exchange.Against(who).Who);
    }

    /// <summary>Nothing else may happen to his things meanwhile.</summary>
    public bool Holds(PracticeCharacter who) => Of(who) != null;

    /// <summary>Answers a request about items, whose kind has been read.</summary>
    /// <returns>False when exchanges have nothing to do with it.</returns>
    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var operation = request.GetBytes()[0];
        if (operation is not (ExchangeProtocol.OpOffer or ExchangeProtocol.OpTakeBack or ExchangeProtocol.OpGold))
            return false;
        if (Of(who) is not { } exchange || exchange.Of(who) is not { Confirmed: false } mine)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return true;
        }
        switch (operation)
        {
            case ExchangeProtocol.OpOffer:
                var place = request.ReadUInt8();
                if (place < InventoryProtocol.FirstBagSlot || !who.Belongings.Places.ContainsKey(place) || mine.Places.ContainsValue(place) || mine.Places.Count == ExchangeProtocol.MaxItems)
                {
                    BagAnswers.Refuse(client, InvalidTarget);
                    break;
                }
                var slot = (byte)Enumerable.Range(0, ExchangeProtocol.MaxItems).First(slot => !mine.Places.ContainsKey((byte)slot));
                mine.Places[slot] = place;
                client.Send(InventoryProtocol.MoveResponse, Accepted, operation, place, slot);
                TellItems(exchange, mine);
                break;
            case ExchangeProtocol.OpTakeBack:
                slot = request.ReadUInt8();
                if (!mine.Places.Remove(slot))
                {
                    BagAnswers.Refuse(client, InvalidTarget);
                    break;
                }
                client.Send(InventoryProtocol.MoveResponse, Accepted, operation, slot);
                TellItems(exchange, mine);
                break;
            default:
                var gold = request.ReadUInt64();
                if (gold > who.Belongings.Gold)
                {
                    BagAnswers.Refuse(client, NotEnoughGold);
                    break;
                }
                client.Send(InventoryProtocol.MoveResponse, [Accepted, operation, .. BitConverter.GetBytes(gold)]);
                OfferGold(exchange, mine, gold);
                break;
        }
        return true;
    }

    /// <summary>Whoever has left the world left his exchange too.</summary>
    public void Live()
    {
        foreach (var exchange in open.ToArray())
            if (!village.Knows(exchange.One.Who))
                End(exchange, exchange.Other.Who);
            else if (!village.Knows(exchange.Other.Who))
                End(exchange, exchange.One.Who);
    }

    Exchange? Of(PracticeCharacter who) => open.Find(exchange => exchange.One.Who == who || exchange.Other.Who == who);

    void Ask(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (village.Find(request.ReadUInt32()) is not PracticeCharacter other || other == who || Holds(who) || Holds(other))
        {
            Refuse(client, ExchangeProtocol.RequestResponse, InvalidTarget);
            return;
        }
        // What lies in a stall must still be there for whoever buys it.
        if (who.StallTitle != null || other.StallTitle != null)
        {
            Refuse(client, ExchangeProtocol.RequestResponse, Declined);
            if (village.Holds(other))
                village.Tell(other, Notices.Says(other, "Not while I keep my stall. Have a look at it!"));
            return;
        }
        offers.Ask(client, other, Question, yes =>
        {
            // Either may have been taken elsewhere meanwhile.
            if (!yes || village.ClientOf(who) != client || !client.Sees!.Contains(other) || Holds(who) || Holds(other))
            {
                Refuse(client, ExchangeProtocol.RequestResponse, Declined);
                return;
            }
            var exchange = new Exchange(who, other);
            open.Add(exchange);
            client.Send(ExchangeProtocol.RequestResponse, [Accepted, .. BitConverter.GetBytes(other.Id)]);
            if (village.ClientOf(other) is { } partner)
                partner.Send(Notices.Of(ExchangeProtocol.Started, who));
            else
                Play(client, exchange, exchange.Other);
        });
    }

    void Confirm(ServerClient client, PracticeCharacter who)
    {
        if (Of(who) is not { } exchange || exchange.Of(who) is not { Confirmed: false } mine)
        {
            Refuse(client, ExchangeProtocol.ConfirmResponse, InvalidTarget);
            return;
        }
        mine.Confirmed = true;
        client.Send(ExchangeProtocol.ConfirmResponse, Accepted);
        var partner = exchange.Against(who);
        if (village.ClientOf(partner.Who) is { } other)
            other.Send(new Packet(ExchangeProtocol.PartnerConfirmed));
        else
            Answer(client, exchange, partner);
    }

    void Accept(ServerClient client, PracticeCharacter who)
    {
        if (Of(who) is not { } exchange || exchange is not { One.Confirmed: true, Other.Confirmed: true })
        {
            Refuse(client, ExchangeProtocol.AcceptResponse, InvalidTarget);
            return;
        }
        if (!exchange.HasRoom || !exchange.IsCovered)
        {
            Refuse(client, ExchangeProtocol.AcceptResponse, exchange.HasRoom ? NotEnoughGold : BagFull);
            return;
        }
        exchange.Of(who).Accepted = true;
        client.Send(ExchangeProtocol.AcceptResponse, Accepted);
        var partner = exchange.Against(who);
        if (!partner.Accepted && village.ClientOf(partner.Who) != null)
            return;
        exchange.Complete();
        open.Remove(exchange);
        foreach (var side in new[] { exchange.One, exchange.Other })
            if (village.ClientOf(side.Who) is { } told)
            {
                told.Send(new Packet(ExchangeProtocol.Completed));
                told.Send(Notices.Gold(side.Who));
            }
    }

    void End(Exchange exchange, PracticeCharacter told)
    {
        open.Remove(exchange);
        village.ClientOf(told)?.Send(new Packet(ExchangeProtocol.Cancelled));
    }

    // A villager offers some draughts, if he has any, and gold.
    void Play(ServerClient client, Exchange exchange, Exchange.Side villager)
    {
        village.After(Thinks, client, () => WhileOpen(exchange, () =>
        {
            foreach (var (place, _) in villager.Who.Belongings.Places.Where(static each => each.Value.Item == Names.Objects.Potion).Take(1))
                villager.Places[0] = place;
            TellItems(exchange, villager);
            OfferGold(exchange, villager, Math.Min(300, villager.Who.Belongings.Gold));
        }));
    }

    // Once the player has confirmed, she does too. If she was told to, she first keeps most of the gold and takes the draughts away.
    void Answer(ServerClient client, Exchange exchange, Exchange.Side villager)
    {
        if (switches.NeighbourTricks)
        {
            switches.NeighbourTricks = false;
            village.After(Thinks, client, () => WhileOpen(exchange, () =>
            {
                villager.Places.Clear();
                TellItems(exchange, villager);
                OfferGold(exchange, villager, 3);
                Answer(client, exchange, villager);
            }));
            return;
        }
        village.After(Thinks, client, () => WhileOpen(exchange, () =>
        {
            villager.Confirmed = true;
            client.Send(new Packet(ExchangeProtocol.PartnerConfirmed));
        }));
    }

    void WhileOpen(Exchange exchange, Action act)
    {
        if (open.Contains(exchange))
            act();
    }

    void OfferGold(Exchange exchange, Exchange.Side side, ulong gold)
    {
        side.Gold = gold;
        village.ClientOf(exchange.Against(side.Who).Who)?.Send(ExchangeProtocol.PartnerChanged, [GoldChange, .. BitConverter.GetBytes(gold)]);
    }

    /// <summary>Both see the whole offer; only its owner sees from where it comes.</summary>
    void TellItems(Exchange exchange, Exchange.Side side)
    {
        Tell(side.Who, withPlaces: true);
        Tell(exchange.Against(side.Who).Who, withPlaces: false);

        void Tell(PracticeCharacter who, bool withPlaces)
        {
            if (village.ClientOf(who) is not { } client)
                return;
            var list = Notices.Of(ExchangeProtocol.ItemList, side.Who, (byte)side.Places.Count);
            foreach (var (slot, place) in side.Places)
            {
                if (withPlaces)
                    list.WriteUInt8(place);
                list.WriteUInt8(slot);
                CharacterRecords.WriteGoods(list, side.Who.Belongings.Places[place]);
            }
            client.Send(list);
        }
    }

    static void Refuse(ServerClient client, ushort opcode, ushort reason) => client.Send(opcode, Refused, (byte)reason, (byte)(reason >> 8));
}
