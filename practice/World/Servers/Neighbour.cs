using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The neighbour plays the other player: whoever whispers to her or calls her by name says one word, and she does it.
/// The servers' switches tell her the same.
/// </summary>
sealed class Neighbour
{
    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8);

    readonly Village village;
    readonly ServerSwitches switches;
    readonly PracticeCharacter she;

    /// <summary>What she does at a word, and what she says to it. The first that fits counts.</summary>
    readonly (string Word, string Answer, Action<ServerClient> Does)[] deeds;

    public Neighbour(Village village, ServerSwitches switches)
    {
        (this.village, this.switches) = (village, switches);
        she = new(village.NewId(), Names.People.Neighbour, Names.Objects.Figure(Names.Objects.WomanEast, 1))
        {
            Level = 34,
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.Sword),
            Walk = new(900, 1050),
        };
        she.Belongings.Add(new(Names.Objects.Potion, 20));
        deeds =
        [
            ("refuse", "Then I'll say no to everything.", _ => switches.NeighbourRefuses = true),
            ("agree", "Gladly, whatever it is.", _ => switches.NeighbourRefuses = false),
            ("help", "Hold still.", client => Raises!(client)),
            ("story", "That was long ago.", static client =>
            {
                var scene = new Packet(QuestSceneProtocol.Play);
                scene.WriteAscii(Names.Scenes.Homecoming);
                client.Send(scene);
            }),
            ("trick me", "Keep your eyes on what I offer, then.", _ => switches.NeighbourTricks = true),
            ("war", "If you say so. They'll hear of it.", client => Declares!(client)),
            ("duel", "Gladly. Come and get me!", client => Duels!.Challenge(client.Character!)),
            ("invite me", "Come along, then.", client => Parties!.InviteFrom(she, client)),
            ("let me lead", "After you.", client => Parties!.Lead(client.Character!)),
            ("call me", "Here I am, come!", client => Summons!.Ask(client, she)),
            ("write", "You should have my letter by now.", WriteTo),
            ("friend", "I'd like that.", client => client.Send(CommunityAnswers.Asks(she, client.Character!))),
            ("come back", "Here I am again.", _ => switches.NeighbourAway = false),
            ("vanish", "Goodbye.", _ => switches.NeighbourAway = true),
        ];
    }

    public PracticeCharacter Person => she;

    public PartyAnswers? Parties { get; set; }
    public SummonAnswers? Summons { get; set; }
    public DuelAnswers? Duels { get; set; }

    /// <summary>Offers a dead player a new life.</summary>
    public Action<ServerClient>? Raises { get; set; }

    /// <summary>Has another guild declare war on that of whoever says so; false when it can't.</summary>
    public Func<ServerClient, bool>? Declares { get; set; }

    /// <summary>Whatever she is asked for.</summary>
    public bool Refuses => switches.NeighbourRefuses;

    public bool Is(string name) => name.Equals(she.Name, StringComparison.OrdinalIgnoreCase);

    /// <summary>She comes and goes as the switches say.</summary>
    public void Live()
    {
        if (switches.NeighbourAway != village.Holds(she))
            return;
        if (switches.NeighbourAway)
            village.Remove(she);
        else
            village.Add(she);
    }

    public void WriteTo(ServerClient client) =>
        CommunityAnswers.Deliver(village, she.Name, client.Character!, "Good to hear from you!\nThe bridge is mended, come and see it.\n\nYours, Sorrel"u8.ToArray());

    public void Hear(ServerClient client, string text, bool whispered)
    {
        if (!whispered && !Says(she.Name))
            return;
        var (_, answer, does) = Array.Find(deeds, deed => Says(deed.Word));
        does?.Invoke(client);
        village.After(Thinks, client, () =>
        {
            if (!village.Holds(she) || whispered && client.Character!.Known.Blocked.Contains(she.Name))
                return;
            answer ??= "A fine day for a walk, isn't it?";
            if (whispered)
                client.Send(Notices.Whispers(she, answer));
            else
                village.Tell(she, Notices.Says(she, answer));
        });

        bool Says(string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);
    }
}
