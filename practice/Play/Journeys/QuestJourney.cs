namespace ZyrMobile.Practice.Play.Journeys;

public sealed class QuestJourney : Journey
{
    const int Wolves = 3;

    public override string Name => "quest";
    public override string Shows => "takes the smith's quest, drives wolves off, sees them counted and picks a reward";
    public override string Servers => "Wolves=4";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Picture("marks");
        await player.TalkTo(Names.Objects.Smith);
        await player.Tap("Stay and talk a while.");
        await player.See("I must be on my way.");
        await player.Pause(0.5);
        await player.Picture("tasks");
        await player.Tap("Teeth at the Woodpile");
        await player.Tap("Next");
        await player.See("Will you ask them to leave?");
        await player.Pause(0.5);
        await player.Picture("question");
        await player.Tap("Yes, gladly.");
        await player.Tap("All right.");
        await player.Miss("All right.");

        await player.Press(Key.Q);
        await player.See("Teeth at the Woodpile (0/2)");
        await player.Tap("#8");
        await player.Tap("#19");
        await player.See("Give up");
        await player.Pause(0.5);
        await player.Picture("list");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        for (var slain = 1; slain <= Wolves; slain++)
        {
            ZyrEntity? wolf = null;
            await player.Until(() => (wolf = VillageSteps.Nearest(Names.Objects.Wolf)) != null, "a wolf is near", 40);
            // Villagers step into the way of a tap.
            for (var tries = 0; tries < 20 && wolf is { Gone: false, Dead: false }; tries++)
            {
                if (!ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId))
                {
                    await player.Choose(wolf);
                    await player.Tap(wolf);
                }
                await player.Pause(2);
            }
            await player.Until(() => wolf!.Gone || wolf.Dead, "it falls");
            await player.See($"Wolves driven off: {slain} of 3");
        }
        await player.Picture("counted");

        await player.TalkTo(Names.Objects.Smith);
        await player.Tap("Stay and talk a while.");
        await player.See("I must be on my way.");
        await player.Pause(0.5);
        await player.Tap("1. Teeth at the Woodpile");
        await player.See("A wren is singing");
        await player.Pause(0.5);
        await player.Tap("#304");
        await player.Pause(0.5);
        await player.Tap("#303");
        await player.Pause(0.5);
        await player.Picture("reward");
        var free = WorldSteps.World!.Services.Inventory!.FreeBagSlotCount;
        await player.Tap("Thank you");
        await player.See("Shall it be these?");
        await player.Pause(0.5);
        await player.Picture("sure");
        await player.Press(Key.Enter);
        await player.Until(() => WorldSteps.World!.Services.Inventory!.FreeBagSlotCount < free, "the reward is in the bag");
        await player.TalkTo(Names.Objects.Smith);
        await player.Picture("afterwards");
    }
}
