using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The neighbour plays the other player. She answers whoever whispers to her or calls her by name, and does what she
/// is told: to refuse, to agree, to vanish and to come back, to invite him or to let him lead. The servers' switches tell her the same.
/// </summary>
sealed class Neighbour
{
    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8);

    readonly Village village;
    readonly ServerSwitches switches;
    readonly PracticeCharacter she;

    public Neighbour(Village village, ServerSwitches switches)
    {
        (this.village, this.switches) = (village, switches);
        she = new(village.NewId(), Names.People.Neighbour, Names.Objects.WomanEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.Sword),
            Walk = new(900, 1050),
        };
    }

    public PartyAnswers? Parties { get; set; }

    /// <summary>Whatever she is asked for.</summary>
    public bool Refuses => switches.NeighbourRefuses;

    public bool Is(string name) => name.Equals(she.Name, StringComparison.OrdinalIgnoreCase);

    /// <summary>She comes and goes as the switches say.</summary>
    public void Live()
    {
        if (switches.NeighbourAway == village.Holds(she))
            if (switches.NeighbourAway)
                village.Remove(she);
            else
                village.Add(she);
    }

    public void Hear(ServerClient client, string text, bool whispered)
    {
        if (!whispered && !Says(she.Name))
            return;
        var answer = "A fine day for a walk, isn't it?";
        if (Says("refuse"))
            (switches.NeighbourRefuses, answer) = (true, "Then I'll say no to everything.");
        else if (Says("agree"))
            (switches.NeighbourRefuses, answer) = (false, "Gladly, whatever it is.");
        else if (Says("invite me"))
        {
            answer = "Come along, then.";
            Parties?.InviteFrom(she, client);
        }
        else if (Says("let me lead"))
        {
            answer = "After you.";
            Parties?.Lead(client.Character!);
        }
        else if (Says("come back"))
            (switches.NeighbourAway, answer) = (false, "Here I am again.");
        else if (Says("vanish"))
        {
            switches.NeighbourAway = true;
            return;
        }
        village.After(Thinks, client, () =>
        {
            if (!village.Holds(she))
                return;
            if (whispered)
                client.Send(Notices.Whispers(she, answer));
            else
                village.Tell(she, Notices.Says(she, answer));
        });

        bool Says(string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);
    }
}
