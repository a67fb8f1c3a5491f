using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Talking to all around, to those who belong together, and to one.</summary>
sealed class ChatAnswers(Village village, Neighbour neighbour, StallAnswers stalls, GuildAnswers guilds)
{
    const ushort NobodyOfThatName = 3, WantsNoWhispers = 0x2006, NoSuchChat = 0x2008, NoParty = 0x200A;

    const string WithYou = "Right behind you.", YouLead = "I don't know. You lead, I follow.",
        TheKing = "Old Bristleback? On Far Hill. The old well on the village road takes us there.",
        UnionBusy = "Our guild has its hands full today, but we're glad to be in a union with yours.";

    /// <summary>Where to hunt, the hardest first.</summary>
    static readonly (uint Beast, string Where)[] hunts =
    [
        (Names.Objects.DeepBoar, "the boars under the old cellar, down its stairs"), (Names.Objects.PaleWolf, "the pale wolves in the old cellar"), (Names.Objects.ShoreWolf, "the wolves on Heron Isle"),
        (Names.Objects.StoutWolf, "the well-fed wolves on the western meadow"), (Names.Objects.Boar, "the boars in the gully, east of the bridge"), (Names.Objects.Wolf, "the wolves in the gully, west of the bridge"),
    ];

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
            ChatType.Party => TellFellows(type, client, who, text, neighbour.Parties?.Of(who)?.Members.Select(static member => member.Name)),
            ChatType.Guild => TellFellows(type, client, who, text, guilds.GuildOf(who)?.Members.Select(static member => member.Name)),
            ChatType.Union => TellFellows(type, client, who, text, guilds.GuildOf(who) is { Union: { Count: > 0 } union } ? union.Select(static other => other.MasterName) : null),
            ChatType.Academy => TellFellows(type, client, who, text, AcademyAnswers.FellowsOf(who)),
            ChatType.Notice when who.IsGameMaster => Announce(text),
            ChatType.Stall => stalls.Hear(client, who, text) ? (ushort)0 : NoSuchChat,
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
        // What is whispered to others is none of her business.
        var whispered = type == ChatType.Private && neighbour.Is(receiver);
        if (type == ChatType.All && !neighbour.IsWith(who) && FellowOf(who) is { } fellow && neighbour.Kindness?.Answer(client, fellow, text, isFriend: true) is { } answer)
            village.After(thinks, client, () => village.Tell(fellow, Notices.Says(fellow, answer)));
        else if (type == ChatType.All || whispered)
            neighbour.Hear(client, text, whispered);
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
        var fellows = names?.Select(village.Find).OfType<PracticeCharacter>().Where(fellow => fellow != who).ToList();
        if (fellows == null)
            return type == ChatType.Party ? NoParty : NoSuchChat;
        foreach (var fellow in fellows)
            village.ClientOf(fellow)?.Send(Notices.ByName(type, who, text));
        if (fellows.Find(fellow => village.ClientOf(fellow) == null) is { } one)
            village.After(thinks, client, () => client.Send(Notices.ByName(type, one,
                NeighbourTalk.Says(text, NeighbourTalk.Bye) ? $"Sleep well, {who.Name}!"
                // Whoever also asks something wants to hear about that.
                : !text.Contains('?') && NeighbourTalk.Says(text, NeighbourTalk.Hello) ? $"Good to hear you, {who.Name}!"
                : IsWith(who, one) ? FellowSays(client, one, text)
                : type == ChatType.Union ? UnionBusy
                : neighbour.Is(one.Name) ? neighbour.AnswerTo(who, text) : neighbour.Bystanders.AnswerOf(one, who, text))));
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
            village.After(thinks, client, () => client.Send(Notices.Whispers(listener, AnswerOf(listener, who, text))));
        return 0;
    }

    string AnswerOf(PracticeCharacter listener, PracticeCharacter who, string text) =>
        IsWith(who, listener) && village.ClientOf(who) is { } client ? FellowSays(client, listener, text)
        : NeighbourTalk.Says(text, "duel|fight") ? DuelAnswers.NotMe
        : NeighbourTalk.Says(text, NeighbourTalk.AboutPrices) ? "The price stays as it's written, I'm afraid."
        : neighbour.Bystanders.AnswerOf(listener, who, text);

    bool IsWith(PracticeCharacter who, PracticeCharacter other) => neighbour.Parties?.Of(who)?.Members.Contains(other) == true;

    /// <summary>Somebody of the village who goes along with him.</summary>
    PracticeCharacter? FellowOf(PracticeCharacter who) => neighbour.Parties?.Of(who)?.Members.Find(member => member != who && village.ClientOf(member) == null);

    /// <summary>What somebody of his party answers.</summary>
    string FellowSays(ServerClient client, PracticeCharacter fellow, string text) => neighbour.Kindness?.Answer(client, fellow, text, isFriend: true) is { } answer ? answer
        : NeighbourTalk.Says(text, "king|bristleback") ? TheKing
        : NeighbourTalk.Says(text, "where|what|which") && NeighbourTalk.Says(text, "hunt|hunting|fight|beasts") ? HuntFor(client.Character!)
        : text.Contains('?') && (NeighbourTalk.Says(text, "what|where|which") || !NeighbourTalk.Says(text, "you|who|ready")) ? YouLead : WithYou;

    static string HuntFor(PracticeCharacter who)
    {
        var hunt = Array.FindIndex(hunts, each => Bestiary.Of(each.Beast).Level <= who.Level);
        return $"How about {hunts[hunt < 0 ? ^1 : hunt].Where}? Your map (M) knows the way.";
    }
}
