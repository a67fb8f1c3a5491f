/*
 * Adds the bits of the asked page to the player's GuidePages, so that pages unlocked before stay
 * so, and sends back only the bits that were asked for.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Servers;

/// <summary>Unlocks pages of the guide.</summary>
sealed class GuideAnswers : ISubject
{
    const byte Accepted = 1;

    public void AddTo(PacketServer server) => server.OnPlayer(EventGuideTable.Request, static (client, who, request) =>
    {
        var page = request.ReadUInt64();
        who.GuidePages |= page;
        var answer = new Packet(GuideRules.EventGuideResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt64(page);
        client.Send(answer);
    });
}
