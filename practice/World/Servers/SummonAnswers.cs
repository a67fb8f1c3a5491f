/*
 * Answers the packets with which party members call each other, and the one that leads out of a
 * dungeon. Call checks that caller and called share a party; a called player with a client goes
 * through Ask, which notes the call in a table and sends its number along. That number comes back
 * to Answer, which looks it up and moves the called one to his caller. Somebody without a client
 * gets no question and walks over after a moment instead.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Party members call each other: the innkeeper sends for those whom a player names, and the neighbour may call him. The cellar's keeper shows the way out.</summary>
sealed class SummonAnswers(Village village, Neighbour neighbour, PartyAnswers parties, EnterAnswers enter) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort NoParty = 0x1C33, CannotBeCalled = 0x1C2B;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Calls waiting for a reply, by the number sent with the question; Answer takes the entry out,
    /// so a number works once.
    /// </summary>
    readonly Dictionary<uint, (ServerClient Called, PracticeCharacter Caller)> asked = [];
    uint last;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(NpcTravelProtocol.SummonList, List);
        server.OnPlayer(NpcTravelProtocol.SummonRequest, Call);
        server.OnPlayer(NpcTravelProtocol.SummonAnswer, Answer);
        server.OnPlayer(NpcTravelProtocol.DungeonExit, (client, who, _) =>
        {
            if (!who.Walk.Place.IsDungeon)
            {
                client.Send(NpcTravelProtocol.DungeonExitResponse, [Refused, .. BitConverter.GetBytes(CannotBeCalled)]);
                return;
            }
            client.Send(NpcTravelProtocol.DungeonExitResponse, Accepted);
            enter.Send(client, who, Names.Gates.Village);
        });
    }

    /// <summary>Asks a player to come to somebody.</summary>
    public void Ask(ServerClient client, PracticeCharacter caller)
    {
        // Counting before use makes the first number 1.
        asked[++last] = (client, caller);
        var packet = new Packet(NpcTravelProtocol.SummonAsk);
        packet.WriteUInt32Array<uint>([last, 0, 0]);
        packet.WriteAscii(caller.Name);
        client.Send(packet);
    }

    void List(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (parties.Of(who) is not { } party)
        {
            // The low byte goes first: 0x1C33 leaves as 0x33, 0x1C.
            client.Send(NpcTravelProtocol.SummonListResponse, Refused, (byte)(NoParty & 0xFF), (byte)(NoParty >> 8));
            return;
        }
        var others = party.Members.Where(member => member != who).ToList();
        var answer = new Packet(NpcTravelProtocol.SummonListResponse);
        answer.WriteUInt8Array([Accepted, (byte)others.Count]);
        foreach (var other in others)
        {
            answer.WriteUInt32(other.Id);
            answer.WriteUInt8(other.IsDead ? SummonRow.Impossible : SummonRow.Possible);
            answer.WriteUInt8(other.Level);
            answer.WriteUInt16(0);
        }
        client.Send(answer);
    }

    void Call(ServerClient client, PracticeCharacter who, Packet request)
    {
        var id = request.ReadUInt32();
        // Without a party the search yields null, so this one test refuses the partyless, a
        // stranger's id and a call to oneself.
        if (parties.Of(who)?.Members.Find(member => member.Id == id) is not { } called || called == who)
        {
            client.Send(NpcTravelProtocol.SummonRequestResponse, Refused, (byte)(CannotBeCalled & 0xFF), (byte)(CannotBeCalled >> 8));
            return;
        }
        // Confirms the request alone; whether the called one comes is settled later.
        client.Send(NpcTravelProtocol.SummonRequestResponse, Accepted);
        if (village.ClientOf(called) is { } partner)
            Ask(partner, who);
        else if (!neighbour.Refuses)
            village.After(Thinks, client, () =>
            {
                // Whoever lives here comes on foot.
                called.Walk.Runs = true;
                // The place is read when the delay is over, so he heads for where the caller
                // stands by then.
                called.Walk.To(who.Walk.Place, shortOf: 12);
                if (called.Walk.Goal is { } goal)
                    village.TellWay(called, goal);
            });
    }

    void Answer(ServerClient client, PracticeCharacter who, Packet answer)
    {
        // The middle number is unused but has to be read to reach the byte behind it.
        var (ask, _, comes) = (answer.ReadUInt32(), answer.ReadUInt32(), answer.ReadUInt8());
        if (!asked.Remove(ask, out var call) || call.Called != client || comes == 0)
            return;
        // Either may have changed party since the question, so membership is checked again here.
        if (parties.Of(who) is { } party && party == parties.Of(call.Caller))
        {
            client.Send(NpcTravelProtocol.SummonAnswerResponse, Accepted);
            enter.Send(client, who, call.Caller.Walk.Place);
        }
        else
            client.Send(NpcTravelProtocol.SummonAnswerResponse, Refused, (byte)(NoParty & 0xFF), (byte)(NoParty >> 8));
    }
}
