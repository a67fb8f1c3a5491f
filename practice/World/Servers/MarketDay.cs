using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Now and then the village holds a market. Once enough has been sold, everybody learns faster for the rest of it. It has
/// no clock: those are for contests, and end with a large word before whoever fights wolves meanwhile.
/// </summary>
sealed class MarketDay(Village village, ServerSwitches switches)
{
    const uint Event = 1, Reward = 1, Goal = 5;
    const int Seconds = 60;
    const double SaleEvery = 1.5;

    /// <summary>Who has been told of the market that is on; whoever comes from elsewhere is told anew.</summary>
    readonly HashSet<ServerClient> told = [];
    double begins = double.NaN;
    uint sold;
    bool isOn;

    double Left => begins + Seconds - ServerTime.Seconds;

    public void Live()
    {
        if (switches.MarketDay == 0)
            return;
        if (double.IsNaN(begins))
            begins = ServerTime.Seconds + switches.MarketDay;
        if (ServerTime.Seconds < begins)
            return;
        if (Left <= 0)
        {
            End();
            return;
        }
        if (!isOn)
        {
            isOn = true;
            Tell(Begin());
        }
        var players = village.Players().ToList();
        told.IntersectWith(players);
        foreach (var client in players)
            if (told.Add(client))
                Show(client);
        Sell();
    }

    void Sell()
    {
        var now = (uint)Math.Min(Goal, (ServerTime.Seconds - begins) / SaleEvery);
        if (now == sold)
            return;
        sold = now;
        Tell(ServerEventProtocol.BuildList(1, [(Event, sold, Goal)]));
        if (sold == Goal)
            Tell(Learn());
    }

    void End()
    {
        Tell(ServerEventProtocol.BuildEnd(Event));
        var over = new Packet(ServerEventProtocol.Update);
        over.WriteUInt8(ServerEventProtocol.TypeRemove);
        over.WriteUInt32Array<uint>([Event, Reward]);
        Tell(over);
        Tell(Shrines(isAsked: false));
        told.Clear();
        (isOn, sold, begins) = (false, 0, double.NaN);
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

    static Packet Begin()
    {
        var packet = new Packet(ServerEventProtocol.Update);
        packet.WriteUInt8(ServerEventProtocol.TypeStart);
        packet.WriteUInt32(Event);
        packet.WriteUInt8(0); // how much there is to reach comes with the list
        return packet;
    }

    Packet Learn()
    {
        const float half = 0.5f, tenth = 0.1f;

        var packet = new Packet(ServerEventProtocol.Update);
        packet.WriteUInt8(ServerEventProtocol.TypeAdd);
        packet.WriteUInt32Array<uint>([1, Event, Reward]);
        packet.WriteUInt8(1); // it runs
        packet.WriteUInt32(Seconds);
        packet.WriteSingleArray<float>([half, tenth]);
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
