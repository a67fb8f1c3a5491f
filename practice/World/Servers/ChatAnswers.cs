using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Talking to all around and whispering to one.</summary>
sealed class ChatAnswers(Village village, Neighbour neighbour, StallAnswers stalls)
{
    const ushort NobodyOfThatName = 3, WantsNoWhispers = 0x2006, NoSuchChat = 0x2008, NoParty = 0x200A;

    static readonly TimeSpan thinks = TimeSpan.FromSeconds(1.2);

    public void AddTo(PacketServer server) => server.OnPlayer(ChatProtocol.SendRequest, Say);

    void Say(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (type, index) = ((ChatType)request.ReadUInt8(), request.ReadUInt8());
        var receiver = type == ChatType.Private ? request.ReadAscii() : "";
        var text = request.ReadPlayerText();
        var refusal = type switch
        {
            ChatType.All => 0,
            ChatType.Private => Whisper(who, receiver, text),
            ChatType.Party => TellParty(who, text),
            ChatType.Notice when who.IsGameMaster => Announce(text),
            ChatType.Stall => stalls.Say(who, text) ? (ushort)0 : NoSuchChat,
            _ => NoSuchChat,
        };
        if (refusal != 0)
        {
            client.Send(ChatProtocol.SendResponse, ChatProtocol.Refused, (byte)refusal, (byte)(refusal >> 8), (byte)type, index);
            return;
        }
        village.Hear();
        client.Send(ChatProtocol.SendResponse, ChatProtocol.Sent, (byte)type, index);
        if (type == ChatType.All)
        {
            var line = Notices.Says(who, text);
            // Lines may lead to something in the bag, which others then see.
            if (request.RemainingRead() > 0 && who.Belongings.Places.TryGetValue(request.ReadUInt8(), out var linked))
                CharacterRecords.WriteGoods(line, linked);
            village.Tell(who, line, himself: false);
        }
        if (type == ChatType.Party)
            neighbour.HearInParty(client, who);
        else
            neighbour.Hear(client, text, whispered: type == ChatType.Private && neighbour.Is(receiver));
    }

    ushort Announce(string text)
    {
        foreach (var client in village.Players())
            client.Send(Notices.Announces(text));
        return 0;
    }

    ushort TellParty(PracticeCharacter who, string text)
    {
        if (neighbour.Parties?.Of(who) is not { } party)
            return NoParty;
        foreach (var member in party.Members.Where(member => member != who))
            village.ClientOf(member)?.Send(Notices.ByName(ChatType.Party, who, text));
        return 0;
    }

    ushort Whisper(PracticeCharacter who, string receiver, string text)
    {
        if (village.Find(receiver) is not { } listener)
            return NobodyOfThatName;
        if (neighbour.Is(receiver) && neighbour.Refuses)
            return WantsNoWhispers;
        if (listener.Known.Blocked.Contains(who.Name))
            return WantsNoWhispers;
        if (village.ClientOf(listener) is { } partner)
            partner.Send(Notices.Whispers(who, text));
        else if (!neighbour.Is(receiver) && village.ClientOf(who) is { } client)
            village.After(thinks, client, () => client.Send(Notices.Whispers(listener, NeighbourTalk.Says(text, "duel|fight")
                ? $"Not me, I bruise too easily. Whisper to {Names.People.Neighbour}, she never says no to a duel."
                : $"I'm busy, I'm afraid. {Names.People.Neighbour} on the square has time for everybody.")));
        return 0;
    }
}
