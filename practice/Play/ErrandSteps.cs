using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Play;

/// <summary>The smith's errand: three wolves are to be driven off.</summary>
public static class ErrandSteps
{
    public const int Wolves = 3;
    public const string Talk = "I'm here about a quest.";
    const string Name = "Teeth at the Woodpile";

    static int DrivenOff => (int)WorldSteps.World!.Feature<ZyrQuestFeature>()!.Find(Errand.All[0].Id)!.Tasks[0].Values[0];

    public static async Task TakeErrand(this Player player)
    {
        await player.TalkTo(Names.Objects.Smith);
        await player.Tap(Talk);
        await player.See("I must be on my way.");
        await player.Picture("tasks");
        await player.Tap(Name);
        await player.Tap("1. Next");
        await player.See("Will you ask them to leave?");
        await player.Picture("question");
        await player.SayYes();
    }

    /// <summary>Takes a quest that is told on one page.</summary>
    /// <param name="more">What else its giver needs him for.</param>
    public static async Task AcceptQuest(this Player player, uint giver, string quest, string? more = null)
    {
        await player.TalkTo(giver);
        await player.Tap(Talk);
        await player.See("I must be on my way.");
        await player.Pause(0.5);
        await player.Tap(quest);
        await player.Tap("1. Next");
        await player.SayYes();
        if (more != null)
            await player.See(more);
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        await player.Miss("I must be on my way.");
    }

    /// <summary>Takes the quest that somebody has just told about.</summary>
    public static async Task SayYes(this Player player)
    {
        await player.Tap("Yes, gladly.");
        await player.Tap("All right.");
        await player.Miss("All right.");
    }

    /// <summary>Fights until the errand counts one more wolf, whichever it was: one that bites him may fall before the one that he looks for.</summary>
    /// <returns>How many it counts now.</returns>
    public static async Task<int> DriveWolfOff(this Player player)
    {
        var before = DrivenOff;
        ZyrEntity? wolf = null;
        await player.Until(() => (wolf = VillageSteps.Nearest(Names.Objects.Wolf)) != null, "a wolf is near", 40);
        // Villagers step into the way of a tap and may begin to talk, and a rock between him and a wolf: then he turns to another, unless this one bleeds already.
        for (var tries = 0; tries < 40 && !HasFallen(); tries++)
        {
            await player.DrinkInTime();
            if (WorldSteps.World!.Services.NpcWindow!.IsOpen)
                await player.Press(Key.Escape);
            if (!FightSteps.Strikes)
            {
                if (wolf!.Gone || wolf.Dead || tries % 4 == 3 && wolf.Hp == wolf.MaxHp)
                    wolf = VillageSteps.Everybody().Where(one => one.RefObjId == Names.Objects.Wolf && one is { Dead: false, Disappearing: false, Model: not null } && one != wolf)
                        .MinBy(VillageSteps.Away) ?? wolf;
                Scene.Current.First<ZyrCameraRig>()?.TurnToward(wolf.Position);
                await player.Pause(0.7);
                for (var taps = 0; taps < 2 && !HasFallen() && VillageSteps.SeenAt(wolf) is { } place && UiInput.TopAt(place) == null; taps++)
                {
                    await player.Tap(place);
                    await player.Pause(0.5);
                }
            }
            await player.Pause(1.5, unless: HasFallen);
        }
        await player.Until(HasFallen, "the errand counts a wolf");
        await player.See($"Hill Wolves driven off: {DrivenOff} of {Wolves}");
        return DrivenOff;

        bool HasFallen() => DrivenOff > before;
    }

    /// <summary>Tells the smith, and picks two of the things that he offers.</summary>
    public static async Task TakeReward(this Player player)
    {
        await player.TalkTo(Names.Objects.Smith);
        await player.Tap(Talk);
        await player.See("I must be on my way.");
        await player.Pause(0.5);
        await player.Tap("1. The wolves are gone!");
        await player.See("A wren is singing");
        await player.Pause(0.5);
        await player.Tap("#304");
        await player.Pause(0.5);
        await player.Tap("#303");
        await player.Picture("reward");
        var free = WorldSteps.World!.Services.Inventory!.FreeBagSlotCount;
        await player.Tap("#38");
        await player.See("Shall it be these?");
        await player.Picture("sure");
        await player.Tap("#7");
        await player.Until(() => WorldSteps.World!.Services.Inventory!.FreeBagSlotCount < free, "the reward is in the bag");
        await player.Until(static () => !WorldSteps.World!.Services.NpcService.HoldsPlayer, "the talk is over");
    }
}
