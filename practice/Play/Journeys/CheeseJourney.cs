using ZyrMobile.Practice.Tables;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CheeseJourney : Journey
{
    public override string Name => "cheese";
    public override string Shows => "a quest's arrow leads to the hatch of the cellar; boars fall below, and outside it leads on to the innkeeper";
    public override string Servers => "Veterans";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.AcceptQuest(Names.Objects.Innkeeper, "The Cheese Below");

        await FollowArrow(player);
        await player.Until(static () => !World!.Services.AutoPathBusy && VillageSteps.Away(VillageSteps.Nearest(Names.Objects.DeepDoor)!) < 100, "its arrow leads to the hatch", 60);
        await player.Picture("hatch");
        await player.TalkTo(Names.Objects.DeepDoor);
        await player.Tap("The Old Cellar");
        await player.Arrive("the cellar shows");

        var he = player.Practice.Servers.Agent.Clients.Single().Character!;
        for (var slain = 0; slain < Errand.All[8].Count; slain++)
            player.Practice.Servers.Slay(he, Names.Objects.DeepBoar);
        await player.Until(static () => World!.Feature<ZyrQuestFeature>()!.Find(Errand.All[8].Id)!.Status == Data.WorldMapData.QuestNpcStatus, "all are counted");
        await player.SpeakTo(Names.Objects.Lampkeeper);
        await player.Tap("Show me the way out.");
        await player.Arrive("the village shows again");
        await FollowArrow(player);
        await player.Until(static () => World!.Services.NpcWindow is { TalkShown: true, Npc.RefObjId: Names.Objects.Innkeeper }, "it goes on to the innkeeper", 60);
        await player.Picture("home");
    }

    static async Task FollowArrow(Player player)
    {
        await player.Press(Key.Q);
        await player.Tap("#18 Go (app)");
    }
}
