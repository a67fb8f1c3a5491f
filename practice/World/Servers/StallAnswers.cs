using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Stalls of players and of those who live in the village. The neighbour buys in those of players.</summary>
sealed class StallAnswers(Village village, Neighbour neighbour, ServerSwitches switches) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const byte Left = 1, Came = 2, Sold = 3, SoldAfar = 4, EndOfGoods = 0xFF;
    const ushort ToNetwork = 1;
    const ushort InvalidTarget = 3, InvalidPrice = 0x3C08, NothingToSell = 0x3C0C, Closed = 0x3C0E, NotEnoughGold = 0x3C11, BagFull = 0x3C12;

    static readonly TimeSpan Walks = TimeSpan.FromSeconds(2), Looks = TimeSpan.FromSeconds(3), Thinks = TimeSpan.FromSeconds(1.2);

    /// <summary>Percent of what is sold from afar.</summary>
    public const byte NetworkFee = 2;

    const uint Paid = 1;

    readonly List<PracticeStall> stalls = [];
    PracticeCharacter? pedlar;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(StallProtocol.OpenRequest, (client, who, request) =>
        {
            if (Of(who) != null || Visited(who) != null)
            {
                Refuse(client, StallProtocol.OpenResponse, InvalidTarget);
                return;
            }
            client.Send(StallProtocol.OpenResponse, Accepted);
            Open(who, request.ReadAscii());
        });
        server.OnPlayer(StallProtocol.CloseRequest, (client, who, _) =>
        {
            client.Send(StallProtocol.CloseResponse, Accepted);
            if (Of(who) is { } stall)
                Close(stall);
        });
        server.OnPlayer(StallProtocol.UpdateRequest, Change);
        server.OnPlayer(StallProtocol.VisitRequest, Visit);
        server.OnPlayer(StallProtocol.LeaveRequest, (client, who, _) =>
        {
            client.Send(StallProtocol.LeaveResponse, Accepted);
            if (Visited(who) is { } stall)
                Leave(stall, who);
        });
        server.OnPlayer(StallProtocol.BuyRequest, (client, who, request) => Buy(client, who, request.ReadUInt8()));
        server.OnPlayer(OfflineStall.RequestOpcode, GoOffline);
        server.OnPlayer(BoothBuffs.UseRequest, (_, who, request) =>
        {
            if (switches.Passes && request.ReadUInt32() == Paid && request.ReadUInt32() == Names.Objects.Pavilion)
                who.StallLook = Names.Objects.Pavilion;
        });
    }

    public void Leave(ServerClient client, PracticeCharacter who)
    {
        if (Visited(who) is { } stall)
            Leave(stall, who);
        if (Of(who) is { } own)
            Close(own);
    }

    /// <summary>Tells whoever has paid for a fine pavilion that he may use it.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (!switches.Passes)
            return;
        var packet = new Packet(BoothBuffs.Added);
        packet.WriteUInt32Array<uint>([Paid, 0, Names.Objects.Pavilion]);
        client.Send(packet);
    }

    public IReadOnlyList<PracticeStall> All => stalls;

    /// <summary>Something has changed hands in a stall, or from afar.</summary>
    public event Action? HasSold;

    /// <summary>Nothing else may happen to his things meanwhile.</summary>
    public bool Holds(PracticeCharacter who) => Of(who) != null;

    public PracticeStall Open(PracticeCharacter who, string title)
    {
        var stall = new PracticeStall(who, title);
        stalls.Add(stall);
        who.Walk.Stop();
        who.StallTitle = title;
        var opened = Titled(StallProtocol.Opened, stall);
        if (who.StallLook != 0)
            opened.WriteUInt32(who.StallLook);
        village.Tell(who, opened, himself: false);
        return stall;
    }

    /// <summary>Whoever has left the world left the stalls too, but for those that go on without their owners.</summary>
    public void Live()
    {
        // Whoever has sold everything goes, and comes with more.
        if (pedlar != null && Of(pedlar) is { Lots.Count: 0, Visitors.Count: 0 } empty)
        {
            Close(empty);
            village.Remove(pedlar);
            pedlar = null;
        }
        if (pedlar == null)
            Settle();
        foreach (var stall in stalls.ToArray())
        {
            foreach (var gone in stall.Visitors.Where(visitor => !village.Knows(visitor)).ToArray())
                Leave(stall, gone);
            if (village.Knows(stall.Owner))
                continue;
            if (!stall.GoesOn)
                Close(stall);
            else
                village.Add(stall.Owner); // from now on he is one of those who live here
        }
    }

    /// <summary>Whoever left his stall open is back. Time stands still while nobody plays, so the neighbour has just been there.</summary>
    public void Return(PracticeCharacter who)
    {
        if (Of(who) is not { GoesOn: true } stall)
            return;
        BuyFor(neighbour.Person, stall);
        village.Remove(who);
        Close(stall);
    }

    /// <summary>A player says something in a stall, and whoever keeps it answers; false when he stands in none.</summary>
    public bool Hear(ServerClient client, PracticeCharacter who, string text)
    {
        if (!Say(who, text))
            return false;
        if (Visited(who) is { GoesOn: false, Owner: var keeper } && village.ClientOf(keeper) == null)
            village.After(Thinks, client, () => Say(keeper, "Come again!"));
        return true;
    }

    /// <summary>A line for all who stand there; false when he stands in none.</summary>
    bool Say(PracticeCharacter who, string text)
    {
        if ((Of(who) ?? Visited(who)) is not { } stall)
            return false;
        var line = new Packet(ChatProtocol.Receive);
        line.WriteUInt8((byte)ChatType.Stall);
        line.WritePlayerText(who.Name, ChatProtocol.MaxTextBytes);
        line.WritePlayerText(text, ChatProtocol.MaxTextBytes);
        Tell(stall, line, but: who);
        return true;
    }

    // There is always somebody who sells odds and ends.
    void Settle()
    {
        pedlar = new(village.NewId(), Names.People.Pedlar, Names.Objects.Figure(Names.Objects.WomanWest, 2))
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: true, woman: true), Names.Objects.WestStaff), Walk = new(890, 850),
        };
        village.Add(pedlar);
        Open(pedlar, $"{pedlar.Name}'s odds and ends", "Everything is as good as it looks.", isInNetwork: true,
            (new(Names.Objects.Potion, 5), 40), (new(Names.Objects.Arrows, 100), 3), (new(Names.Objects.Sword, Plus: 3), 12_500));
    }

    /// <summary>Somebody who lives here sells these things, at so much for a piece.</summary>
    public PracticeStall Open(PracticeCharacter who, string title, string greeting, bool isInNetwork, params ReadOnlySpan<(Goods Goods, ulong Price)> lots)
    {
        var stall = Open(who, title);
        (stall.Greeting, stall.Selling, stall.IsInNetwork) = (greeting, true, isInNetwork);
        byte slot = 0;
        foreach (var (goods, price) in lots)
            stall.Lots[slot++] = new(who.Belongings.Add(goods)!.Value, (ushort)goods.Count, price);
        return stall;
    }

    /// <summary>Somebody who lives here lays out his goods anew, at other prices, whoever looks at them.</summary>
    public void Rearrange(PracticeStall stall)
    {
        Sell(false);
        var lots = stall.Lots.ToArray();
        stall.Lots.Clear();
        foreach (var (slot, lot) in lots)
            stall.Lots[(byte)((slot + 1) % Stall.Slots)] = lot with { Price = lot.Price + 1 };
        var goods = Changed(StallProtocol.UpdateAdd);
        goods.WriteUInt16(0);
        WriteGoods(goods, stall);
        Tell(stall, goods);
        Sell(true);

        void Sell(bool sells)
        {
            stall.Selling = sells;
            var answer = Changed(StallProtocol.UpdateSelling);
            answer.WriteUInt8(sells ? 1 : 0);
            answer.WriteUInt16(stall.IsInNetwork ? ToNetwork : 0);
            Tell(stall, answer);
        }
    }

    PracticeStall? Of(PracticeCharacter who) => stalls.Find(stall => stall.Owner == who);
    PracticeStall? Visited(PracticeCharacter who) => stalls.Find(stall => stall.Visitors.Contains(who));

    public void Close(PracticeStall stall)
    {
        stalls.Remove(stall);
        stall.Selling = false; // somebody may still be on his way to it
        stall.Visitors.Clear();
        (stall.Owner.StallTitle, stall.Owner.StallLook) = (null, 0);
        village.Tell(stall.Owner, Notices.Of(StallProtocol.Closed, stall.Owner), himself: false);
    }

    static Packet Changed(byte what)
    {
        var packet = new Packet(StallProtocol.UpdateResponse);
        packet.WriteUInt8Array([Accepted, what]);
        return packet;
    }

    void Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var kind = request.ReadUInt8();
        if (Of(who) is not { } stall || stall.Selling && kind is StallProtocol.UpdatePrice or StallProtocol.UpdateAdd or StallProtocol.UpdateRemove)
        {
            Refuse(client, StallProtocol.UpdateResponse, InvalidTarget);
            return;
        }
        var answer = Changed(kind);
        switch (kind)
        {
            case StallProtocol.UpdatePrice:
                var slot = request.ReadUInt8();
                var (count, price) = (request.ReadUInt16(), request.ReadUInt64());
                if (!stall.Lots.TryGetValue(slot, out var lot) || !Offer(slot, lot.Place, count, price))
                    return;
                answer.WriteUInt8(slot);
                answer.WriteUInt16(count);
                answer.WriteUInt64(price);
                answer.WriteUInt16(0);
                break;
            case StallProtocol.UpdateAdd:
                (slot, var place, count, price) = (request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt16(), request.ReadUInt64());
                if (slot >= Stall.Slots || stall.Lots.Values.Any(other => other.Place == place) || !Offer(slot, place, count, price))
                    return;
                answer.WriteUInt16(0);
                WriteGoods(answer, stall);
                break;
            case StallProtocol.UpdateRemove:
                stall.Lots.Remove(request.ReadUInt8());
                answer.WriteUInt16(0);
                WriteGoods(answer, stall);
                break;
            case StallProtocol.UpdateSelling:
                var sells = request.ReadUInt8() == 1;
                if (sells && stall.Lots.Count == 0)
                {
                    Refuse(client, StallProtocol.UpdateResponse, NothingToSell);
                    return;
                }
                var note = request.ReadUInt16();
                (stall.Selling, stall.IsInNetwork) = (sells, sells && note == ToNetwork);
                answer.WriteUInt8(sells ? 1 : 0);
                answer.WriteUInt16(stall.IsInNetwork ? ToNetwork : 0);
                if (sells)
                    SendNeighbour(client, stall);
                break;
            case StallProtocol.UpdateMessage:
                stall.Greeting = request.ReadAscii();
                answer.WriteAscii(stall.Greeting);
                break;
            case StallProtocol.UpdateTitle:
                who.StallTitle = stall.Title = request.ReadAscii();
                village.Tell(who, Titled(StallProtocol.Renamed, stall));
                break;
        }
        Tell(stall, answer);

        bool Offer(byte slot, byte place, ushort count, ulong price)
        {
            if (place >= InventoryProtocol.FirstBagSlot && who.Belongings.Places.TryGetValue(place, out var goods) && count > 0 && count <= goods.Count && price <= MoneyBoxRules.StallMost)
            {
                stall.Lots[slot] = new(place, count, price);
                return true;
            }
            Refuse(client, StallProtocol.UpdateResponse, InvalidPrice);
            return false;
        }
    }

    void Visit(ServerClient client, PracticeCharacter who, Packet request)
    {
        var owner = request.ReadUInt32();
        if (stalls.Find(stall => stall.Owner.Id == owner) is not { } stall || stall.Owner == who || Holds(who) || Visited(who) != null)
        {
            Refuse(client, StallProtocol.VisitResponse, InvalidTarget);
            return;
        }
        var answer = new Packet(StallProtocol.VisitResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32(owner);
        answer.WriteAscii(stall.Greeting);
        answer.WriteUInt8Array([stall.Selling ? (byte)1 : (byte)0, 0]);
        WriteGoods(answer, stall);
        answer.WriteUInt8(stall.Visitors.Count);
        foreach (var visitor in stall.Visitors)
            answer.WriteUInt32(visitor.Id);
        client.Send(answer);
        Enter(stall, who);
    }

    void Enter(PracticeStall stall, PracticeCharacter who)
    {
        stall.Visitors.Add(who);
        Tell(stall, Event(Came, who));
    }

    void Leave(PracticeStall stall, PracticeCharacter who)
    {
        stall.Visitors.Remove(who);
        Tell(stall, Event(Left, who));
    }

    void Buy(ServerClient client, PracticeCharacter who, byte slot)
    {
        var refusal = Visited(who) is not { } stall ? InvalidTarget : Sell(stall, slot, who);
        if (refusal != 0)
        {
            Refuse(client, StallProtocol.BuyResponse, refusal);
            return;
        }
        client.Send(StallProtocol.BuyResponse, Accepted, slot);
        client.Send(Notices.Gold(who));
    }

    /// <returns>Why not; 0 when it is done.</returns>
    public ushort Sell(PracticeStall stall, byte slot, PracticeCharacter to, bool isAfar = false)
    {
        if (!stall.Selling || !stall.Lots.TryGetValue(slot, out var lot))
            return Closed;
        if (lot.Cost > to.Belongings.Gold)
            return NotEnoughGold;
        if (to.Belongings.Add(stall.Owner.Belongings.Places[lot.Place] with { Count = lot.Count }) == null)
            return BagFull;
        var cost = (ulong)lot.Cost;
        to.Belongings.Gold -= cost;
        stall.Owner.Belongings.Gold += isAfar ? cost - lot.Price * NetworkFee / 100 : cost;
        stall.Owner.Belongings.TakeSome(lot.Place, lot.Count);
        stall.Lots.Remove(slot);
        var told = new Packet(StallProtocol.Event);
        told.WriteUInt8Array([isAfar ? SoldAfar : Sold, slot]);
        told.WriteAscii(to.Name);
        WriteGoods(told, stall);
        Tell(stall, told);
        village.ClientOf(stall.Owner)?.Send(Notices.Gold(stall.Owner));
        HasSold?.Invoke();
        return 0;
    }

    // She comes, looks round and takes the first thing that she can pay.
    void SendNeighbour(ServerClient client, PracticeStall stall) => village.After(Walks, client, () =>
    {
        if (switches.NeighbourAway || neighbour.Refuses || !stall.Selling || stall.Visitors.Contains(neighbour.Person))
            return;
        Enter(stall, neighbour.Person);
        village.After(Looks, client, () =>
        {
            if (!stall.Visitors.Contains(neighbour.Person))
                return;
            BuyFor(neighbour.Person, stall);
            Leave(stall, neighbour.Person);
            // Another buyer finds the next thing without coming.
            village.After(Looks, client, () =>
            {
                if (stall.IsInNetwork)
                    BuyFor(pedlar!, stall, isAfar: true);
            });
        });
    });

    /// <summary>The first thing that he can pay and that isn't far too dear.</summary>
    public void BuyFor(PracticeCharacter who, PracticeStall stall, bool isAfar = false)
    {
        foreach (var (slot, lot) in stall.Lots.ToArray())
            if (IsFair(lot.Price, stall.Owner.Belongings.Places[lot.Place]) && Sell(stall, slot, who, isAfar) == 0)
                return;
        if (!isAfar && stall is { Selling: true, Lots.Count: > 0 })
            Say(who, "Lovely things, but too dear for me.");
    }

    /// <summary>Nobody gives more than twice what a trader asks; each plus is worth half as much.</summary>
    /// <param name="price">Of one piece.</param>
    public static bool IsFair(ulong price, Goods goods) => price <= (ulong)Goods.PriceOf(goods.Item) * (2u + goods.Plus);

    void GoOffline(ServerClient client, PracticeCharacter who, Packet request)
    {
        var result = Of(who) switch { null or { Selling: false } => OfflineStall.ResultNotOpen, { Lots.Count: 0 } => OfflineStall.ResultNoItems, _ => OfflineStall.ResultOk };
        if (result == OfflineStall.ResultOk)
            client.Account!.StallRuns = Of(who)!.GoesOn = true;
        client.Send(OfflineStall.AnswerOpcode, 0, 0, result);
    }

    void Tell(PracticeStall stall, Packet packet, PracticeCharacter? but = null)
    {
        foreach (var who in stall.Visitors.Append(stall.Owner))
            if (who != but)
                village.ClientOf(who)?.Send(packet);
    }

    static Packet Event(byte kind, PracticeCharacter who)
    {
        var packet = new Packet(StallProtocol.Event);
        packet.WriteUInt8(kind);
        packet.WriteUInt32(who.Id);
        return packet;
    }

    static Packet Titled(ushort opcode, PracticeStall stall)
    {
        var packet = Notices.Of(opcode, stall.Owner);
        packet.WriteAscii(stall.Title);
        return packet;
    }

    static void WriteGoods(Packet packet, PracticeStall stall)
    {
        foreach (var (slot, lot) in stall.Lots)
        {
            packet.WriteUInt8(slot);
            CharacterRecords.WriteGoods(packet, stall.Owner.Belongings.Places[lot.Place]);
            packet.WriteUInt8(lot.Place);
            packet.WriteUInt16(lot.Count);
            packet.WriteUInt64(lot.Price);
        }
        packet.WriteUInt8(EndOfGoods);
    }

    static void Refuse(ServerClient client, ushort opcode, ushort reason) => client.Send(opcode, Refused, (byte)reason, (byte)(reason >> 8));
}
