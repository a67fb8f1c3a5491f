/*
 * Plays a party from many sides: he leads one and dissolves it, refuses and accepts an invitation,
 * joins from the list, and takes in somebody who asks. Go leaves the party after each part,
 * because the next one starts from being alone. The neighbour takes her part through Whisper,
 * whose words she answers by acting. World is looked up at each use, and the waits read party and
 * target from it.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PartyJourney : Journey
{
    public override string Name => "party";
    public override string Shows => "asks people to come along, leads them, parts, is asked himself, and looks for a party in the list";

    /// <summary>
    /// Searches the scene at each call, so it isn't tied to a world that was there earlier.
    /// </summary>
    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // How it will share.
        await player.Press(Key.P);
        await player.See("GDR_PARTY_INVITE");
        await player.Tap("GDR_PARTY_MODE");
        await player.See("GDR_SETPARTYMODE_BTN_OK");
        await player.Picture("mode");
        await player.Tap("GDR_SETPARTYMODE_BTN_OK");

        const int companions = 5;
        for (var i = 0; i < companions; i++)
        {
            // Whoever strolls at the end of a road is too far away to be asked.
            const float near = 300;
            ZyrEntity? next = null;
            // Of those who are free and nearer than 300 it takes the nearest. Whoever has joined
            // is no longer free, so each round finds somebody else.
            await player.Until(() => (next = VillageSteps.Everybody().Where(one => IsFree(one.DisplayName) && VillageSteps.Away(one) < near).MinBy(VillageSteps.Away)) != null, "somebody is near", 60);
            var name = next!.DisplayName!;
            World.Select(next.UniqueId);
            // The invitation goes to whoever is selected, so the target has to be right before the
            // button is tapped.
            await player.Until(() => World.Target == next, $"{name} is chosen");
            await player.Tap("GDR_PARTY_INVITE");
            await player.Until(() => World.IsPartyMember(name), $"{name} comes along");
        }
        await player.Pause(1.5);
        await player.Picture("page");
        await player.Press(Key.Escape);
        await player.Miss("GDR_PARTY_INVITE");
        await player.Pause(1);
        await player.Picture("board");
        await player.Tap("Party fold");
        await player.See("Party window");
        await player.Picture("all");
        await player.Tap("Party fold");
        await player.Miss("Party window");

        await player.Press(Key.P);
        await player.Tap("Banish");
        // The names include his own: with five companions there are six, and one less leaves five.
        await player.Until(() => World.PartyNames?.Count == companions, "one of them has to go");
        await player.Tap("GDR_PARTY_DISSOLVE");
        await player.Until(static () => !World.InParty, "the party parts");
        await player.Picture("parted");
        await player.Press(Key.Escape);

        // She asks him now. His bag doesn't hide that, and Escape answers what he sees.
        Whisper("invite me");
        await player.See("Accept party invitation?");
        await player.Press(Key.I);
        await player.See("Main popup");
        // Finding the button isn't enough, as it might lie under the bag; there must also be a
        // point where a tap reaches it.
        await player.Until(static () => Finder.Find("Refuse") is { } refuse && Finder.TapPoint(refuse) != null, "the invitation lies before the bag");
        await player.Picture("invitation");
        // The first Escape refuses the invitation and leaves the bag open, the second closes the
        // bag.
        await player.Press(Key.Escape);
        await player.Miss("Accept party invitation?");
        await player.See("Main popup");
        await player.Press(Key.Escape);
        await player.Miss("Main popup");

        // The second time he agrees, and she gives him the lead.
        Whisper("invite me");
        await player.See("Accept party invitation?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        // Her name comes first in the list while she leads.
        await player.Until(static () => World.PartyNames?.FirstOrDefault() == Names.People.Neighbour, "he is in her party");
        Whisper("let me lead");
        await player.See("GDR_PMI_PARTY_LEADER");
        await player.Picture("leads");
        // The practice server is made to announce that two potions went to her, so the message can
        // be seen without a fight.
        player.Practice.Servers.Say(PartyProtocol.Distributed, Find(Names.People.Neighbour)!.UniqueId, Names.Objects.Potion, (ushort)2);
        await player.See($"goes to {Names.People.Neighbour}");
        // Has to come before the party is dissolved, while she is still in it.
        await LoseSightOfHer(player);
        await player.Press(Key.P);
        await player.Tap("GDR_PARTY_DISSOLVE");
        await player.Until(static () => !World.InParty, "he goes alone again");
        await player.Press(Key.Escape);

        await player.Press(Key.E);
        await player.See("A walk with company");
        await player.See("GDR_PARTYMATCH_SLOT_MARK");
        await player.Picture("list");
        await player.Tap("A walk with company");
        await player.Tap("GDR_PARTYMATCH_JOIN_BTN");
        await player.Until(static () => World.IsPartyMember(Names.People.Neighbour), "he joins the neighbour");
        await player.Tap("Refresh");
        // The two are the neighbour and himself; the list is refreshed first, as it might still
        // show her alone.
        await player.Until(static () => WorldSteps.World!.Feature<ZyrPartyFeature>()!.Matching.Find(1) is { Members: 2 }, "the list counts him among her party");
        // Leaves by a message, with the list still open for the next steps.
        World.Send(PartyProtocol.Leave());
        await player.Until(static () => !World.InParty, "and goes alone again");
        await player.Tap("GDR_PARTYMATCH_REGISTER_BTN");
        await player.See("Who comes hunting?");
        await player.Picture("register");
        await player.Tap("GDR_PARTYMATCH_REGISTER_OK_BTN");
        await player.See("GDR_PARTYMATCH_REQ_JOIN_OK_BTN");
        await player.Picture("request");
        await player.Tap("GDR_PARTYMATCH_REQ_JOIN_OK_BTN");
        // The request came from the neighbour, so her name is the one to look for.
        await player.Until(static () => World.IsPartyMember(Names.People.Neighbour), "whoever asked has joined");
        await player.Pause(1);
        await player.Picture("mine");
        await player.Press(Key.Escape);
        await player.Miss("GDR_PARTYMATCH_REGISTER_BTN");
    }

    /// <summary>Looks at her during a talk, from which she goes away. It can be ended all the same.</summary>
    static async Task LoseSightOfHer(Player player)
    {
        // The talk has to be open before she is selected, for the point is that his target and his
        // partner in the talk differ.
        await player.SpeakTo(Names.Objects.Smith);
        await player.Tap("I'm here about a quest.");
        await player.See("I must be on my way.");
        await player.Press(Key.D2, KeyModifiers.Shortcut);
        await player.Until(static () => World.Target?.DisplayName == Names.People.Neighbour, "he looks at her");
        Whisper("vanish");
        // She counts as gone when she is no longer found or when she is just fading.
        await player.Until(static () => Find(Names.People.Neighbour) is null or { Disappearing: true }, "she goes");
        await player.Pause(1);
        await player.Tap("I must be on my way.");
        // The talk holds his actions; if they stayed held, he could do nothing in the later steps.
        await player.Until(static () => !World.IsHeld(Holds.Actions), "the smith lets him go");
        // Nobody whispers to somebody who isn't there.
        World.Send(ChatProtocol.Say(ChatType.All, 0, $"{Names.People.Neighbour}, come back!"));
        // Being found isn't enough here: one who is still fading doesn't count as back.
        await player.Until(static () => Find(Names.People.Neighbour) is { Disappearing: false }, "she is there again");
    }

    /// <summary>One of those who have time to come along.</summary>
    static bool IsFree(string? name) => name != null && !World.IsPartyMember(name)
        && (name == Names.People.Neighbour || Names.People.Strollers.Contains(name) || Names.People.Talkers.Contains(name));

    /// <summary>
    /// Null when nobody of that name is about, which the waits for her going and coming rely on.
    /// </summary>
    static ZyrEntity? Find(string name) => VillageSteps.Everybody().Find(one => one.DisplayName == name);

    /// <summary>
    /// The neighbour obeys certain words, such as "invite me", "let me lead" and "vanish"; another
    /// text would leave the next wait without an answer.
    /// </summary>
    static void Whisper(string text) => World.Send(ChatProtocol.Say(ChatType.Private, 0, text, Names.People.Neighbour));
}
