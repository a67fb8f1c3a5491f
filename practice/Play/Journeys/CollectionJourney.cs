namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CollectionJourney : Journey
{
    public override string Name => "collection";
    public override string Shows => "puts two keepsakes into the collection book, which completes a theme, and reads the story of one";
    public override string Servers => "Keepsakes";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var bag = WorldSteps.World!.Services.Inventory!;
        foreach (var keepsake in new[] { Names.Objects.Spoon, Names.Objects.Nail })
        {
            await player.Press(Key.I);
            await player.Pause(0.5);
            await player.Tap($"Slot {VillageSteps.PlaceOf(keepsake)}");
            await player.Tap("Use");
            await player.See("Put it into the book for good?");
            await player.Pause(0.3);
            if (keepsake == Names.Objects.Spoon)
                await player.Picture("asked");
            await player.Tap("Confirm");
            await player.See("Forty Steps");
            await player.Until(() => bag.BagSlots.All(slot => bag.Get(slot)?.RefItemId != keepsake), "it has left the bag");
            await player.Picture(keepsake == Names.Objects.Spoon ? "first" : "complete");
            if (keepsake == Names.Objects.Spoon)
            {
                await player.Press(Key.I);
                await player.Press(Key.Escape);
                await player.Miss("Forty Steps");
            }
        }
        await player.Tap("#57");
        await player.See("Leaf-headed Nail");
        await player.Picture("story");
    }
}
