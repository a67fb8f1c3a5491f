using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Makes players stronger or cleverer, a point at a time.</summary>
sealed class StatAnswers(Village village) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort NoPoints = 0x2801;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(StatProtocol.StrengthRequest, (client, who, _) => Raise(client, who, StatProtocol.StrengthResponse));
        server.OnPlayer(StatProtocol.IntellectRequest, (client, who, _) => Raise(client, who, StatProtocol.IntellectResponse));
    }

    void Raise(ServerClient client, PracticeCharacter who, ushort response)
    {
        var answer = new Packet(response);
        answer.WriteUInt8(who.FreePoints > 0 ? Accepted : Refused);
        if (who.FreePoints == 0)
        {
            answer.WriteUInt16(NoPoints);
            client.Send(answer);
            return;
        }
        who.FreePoints--;
        if (response == StatProtocol.StrengthResponse)
            who.Strength++;
        else
            who.Intellect++;
        client.Send(answer);
        client.Send(CharacterRecords.Stats(who));
        village.Tell(who, Notices.Health(who));
        client.Send(Notices.Mana(who));
    }
}
