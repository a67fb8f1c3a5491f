/*
 * Goes through the community window from end to end: a new friend, letters to nobody, to one and
 * to the guild, and a blocked name. Refusals are part of the way, and after the first one the
 * written text must still be there to be sent again. For the full letter box the journey reaches
 * into the server's own record of the player. At the end he is moved to another place, where the
 * client must know the blocked name again.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FriendsJourney : Journey
{
    /// <summary>
    /// Four scripts in one title, among them one that runs from right to left and some with marks
    /// above or below their letters.
    /// </summary>
    const string Greeting = "Xin chào! สวัสดี مرحبا 안녕하세요";

    public override string Name => "friends";
    public override string Shows => "makes a friend, writes and reads letters, and blocks somebody";

    public override async Task Go(Player player)
    {
        // Switched on here instead of through Servers, and before he enters the village.
        player.Practice.Servers.Switches.Guild = true;
        await player.ToVillage();
        WorldSteps.World!.Services.OpenMenu("#108");
        await player.See("Teasel");
        await player.Tap("Add");
        await player.See("Who shall be your friend?");
        await player.Type(Names.People.Neighbour);
        await player.Press(Key.Enter);
        await player.See("are friends from now on.");
        await player.Picture("accepted");
        await player.Press(Key.Enter);
        await player.See(": 3 / 20");
        await player.Tap(Names.People.Neighbour);
        await player.Picture("friends");

        // A letter to nobody is still there afterwards.
        await player.Tap("Letters");
        await player.Tap("Write");
        await player.Pause(0.3);
        await player.Type("Nobody");
        // Tab leads from the receiver to the title, and Enter from there to the text.
        await player.Press(Key.Tab);
        await player.Type(Greeting);
        await player.Press(Key.Enter);
        await player.Type("See you at the bridge.");
        await player.Picture("writing");
        await player.Tap("Send");
        await player.See("Nobody has that name.");
        await player.See("See you at the bridge.");
        await player.Picture("refused");
        await player.Pause(0.5);
        await player.Tap("Nobody");
        // Only the receiver is selected and typed over; title and text stay as they were when the
        // letter was refused.
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type(Names.People.Neighbour);
        // The server takes one letter in five seconds, and the refused try was just before.
        await player.Pause(5);
        await player.Tap("Send");
        await player.See("The letter is on its way.");
        await player.See("You have a new letter.");
        await player.See(": 1 / 20");

        // She answers.
        await player.Tap("#700 CNIFLetterSlot");
        await player.Tap("Read");
        await player.See("The bridge is mended");
        await player.Picture("letter");
        await player.Tap("#120");
        await player.Miss("The bridge is mended");

        // To all of the guild, one of whom has a full box: himself.
        var known = player.Practice.Servers.Agent.Clients[0].Character!.Known;
        // Filled on the server's side, without the client sending anything. It ends because a
        // received letter makes the list longer, and at the limit the next one has no room.
        while (known.Letters.Count < CommunityProtocol.MaxEntries)
            known.Receive("Teasel", []);
        await player.Tap("To the guild");
        await player.Tap("#115");
        await player.Picture("receivers");
        await player.Tap("Write");
        await player.Pause(0.3);
        await player.Type("The feast begins at noon.");
        await player.Pause(5); // one letter in five seconds
        await player.Tap("Send");
        // The refusal is what is wanted here: his own full box is among the receivers.
        await player.See("The letter did not reach");
        await player.Picture("several");

        await player.Tap("Blocked");
        await player.Tap("Add");
        await player.See("Whom do you want to block?");
        await player.Type("Burdock");
        await player.Press(Key.Enter);
        await player.See(": 1 / 20");
        await player.Picture("blocked");
        await player.Press(Key.Escape);
        await player.Miss("Letters");

        // The server remembers it wherever he goes.
        player.Practice.Servers.Summon(Names.Account.Man, Names.Gates.Fold);
        await player.Arrive("he is elsewhere");
        // While he changes places there may be no Me yet, so that is asked first. The list is then
        // read from the client, which must have been told it again.
        await player.Until(static () => WorldSteps.World!.Services.Me != null && WorldSteps.World.Feature<ZyrCommunityFeature>()!.Community.BlockedWhispers.Contains("Burdock"), "Burdock is still blocked");
    }
}
