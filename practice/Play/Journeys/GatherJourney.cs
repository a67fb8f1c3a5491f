using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GatherJourney : Journey
{
    public override string Name => "gather";
    public override string Shows => "calls a piglet, which fetches into its own bag what a wolf leaves";
    public override string Servers => "Pets, Wolves=1";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Call(Names.Objects.Acorns, Names.Objects.Piglet);
        var (world, piglet, prey) = (WorldSteps.World!.Services, VillageSteps.Nearest(Names.Objects.Piglet)!, VillageSteps.Nearest(Names.Objects.Wolf)!);
        var pets = WorldSteps.World!.Feature<ZyrCosFeature>()!;
        world.Select(prey.UniqueId);
        await player.Until(() => world.Target == prey && world.Attack(prey.UniqueId), "he falls upon a wolf");
        await player.Until(() => prey.Gone || prey.Dead, "a wolf falls");
        await player.Until(() => world.Entities.Any(thing => pets.ItemClaimed(thing.UniqueId)), "the piglet runs for what it left");
        await player.LookFromTheSide(piglet);
        await player.Picture("fetches");
        await player.Until(() => pets.Find(piglet.UniqueId) is { } pet && pet.Items.Values.Any(static item => item.RefItemId == Names.Objects.Pelt), "and has the pelt");
        pets.KeyCommand(CosCommand.Window);
        await player.Pause(0.7);
        await player.Picture("bag");
    }
}
