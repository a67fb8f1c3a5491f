/*
 * Drags the large map, switches between the vale and the whole world, follows the guide to wolves
 * and places, and walks to the smith by a tap on the ground. Feature and Map are read anew at each
 * use, and Map may be used only once the window is there. Taps on the map itself go through
 * ScreenOf, which turns pixels of the map into places on the screen, so they follow the map after
 * it has been dragged or changed. IsNear judges the arrival.
 */
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MapJourney : Journey
{
    const int WholeWorld = 0, Vale = 1;
    const string ShowWorld = "#6", Guide = "#15";

    /// <summary>Pixels of the vale's map: a place without signs, the smith's sign, and the ground beside it.</summary>
    static readonly Vector2 nowhere = new(330, 214), smith = new(367, 123), nextToSmith = new(367, 139);

    public override string Name => "map";
    public override string Shows => "the large map: drags it, looks at the world and the homes of wolves, and walks to the smith by a click";

    static ZyrWorldMapFeature Feature => World!.Feature<ZyrWorldMapFeature>()!;
    static ZyrWorldMapWindow Map => Feature.Window!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("MapButton");
        // The pattern is simply false while there is no window, so it can be asked before the map
        // has opened.
        await player.Until(static () => Feature is { IsOpen: true, Window.MapId: Vale }, "the map shows the vale");
        await player.Pause(1);
        await player.Picture("vale");

        var (x, y) = (Map.ScrollX, Map.ScrollY);
        // The drag starts at a place without signs, so that it doesn't touch one.
        var middle = Map.ScreenOf(nowhere.X, nowhere.Y);
        await player.Drag(middle, middle + new Vector2(60, 40));
        // A drag of 60 and 40 must raise ScrollX and lower ScrollY, and it must also end AutoMode.
        await player.Until(() => Map.ScrollX > x && Map.ScrollY < y && !Map.AutoMode, "it is dragged");

        await Press(player, ShowWorld);
        await player.Until(static () => Map.MapId == WholeWorld, "the whole world shows");
        await player.Picture("world");
        await Press(player, Guide);
        await player.Tap("Tab MONSTER");
        await player.Tap("Beasts");
        await player.Tap("Hill Wolf");
        await player.Pause(1);
        await player.SeeDrawn("Monster", "the wolves are marked");
        var wolves = await player.See("Monster");
        await player.Picture("wolves");
        // Below the mark lies the village's sign, which would lead to the vale.
        await player.Tap(wolves.ScreenArea.Center);
        await player.See("Hill Wolf");
        await player.Until(static () => Map.MapId == WholeWorld, "it is the mark that was tapped");
        await player.Tap("Tab AREA");
        await player.Tap("The Vale");
        await player.Tap("Row 2");
        await player.Until(static () => Map.MapId == WholeWorld, "the world shows the far hill");
        await player.Picture("far-hill");
        await player.Tap("Row 1");
        await player.Until(static () => Map.MapId == Vale, "the guide leads back to the vale");
        // The control that brought up the guide is pressed again before the map itself is tapped.
        await Press(player, Guide);
        await player.Tap(Map.ScreenOf(smith.X, smith.Y));
        await player.See("Smith Oswin");
        await player.Picture("smith");
        // A sign only explains itself: the flag goes to the ground beside it.
        await player.Miss("Go here");
        await player.Tap(Map.ScreenOf(nextToSmith.X, nextToSmith.Y));
        await player.Tap("Go here");
        // He must be seen setting out first. Otherwise the wait for the end of the walk could look
        // before it began.
        await player.Until(static () => World!.Services.AutoPathBusy, "he sets out");
        await player.Pause(1);
        await player.Picture("going");
        await player.Until(static () => !World!.Services.AutoPathBusy && IsNear(Names.Objects.Smith), "he comes to the smith");

        await player.Press(Key.Escape);
        await player.Until(static () => !Feature.IsOpen, "Escape closes the map");
    }

    /// <summary>
    /// The distance counts in all three dimensions and must stay below 140. Being off by 100 and 90
    /// on two axes makes about 135 and is near; 100 and 100 makes about 141 and is not.
    /// </summary>
    static bool IsNear(uint kind) => VillageSteps.Everybody().Exists(one => one.RefObjId == kind && Vector3.Distance(one.Position, Me) < 140);

    /// <summary>Taps a control of the map by its number.</summary>
    static Task Press(Player player, string control) => player.Tap(((UiRect)Map.Root!.Owner.Find(control)!.Transform).ScreenArea.Center);
}
