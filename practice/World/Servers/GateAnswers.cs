/*
 * Moves players between gates, by their request or because they stand in a circle of stones.
 * Teleport tries the deep doors first, then finds the gate with GateOf, checks way and fee, takes
 * the gold and hands over to EnterAnswers. Remember sets the HomeGate that a later return reads.
 * Live handles the stones and needs no request, so it has to be called again and again.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Servers;

/// <summary>The gates' ways, what they cost, and which gate somebody comes back to.</summary>
sealed class GateAnswers(Village village, EnterAnswers enter, DeepDoors doors, ServerSwitches switches) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort NoTarget = 0, NotEnoughGold = 0x1C07;

    /// <summary>
    /// Holds the ways as well as their prices: a pair that is missing can't be travelled, while a
    /// price of 0 is a free way.
    /// </summary>
    static readonly Dictionary<(uint Gate, uint Goal), uint> Fees = new()
    {
        [(Names.Gates.Village, Names.Gates.FarHill)] = Names.Gates.HillFee,
        [(Names.Gates.Village, Names.Gates.Deep)] = Names.Gates.DeepFee,
        [(Names.Gates.FarHill, Names.Gates.Village)] = 0,
        [(Names.Gates.Village, Names.Gates.Fold)] = 0,
    };

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(NpcProtocol.TeleportRequest, Teleport);
        server.OnPlayer(NpcProtocol.ReturnPointRequest, Remember);
    }

    /// <summary>Circles of stones take whoever stands in them.</summary>
    public void Live()
    {
        // Measured from the middle of a zone. The stones of the Vale lead to the isle, other
        // teleporting zones lead to the village.
        const float inside = 12;

        foreach (var client in village.Players().ToList())
            if (client.Character is { IsDead: false } who && EventZones.All.FirstOrDefault(zone => zone.Teleports && Walk.Distance(who.Walk.Place, Walk.OnLand(zone.At.X, zone.At.Y)) < inside) is { } stones)
                enter.Send(client, who, stones.Id == Names.Zones.ValeStones ? Names.Gates.Isle : Names.Gates.Village);
    }

    void Teleport(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte throughDoor = 3;

        var (id, way) = (request.ReadUInt32(), request.ReadUInt8());
        // A door's request has one more byte, which is read only for this way. If the door doesn't
        // take him, gate stays 0 below and the request is refused.
        if (way == throughDoor && doors.Enter(client, who, id, request.ReadUInt8()))
            return;
        var gate = way == throughDoor ? 0 : GateOf(client, id);
        var goesHome = way == NpcProtocol.TeleportTypeReturnPoint;
        var goal = goesHome ? who.HomeGate : way == throughDoor ? 0 : request.ReadUInt32();
        var fee = 0u;
        // Going home skips the table, so fee keeps its 0 and the return is free. It still needs a
        // gate in sight, and closed gates stop both kinds of travel.
        var leadsThere = gate != 0 && !switches.GatesClosed && (goesHome || Fees.TryGetValue((gate, goal), out fee));
        if (!leadsThere || fee > who.Belongings.Gold)
        {
            // The reason goes out low byte first: 0x1C07 as 07, 1C.
            var reason = leadsThere ? NotEnoughGold : NoTarget;
            client.Send(NpcProtocol.TeleportResponse, Refused, (byte)reason, (byte)(reason >> 8));
            return;
        }
        who.Belongings.Gold -= fee;
        client.Send(NpcProtocol.TeleportResponse, Accepted);
        enter.Send(client, who, goal);
    }

    void Remember(ServerClient client, PracticeCharacter who, Packet request)
    {
        // A gate that GateOf doesn't accept leaves HomeGate as it was.
        if (GateOf(client, request.ReadUInt32()) is not 0 and var gate)
            who.HomeGate = gate;
        client.Send(NpcProtocol.ReturnPointResponse, Accepted);
    }

    /// <summary>
    /// 0 stands for no gate: the id is unknown, belongs to something else, or the gate is not among
    /// what this client sees. Every body but HillGate counts as the village's gate.
    /// </summary>
    uint GateOf(ServerClient client, uint id) => village.Find(id) is Gate gate && client.Sees!.Contains(gate)
        ? gate.Body == Names.Objects.HillGate ? Names.Gates.FarHill : Names.Gates.Village
        : 0;
}
