using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PingsJourney : Journey
{
    /// <summary>A place on the vale's map.</summary>
    static readonly Vector2 meadow = new(330, 470);

    public override string Name => "pings";
    public override string Shows => "points out a place on the map to his party, and has a piglet that fetches gold and leaves pelts to him";
    public override string Servers => "Pack, Pets, Wolves=1";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("News from Hollowbrook");
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        await player.Miss("News from Hollowbrook");
        World.Send(ChatProtocol.Say(ChatType.Private, 0, "invite me", Names.People.Neighbour));
        await player.See("Accept party invitation?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Until(static () => World.InParty, "he is in her party");

        var pings = WorldSteps.World!.Feature<ZyrWorldMapPingFeature>()!;
        await player.Tap("MapButton");
        await player.Tap("Ping");
        await player.Pause(0.5);
        await player.Tap(WorldSteps.World.Feature<ZyrWorldMapFeature>()!.Window!.ScreenOf(meadow.X, meadow.Y));
        await player.Until(() => pings.Book.Pings.Count == 2, "she sees it, and points to something beside it");
        await player.Pause(0.5);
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

        var prey = VillageSteps.Nearest(Names.Objects.Wolf)!;
        World.Select(prey.UniqueId);
        await player.Until(() => World.Target == prey && World.Attack(prey.UniqueId), "he falls upon a wolf");
        await player.Until(() => prey.Gone || prey.Dead, "a wolf falls");
        ZyrEntity? gold = null, pelt = null;
        await player.Until(() => (gold ??= Drop(Names.Objects.Gold)) != null && (pelt ??= Drop(Names.Objects.Pelt)) != null, "and leaves gold and a pelt");
        await player.Until(() => gold!.Gone, "the piglet fetches the gold");
        await player.Pause(1);
        await player.Until(() => !pelt!.Gone && !pets.ItemClaimed(pelt.UniqueId), "but not the pelt");
        // The rays last for a blink, and a potion may lie nearer.
        for (var frames = 0; frames < 600 && Finder.Find("Pickup effect") == null; frames++)
        {
            if (frames % 20 == 0)
                await player.Press(Key.G);
            await player.Frames(1);
        }
        await player.See("Pickup effect");
        await player.Picture("rare");

        ZyrEntity? Drop(uint kind) => World.Entities.FirstOrDefault(thing => thing.RefObjId == kind && Vector3.Distance(thing.Position, prey.Position) < 20);
    }
}
