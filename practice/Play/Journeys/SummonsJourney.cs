using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SummonsJourney : Journey
{
    public override string Name => "summons";
    public override string Shows => "the neighbour calls him back from the far hill, and the cellar's keeper shows him out";

    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var home = VillageSteps.Me.Position;
        await player.JoinNeighbour();
        await player.SpeakTo(Names.Objects.Innkeeper);
        await player.Tap("Send for my party.");
        await player.See("Summon Party member");
        await player.Picture("members");
        var neighbour = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.Neighbour)!;
        await player.Tap("#13");
        await player.Tap("#7");
        await player.Until(() => VillageSteps.Away(neighbour) < 30, "she comes");
        await player.Press(Key.Escape);
        await player.Miss("#13");
        await player.See("Send for my party.");
        await player.Press(Key.Escape);
        home = VillageSteps.Me.Position;

        player.Practice.Servers.Summon(Names.Account.Man, Names.Gates.FarHill);
        await player.Arrive("the village shows");
        await player.Until(static () => World.InParty, "the party is known there, too");
        await player.Pause(1);
        await player.Picture("far-away");
        await SeeArrow(player);

        Whisper("call me");
        await player.See("calls you");
        await player.Picture("called");
        await player.Tap("GDR_SIMPLE_BTN_OK");
        await player.Arrive("the village shows");
        await player.Until(() => System.Numerics.Vector3.Distance(VillageSteps.Me.Position, home) < 400, "he is with her");

        player.Practice.Servers.Summon(Names.Account.Man, Names.Gates.Cellar);
        await player.Arrive("the cellar shows");
        await player.SpeakTo(Names.Objects.Lampkeeper);
        await player.Tap("Show me the way out.");
        await player.Arrive("the village shows");
    }

    /// <summary>On the small map's rim, where nobody's dot moves: without it the place looks different.</summary>
    static async Task SeeArrow(Player player)
    {
        var area = (await player.See("Minimap")).ScreenArea;
        var west = area with { Width = area.Width / 4 };
        var (map, marks) = (World.Minimap!, World.Minimap!.FillMarks);
        var seen = await player.Look(west, withWorld: false);
        map.FillMarks = null;
        var change = (await player.Look(west, withWorld: false)).ChangeFrom(seen);
        map.FillMarks = marks;
        if (change < 0.01f)
            throw new InvalidOperationException("No arrow leads to his party");
        player.Say("an arrow leads to his party");
    }

    static void Whisper(string text) => World.Send(ChatProtocol.Say(ChatType.Private, 0, text, Names.People.Neighbour));
}
