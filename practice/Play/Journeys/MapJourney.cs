using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MapJourney : Journey
{
    const int WholeWorld = 0, Vale = 1;
    const string ShowWorld = "#6", Guide = "#15";

    /// <summary>Pixels of the vale's map: a place without signs, the village's name, and the signs of the smith, the inn and the gate.</summary>
    static readonly Vector2 nowhere = new(330, 470), villageName = new(384, 408), smith = new(367, 379), inn = new(392, 390), gate = new(378, 355);

    public override string Name => "map";
    public override string Shows => "the large map: drags it, looks at the world and the homes of wolves, and walks to the smith by a click";

    static ZyrWorldMapFeature Feature => World!.Feature<ZyrWorldMapFeature>()!;
    static ZyrWorldMapWindow Map => Feature.Window!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("MapButton");
        await player.Until(static () => Feature is { IsOpen: true, Window.MapId: Vale }, "the map shows the vale");
        await player.Pause(1);
        await player.Picture("vale");

        var (x, y) = (Map.ScrollX, Map.ScrollY);
        var middle = Map.ScreenOf(nowhere.X, nowhere.Y);
        await player.Drag(middle, middle + new Vector2(60, 40));
        await player.Until(() => Map.ScrollX > x && Map.ScrollY < y && !Map.AutoMode, "it is dragged");

        // Its name stands beside the village, where there is room.
        if (Map.DebugTapGo(villageName.X, villageName.Y) is var place && place != $"region {Names.Regions.Village} (960, 1000)")
            throw new InvalidOperationException($"The village's name leads to {place}");

        await Press(player, ShowWorld);
        await player.Until(static () => Map.MapId == WholeWorld, "the whole world shows");
        await player.Picture("world");
        await player.Tap("The region");
        await player.Until(static () => Map.MapId == Vale, "a button leads back to the region");
        await Press(player, ShowWorld);
        await player.Until(static () => Map.MapId == WholeWorld, "the whole world shows again");
        await Press(player, Guide);
        await player.Tap("Tab MONSTER");
        await player.Tap("Hill Wolf");
        await player.Pause(1);
        await player.SeeDrawn("Monster", "the wolves are marked");
        var wolves = await player.See("Monster");
        var go = await player.See("Go here");
        await player.Picture("wolves");
        if (go.ScreenArea.Overlap(wolves.ScreenArea) is { Width: > 0, Height: > 0 })
            throw new InvalidOperationException("\"Go here\" covers the wolves' mark");
        // Below the mark lies the village's sign, which would lead to the vale.
        await player.Tap(wolves.ScreenArea.Center);
        await player.See("Hill Wolf");
        await player.Until(static () => Map.MapId == WholeWorld, "it is the mark that was tapped");
        await player.Tap("The region");
        await player.Until(static () => Map.MapId == Vale, "the region shows where they live");
        go = await player.See("Go here");
        await player.Picture("wolves-near");
        if (!((UiRect)Map.Root!.Owner.Find("View")!.Transform).ScreenArea.Contains(go.ScreenArea.Center))
            throw new InvalidOperationException("The region's map doesn't show where the wolves live");

        await player.Tap("Tab AREA");
        await player.Tap("The Vale");
        await player.Tap("Row 2");
        await player.Until(static () => Map.MapId == WholeWorld && Finder.Find("Go here") != null, "there is a way to the far hill");
        await player.Picture("far-hill");
        await player.Tap("Row 1");
        await player.Until(static () => Map.MapId == Vale, "the guide leads back to the vale");
        await Press(player, Guide);
        await player.Tap(Map.ScreenOf(smith.X, smith.Y));
        await player.See("Smith Oswin");
        // His name covers the sign beside his.
        var way = (await player.See("Go here")).ScreenArea.Center.X;
        await player.Tap(Map.ScreenOf(inn.X, inn.Y));
        await player.See("Innkeeper Maren");
        await player.Until(() => Finder.Find("Go here")?.ScreenArea.Center.X > way, "the way leads to the inn");
        await player.Tap(Map.ScreenOf(smith.X, smith.Y));
        await player.See("Smith Oswin");
        await player.Picture("smith");
        await player.Tap("Go here");
        await player.Until(static () => World!.Services.AutoPathBusy, "he sets out");
        await player.Pause(1);
        await player.Picture("going");
        await player.Until(static () => !World!.Services.AutoPathBusy && Near(Names.Objects.Smith) != null, "he comes to the smith");

        await player.Until(static () => !Feature.IsOpen, "the small map has shown the way");

        // The gate to the far hill is a well: he can't stand in it, but before it.
        await player.Tap("MapButton");
        await player.Until(static () => Feature is { IsOpen: true, Window.MapId: Vale }, "the map shows the vale once more");
        await player.Pause(0.5);
        await player.Tap(Map.ScreenOf(gate.X, gate.Y));
        await player.See("The Old Well");
        await player.Tap("Go here");
        await player.Until(static () => World!.Services.AutoPathBusy, "he sets out for the gate");
        await player.Until(static () => !World!.Services.AutoPathBusy && Near(Names.Objects.Gate) != null, "he comes to the gate");
        await player.Picture("gate");
        if (Finder.Find("No way leads there") != null)
            throw new InvalidOperationException("He stands before the gate and is told that no way leads there");
        await player.Until(static () => !Feature.IsOpen, "the map is closed");
    }

    static ZyrEntity? Near(uint kind, float within = 40) => VillageSteps.Everybody().Find(one => one.RefObjId == kind && Vector3.Distance(one.Position, Me) < within);

    /// <summary>Taps a control of the map by its number.</summary>
    static Task Press(Player player, string control) => player.Tap(((UiRect)Map.Root!.Owner.Find(control)!.Transform).ScreenArea.Center);
}
