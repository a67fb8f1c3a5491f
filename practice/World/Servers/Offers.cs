using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Passes on what one player offers another: a party, an exchange, a place in a guild. Villagers answer by themselves,
/// players within some time.
/// </summary>
sealed class Offers(Village village, Neighbour neighbour) : ISubject
{
    const byte Yes = 1;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(1), Patience = TimeSpan.FromSeconds(30);

    readonly Dictionary<ServerClient, Action<bool>> open = [];

    public void AddTo(PacketServer server) => server.OnPlayer(SimpleQuestionProtocol.Opcode, (client, _, answer) =>
    {
        // 1 and 1 agree; refusals begin with 2, or end with 0.
        if (open.Remove(client, out var answered))
            answered(answer.ReadUInt8() == Yes && answer.ReadUInt8() == Yes);
    });

    /// <summary>Asks somebody; the answer comes later, no answer is a no.</summary>
    /// <param name="asker">He has to be there still when it comes.</param>
    /// <param name="details">What the question tells beside who asks.</param>
    public void Ask(ServerClient asker, PracticeCharacter other, byte question, Action<bool> answered, params ReadOnlySpan<byte> details)
    {
        if (village.ClientOf(other) is { } client)
            AskPlayer(client, asker.Character!, question, answered, details);
        else
            village.After(Thinks, asker, () => answered(!neighbour.Refuses && village.Holds(other)));
    }

    /// <summary>Asks a player in the name of somebody.</summary>
    public void AskPlayer(ServerClient client, PracticeCharacter asker, byte question, Action<bool> answered, params ReadOnlySpan<byte> details)
    {
        var packet = new Packet(SimpleQuestionProtocol.Opcode);
        packet.WriteUInt8(question);
        packet.WriteUInt32(asker.Id);
        packet.WriteUInt8Array(details);
        AskPlayer(client, packet, answered);
    }

    /// <summary>The same with a question that has a packet of its own.</summary>
    public void AskPlayer(ServerClient client, Packet question, Action<bool> answered)
    {
        if (!open.TryAdd(client, answered))
        {
            answered(false);
            return;
        }
        client.Send(question);
        // Whoever asked hears it also when the other one's line broke.
        village.After(Patience, () =>
        {
            if (open.GetValueOrDefault(client) == answered && open.Remove(client))
                answered(false);
        });
    }
}
