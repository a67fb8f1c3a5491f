/*
 * Keeps one villager who stands in for a second player, and lets the switches decide whether she
 * is in the village. The constructor only makes her; Live puts her into the village or takes her
 * out, so whoever needs her present has to ask village.Holds.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The neighbour plays the other player.</summary>
sealed class Neighbour : ISubject
{
    readonly Village village;
    readonly ServerSwitches switches;
    readonly PracticeCharacter she;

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
    }

    public PracticeCharacter Person => she;

    /// <summary>Whatever she is asked for.</summary>
    public bool Refuses => switches.NeighbourRefuses;

    /// <summary>
    /// The whole name has to match; only upper and lower case may differ.
    /// </summary>
    public bool Is(string name) => name.Equals(she.Name, StringComparison.OrdinalIgnoreCase);

    /// <summary>She comes and goes as the switches say.</summary>
    public void Live()
    {
        // Equal values mean that something is to be done: away but still held, or wanted but not
        // held. Otherwise she is already as the switch says.
        if (switches.NeighbourAway != village.Holds(she))
            return;
        if (switches.NeighbourAway)
            village.Remove(she);
        else
            village.Add(she);
    }

    /// <summary>
    /// The client needs a character already, since the letter is addressed to it.
    /// </summary>
    public void WriteTo(ServerClient client) =>
        CommunityAnswers.Deliver(village, she.Name, client.Character!, "Good to hear from you!\nThe bridge is mended, come and see it.\n\nYours, Sorrel"u8.ToArray());
}
