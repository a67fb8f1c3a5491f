/*
 * Follows a job with the hunters' league from joining to leaving, mostly by tapping the lines of
 * the warden's talk. Go takes the job and a name for it, has Read open and close four lists, and
 * asks for pay before and after a wolf is slain. Then it changes the server's settings and sends a
 * promotion by hand before he leaves. Job and name are checked in MyCharacter, which Me fetches
 * from the world each time.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LeagueJourney : Journey
{
    public override string Name => "league";
    public override string Shows => "joins the hunters, takes a name for the work, reads rankings and shrines, and is paid for a wolf";
    public override string Servers => "Wolves=1";

    static MyCharacter Me => WorldSteps.World!.Services.Me!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Warden);
        await player.Picture("warden");
        await player.Tap("Work for the hunters");
        await player.See("Work for the hunters' league?");
        await player.Pause(0.3);
        await player.Press(Key.Enter);
        await player.Until(static () => Me.JobType == JobProtocol.Hunter, "he works for the hunters");

        // The first name is taken.
        await player.Tap("Choose a name for the work");
        await player.Fill("GDR_JOB_ALIAS_EDIT_NAME", "Magpie");
        await player.Tap("GDR_JOB_ALIAS_BTN_CHECK");
        await player.See("Somebody else works under that name.");
        await player.Fill("GDR_JOB_ALIAS_EDIT_NAME", "");
        // Marks what stands in the field, so that the letters typed next replace Magpie instead of
        // following it.
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type("Heron");
        await player.Tap("GDR_JOB_ALIAS_BTN_CHECK");
        await player.Picture("alias");
        await player.Tap("GDR_JOB_ALIAS_BTN_OK");
        await player.See("work as Heron");
        await player.Picture("asked");
        await player.Press(Key.Enter);
        await player.Until(static () => Me.JobAlias == "Heron", "he works as Heron");

        await Read("Who are the best hunters?", "GDR_JOB_RANK_ALIAS", "best");
        await Read("Who gave most last week?", "GDR_JOB_CONTRIBUTION_RANK_ALIAS", "given");
        await Read("What have I done for a living so far?", "GDR_PREV_JOB_INFO_THIEF_GRADE", "jobs");
        await Read("How do the shrines stand?", "Sunken Court", "shrines");

        // Nobody is paid for nothing.
        await player.Tap("Ask for this week's pay");
        await player.See("owes you 0 gold");
        await player.Press(Key.Escape);
        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Attack(wolf);
        await player.Beat(wolf);
        await player.TalkTo(Names.Objects.Warden);
        // The same line is tapped twice with different results: first the warden says what is
        // owed, 40 gold for the wolf, and the second tap has it paid out. The talk has to stay
        // open in between.
        await player.Tap("Ask for this week's pay");
        await player.See("owes you 40 gold");
        await player.Pause(0.3);
        await player.Tap("Ask for this week's pay");
        await player.See("The league paid you 40 gold.");

        // Some servers teach all three jobs.
        WorldSteps.World!.DebugServerConfig(new() { Enable3Jobs = true });
        // C opens the window whose figures depend on the setting just changed, and the second C
        // closes it again before the talk with the warden.
        await player.Press(Key.C);
        await player.See("5% (50)");
        await player.Picture("three jobs");
        await player.Press(Key.C);

        // The practice server sends the update itself, so he rises in rank without having to earn
        // it. The message names the job he has, Hunter, and so fits the state reached above.
        player.Practice.Servers.Say(JobProtocol.Update, (byte[])[JobProtocol.Hunter, 2], 400u);
        await player.See("You are a Tracker now.");
        await player.TalkTo(Names.Objects.Warden);
        await player.Tap("Leave the hunters");
        await player.See("Leave the league?");
        await player.Pause(0.3);
        await player.Press(Key.Enter);
        await player.Until(static () => Me is { JobType: JobProtocol.NoJob, JobAlias: "" }, "he works for nobody");

        // Opens a list from the talk, takes its picture and closes it, leaving the talk open for
        // the next line. It starts at the owner of the text it saw and climbs from parent to
        // parent until one has a Close below it, so the list's own button is found and not one of
        // another window. If no parent had one, the climb would end in a null and throw.
        async Task Read(string line, string shows, string picture)
        {
            await player.Tap(line);
            var window = (await player.See(shows)).Owner;
            await player.Picture(picture);
            // A window that has just come takes no click yet.
            await player.Pause(0.4);
            // Escape would end the talk.
            while (window.Find("Close") == null)
                window = window.Parent!;
            // Tapped by place rather than by name, because the button was found through its window
            // and the name Close alone would not tell which is meant.
            await player.Tap(((UiRect)window.Find("Close")!.Transform).ScreenArea.Center);
            await player.Miss(shows);
        }
    }
}
