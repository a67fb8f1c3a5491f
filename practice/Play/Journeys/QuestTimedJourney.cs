/*
 * Takes the innkeeper's timed errand three times: it runs out, it is given up, and it is brought
 * to the smith after a lost line. The first round depends on the four seconds set in Servers; the
 * switch is put to 0 before the second, so that there is time to walk. Before the third delivery
 * the server's character is put just below the next level, so that the reward raises him and the
 * new level's icon appears.
 */
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class QuestTimedJourney : Journey
{
    const string Bread = "Bread While It Is Warm";

    public override string Name => "quest-timed";
    public override string Shows => "warm bread for the smith: brought too late, given up, and in time although the line was cut; then the icon of what a new level opens";
    public override string Servers => "QuestSeconds=4";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await Take(player);
        await player.Press(Key.Q);
        await player.See("0:0:");
        await player.Picture("hurry");
        // Waits for the clock to vanish, which is how the errand's end shows in the list.
        await player.Miss("0:0:");
        player.Say("it is cold");
        await player.Press(Key.Q);
        // From here the clock begins with 0:2: instead of 0:0:, two minutes and some seconds. An
        // errand taken before this would still have the short time.
        player.Practice.Servers.Switches.QuestSeconds = 0;

        await Take(player);
        await player.Press(Key.Q);
        await player.See("0:2:");
        await player.Tap("#19");
        await player.See("Three minutes from the oven");
        await player.Pause(0.5);
        await player.Tap("Abandon quest");
        await player.See("Give this quest up?");
        await player.Picture("give-up");
        await player.Press(Key.Enter);
        await player.Miss("0:2:");
        await player.Press(Key.Q);

        await Take(player);
        // Little is missing to the next level.
        var he = player.Practice.Servers.Agent.Clients.Single().Character!;
        // At 50 points short, a reward of 50 or more is enough for the level.
        he.Experience = ObjectTables.ExperienceOf(he.Level) - 50;
        await player.LoseLine();
        await player.Pause(1);
        await player.Press(Key.Q);
        await player.See("0:2:");
        await player.Picture("still-warm");
        await player.Tap("#18 Go (app)");
        // Both conditions count: the talk must be shown, and it must be the smith's and not the
        // innkeeper's.
        await player.Until(static () => WorldSteps.World!.Services.NpcWindow is { TalkShown: true, Npc.RefObjId: Names.Objects.Smith }, "its arrow leads to the smith", 60);
        await player.Tap(ErrandSteps.Talk);
        await player.See("I must be on my way.");
        await player.Pause(0.5);
        // The chat names it, too.
        await player.Tap($"({Bread})");
        await player.See("It is... warm.");
        await player.Picture("warm");
        await player.Tap("Thank you");
        // While the talk still holds the player, the alarm isn't looked for.
        await player.Until(static () => !WorldSteps.World!.Services.NpcService.HoldsPlayer, "the talk is over");

        await player.See("Alarm 46");
        await player.Picture("called");
        await player.Tap("Alarm 46");
        await player.See("A Nail for the Third Rib");
        await player.Picture("new-level");
        await player.Press(Key.Escape);
        await player.Miss("A Nail for the Third Rib");
    }

    static Task Take(Player player) => player.AcceptQuest(Names.Objects.Innkeeper, Bread, "The Bowl That Walks (new, level 1)");
}
