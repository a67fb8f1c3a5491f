using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Lets players look at what others wear. Some ask for a team by a request of the same number.</summary>
sealed class InspectAnswers(Village village, DuelAnswers duels) : ISubject
{
    const byte Refused = 1;

    public void AddTo(PacketServer server) => server.OnPlayer(InspectProtocol.Ask, (client, who, request) =>
    {
        var about = request.ReadUInt8();
        if (about == MacroConfigProtocol.Marker)
            BotAnswers.Answer(client, who, request);
        else if (about != InspectProtocol.AskSig)
            duels.Change(client, who, about);
        if (about != InspectProtocol.AskSig)
            return;
        request.ReadUInt8();
        if (village.Find(request.ReadAscii()) is not { } other)
        {
            client.Send(InspectProtocol.Answer, Refused);
            return;
        }
        var answer = new Packet(InspectProtocol.Answer);
        answer.WriteUInt8(InspectProtocol.AnswerType);
        answer.WriteAscii(other.Name);
        answer.WriteInt32(other.Belongings.Worn.Sum(static worn => 10 + 5 * worn.Value.Plus));
        foreach (var (place, goods) in other.Belongings.Worn)
        {
            answer.WriteUInt8(place);
            answer.WriteUInt32(0);
            CharacterRecords.WriteGoods(answer, goods);
        }
        client.Send(answer);
    });
}
