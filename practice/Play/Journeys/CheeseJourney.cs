using ZyrMobile.Practice.Tables;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CheeseJourney : Journey
{
    public override string Name => "cheese";
    public override string Shows => "a quest's arrow leads to the hatch of the cellar, on to the boars below, and out again to the innkeeper";
    public override string Servers => "Veterans";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.AcceptQuest(Names.Objects.Innkeeper, "The Cheese Below");

        await FollowArrow(player);
        await player.Until(static () => World!.Services.NpcWindow is { TalkShown: true, Npc.RefObjId: Names.Objects.DeepDoor }, "its arrow leads to the hatch", 60);
        await player.Picture("hatch");
        await player.Tap("The Old Cellar");
        await player.Arrive("the cellar shows");

        await FollowArrow(player);
        await player.Until(static () => World!.Services is { AutoPathBusy: false, Target.RefObjId: Names.Objects.DeepBoar }, "it leads down the stairs to a boar", 60);
        await player.Picture("boar");

        var he = player.Practice.Servers.Agent.Clients.Single().Character!;
        for (var slain = 0; slain < Errand.All[8].Count; slain++)
            player.Practice.Servers.Slay(he, Names.Objects.DeepBoar);
        await player.Until(static () => World!.Feature<ZyrQuestFeature>()!.Find(Errand.All[8].Id)!.Status == Data.WorldMapData.QuestNpcStatus, "all are counted");
        await FollowArrow(player);
        await player.Arrive("the village shows again", 60);
        await player.Until(static () => World!.Services.NpcWindow is { TalkShown: true, Npc.RefObjId: Names.Objects.Innkeeper }, "it goes on to the innkeeper", 60);
        await player.Picture("home");
    }

    static async Task FollowArrow(Player player)
    {
        await player.Press(Key.Q);
        await player.Tap("#18 Go (app)");
    }
}
