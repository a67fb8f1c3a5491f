/*
 * Looks at the members of a party in the list, joins the neighbour's, points out a place on the
 * map, and then sets what the piglet may fetch. Go kills a wolf to test that filter: the gold must
 * go and the pelt must stay. The filter has to be confirmed before the wolf falls, or the piglet
 * might fetch by other rules. At the end he picks up things himself until the effect for a rare
 * find shows.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PingsJourney : Journey
{
    /// <summary>A place on the vale's map.</summary>
    static readonly Vector2 meadow = new(330, 214);

    public override string Name => "pings";
    public override string Shows => "looks who is in a party, points out a place on the map to his own, and has a piglet that fetches gold but no pelts";
    public override string Servers => "Pack, Pets, Wolves=1";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CloseNews();
        // Who is in a party, before one joins it.
        await player.Press(Key.E);
        var entry = (await player.See("Bracken")).ScreenArea.Center;
        await player.Pause(0.5);
        // A drag from a point to itself is a long press, here for 60 frames; a tap would be too
        // short for it.
        await player.Drag(entry, entry, frames: 60);
        await player.See("Larkspur");
        await player.Picture("members");
        await player.Tap("Larkspur");
        await player.Miss("Larkspur");
        await player.Press(Key.Escape);

        await player.JoinNeighbour();

        var pings = WorldSteps.World!.Feature<ZyrWorldMapPingFeature>()!;
        await player.Tap("MapButton");
        await player.Tap("Ping");
        await player.Pause(0.5);
        // With the right button, as he is told; the left one does the same.
        var (at, mouse) = (WorldSteps.World.Feature<ZyrWorldMapFeature>()!.Window!.ScreenOf(meadow.X, meadow.Y), EngineHost.Current.Window.Script);
        mouse.MouseButton(at, down: true, Input.RightButton);
        // Two frames between down and up, so that the game sees the button held before it is let
        // go.
        await player.Frames(2);
        mouse.MouseButton(at, down: false, Input.RightButton);
        // One ping is his own and the other is her answer.
        await player.Until(() => pings.Book.Pings.Count == 2, "she sees it, and points to something beside it");
        await player.Picture("map");
        await player.Press(Key.Escape);

        await player.Call(Names.Objects.Acorns, Names.Objects.Piglet);
        var pets = WorldSteps.World.Feature<ZyrCosFeature>()!;
        pets.KeyCommand(CosCommand.Window);
        await player.Tap($"Tab {ZyrCosWindow.PageSetup}");
        await player.See("Pet Filter");
        await player.Tap("Auto-pickup");
        await player.Tap("Pick others' items"); // what wolves leave belongs to nobody
        await player.Tap("Gold");
        await player.Picture("filter");
        await player.Tap("Confirm");
        await player.Press(Key.Escape);
        await player.Miss("Pet Filter");
        await player.Press(Key.Escape);

        var prey = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Attack(prey);
        await player.Beat(prey);
        ZyrEntity? gold = null, pelt = null;
        // Both are kept once found. The piglet may take the gold before the pelt is seen, and a
        // fresh search would then miss it.
        await player.Until(() => (gold ??= Drop(Names.Objects.Gold)) != null && (pelt ??= Drop(Names.Objects.Pelt)) != null, "and leaves gold and a pelt");
        await player.Until(() => gold!.Gone, "the piglet fetches the gold");
        await player.Pause(1);
        // Neither fetched nor claimed: a claimed pelt would show that the piglet is already on its
        // way to it.
        await player.Until(() => !pelt!.Gone && !pets.ItemClaimed(pelt.UniqueId), "but not the pelt");
        // The rays last for a blink, and a potion may lie nearer.
        for (var frames = 0; frames < 600 && Finder.Find("Pickup effect") == null; frames++)
        {
            // Presses at frames 0, 20, 40 and so on up to 580, thirty times at most, but looks for
            // the effect at each frame.
            if (frames % 20 == 0)
                player.Host.Window.Script.Press(Key.G);
            await player.Frames(1);
        }
        await player.See("Pickup effect");
        await player.Picture("rare");

        // Takes only what lies within 20 of the wolf, so the same kind of thing elsewhere doesn't
        // count; null until it has dropped.
        ZyrEntity? Drop(uint kind) => World.Entities.FirstOrDefault(thing => thing.RefObjId == kind && Vector3.Distance(thing.Position, prey.Position) < 20);
    }
}
