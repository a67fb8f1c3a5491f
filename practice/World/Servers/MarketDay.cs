using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Now and then the village holds a market: traders open their stalls on the square, cheaper than any shop. Whatever any
/// stall sells counts, also what players sell and buy. Once enough has been sold, everybody learns faster for a while. It has
/// no clock: those are for contests, and end with a large word before whoever fights wolves meanwhile.
/// </summary>
sealed class MarketDay
{
    const uint Event = 1, Reward = 1, Goal = 5;
    const int Seconds = 300, RewardSeconds = 600;
    const float MoreExperience = 0.5f, MoreSkillExperience = 0.1f;

    /// <summary>The villagers buy, too, so that a lone player needn't buy everything.</summary>
    const double VillagersBuyEvery = 50;

    static readonly (Vector2 At, uint Body, uint Clothes, string Title, (Goods Goods, ulong Price)[] Lots)[] traders =
    [
        (new(950, 905), Names.Objects.WomanEast, Names.Objects.ClothesOf(west: false, woman: true), "Draughts, fresh today",
            [(new(Names.Objects.Potion, 10), 30), (new(Names.Objects.ManaPotion, 10), 30), (new(Names.Objects.Potion, 5), 30), (new(Names.Objects.ManaPotion, 5), 30), (new(Names.Objects.Horn), 100)]),
        (new(815, 935), Names.Objects.ManWest, Names.Objects.ClothesOf(west: true, woman: false), "For travellers",
            [(new(Names.Objects.HasteScroll, 3), 60), (new(Names.Objects.ReturnScroll, 3), 50), (new(Names.Objects.Arrows, 100), 1), (new(Names.Objects.Sword, Plus: 2), 900)]),
    ];

    readonly Village village;
    readonly ServerSwitches switches;
    readonly StallAnswers stalls;
    readonly Fights fights;

    /// <summary>Who has been told of the market that is on; whoever comes from elsewhere is told anew.</summary>
    readonly HashSet<ServerClient> told = [];
    readonly List<PracticeStall> open = [];
    double begins = double.NaN, ends, villagersBuy;
    uint sold;

    /// <summary>For all the villagers; nobody sees him.</summary>
    PracticeCharacter? customer;

    public MarketDay(Village village, ServerSwitches switches, StallAnswers stalls, Fights fights)
    {
        (this.village, this.switches, this.stalls, this.fights) = (village, switches, stalls, fights);
        stalls.HasSold += Count;
    }

    bool IsOn => open.Count > 0;
    double Left => ends - ServerTime.Seconds;

    public void Live()
    {
        if (switches.MarketDay == 0)
            return;
        if (double.IsNaN(begins))
            begins = ServerTime.Seconds + switches.MarketDay;
        if (ServerTime.Seconds < begins)
            return;
        if (!IsOn)
            Begin();
        else if (Left <= 0)
        {
            End();
            return;
        }
        var players = village.Players().ToList();
        told.IntersectWith(players);
        foreach (var client in players)
            if (told.Add(client))
                Show(client);
        if (sold < Goal && ServerTime.Seconds >= villagersBuy)
        {
            villagersBuy = ServerTime.Seconds + VillagersBuyEvery;
            stalls.BuyFor(customer!, open[(int)sold % open.Count]);
        }
    }

    void Begin()
    {
        (ends, villagersBuy) = (ServerTime.Seconds + Seconds, ServerTime.Seconds + VillagersBuyEvery);
        customer = new(village.NewId(), Names.People.Talkers[0], Names.Objects.ManEast);
        foreach (var (i, (at, body, clothes, title, lots)) in traders.Index())
        {
            var trader = new PracticeCharacter(village.NewId(), Names.People.MarketTraders[i], body) { Worn = PracticeCharacter.Dressed(clothes, Names.Objects.WestStaff), Walk = new(at.X, at.Y), StallLook = i == 0 ? Names.Objects.Pavilion : 0 };
            village.Add(trader);
            open.Add(stalls.Open(trader, title, "Today everything costs less.", isInNetwork: false, lots));
        }
        var packet = new Packet(ServerEventProtocol.Update);
        packet.WriteUInt8(ServerEventProtocol.TypeStart);
        packet.WriteUInt32(Event);
        packet.WriteUInt8(0); // how much there is to reach comes with the list
        Tell(packet);
    }

    void Count()
    {
        if (!IsOn || sold == Goal)
            return;
        Tell(ServerEventProtocol.BuildList(1, [(Event, ++sold, Goal)]));
        if (sold < Goal)
            return;
        ends = ServerTime.Seconds + RewardSeconds;
        (fights.MoreExperience, fights.MoreSkillExperience) = (MoreExperience, MoreSkillExperience);
        Tell(Learn());
        Tell(Notices.Announces($"Five things are sold: everybody learns faster for {RewardSeconds / 60} minutes!"));
    }

    void End()
    {
        (fights.MoreExperience, fights.MoreSkillExperience) = (0, 0);
        foreach (var stall in open)
        {
            stalls.Close(stall);
            village.Remove(stall.Owner);
        }
        open.Clear();
        Tell(ServerEventProtocol.BuildEnd(Event));
        var over = new Packet(ServerEventProtocol.Update);
        over.WriteUInt8(ServerEventProtocol.TypeRemove);
        over.WriteUInt32Array<uint>([Event, Reward]);
        Tell(over);
        Tell(Shrines(isAsked: false));
        told.Clear();
        (sold, begins) = (0, double.NaN);
    }

    void Show(ServerClient client)
    {
        client.Send(ServerEventProtocol.BuildList(3, [(Event, sold, Goal)]));
        client.Send(Shrines(isAsked: true));
        if (sold == Goal)
            client.Send(Learn());
    }

    void Tell(Packet packet)
    {
        foreach (var client in village.Players())
            client.Send(packet);
    }

    Packet Learn()
    {
        var packet = new Packet(ServerEventProtocol.Update);
        packet.WriteUInt8(ServerEventProtocol.TypeAdd);
        packet.WriteUInt32Array<uint>([1, Event, Reward]);
        packet.WriteUInt8(1); // it runs
        packet.WriteUInt32(RewardSeconds);
        packet.WriteSingleArray<float>([MoreExperience, MoreSkillExperience]);
        packet.WriteUInt32((uint)Left);
        return packet;
    }

    /// <summary>Merchants would like him to see how their shrine stands.</summary>
    static Packet Shrines(bool isAsked)
    {
        var packet = new Packet(ReputationIconProtocol.Icon);
        packet.WriteUInt8(isAsked ? (byte)1 : (byte)0);
        return packet;
    }
}
