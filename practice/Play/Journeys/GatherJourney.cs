/*
 * Calls a piglet and lets it gather the pelts of two wolves, then moves a pelt between its bag and
 * his. Slay is used twice, and after each time the client's record of the pet must show what was
 * fetched. At the end the server tells a new rent for the bag, which the window must show. He
 * picks nothing up himself, so a pelt in the piglet's bag can only have been fetched.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GatherJourney : Journey
{
    public override string Name => "gather";
    public override string Shows => "calls a piglet, which fetches into its own bag what wolves leave";
    public override string Servers => "Pets, Wolves=2";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Call(Names.Objects.Acorns, Names.Objects.Piglet);
        // The piglet must already be near him here; its id is used to find its record for the rest
        // of the journey.
        var (world, piglet) = (WorldSteps.World!.Services, VillageSteps.Nearest(Names.Objects.Piglet)!);
        var pets = WorldSteps.World!.Feature<ZyrCosFeature>()!;
        await Slay();
        await player.Until(() => world.Entities.Any(thing => pets.ItemClaimed(thing.UniqueId)), "the piglet runs for what it left");
        await player.LookFromTheSide(piglet);
        await player.Picture("fetches");
        await player.Until(() => pets.Find(piglet.UniqueId) is { } pet && pet.Items.Values.Any(static item => item.RefItemId == Names.Objects.Pelt), "and has the pelt");
        await Slay();
        // A stack of 2 is asked for, so two pelts lying in separate places would not pass.
        await player.Until(() => pets.Find(piglet.UniqueId)!.Items.Values.Any(static item => item is { RefItemId: Names.Objects.Pelt, Stack: 2 }), "it lays the next one upon it");
        pets.KeyCommand(CosCommand.Window);
        await player.Pause(0.7);
        await player.Picture("bag");

        // Out of its bag and back again.
        await player.Press(Key.I);
        await player.Pause(0.7);
        // Both windows have to be open to find these points. They are kept because the way back
        // uses the same two, the other way round.
        var (inPet, inBag) = ((await player.See("Slot 0")).ScreenArea.Center, (await player.See("Slot 30")).ScreenArea.Center);
        await player.Drag(inPet, inBag);
        // Items is keyed by place, so this looks at place 0 and not at what lies there.
        await player.Until(() => !pets.Find(piglet.UniqueId)!.Items.ContainsKey(0), "what it fetched first goes into his own bag");
        await player.Picture("given");
        await player.Drag(inBag, inPet);
        await player.Until(() => pets.Find(piglet.UniqueId)!.Items.ContainsKey(0), "and back");
        await player.Press(Key.I);
        await player.Tap("Tab 0");
        await player.Picture("about");
        // Two hours in seconds are 7200. As soon as one has passed, the time left reads 1 hour and
        // 59 minutes.
        player.Practice.Servers.Say(CosTimedJobs.Changed, piglet.UniqueId, 0u, 2 * 60 * 60, CosTimedJobs.InventoryJob);
        await player.See("1 h 59min");
        await player.Picture("rented for longer");

        async Task Slay()
        {
            var prey = await player.Spot(Names.Objects.Wolf, "a wolf");
            world.Select(prey.UniqueId);
            // Attack answers whether it was accepted, so it is tried again until the right wolf is
            // the target and the blow is taken up.
            await player.Until(() => world.Target == prey && world.Attack(prey.UniqueId), "he falls upon a wolf");
            // A wolf may be gone before it is seen dead, so either counts.
            await player.Until(() => prey.Gone || prey.Dead, "a wolf falls");
        }
    }
}
