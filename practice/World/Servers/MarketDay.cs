/*
 * Holds a market event that comes round again and again. Live drives it and has to be called
 * repeatedly: it sets the start, opens the trader's stall when that is due, tells newcomers and
 * closes the stall when time is up. Count hears of sales through HasSold and, at the goal, turns
 * the rest of the event into the reward's running time. The stage follows from three fields:
 * begins is NaN until a start is set, open is null while no market is on, and sold equals Goal
 * while the reward runs.
 */
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// An event: a trader opens his stall on the square. Whatever any stall sells counts, and once enough has been sold, everybody
/// is told of a reward that lasts for a while.
/// </summary>
sealed class MarketDay : ISubject
{
    const uint Event = 1, Reward = 1, Goal = 5;
    const int Seconds = 300, RewardSeconds = 600;
    const float MoreExperience = 0.5f, MoreSkillExperience = 0.1f;

    static readonly (Goods Goods, ulong Price)[] lots =
        [(new(Names.Objects.Potion, 10), 30), (new(Names.Objects.ManaPotion, 10), 30), (new(Names.Objects.Potion, 5), 30), (new(Names.Objects.ManaPotion, 5), 30), (new(Names.Objects.Horn), 100)];

    readonly Village village;
    readonly ServerSwitches switches;
    readonly StallAnswers stalls;

    /// <summary>Who has been told of the market that is on; whoever comes from elsewhere is told anew.</summary>
    readonly HashSet<ServerClient> told = [];
    PracticeStall? open;
    /// <summary>
    /// The end serves twice: first for the market, then for the reward once the goal is reached.
    /// </summary>
    double begins = double.NaN, ends;
    uint sold;

    public MarketDay(Village village, ServerSwitches switches, StallAnswers stalls)
    {
        (this.village, this.switches, this.stalls) = (village, switches, stalls);
        // Sales at players' stalls arrive here as well, not only the trader's.
        stalls.HasSold += Count;
    }

    bool IsOn => open != null;
    double Left => ends - ServerTime.Seconds;

    public void Live()
    {
        // Otherwise it is the number of seconds to wait before each market.
        if (switches.MarketDay == 0)
            return;
        if (double.IsNaN(begins))
            begins = ServerTime.Seconds + switches.MarketDay;
        if (ServerTime.Seconds < begins)
            return;
        // After Begin the method goes on, so the players get the start first and the standing of
        // the event in the same call.
        if (!IsOn)
            Begin();
        else if (Left <= 0)
        {
            End();
            return;
        }
        var players = village.Players().ToList();
        // Forgets those who are gone; otherwise somebody who comes back would count as told.
        told.IntersectWith(players);
        foreach (var client in players)
            if (told.Add(client))
                Show(client);
    }

    void Begin()
    {
        ends = ServerTime.Seconds + Seconds;
        var trader = new PracticeCharacter(village.NewId(), Names.People.MarketTrader, Names.Objects.WomanEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.WestStaff), Walk = new(950, 905), StallLook = Names.Objects.Pavilion,
        };
        village.Add(trader);
        // From here on IsOn holds, and Count takes sales into account.
        open = stalls.Open(trader, "Draughts, fresh today", "Today everything costs less.", isInNetwork: false, lots);
        var packet = new Packet(ServerEventProtocol.Update);
        packet.WriteUInt8(ServerEventProtocol.TypeStart);
        packet.WriteUInt32(Event);
        packet.WriteUInt8(0); // how much there is to reach comes with the list
        Tell(packet);
    }

    void Count()
    {
        // Sales beyond the goal are ignored, or each would start the reward's time anew.
        if (!IsOn || sold == Goal)
            return;
        Tell(ServerEventProtocol.BuildList(1, [(Event, ++sold, Goal)]));
        if (sold < Goal)
            return;
        // Replaces the market's end: a goal reached after 100 seconds closes the stall 700 seconds
        // after it opened, not 300.
        ends = ServerTime.Seconds + RewardSeconds;
        Tell(Learn());
    }

    void End()
    {
        // Both the stall and its owner are reached through open, so it is cleared only after these
        // two.
        stalls.Close(open!);
        village.Remove(open!.Owner);
        open = null;
        Tell(ServerEventProtocol.BuildEnd(Event));
        var over = new Packet(ServerEventProtocol.Update);
        over.WriteUInt8(ServerEventProtocol.TypeRemove);
        over.WriteUInt32Array<uint>([Event, Reward]);
        Tell(over);
        Tell(Shrines(isAsked: false));
        // With begins back at NaN, the next call of Live sets a new start, a full wait from then.
        told.Clear();
        (sold, begins) = (0, double.NaN);
    }

    void Show(ServerClient client)
    {
        client.Send(ServerEventProtocol.BuildList(3, [(Event, sold, Goal)]));
        client.Send(Shrines(isAsked: true));
        // For those who come after the goal was reached and missed the announcement in Count.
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
        // Full length above, what is left here: 600 and 600 at the goal, 600 and 500 for somebody
        // who comes 100 seconds later.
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
