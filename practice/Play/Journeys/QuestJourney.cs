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
        await player.Pause(0.5);
        await player.Picture("list");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        for (var slain = 1; slain <= ErrandSteps.Wolves; slain++)
        {
            await player.SlayWolf();
            await player.See($"Wolves driven off: {slain} of 3");
        }
        await player.Picture("counted");

        await player.TakeReward();
        await player.TalkTo(Names.Objects.Smith);
        await player.Picture("afterwards");
    }
}
