namespace ZyrMobile.Practice.Play.Journeys;

public sealed class TravelJourney : Journey
{
    const int Company = 5, LowerFloor = 2001, UpperFloor = 2002;

    static ZyrWorldMapWindow? Map => WorldSteps.World!.Feature<ZyrWorldMapFeature>()!.Window;

    public override string Name => "travel";
    public override string Shows => "to the far hill, into the cellar and back, where everything is there again";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => WorldSteps.Others() >= Company, "people are around");
        var home = WorldSteps.Me;
        await player.Picture("village");

        await Pass(player, Names.Gates.FarHill, "the far hill shows");
        await player.Until(() => Vector3.Distance(home, WorldSteps.Me) > 1000, "that is far from the village");
        await player.Pause(1);
        await player.Picture("far-hill");

        await Pass(player, Names.Gates.Cellar, "the cellar shows");
        await player.Until(static () => ZyrDungeon.Current is { CollisionPending: false, ObjectsPending: 0 }, "all stands in it");
        var below = WorldSteps.Me;
        var window = player.Host.Window;
        if (EngineHost.Options.Phone)
        {
            // Fingers walk with the stick.
            var knob = (await player.See("Knob")).ScreenArea;
            await player.Drag(knob.Center, knob.Center + new Vector2(knob.Width / 2, -knob.Height / 2), frames: 60);
        }
        else
            await player.Tap(new Vector2(window.Width * 0.6f, window.Height * 0.3f));
        await player.Until(() => Vector3.Distance(below, WorldSteps.Me) > 5, "he walks on its floor");
        await player.Pause(1);
        await player.Picture("cellar");
        await player.Tap("MapButton");
        await player.Until(static () => WorldSteps.World!.Feature<ZyrWorldMapFeature>() is { IsOpen: true, Window.Mode: Data.WorldMapMode.Dungeon }, "the map shows the cellar");
        await player.Pause(1);
        await player.Picture("cellar-map");
        // The map follows him down the stairs.
        WorldSteps.World!.Services.AutoPathTo(Names.Regions.Cellar, -40, 380);
        await player.Until(static () => Map is { MapId: LowerFloor }, "it shows the floor below", 40);
        await player.Until(static () => !WorldSteps.World!.Services.AutoPathBusy, "he is there", 40);
        await player.Picture("lower-floor");
        await player.Tap("#22");
        await player.Until(static () => Map is { MapId: UpperFloor }, "the floor above it is a click away");
        await player.Picture("upper-floor");
        await player.Press(Engine.Key.Escape);

        await Pass(player, Names.Gates.Village, "the village shows again");
        await player.Until(static () => ZyrDungeon.Current == null, "the cellar is gone");
        await player.Until(static () => WorldSteps.Others() >= Company, "people are around again");
        await player.Pause(1);
        await player.Picture("village-again");
    }

    static async Task Pass(Player player, uint gate, string what)
    {
        player.Practice.Servers.Summon(Names.Account.Man, gate);
        await player.Until(static () => ZyrLoadingScreen.Current != null, "the way there begins");
        await player.SeeWorld(what);
    }
}
