/*
 * Takes the smith's errand, finds it in the quest list, drives off wolves until the count is full
 * and fetches the reward. In between, the practice server is made to say that the reward may be
 * asked for from afar, and that talk is opened from the list and left again without choosing. The
 * real reward is then taken from the smith.
 */
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class QuestJourney : Journey
{
    public override string Name => "quest";
    public override string Shows => "takes the smith's quest, drives wolves off, sees them counted and picks a reward";
    public override string Servers => "Wolves=4";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.SeeMark(Names.Objects.Smith);
        await player.Picture("marks");
        await player.TakeErrand();

        await player.Press(Key.Q);
        await player.See("Teeth at the Woodpile (0/2)");
        await player.Tap("#8");
        await player.Tap("#19");
        await player.See("Abandon quest");
        await player.Picture("list");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        // The count is whatever the last fight returns, so a fight that adds nothing is simply
        // followed by another.
        for (var slain = 0; slain < ErrandSteps.Wolves;)
            slain = await player.DriveWolfOff();
        await player.Picture("counted");

        // Some rewards can be asked for from afar.
        const byte waits = 2;
        // The last byte is the flag's value. It must arrive before the list is opened and Reward
        // is tapped.
        player.Practice.Servers.Say(QuestProtocol.Update, QuestUpdate.Changed, Errand.All[0].Id, (byte[])[0x21, 0, QuestProgress.FlagStatus, waits]);
        await player.Press(Key.Q);
        await player.Tap("#8");
        await player.Tap("#19");
        await player.Tap("Reward");
        await player.See("A wren is singing");
        await player.Picture("from afar");
        await player.Press(Key.Escape);
        await player.Miss("A wren is singing");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        await player.TakeReward();
        await player.TalkTo(Names.Objects.Smith);
        await player.Picture("afterwards");
    }
}
