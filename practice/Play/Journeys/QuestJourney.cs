using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Stage.UI;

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
        // A tap on the sign means whoever stands below it.
        const float signAbove = 10;
        var giver = await player.Spot(Names.Objects.Smith, "the smith");
        await player.Tap(VillageSteps.SeenAt(giver, giver.Height552 / 2 + signAbove)!.Value);
        await player.Until(() => WorldSteps.World!.Services.NpcWindow is { TalkShown: true } talk && talk.Npc == giver, "the sign leads to the smith");
        await player.Picture("by-sign");
        await player.Press(Key.Escape);
        await player.Press(Key.Q);
        await player.See("You have no quests now. A ! over somebody's head means a quest for you.");
        await player.Picture("none");
        await player.Press(Key.Q);
        await player.TakeErrand();

        await player.Press(Key.Q);
        await player.See("Teeth at the Woodpile (0/2)");
        await player.Tap("#8");
        await player.Tap("#19");
        await player.See("Abandon quest");
        await player.Picture("list");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        for (var slain = 0; slain < ErrandSteps.Wolves;)
            slain = await player.DriveWolfOff();
        await player.Picture("counted");

        // Some rewards can be asked for from afar.
        const byte waits = 2;
        player.Practice.Servers.Say(QuestProtocol.Update, QuestUpdate.Changed, Errand.All[0].Id, (byte[])[0x21, 0, QuestProgress.FlagStatus, waits]);
        await player.Press(Key.Q);
        await player.Tap("#8");
        await player.Tap("#19");
        await player.Tap("Reward");
        await player.See("A wren is singing");
        await player.Pause(0.5);
        // What he may choose is new, and explains itself before he does.
        await player.AskAbout("#301");
        await player.See("Calls a horse that you can ride.");
        await player.Picture("from afar");
        await player.Press(Key.Escape);
        await player.Miss("A wren is singing");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        await player.TakeReward();
        await player.TalkTo(Names.Objects.Smith);
        await player.Picture("afterwards");

        // Who comes to him with an open bag goes on with it.
        var services = WorldSteps.World!.Services;
        var smith = services.NpcWindow!.Npc;
        await player.Press(Key.Escape);
        await player.Until(() => !services.NpcWindow.IsOpen, "the talk has ended");
        await player.Press(Key.I);
        await player.Until(() => services.MainPopup!.IsOpen, "the bag is open");
        var bag = services.MainPopup!.Root;
        var place = bag.ScreenArea;
        services.NpcWindow.Open(smith);
        if (PcWindowPlace.Overlap(await player.See("NPC window"), bag) || bag.ScreenArea != place)
            throw new InvalidOperationException("The talk covers the bag, or pushes it aside");
    }
}
