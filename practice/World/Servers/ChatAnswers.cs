/*
 * Takes in what a player says and brings it to those who should hear it. Say reads the request and
 * lets the chat type choose a helper, which passes the words on at once and returns 0, or returns
 * a refusal code. Only then does Say answer the speaker. Open talk is the exception: it goes out
 * after that answer and may carry an item from his bag.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Talking to all around, to those who belong together, and to one.</summary>
sealed class ChatAnswers(Village village, Neighbour neighbour, NeighbourDeeds deeds, PartyAnswers parties, StallAnswers stalls, GuildAnswers guilds) : ISubject
{
    const ushort NobodyOfThatName = 3, WantsNoWhispers = 0x2006, NoSuchChat = 0x2008, NoParty = 0x200A;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8);

    public void AddTo(PacketServer server) => server.OnPlayer(ChatProtocol.SendRequest, Say);

    void Say(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (type, index) = ((ChatType)request.ReadUInt8(), request.ReadUInt8());
        // Only a private request carries a receiver's name before the text, so reading one for
        // other types would shift all that follows.
        var receiver = type == ChatType.Private ? request.ReadAscii() : "";
        var text = request.ReadPlayerText();
        // Zero lets the words pass. A notice from somebody who is no game master falls through to
        // NoSuchChat.
        var refusal = type switch
        {
            ChatType.All => 0,
            ChatType.Private => Whisper(who, receiver, text),
            ChatType.Party => TellFellows(type, client, who, text, parties.Of(who)?.Members.Select(static member => member.Name)),
            ChatType.Guild => TellFellows(type, client, who, text, guilds.GuildOf(who)?.Members.Select(static member => member.Name)),
            ChatType.Union => TellFellows(type, client, who, text, guilds.GuildOf(who) is { Union: { Count: > 0 } union } ? union.Select(static other => other.MasterName) : null),
            ChatType.Academy => TellFellows(type, client, who, text, AcademyAnswers.FellowsOf(who)),
            ChatType.Notice when who.IsGameMaster => Announce(text),
            ChatType.Stall => stalls.Hear(client, who, text) ? (ushort)0 : NoSuchChat,
            _ => NoSuchChat,
        };
        if (refusal != 0)
        {
            // The code goes out low byte first: 0x2006 becomes 06, then 20.
            client.Send(ChatProtocol.SendResponse, ChatProtocol.Refused, (byte)refusal, (byte)(refusal >> 8), (byte)type, index);
            return;
        }
        client.Send(ChatProtocol.SendResponse, ChatProtocol.Sent, (byte)type, index);
        if (type == ChatType.All)
        {
            var line = Notices.Says(who, text);
            // Lines may lead to something in the bag, which others then see.
            if (request.RemainingRead() > 0 && who.Belongings.Places.TryGetValue(request.ReadUInt8(), out var linked))
                CharacterRecords.WriteGoods(line, linked);
            village.Tell(who, line, himself: false);
        }
        // What is whispered to others is none of her business.
        var whispered = type == ChatType.Private && neighbour.Is(receiver);
        if (type == ChatType.All || whispered)
            deeds.Hear(client, text, whispered);
    }

    ushort Announce(string text)
    {
        foreach (var client in village.Players())
            client.Send(Notices.Announces(text));
        return 0;
    }

    /// <summary>All who play hear it, and one of the villagers among them answers.</summary>
    ushort TellFellows(ChatType type, ServerClient client, PracticeCharacter who, string text, IEnumerable<string>? names)
    {
        // Null names, as for somebody without a party or guild, stay null and are refused below;
        // names that the village doesn't find drop out. An empty list still counts as success.
        var fellows = names?.Select(village.Find).OfType<PracticeCharacter>().Where(fellow => fellow != who).ToList();
        if (fellows == null)
            return type == ChatType.Party ? NoParty : NoSuchChat;
        foreach (var fellow in fellows)
            village.ClientOf(fellow)?.Send(Notices.ByName(type, who, text));
        // The first fellow without a client answers, and only the speaker gets that answer.
        if (fellows.Find(fellow => village.ClientOf(fellow) == null) is { } one)
            village.After(Thinks, client, () => client.Send(Notices.ByName(type, one, "Right behind you.")));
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
        // A listener without a client is sent nothing, yet the whisper counts as delivered.
        village.ClientOf(listener)?.Send(Notices.Whispers(who, text));
        return 0;
    }
}
