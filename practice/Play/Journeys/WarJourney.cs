/*
 * Plays a guild war from its declaration to victory, has the spoils paid out by the innkeeper, and
 * then turns down a war that the practice servers declare. Go is one fixed sequence: a tap or key
 * acts, and a wait for a text, or for a state of the war book or the bag, holds the next step back
 * until the game has answered. A wait that runs out throws and ends the journey there, so a step
 * that is moved or dropped usually stops those after it.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class WarJourney : Journey
{
    public override string Name => "war";
    public override string Shows => "declares war on another guild, beats one of its people, watches how it goes, proposes its end, and refuses a war that others declare";

    /// <summary>
    /// Looked up anew at each use, so the waits below see the book of whichever feature is current
    /// at that moment.
    /// </summary>
    static GuildWarBook Wars => ZyrGuildWarFeature.Current!.Book;

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        // Stands before the way to the village; the wait after it needs a guild of at least eleven
        // members.
        player.Practice.Servers.Switches.Guild = true;
        await player.ToVillage();
        await player.Until(static () => ZyrWorld.MyGuild is { Exists: true, Members.Count: > 10 }, "the guild is there");
        await player.Press(Key.U);
        await player.See("Give points");
        await player.Picture("members");
        await player.Tap("#73");
        await player.Pause(0.5);
        await player.Tap("Wrens");
        await player.Picture("union");

        await player.Tap("Hostile");
        await player.Tap("Declare war");
        await player.See("GDR_NAME_EDIT");
        await player.Type(Names.People.HostileGuild);
        await player.Tap("Set");
        await player.Pause(0.5);
        await player.Type("300");
        await player.Tap("GDR_MBS_BTN_OK");
        // The box has to be gone first, or it would still be in the picture of the terms.
        await player.Miss("Money box");
        await player.Picture("terms");
        await player.Tap("Confirm");
        await player.See("Declare war on the guild");
        await player.Picture("confirm");
        await player.Tap("Confirm");
        await player.Until(static () => Wars.AtWar, "the war begins");
        await player.Press(Key.Escape);
        // The condition below fills this in at each check, so the one attacked is the one found in
        // the check that ended the wait. A Rook whose model is still null does not count yet.
        ZyrEntity? foe = null;
        await player.Until(() => (foe = VillageSteps.Everybody().Find(static one => one is { DisplayName: "Rook", Model: not null })) != null, "some of them have come");
        await player.Attack(foe!);
        // First needs a war in the book; the wait for AtWar has passed by now.
        await player.FightUntil(static () => Wars.Wars.First().MyPoints > 0, "his own fight counts");
        await player.Picture("beaten");
        await player.Press(Key.U);

        await player.Tap("#74");
        await player.Tap(Names.People.HostileGuild);
        await player.Pause(1.5);
        await player.Picture("war");
        await player.Tap("#73");
        await player.Tap(Names.People.HostileGuild);
        await player.Picture("hostile");
        await player.Tap("End war");
        await player.See("Shall there be peace?");
        await player.Press(Key.Enter);
        await player.See("ends in a minute");
        await player.Pause(1.5);
        await player.Picture("ending");
        await player.Press(Key.Enter);
        // The end was announced for a minute from now, so the usual 20 seconds of patience would
        // run out; 70 leave ten to spare.
        await player.See("is won.", 70);
        await player.Picture("victory");
        await player.Press(Key.Enter);
        await player.Miss("is won.");
        await player.Until(static () => !Wars.AtWar, "the war is over");
        await player.Press(Key.Escape);

        await player.TalkTo(Names.Objects.Innkeeper);
        // Read before he says yes: taken later, it could already include the spoils, and the wait
        // for more gold would never end well.
        var gold = Bag.Gold;
        await player.Tap("What has the war brought us?");
        await player.See("Do you want to have it now?");
        await player.Picture("spoils");
        await player.Tap("Yes");
        await player.Until(() => Bag.Gold > gold, "the keeper hands out what was won");
        await player.Press(Key.Escape);

        player.Practice.Servers.DeclareWar();
        await player.See("has declared war");
        await player.Picture("offer");
        await player.Tap("Cancel");
        await player.Miss("has declared war");
        // Peace held before the offer came, and refusing it must leave things so.
        await player.Until(static () => !Wars.AtWar, "there is peace");
    }
}
