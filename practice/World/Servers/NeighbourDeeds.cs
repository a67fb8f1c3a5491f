/*
 * Looks for a known word in what a player says, does the deed that belongs to it at once and lets
 * the neighbour answer a moment later. The deeds are a table built in the constructor, most of
 * them handing the work to the other answer classes or setting a switch. Hear is the way in; Raise
 * is the one deed with a question of its own.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Whoever whispers to the neighbour or calls her by name says one word, and she does it. The servers' switches tell her the same.</summary>
sealed class NeighbourDeeds
{
    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8);

    readonly Village village;
    readonly Neighbour neighbour;
    readonly Offers offers;
    readonly FightAnswers fights;

    /// <summary>What she does at a word, and what she says to it. The first that fits counts.</summary>
    readonly (string Word, string Answer, Action<ServerClient> Does)[] deeds;

    public NeighbourDeeds(
        Village village, Neighbour neighbour, Offers offers, FightAnswers fights, DuelAnswers duels, PartyAnswers parties, SummonAnswers summons, GuildWarAnswers wars, ServerSwitches switches)
    {
        (this.village, this.neighbour, this.offers, this.fights) = (village, neighbour, offers, fights);
        // Order matters, since the search stops at the first word contained in the text: "don't
        // refuse the duel" finds "refuse" and starts no duel. A word also counts inside a longer
        // one, so a short new entry belongs behind the longer phrases that contain it.
        deeds =
        [
            ("refuse", "Then I'll say no to everything.", _ => switches.NeighbourRefuses = true),
            ("agree", "Gladly, whatever it is.", _ => switches.NeighbourRefuses = false),
            ("help", "Hold still.", Raise),
            ("story", "That was long ago.", static client =>
            {
                var scene = new Packet(QuestSceneProtocol.Play);
                scene.WriteAscii(Names.Scenes.Homecoming);
                client.Send(scene);
            }),
            ("trick me", "Keep your eyes on what I offer, then.", _ => switches.NeighbourTricks = true),
            ("war", "If you say so. They'll hear of it.", wars.Offer),
            ("duel", "Gladly. Come and get me!", client => duels.Challenge(client.Character!)),
            ("invite me", "Come along, then.", client => parties.InviteFrom(neighbour.Person, client)),
            ("let me lead", "After you.", client => parties.Lead(client.Character!)),
            ("call me", "Here I am, come!", client => summons.Ask(client, neighbour.Person)),
            ("write", "You should have my letter by now.", neighbour.WriteTo),
            ("friend", "I'd like that.", client => client.Send(CommunityAnswers.Asks(neighbour.Person, client.Character!))),
            ("come back", "Here I am again.", _ => switches.NeighbourAway = false),
            ("vanish", "Goodbye.", _ => switches.NeighbourAway = true),
        ];
    }

    public void Hear(ServerClient client, string text, bool whispered)
    {
        // Aloud, her name has to be somewhere in the text; a whisper needs no name.
        if (!whispered && !Says(neighbour.Person.Name))
            return;
        // Without a match Find gives a tuple of nulls: no deed is done, and the answer is filled
        // in below.
        var (_, answer, does) = Array.Find(deeds, deed => Says(deed.Word));
        does?.Invoke(client);
        village.After(Thinks, client, () =>
        {
            // Checked when the answer is due, not when he spoke. After "vanish" she may be gone by
            // then and says nothing. A player who has blocked her gets no whisper, though the deed
            // is done all the same.
            if (!village.Holds(neighbour.Person) || whispered && client.Character!.Known.Blocked.Contains(neighbour.Person.Name))
                return;
            answer ??= "A fine day for a walk, isn't it?";
            if (whispered)
                client.Send(Notices.Whispers(neighbour.Person, answer));
            else
                village.Tell(neighbour.Person, Notices.Says(neighbour.Person, answer));
        });

        bool Says(string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Offers a dead player a new life.</summary>
    void Raise(ServerClient client)
    {
        // The answer may take up to the patience of Offers, and he may have come to life
        // meanwhile, so the callback looks again whether he is dead. If another question is still
        // open to him, Offers answers no at once and nothing happens.
        if (client.Character is { IsDead: true })
            offers.AskPlayer(client, neighbour.Person, ResurrectProtocol.QuestionSkill, yes =>
            {
                if (yes && client.Character is { IsDead: true } who)
                    fights.Raise(client, who, who.MostHealth / 2);
            });
    }
}
